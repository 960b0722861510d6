/*
 * Defines the block that stands for a table of contents: in HTML it is an empty `div` that carries
 * its type and depth, and the headings appear only when the view draws them.
 */
import { mergeAttributes, Node } from '@tiptap/core'
import { ReactNodeViewRenderer } from '@tiptap/react'
import { TableOfContentsView } from './TableOfContentsView.tsx'

/** The table of contents. */
export const Contents = Node.create({
  name: 'tableOfContents',
  group: 'block',
  atom: true,
  draggable: true,
  addAttributes: () => ({
    maxLevel: {
      default: 3,
      // A block without the attribute gets 3; a `data-max-level` of 2 gives 2.
      parseHTML: (element: HTMLElement) => Number.parseInt(element.dataset['maxLevel'] ?? '3', 10),
      renderHTML: ({ maxLevel }: { maxLevel?: unknown }) => ({ 'data-max-level': maxLevel }),
    },
  }),
  parseHTML: () => [{ tag: 'div[data-type="toc"]' }],
  renderHTML: ({ HTMLAttributes }) => ['div', mergeAttributes(HTMLAttributes, { 'data-type': 'toc' })],
  addNodeView: () => ReactNodeViewRenderer(TableOfContentsView),
})
