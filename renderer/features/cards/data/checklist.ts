import { useState } from 'react'
import {
  checklistChanges,
  newChecklistItemId,
  renumberChecklist,
  sortedChecklist,
  type ChecklistChange,
} from '../logic/checklist.ts'
import type { CardChecklist } from '../detail/card-context.ts'
import type { CardRecord } from './record.ts'

/** The checklist of an open card. Each change is made to the newest list: that way an agent's tick is never undone. */
export function useChecklist({ card, change }: CardRecord): CardChecklist {
  const [newTitle, setNewTitle] = useState('')
  const commit = (make: ChecklistChange) =>
    change({
      name: 'checklist',
      show: (now) => ({ ...now, checklist: renumberChecklist(make(sortedChecklist(now))) }),
      patch: ({ checklist }) => ({ checklist }),
    })
  const quietly = (make: ChecklistChange) => void commit(make).catch(() => {})
  return {
    items: sortedChecklist(card),
    newTitle,
    setNewTitle,
    add() {
      const title = newTitle.trim()
      if (!title) return
      setNewTitle('')
      // What was typed is not lost with its save, unless something else stands there by now.
      commit(checklistChanges.add({ id: newChecklistItemId(), title })).catch(() => setNewTitle((now) => now || title))
    },
    setDone: (id, done) => quietly(checklistChanges.change(id, { done })),
    rename(id, title) {
      if (title.trim()) quietly(checklistChanges.change(id, { title: title.trim() }))
    },
    remove: (id) => quietly(checklistChanges.remove(id)),
  }
}
