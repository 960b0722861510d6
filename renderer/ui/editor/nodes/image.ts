/*
 * Shows pictures through a view that is given HTML and not a live element; the same view serves
 * later states of the node until it is destroyed.
 */
import { mergeAttributes } from '@tiptap/core'
import Image from '@tiptap/extension-image'
import type { Node } from '@tiptap/pm/model'
import { createShownHtml } from './shown-html.ts'

/** The picture as HTML; nothing is fetched for it before it is shown. */
function htmlOf(node: Node, own: Record<string, unknown>) {
  // A document apart from the page loads no pictures, so setting `src` here sends no request.
  const page = document.implementation.createHTMLDocument('')
  const image = page.createElement('img')
  for (const [name, value] of Object.entries(mergeAttributes(own, node.attrs)))
    if (value !== null && value !== undefined && value !== '') image.setAttribute(name, String(value))
  return image.outerHTML
}

export const ApiImage = Image.extend({
  addNodeView() {
    return ({ node, HTMLAttributes }) => {
      const dom = document.createElement('div')
      const view = createShownHtml(dom)
      // The node's own attributes are left out, as they can change with an update, while these are
      // kept for the whole life of the view.
      const own = Object.fromEntries(Object.entries(HTMLAttributes).filter(([name]) => !(name in node.attrs)))
      view.show(htmlOf(node, own))
      return {
        dom,
        update(next) {
          if (next.type !== node.type) return false
          view.show(htmlOf(next, own))
          return true
        },
        destroy: view.end,
        // What changes inside the view is not an edit of the text.
        ignoreMutation: () => true,
      }
    }
  },
})
