import type { Editor } from '@tiptap/core'
import type { BarPlace } from './FloatingBar.tsx'

/** A menu that follows what is typed after its sign. */
export interface TypedMenu {
  trigger: '/' | '@' | '#'
  /** Just behind the sign. */
  start: number
  query: string
  /** Just below the line, in the window. */
  anchor: BarPlace & { lineHeight: number }
}

/** The menu that a typed sign opens: only where a word begins. */
export function menuFor(editor: Editor, typed: string, at: number): TypedMenu | null {
  if (typed !== '/' && typed !== '@' && typed !== '#') return null
  const $at = editor.state.doc.resolve(at)
  if ($at.parent.type.spec.code) return null
  const before = $at.parent.textBetween(Math.max(0, $at.parentOffset - 1), $at.parentOffset, '\n', '\n')
  if (before && before !== ' ' && before !== '\n') return null
  const { top, bottom, left } = editor.view.coordsAtPos(at)
  return { trigger: typed, start: at + 1, query: '', anchor: { top: bottom + 4, left, lineHeight: bottom - top } }
}

/** The menu after a change of the text or a step of the cursor; null once it is over. */
export function follow(menu: TypedMenu, { state }: Editor): TypedMenu | null {
  const { from } = state.selection
  if (from < menu.start || from > state.doc.content.size) return null
  const query = state.doc.textBetween(menu.start, from, '\n', '\n')
  const isOver = query.includes('\n') || (menu.trigger === '/' && query.includes(' '))
  return isOver ? null : query === menu.query ? menu : { ...menu, query }
}
