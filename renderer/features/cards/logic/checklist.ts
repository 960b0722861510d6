import type { Card, ChecklistItem } from '../../../api/cards.ts'

export const sortedChecklist = ({ checklist }: Partial<Pick<Card, 'checklist'>>): ChecklistItem[] =>
  (checklist ?? []).toSorted((a, b) => a.order - b.order)

/** As it is saved: in the order in which it is shown. */
export const renumberChecklist = (items: readonly ChecklistItem[]): ChecklistItem[] =>
  items.map(({ id, title, done }, order) => ({ id, title, done, order }))

const randomPart = () => Math.random().toString(36).slice(2)

export const newChecklistItemId = () =>
  // Missing on pages that the browser doesn't hold for secure.
  'randomUUID' in crypto ? crypto.randomUUID() : `item-${Date.now().toString(36)}-${randomPart()}`

export type ChecklistChange = (items: readonly ChecklistItem[]) => readonly ChecklistItem[]

/** Each may be applied twice, and to a list that others have changed meanwhile. */
export const checklistChanges = {
  add:
    (item: Pick<ChecklistItem, 'id' | 'title'>): ChecklistChange =>
    (items) =>
      items.some(({ id }) => id === item.id) ? items : [...items, { ...item, done: false, order: items.length }],
  change:
    (id: string, changes: Partial<Pick<ChecklistItem, 'title' | 'done'>>): ChecklistChange =>
    (items) =>
      items.map((item) => (item.id === id ? { ...item, ...changes } : item)),
  remove:
    (id: string): ChecklistChange =>
    (items) =>
      items.filter((item) => item.id !== id),
}
