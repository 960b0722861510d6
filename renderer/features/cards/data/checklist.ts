import { readLocalDraft } from '../../../core/local-drafts.ts'
import { useSessionDraft } from '../../../ui/forms/useSessionDraft.ts'
import {
  checklistChanges,
  newChecklistItemId,
  renumberChecklist,
  sortedChecklist,
  type ChecklistChange,
} from '../logic/checklist.ts'
import type { CardChecklist } from '../detail/card-context.ts'
import type { CardChange } from './card-saver.ts'
import type { CardRecord } from './record.ts'

/** Made to the newest list when it is sent: that way an agent's tick is never undone. */
export const checklistChange = (make: ChecklistChange): CardChange => ({
  name: 'checklist',
  show: (card) => ({ ...card, checklist: renumberChecklist(make(sortedChecklist(card))) }),
  patch: ({ checklist }) => ({ checklist }),
})

/** The checklist of an open card. */
export function useChecklist({ card, change }: CardRecord): CardChecklist {
  const draftKey = `new-step:${card.id}`
  const [newTitle, setNewTitle] = useSessionDraft(draftKey)
  const commit = (make: ChecklistChange) => change(checklistChange(make))
  const quietly = (make: ChecklistChange) => void commit(make).catch(() => {})
  return {
    items: sortedChecklist(card),
    newTitle,
    setNewTitle,
    change: commit,
    add() {
      const title = newTitle.trim()
      if (!title) return
      setNewTitle('')
      commit(checklistChanges.add({ id: newChecklistItemId(), title })).catch(() => {
        // What was typed is not lost with its save, unless something else stands there by now.
        const key = `quillon.draft.${draftKey}` as const
        if (!readLocalDraft('session', key, (value) => typeof value === 'string')) setNewTitle(title)
      })
    },
    setDone: (id, done) => quietly(checklistChanges.change(id, { done })),
    rename(id, title) {
      if (title.trim()) quietly(checklistChanges.change(id, { title: title.trim() }))
    },
    remove: (id) => quietly(checklistChanges.remove(id)),
  }
}
