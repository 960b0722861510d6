import { buildAppRoute, parseAppRoute } from '../../core/app-route.ts'
import type { ContextReference } from '../menu/reference-menu.ts'

const MOST_SUMMARY = 1200
const ATTRIBUTE = 'data-quillon-reference'

/** What to spread on an element so that a right click on it knows what it is. */
export const referenceAttributes = (reference: ContextReference) => ({
  [ATTRIBUTE]: JSON.stringify({ ...reference, summary: reference.summary?.slice(0, MOST_SUMMARY) }),
})

export function readReferenceFromElement(element: Element): ContextReference | undefined {
  const described = element.closest(`[${ATTRIBUTE}]`)?.getAttribute(ATTRIBUTE)
  if (!described) return undefined
  try {
    const value = JSON.parse(described) as Partial<ContextReference> | null
    return typeof value?.kind === 'string' && typeof value.name === 'string' ? (value as ContextReference) : undefined
  } catch {
    return undefined
  }
}

/** Where the browser's own menu helps more than ours. */
export const isNativeMenuTarget = (element: Element) =>
  element.closest(
    'input, textarea, [contenteditable]:not([contenteditable="false"]), [role="menu"], [data-reference-native-menu]',
  ) !== null

const ENTITIES = ['project', 'scope', 'view'] as const

/** What a thing is, completed with what is known of the screen that it is on. */
export function mergeContextReference(current: ContextReference, update?: ContextReference): ContextReference {
  if (!update) return current
  const { query = {}, ...named } = update
  const route = update.path ?? current.path
  const path = route && buildAppRoute(route, query)
  const isSamePage = !path || !current.path || parseAppRoute(path).pathname === parseAppRoute(current.path).pathname
  const { organization, workspace } = current
  const merged: ContextReference = {
    ...(isSamePage ? current : { organization, workspace }),
    ...named,
    path,
    id: update.id,
    summary: update.summary,
  }
  const parameters = update.path ? parseAppRoute(update.path).searchParams : undefined
  for (const entity of ENTITIES) {
    const [before, given] = [current[entity], update[entity]]
    if (before && before.id === given?.id) merged[entity] = { ...before, ...given }
    const asked = entity in query ? query[entity] : undefined
    const inPath = entity === 'project' ? undefined : parameters?.get(entity)
    const id = asked ?? inPath
    const isGone = asked === null || asked === '' || (asked === undefined && inPath === null && !given)
    if (isGone) delete merged[entity]
    else if (id && merged[entity]?.id !== id) merged[entity] = { id }
  }
  if (update.kind === 'scope' || update.kind === 'project') delete merged.view
  if (update.kind === 'project') delete merged.scope
  return merged
}

interface ReferencedCard {
  id: string
  title: string
  description?: string | null
  projectId: string
}

/** Ways to look at a project that are no view of a board. */
const PROJECT_PAGE_MODES = new Set(['overview', 'documents', 'roadmap', 'messages', 'deadlines', 'activity'])

/** The same for all cards of a board, of which hundreds ask at once. */
const lastSeen = { key: '', address: '' }
function addressOfBoard(project: string, route: string, scopeId: string | undefined) {
  const key = `${project} ${scopeId ?? ''} ${route}`
  if (key === lastSeen.key) return lastSeen.address
  const { pathname, searchParams } = parseAppRoute(buildAppRoute(route))
  const seenIn = pathname === project ? searchParams : new URLSearchParams()
  const view = seenIn.get('view')
  const address = buildAppRoute(project, {
    scope: scopeId ?? seenIn.get('scope'),
    view: view && !PROJECT_PAGE_MODES.has(view) ? view : null,
  })
  Object.assign(lastSeen, { key, address })
  return address
}

/** A card of a project's page, with the board and view in which it was seen. */
export function buildCardReference(
  { id, title, description, projectId }: ReferencedCard,
  { orgSlug, wsSlug, route, scopeId }: { orgSlug: string; wsSlug: string; route: string; scopeId?: string },
): ContextReference {
  const board = addressOfBoard(`/o/${orgSlug}/w/${wsSlug}/projects/${projectId}`, route, scopeId)
  return {
    kind: 'card',
    id,
    name: title,
    summary: description ?? undefined,
    project: { id: projectId },
    path: `${board}${board.includes('?') ? '&' : '?'}card=${encodeURIComponent(id)}`,
  }
}
