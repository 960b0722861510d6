import type { PipelineContent } from './content.ts'

/** With the one that is shown. */
const MOST_STATES = 120
const ONE_GO_MS = 1000

/** Steps are compared one by one: whoever changes none gives a new list all the same. */
const isUnchanged = (one: PipelineContent, other: PipelineContent) =>
  (Object.keys(one) as (keyof PipelineContent)[]).every((key) => {
    const [before, now] = [one[key], other[key]]
    if (before === now || !Array.isArray(before) || !Array.isArray(now)) return before === now
    return before.length === now.length && before.every((entry, index) => entry === now[index])
  })

/** What is being edited, with the way back. One act is one step back: what is typed in one go, all that is dragged together. */
export function createHistory(first: PipelineContent) {
  let content = first
  let past: PipelineContent[] = []
  let future: PipelineContent[] = []
  let last = { act: '', time: 0 }

  return {
    read: () => ({ content, canUndo: past.length > 0, canRedo: future.length > 0 }),
    /** Edits of one name that follow each other closely are one act. Answers whether anything has changed. */
    edit(change: (newest: PipelineContent) => PipelineContent, act = ''): boolean {
      const next = change(content)
      if (isUnchanged(content, next)) return false
      const time = performance.now()
      const goesOn = act !== '' && act === last.act && time - last.time < ONE_GO_MS
      if (!goesOn) past = [...past, content].slice(1 - MOST_STATES)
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
    rebase(change: (old: PipelineContent) => PipelineContent) {
      const made = new Map<PipelineContent, PipelineContent>()
      const moved = (old: PipelineContent) => {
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
    startFrom(published: PipelineContent, stored: PipelineContent) {
      if (content === published) {
        content = stored
        past = []
        future = []
      } else past = past.slice(Math.max(0, past.indexOf(published)))
    },
  }
}
