/*
 * Builds two atom nodes, one for blocks and one for inline text, that carry a piece of markdown
 * verbatim in `raw`. Their HTML form writes it as text and reads it back by `data-source`, while
 * the node view decides what is seen: the source itself or, for a picture, its rendered form.
 */
import { mergeAttributes, Node } from '@tiptap/core'
import { SOURCE_BLOCK, SOURCE_INLINE } from '../../markdown/document/node.ts'
import { renderMarkdownToHtml } from '../../markdown/to-html.ts'
import { createShownHtml } from './shown-html.ts'

/** What the editor has no node for: it shows the source, which can be moved and deleted but not changed. */
const sourceNode = (name: string, isInline: boolean) =>
  Node.create({
    name,
    group: isInline ? 'inline' : 'block',
    inline: isInline,
    atom: true,
    // Not rendered as an attribute, because `renderHTML` already writes it as the content, from
    // where `parseHTML` takes it.
    addAttributes: () => ({ raw: { default: '', rendered: false } }),
    parseHTML: () => [{ tag: `[data-source="${name}"]`, getAttrs: (element) => ({ raw: element.textContent }) }],
    renderHTML: ({ node, HTMLAttributes }) => [
      isInline ? 'code' : 'pre',
      mergeAttributes(HTMLAttributes, { 'data-source': name }),
      String(node.attrs['raw']),
    ],
    addNodeView:
      () =>
      ({ node }) => {
        const raw = String(node.attrs['raw'])
        const isImage = raw.startsWith('![')
        const dom = document.createElement(isImage ? 'span' : isInline ? 'code' : 'pre')
        dom.className = 'quillon-source'
        if (!isImage) dom.textContent = raw
        const view = isImage ? createShownHtml(dom) : null
        // Cuts off the paragraph around the rendered picture, so that inline content stands in the
        // `span`: `<p><img></p>` becomes `<img>`.
        view?.show(renderMarkdownToHtml(raw).replace(/^\s*<p>|<\/p>\s*$/g, ''))
        return { dom, ignoreMutation: () => true, destroy: () => view?.end() }
      },
  })

export const SourceBlock = sourceNode(SOURCE_BLOCK, false)
export const SourceInline = sourceNode(SOURCE_INLINE, true)
