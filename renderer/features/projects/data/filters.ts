import { useDeferredValue, useEffect, useEffectEvent, useState } from 'react'
import type { ScopeColumn } from '../../../api/project-columns.ts'
import { useScopeFilter } from '../../../contexts/scope-filter.tsx'
import type { CardFilterCriteria } from '../logic/card-filter.ts'

const toggled = (ids: readonly string[] | null, id: string) => {
  if (!ids) return [id]
  const left = ids.includes(id) ? ids.filter((other) => other !== id) : [...ids, id]
  return left.length ? left : null
}

/** The search and columns of the top bar with the labels of the page. Each view begins without them. */
export function useCardFilters(viewId: string | undefined, columns: readonly ScopeColumn[]) {
  const filter = useScopeFilter()
  const [chosen, setChosen] = useState<{ viewId: string | undefined; labelIds: readonly string[] | null }>()
  const labelFilter = chosen?.viewId === viewId ? (chosen?.labelIds ?? null) : null
  const setLabels = (labelIds: readonly string[] | null) => setChosen({ viewId, labelIds })

  const clear = useEffectEvent(filter.clearFilters)
  useEffect(() => clear, [viewId])
  const offer = useEffectEvent((all: readonly ScopeColumn[]) =>
    filter.setFilterColumns(all.map(({ id, name }) => ({ id, name }))),
  )
  useEffect(() => offer(columns), [columns])
  useEffect(() => () => offer([]), [])

  const criteria: CardFilterCriteria = {
    // Letters come before cards.
    searchQuery: useDeferredValue(filter.searchQuery),
    selectedColumnIds: filter.selectedColumnIds,
    filterLabelIds: labelFilter,
  }
  return {
    criteria,
    labelFilter,
    hasActiveFilters: filter.hasActiveFilters || labelFilter !== null,
    toggleLabel: (labelId: string) => setLabels(toggled(labelFilter, labelId)),
    clearFilters() {
      filter.clearFilters()
      setLabels(null)
    },
    setMatchCount: filter.setMatchCount,
  }
}
