/** Panels and overlays come and go over a screen: they are no part of where somebody was. */
const isOfPanel = (name: string) =>
  /(Panels?|Modal)$/.test(name) || ['attention', 'card', 'document', 'mission', 'panel', 'setup'].includes(name)

export const PROJECT_MODES = ['overview', 'roadmap', 'documents'] as const
export type ProjectMode = (typeof PROJECT_MODES)[number]

export const asProjectMode = (value: string | null | undefined) => PROJECT_MODES.find((mode) => mode === value)

/** An address of the program; the origin is never contacted. */
const parse = (path: string) =>
  URL.canParse(path, 'https://in-app.invalid') ? new URL(path, 'https://in-app.invalid') : null

export interface ProjectRoute {
  projectId: string
  kind: 'project' | 'documents' | 'other'
  url: URL
}

export function parseProjectRoute(path: string): ProjectRoute | null {
  const url = parse(path)
  const match = /^(?:\/o\/[^/]+\/w\/[^/]+)?\/projects\/([^/]+)(?:\/([^/]+))?/.exec(url?.pathname ?? '')
  if (!url || !match) return null
  const [, projectId = '', segment] = match
  return { projectId, kind: !segment ? 'project' : segment === 'documents' ? 'documents' : 'other', url }
}

const withoutDocuments = (pathname: string) => pathname.replace(/\/documents\/?$/, '')

/** Leaves of a project's address what tells its board and view apart from others. */
function reduceProjectQuery({ kind, url }: ProjectRoute) {
  const { searchParams: query } = url
  if (kind === 'documents') {
    url.pathname = withoutDocuments(url.pathname)
    query.set('view', 'documents')
    query.delete('scope')
  }
  if (kind !== 'project') return
  const mode = asProjectMode(query.get('view'))
  if (mode === 'overview') query.delete('view')
  else if (mode) query.delete('scope')
  else if (!query.has('scope')) query.delete('view')
  if (!query.has('scope') || !query.has('view')) return
  for (const name of Array.from(query.keys())) if (name !== 'scope' && name !== 'view') query.delete(name)
}

/** The one form of an address under which a visit is stored and compared. */
export function canonicalRecentPath(path: string): string {
  const route = parseProjectRoute(path)
  const url = route?.url ?? parse(path)
  if (!url) return path
  for (const name of Array.from(url.searchParams.keys())) if (isOfPanel(name)) url.searchParams.delete(name)
  if (route) reduceProjectQuery(route)
  const sorted = [...url.searchParams].toSorted(
    ([nameA, valueA], [nameB, valueB]) => nameA.localeCompare(nameB) || valueA.localeCompare(valueB),
  )
  const query = new URLSearchParams(sorted).toString()
  return url.pathname + (query && `?${query}`)
}

/** The same project in one of its modes. */
export function projectModePath(path: string, projectId: string, mode: ProjectMode): string {
  const route = parseProjectRoute(path)
  const pathname = route ? withoutDocuments(route.url.pathname) : `/projects/${projectId}`
  return `${pathname}?view=${mode}`
}
