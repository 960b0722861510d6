import type { ScopeView } from '../../../api/scopes.ts'

type Views = readonly ScopeView[]

/** The tabs once the views are known: those that still exist, at least one, and the one that is being looked at. */
export function settleTabs(open: readonly string[], views: Views, shownId: string | undefined): readonly string[] {
  if (!views.length) return open
  const left = open.filter((id) => views.some((view) => view.id === id))
  const tabs = left.length ? left : [(views.find(({ isDefault }) => isDefault) ?? views[0]!).id]
  return shownId && !tabs.includes(shownId) && views.some(({ id }) => id === shownId) ? [...tabs, shownId] : tabs
}
