import type { Scope, ScopeView } from '../../../api/scopes.ts'
import {
  ORCHESTRATION_CARD_PARAM,
  ORCHESTRATION_QUESTION_PARAM,
  ORCHESTRATION_RUN_PARAM,
} from '../../../core/orchestration-route.ts'
import { PROJECT_MODULES, type ProjectModule } from '../page-context.ts'

/** What the project page keeps in the address; the rest belongs to the frame. */
export const PLACE_KEYS = [
  'scope',
  'view',
  'card',
  'board',
  'setup',
  'document',
  'docPanels',
  'editorPanels',
  'panel',
  'attention',
  ORCHESTRATION_CARD_PARAM,
  ORCHESTRATION_QUESTION_PARAM,
  ORCHESTRATION_RUN_PARAM,
]
/** Whatever stands over the page: an address with one of them is meant as it is. */
const DETAILS = ['projectPanel', 'document', 'card', 'panel', 'attention']

export interface KnownPlaces {
  scopes: readonly Scope[]
  /** Of every scope. */
  views: readonly ScopeView[]
  /** On which a case opens. */
  firstModule: string | null
  /** The query with which the person left the project the last time. */
  left?: URLSearchParams | null
}

export interface Found {
  module: ProjectModule
  scope: Scope | null
  view: ScopeView | null
  /** How the address should read instead. */
  correction?: Record<string, string | null>
  /** A scope or a view that isn't there, or not yet. */
  missing?: string
}

const firstOf = <Item extends { isDefault: boolean }>(items: readonly Item[]) =>
  items.find(({ isDefault }) => isDefault) ?? items[0] ?? null

export const defaultScopeOf = (scopes: readonly Scope[]) => firstOf(scopes)

/** The part of the project that an address names, and not a view of a board. */
export const asModule = (name: string | null | undefined) => PROJECT_MODULES.find((module) => module === name)

/** Where an address leads in a project whose boards and views are known. */
export function findPlace(query: URLSearchParams, { scopes, views, firstModule, left }: KnownPlaces): Found {
  const [scopeId, viewId] = [query.get('scope'), query.get('view')]
  const first = firstOf(scopes)
  const named = scopes.find(({ id }) => id === scopeId) ?? null
  const viewsOf = (scope: Scope | null) => views.filter((view) => view.scopeId === scope?.id)
  const board = (scope: Scope | null, view = firstOf(viewsOf(scope))): Found => ({ module: 'tasks', scope, view })

  if (query.get('setup') === 'ai') return board(named ?? first)
  const module = asModule(viewId)
  if (scopeId && !named && first)
    return module
      ? { ...board(first), module, correction: { scope: null }, missing: scopeId }
      : { ...board(first), correction: { scope: first.id, view: null }, missing: scopeId }
  if (module) return { ...board(named ?? first), module }

  if (!scopeId && !viewId && !query.has('card') && !query.has('board')) {
    const start = asModule(firstModule)
    if (start) return { ...board(first), module: start, correction: { view: start } }
    if (!first) return { module: 'overview', scope: null, view: null }
    if (left && !DETAILS.some((name) => query.has(name))) {
      const there = findPlace(left, { scopes, views, firstModule: null })
      return { ...there, correction: { ...Object.fromEntries(left), ...there.correction } }
    }
    return { ...board(first), correction: { scope: first.id } }
  }
  if (query.has('board') && !scopeId && first) return { ...board(first), correction: { board: null, scope: first.id } }
  if (!viewId) return board(named ?? first)

  const view = views.find(({ id }) => id === viewId)
  if (view && (!named || view.scopeId === named.id)) {
    const scope = named ?? scopes.find(({ id }) => id === view.scopeId) ?? first
    return { ...board(scope, view), ...(!named && scope && { correction: { scope: scope.id } }) }
  }
  const scope = named ?? first
  const other = viewsOf(scope)[0]
  if (!scope || !other) return board(scope)
  return { ...board(scope, other), correction: { scope: scope.id, view: other.id }, missing: viewId }
}
