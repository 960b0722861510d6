import { useDeferredValue, useEffect, useEffectEvent, useState } from 'react'
import type { ScopeColumn } from '../../../api/project-columns.ts'
import { useScopeCriteria } from '../../../contexts/scope-filter.tsx'
import type { CardFilterCriteria } from '../logic/card-filter.ts'

const toggled = (ids: readonly string[] | null, id: string) => {
  if (!ids) return [id]
  const left = ids.includes(id) ? ids.filter((other) => other !== id) : [...ids, id]
  return left.length ? left : null
}

/** The search and columns of the top bar with the labels of the page. Each view begins without them. */
export function useCardFilters(viewId: string | undefined, columns: readonly ScopeColumn[]) {
  // Taken apart, so that a letter of the search changes nothing but what it filters.
  const { searchQuery, selectedColumnIds, hasActiveFilters, ...top } = useScopeCriteria()
  const { clearFilters: clearTop, setFilterColumns, setMatchCount } = top
  const [chosen, setChosen] = useState<{ viewId: string | undefined; labelIds: readonly string[] | null }>()
  const labelFilter = chosen?.viewId === viewId ? (chosen?.labelIds ?? null) : null

  const clearFilters = () => {
    clearTop()
    setChosen(undefined)
  }

  const clear = useEffectEvent(clearTop)
  useEffect(() => clear, [viewId])
  const offer = useEffectEvent((all: readonly ScopeColumn[]) =>
    setFilterColumns(all.map(({ id, name }) => ({ id, name }))),
  )
  useEffect(() => offer(columns), [columns])
  useEffect(() => () => offer([]), [])

  const criteria: CardFilterCriteria = {
    // Letters come before cards.
    searchQuery: useDeferredValue(searchQuery),
    selectedColumnIds,
    filterLabelIds: labelFilter,
  }
  return {
    criteria,
    labelFilter,
    hasActiveFilters: hasActiveFilters || labelFilter !== null,
    toggleLabel: (labelId: string) => setChosen({ viewId, labelIds: toggled(labelFilter, labelId) }),
    clearFilters,
    setMatchCount,
  }
}
