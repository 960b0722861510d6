/*
 * Turns what a person does to a card's checklist into changes for its saver, and looks after the
 * title of a step being added. The field has one session draft, and titles that could not be saved
 * wait in a second one. Whenever the field is emptied, the first of these moves into it.
 */
import { readLocalDraft, writeLocalDraft } from '../../../core/local-drafts.ts'
import { useSessionDraft } from '../../../ui/forms/useSessionDraft.ts'
import {
  checklistChanges,
  newChecklistItemId,
  renumberChecklist,
  sortedChecklist,
  type ChecklistChange,
} from '../logic/checklist.ts'
import type { CardChecklist } from './card-context.ts'
import type { CardChange } from './card-saver.ts'
import type { CardRecord } from './record.ts'

/** Made to the newest list when it is sent: that way an agent's tick is never undone. */
export const checklistChange = (make: ChecklistChange): CardChange => ({
  name: 'checklist',
  // Sorted first, so that `make` works on the list in its shown order, and numbered again
  // afterwards.
  show: (card) => ({ ...card, checklist: renumberChecklist(make(sortedChecklist(card))) }),
  patch: ({ checklist }) => ({ checklist }),
})

const isText = (value: unknown) => typeof value === 'string'
/**
 * Stored data of another shape is treated as no titles at all.
 */
const areTexts = (value: unknown): value is string[] => Array.isArray(value) && value.every(isText)

/** The checklist of an open card. */
export function useChecklist({ card, change }: CardRecord): CardChecklist {
  const draftKey = `new-step:${card.id}`
  const [newTitle, setNewTitle] = useSessionDraft(draftKey)
  const unsavedKey = `quillon.draft.unsaved-steps:${card.id}` as const
  const unsaved = () => readLocalDraft('session', unsavedKey, areTexts) ?? []
  const keep = (titles: readonly string[]) => writeLocalDraft('session', unsavedKey, titles.length ? titles : null)
  /** An empty line takes back what could not be saved, one step after the other. */
  const write = (title: string) => {
    if (title) return setNewTitle(title)
    // With "A" and "B" kept, "A" goes to the field and "B" stays. With none kept, `next` is empty
    // and the field is simply cleared.
    const [next = '', ...others] = unsaved()
    keep(others)
    setNewTitle(next)
  }
  const commit = (make: ChecklistChange) => change(checklistChange(make))
  // These callers get no promise back, so a failed save would otherwise end as an unhandled
  // rejection.
  const quietly = (make: ChecklistChange) => void commit(make).catch(() => {})
  return {
    items: sortedChecklist(card),
    newTitle,
    setNewTitle: write,
    change: commit,
    add() {
      const title = newTitle.trim()
      if (!title) return
      write('')
      // The id is made once, outside the change, which may be applied several times and must add
      // the same step each time.
      commit(checklistChanges.add({ id: newChecklistItemId(), title })).catch(() => {
        // The panel may be closed or the field filled again by now, so the drafts are read from
        // storage and not from `newTitle`, which is as old as the click.
        const isKept = keep([...unsaved(), title])
        // Unless something else stands there by now.
        if (readLocalDraft('session', `quillon.draft.${draftKey}`, isText)) return
        // When storage took the title, the oldest kept one goes to the field. Otherwise this title
        // goes there directly, or it would be lost.
        if (isKept) write('')
        else setNewTitle(title)
      })
    },
    setDone: (id, done) => quietly(checklistChanges.change(id, { done })),
    rename(id, title) {
      // A blank title changes nothing: the step keeps its name.
      if (title.trim()) quietly(checklistChanges.change(id, { title: title.trim() }))
    },
    remove: (id) => quietly(checklistChanges.remove(id)),
  }
}
