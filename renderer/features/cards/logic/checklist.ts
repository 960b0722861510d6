import type { Card, ChecklistItem } from '../../../api/cards.ts'

export const sortedChecklist = ({ checklist }: Partial<Pick<Card, 'checklist'>>): ChecklistItem[] =>
  (checklist ?? []).toSorted((a, b) => a.order - b.order)

/** As it is saved: in the order in which it is shown. */
export const renumberChecklist = (items: readonly ChecklistItem[]): ChecklistItem[] =>
  items.map(({ id, title, done }, order) => ({ id, title, done, order }))
