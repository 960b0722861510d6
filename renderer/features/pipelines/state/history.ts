import type { PipelineEditorState } from './content.ts'

/** With the one that is shown. */
const EDITOR_HISTORY_LIMIT = 120
const ONE_GO_MS = 1000

/** Steps are compared one by one: whoever changes none gives a new list all the same. */
const isUnchanged = (one: PipelineEditorState, other: PipelineEditorState) =>
  (Object.keys(one) as (keyof PipelineEditorState)[]).every((key) => {
    const [before, now] = [one[key], other[key]]
    if (before === now || !Array.isArray(before) || !Array.isArray(now)) return before === now
    return before.length === now.length && before.every((entry, index) => entry === now[index])
  })

/** What is being edited, with the way back. One act is one step back: what is typed in one go, all that is dragged together. */
export function createHistory(first: PipelineEditorState) {
  let content = first
  let past: PipelineEditorState[] = []
  let future: PipelineEditorState[] = []
  let last = { act: '', time: 0 }

  return {
    read: () => ({ content, canUndo: past.length > 0, canRedo: future.length > 0 }),
    /** Edits of one name that follow each other within that time are one act. Answers whether anything has changed. */
    edit(change: (newest: PipelineEditorState) => PipelineEditorState, act = '', within = ONE_GO_MS): boolean {
      const next = change(content)
      if (isUnchanged(content, next)) return false
      const time = performance.now()
      const goesOn = act !== '' && act === last.act && time - last.time < within
      if (!goesOn) past = [...past, content].slice(1 - EDITOR_HISTORY_LIMIT)
      future = []
      content = next
      last = { act, time }
      return true
    },
    undo() {
      const before = past.at(-1)
      if (!before) return
      future = [...future, content]
      past = past.slice(0, -1)
      content = before
      last.act = ''
    },
    redo() {
      const next = future.at(-1)
      if (!next) return
      past = [...past, content]
      future = future.slice(0, -1)
      content = next
      last.act = ''
    },
    /** What comes next is another act, even if it has the same name. */
    endAct() {
      last.act = ''
    },
    /** Puts into every state, past and future, what was decided elsewhere. Gives the way from an old state to the new one. */
    rebase(change: (old: PipelineEditorState) => PipelineEditorState) {
      const made = new Map<PipelineEditorState, PipelineEditorState>()
      const moved = (old: PipelineEditorState) => {
        const now = made.get(old) ?? change(old)
        made.set(old, now)
        return now
      }
      past = past.map(moved)
      content = moved(content)
      future = future.map(moved)
      return moved
    },
    /** The way back ends at what has been published. What was edited since stays, and can be undone. */
    startFrom(published: PipelineEditorState, stored: PipelineEditorState) {
      if (content === published) {
        content = stored
        past = []
        future = []
      } else past = past.slice(Math.max(0, past.indexOf(published)))
    },
  }
}
