import { act, renderHook } from '@testing-library/react'
import { expect, it } from 'vitest'
import { runSignOutReset } from '../core/sign-out.ts'
import { ScopeFilterProvider, useScopeFilter } from './scope-filter.tsx'

it('keeps from the next person what one searched for', () => {
  const { result } = renderHook(useScopeFilter, { wrapper: ScopeFilterProvider })
  act(() => result.current.setSearchQuery('salary'))
  expect(result.current.hasActiveFilters).toBe(true)
  act(runSignOutReset)
  expect(result.current).toMatchObject({ searchQuery: '', hasActiveFilters: false })
})
