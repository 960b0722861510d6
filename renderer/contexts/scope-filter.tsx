import { createContext, use, useEffect, useState, type ReactNode } from 'react'
import { adaptSelection } from '../core/column-selection.ts'
import { registerSignOutReset } from '../core/sign-out.ts'

export interface FilterColumn {
  id: string
  name: string
}

interface Filter {
  searchQuery: string
  /** All columns when null. */
  selectedColumnIds: readonly string[] | null
  /** The columns to choose from, as the project's screen last reported them. */
  filterColumns: readonly FilterColumn[]
  /** How many cards match, as the project's screen counts them. */
  matchCount: number | null
}

export interface ScopeFilterState extends Filter {
  hasActiveFilters: boolean
  setSearchQuery(text: string): void
  setSelectedColumnIds(ids: readonly string[] | null): void
  setFilterColumns(columns: readonly FilterColumn[]): void
  setMatchCount(count: number | null): void
  clearFilters(): void
}

const NO_FILTER: Filter = { searchQuery: '', selectedColumnIds: null, filterColumns: [], matchCount: null }

const ScopeFilterContext = createContext<ScopeFilterState | null>(null)

/** Shared by the frame, in which people filter, and the board that they see. */
export function ScopeFilterProvider({ children }: { children: ReactNode }) {
  const [filter, setFilter] = useState(NO_FILTER)
  useEffect(() => registerSignOutReset(() => setFilter(NO_FILTER)), [])
  const change = (changes: Partial<Filter>) => setFilter((before) => ({ ...before, ...changes }))
  const value: ScopeFilterState = {
    ...filter,
    hasActiveFilters: filter.searchQuery.trim() !== '' || filter.selectedColumnIds !== null,
    setSearchQuery: (searchQuery) => change({ searchQuery }),
    setSelectedColumnIds: (selectedColumnIds) => change({ selectedColumnIds }),
    setFilterColumns: (filterColumns) =>
      setFilter((before) => ({
        ...before,
        filterColumns,
        selectedColumnIds: adaptSelection(before.selectedColumnIds, before.filterColumns, filterColumns),
      })),
    setMatchCount: (matchCount) => change({ matchCount }),
    clearFilters: () => change({ searchQuery: '', selectedColumnIds: null }),
  }
  return <ScopeFilterContext value={value}>{children}</ScopeFilterContext>
}

export const useOptionalScopeFilter = () => use(ScopeFilterContext)

export function useScopeFilter(): ScopeFilterState {
  const filter = useOptionalScopeFilter()
  if (!filter) throw new Error('useScopeFilter must be used within ScopeFilterProvider')
  return filter
}
