interface Column {
  id: string
}

/** The chosen columns after the list of columns changed: new ones show at once. All of them together are `null`. */
export function adaptSelection(selected: readonly string[] | null, before: readonly Column[], now: readonly Column[]) {
  if (before.length === 0 || selected === null) return selected
  const isIn = (columns: readonly Column[], id: string) => columns.some((column) => column.id === id)
  const kept = selected.filter((id) => isIn(now, id))
  const added = now.map(({ id }) => id).filter((id) => !isIn(before, id) && !kept.includes(id))
  const next = [...kept, ...added]
  return next.length >= now.length ? null : next
}
