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

/** What somebody has done to a list of steps, to be done to another one as well. */
export function changeBetween(before: readonly ChecklistItem[], after: readonly ChecklistItem[]): ChecklistChange {
  const changes = after.flatMap((item) => {
    const was = before.find(({ id }) => id === item.id)
    if (!was) return [checklistChanges.add(item), checklistChanges.change(item.id, { done: item.done })]
    const changed = {
      ...(was.done !== item.done && { done: item.done }),
      ...(was.title !== item.title && { title: item.title }),
    }
    return Object.keys(changed).length ? [checklistChanges.change(item.id, changed)] : []
  })
  const removals = before.filter(({ id }) => !after.some((item) => item.id === id))
  return (items) =>
    [...changes, ...removals.map(({ id }) => checklistChanges.remove(id))].reduce((now, change) => change(now), items)
}
