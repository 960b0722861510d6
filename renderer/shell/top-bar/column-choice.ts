import type { FilterColumn } from '../../contexts/scope-filter.tsx'

type Selection = readonly string[] | null

export const isColumnShown = (selection: Selection, id: string) => selection === null || selection.includes(id)

/** The selection after one column was ticked or cleared. All columns together are `null`, and none is an empty list. */
export function toggleColumn(columns: readonly FilterColumn[], selection: Selection, id: string): Selection {
  if (isColumnShown(selection, id)) return (selection ?? columns.map((column) => column.id)).filter((one) => one !== id)
  const next = [...(selection ?? []), id]
  return next.length === columns.length ? null : next
}
