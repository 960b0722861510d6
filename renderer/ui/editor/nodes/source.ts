import { mergeAttributes, Node } from '@tiptap/core'
import { SOURCE_BLOCK, SOURCE_INLINE } from '../../markdown/document/node.ts'

/** What the editor has no node for: it shows the source, which can be moved and deleted but not changed. */
const sourceNode = (name: string, isInline: boolean) =>
  Node.create({
    name,
    group: isInline ? 'inline' : 'block',
    inline: isInline,
    atom: true,
    ...(isInline ? {} : { marks: '' }),
    addAttributes: () => ({ raw: { default: '', rendered: false } }),
    parseHTML: () => [{ tag: `[data-source="${name}"]`, getAttrs: (element) => ({ raw: element.textContent }) }],
    renderHTML: ({ node, HTMLAttributes }) => [
      isInline ? 'code' : 'pre',
      mergeAttributes(HTMLAttributes, { 'data-source': name }),
      String(node.attrs['raw']),
    ],
  })

export const SourceBlock = sourceNode(SOURCE_BLOCK, false)
export const SourceInline = sourceNode(SOURCE_INLINE, true)
