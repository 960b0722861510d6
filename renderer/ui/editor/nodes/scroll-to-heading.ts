import type { Editor } from '@tiptap/core'

const SHOWN = 1200
const FADING = 300

/** Puts the cursor into a heading, brings it into view and marks it for a moment. */
export function scrollToHeading(editor: Editor, at: number) {
  editor.commands.setTextSelection(at + 1)
  const { node } = editor.view.domAtPos(at + 1)
  const element = node instanceof Element ? node : node.parentElement
  const heading = element?.closest<HTMLElement>('h1, h2, h3, h4, h5, h6')
  if (!heading) return
  // Beside the editor's own attributes, which it would put back.
  const mark = heading.animate(
    [
      { backgroundColor: 'transparent', boxShadow: 'none' },
      {
        offset: FADING / (SHOWN + 2 * FADING),
        backgroundColor: 'var(--quillon-press)',
        boxShadow: '-3px 0 0 var(--quillon-accent)',
      },
      {
        offset: 1 - FADING / (SHOWN + 2 * FADING),
        backgroundColor: 'var(--quillon-press)',
        boxShadow: '-3px 0 0 var(--quillon-accent)',
      },
      { backgroundColor: 'transparent', boxShadow: 'none' },
    ],
    { duration: SHOWN + 2 * FADING },
  )
  mark.play()
  const isCalm = matchMedia('(prefers-reduced-motion: reduce)').matches
  heading.scrollIntoView({ block: 'center', behavior: isCalm ? 'auto' : 'smooth' })
}
