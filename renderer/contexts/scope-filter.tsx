import { createContext, use, useEffect, useState, type Context, type ReactNode } from 'react'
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

/** All but what the project's screen reports itself: it needn't draw anew for that. */
type ScopeCriteria = Omit<ScopeFilterState, 'filterColumns' | 'matchCount'>

const ScopeFilterContext = createContext<ScopeFilterState | null>(null)
const ScopeCriteriaContext = createContext<ScopeCriteria | null>(null)

/** Shared by the frame, in which people filter, and the board that they see. */
export function ScopeFilterProvider({ children }: { children: ReactNode }) {
  const [filter, setFilter] = useState(NO_FILTER)
  useEffect(() => registerSignOutReset(() => setFilter(NO_FILTER)), [])
  const change = (changes: Partial<Filter>) => setFilter((before) => ({ ...before, ...changes }))
  const { searchQuery, selectedColumnIds, filterColumns, matchCount } = filter
  const criteria: ScopeCriteria = {
    searchQuery,
    selectedColumnIds,
    hasActiveFilters: searchQuery.trim() !== '' || selectedColumnIds !== null,
    setSearchQuery: (text) => change({ searchQuery: text }),
    setSelectedColumnIds: (ids) => change({ selectedColumnIds: ids }),
    setFilterColumns: (columns) =>
      setFilter((before) => ({
        ...before,
        filterColumns: columns,
        selectedColumnIds: adaptSelection(before.selectedColumnIds, before.filterColumns, columns),
      })),
    setMatchCount: (count) => change({ matchCount: count }),
    clearFilters: () => change({ searchQuery: '', selectedColumnIds: null }),
  }
  return (
    <ScopeCriteriaContext value={criteria}>
      <ScopeFilterContext value={{ ...criteria, filterColumns, matchCount }}>{children}</ScopeFilterContext>
    </ScopeCriteriaContext>
  )
}

export const useOptionalScopeFilter = () => use(ScopeFilterContext)

function useProvided<Value>(context: Context<Value | null>): Value {
  const value = use(context)
  if (!value) throw new Error('useScopeFilter must be used within ScopeFilterProvider')
  return value
}

export const useScopeFilter = () => useProvided(ScopeFilterContext)
export const useScopeCriteria = () => useProvided(ScopeCriteriaContext)
