import type { Editor } from '@tiptap/core'
import { showHeading } from '../../markdown/contents.ts'

/** Puts the cursor into a heading and shows it. */
export function scrollToHeading(editor: Editor, at: number) {
  editor.commands.setTextSelection(at + 1)
  const { node } = editor.view.domAtPos(at + 1)
  const element = node instanceof Element ? node : node.parentElement
  const heading = element?.closest('h1, h2, h3, h4, h5, h6')
  if (heading) showHeading(heading)
}
