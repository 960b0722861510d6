import { beforeEach, expect, it, vi } from 'vitest'
import { countLayoutPreferences, onLayoutReset, resetLayoutPreferences } from './layout-preferences.ts'

const store = (...keys: string[]) => keys.forEach((key) => localStorage.setItem(key, '1'))

beforeEach(() => localStorage.clear())

it('counts and removes what arranges the screen, and nothing else', () => {
  const kept = ['quillon_csrf', 'quillon-favorites', 'quillon.draft.x', 'quillon_sidebar_collapsed_old']
  store('quillon_sidebar_collapsed', 'quillon:documents:view:p1', 'quillon:documents:view:p2', ...kept)
  const report = {
    schemaVersion: 1,
    total: 3,
    groups: [
      { id: 'shell', count: 1 },
      { id: 'documents', count: 2 },
    ],
  }
  expect(countLayoutPreferences()).toEqual(report)
  const hear = vi.fn()
  onLayoutReset(hear)
  expect(resetLayoutPreferences()).toEqual(report)
  expect(hear).toHaveBeenCalledOnce()
  expect(Object.keys(localStorage).toSorted()).toEqual(kept.toSorted())
  expect(countLayoutPreferences()).toEqual({ schemaVersion: 1, total: 0, groups: [] })
})

it('has nothing to reset where the browser keeps nothing', () => {
  vi.spyOn(Storage.prototype, 'key').mockImplementation(() => {
    throw new Error('switched off')
  })
  store('quillon_sidebar_collapsed')
  expect(resetLayoutPreferences().total).toBe(0)
  vi.restoreAllMocks()
})
