/*
 * Describes the screen a person is on as a plain object to go with a chat message. The surface
 * name comes from the path and the `view` parameter; document and cockpit come from what the page
 * reports as visible, copied field by field so that nothing else slips in.
 */
import type { AppChatVisibleContext } from '../../../contexts/app-chat.ts'

export interface Surroundings {
  contextLabel: string
  pathname: string
  search: string
  wsSlug: string
  workspaceName: string | undefined
  projectId: string | undefined
  projectName: string | undefined
  visible: AppChatVisibleContext
}

const PROJECT = /\/projects\/[^/]+(\/|$)/
const PROJECT_DOCUMENTS = /\/projects\/[^/]+\/documents(\/|$)/
const PLACES = [
  ['knowledge', 'knowledge'],
  ['cockpit', 'workspace_dashboard'],
  ['team', 'team'],
  ['pipelines', 'pipelines'],
  ['settings', 'settings'],
] as const
const PROJECT_VIEWS: Record<string, string> = {
  documents: 'project_documents',
  roadmap: 'project_roadmap',
  overview: 'project_overview',
}

/** What kind of screen an address shows, in the words of the cloud. */
export function chatSurfaceForRoute(pathname: string, view: string | null): string {
  if (!pathname) return 'workspace'
  // Has to come before the wider project test, which matches these addresses too and would go by
  // `view` instead.
  if (PROJECT_DOCUMENTS.test(pathname)) return 'project_documents'
  if (PROJECT.test(pathname)) return PROJECT_VIEWS[view ?? ''] ?? 'project_board'
  // The segment must be whole: `/team` and `/team/x` match, `/teams` doesn't. With several matches
  // the order of `PLACES` decides, so `/team/settings` is `team`.
  const place = PLACES.find(([segment]) => new RegExp(`/${segment}(/|$)`).test(pathname))
  return place?.[1] ?? 'workspace_dashboard'
}

/** Tells an agent what the person was looking at. The page never reads it back. */
export function buildChatAppContext({ contextLabel, pathname, search, visible, ...place }: Surroundings) {
  const query = new URLSearchParams(search)
  const asked = query.get('document')
  const view = query.get('view')
  const { document: shown, cockpit } = visible
  // The visible document counts if the address names none or the same one. With `?document=b`
  // while `a` is still visible, the result is only `{ id: 'b' }`, never the title of `a`.
  const isShown = shown && (!asked || asked === shown.id)
  const document = isShown
    ? {
        id: shown.id,
        title: shown.title,
        contextType: shown.contextType,
        projectId: shown.projectId ?? null,
        scopeId: shown.scopeId ?? null,
        folderId: shown.folderId ?? null,
        docType: shown.docType,
        reviewStatus: shown.reviewStatus,
        updatedAt: shown.updatedAt,
      }
    : asked
      ? { id: asked }
      : null
  // An open document on a project address outweighs the view: `?view=roadmap` alone gives
  // `project_roadmap`, with a document `project_documents`.
  return {
    source: 'app_shell_chat',
    surface: document && PROJECT.test(pathname) ? 'project_documents' : chatSurfaceForRoute(pathname, view),
    contextLabel,
    routePathname: pathname,
    routeSearch: search,
    route: pathname + search,
    view,
    workspace: { slug: place.wsSlug, name: place.workspaceName ?? contextLabel },
    project: place.projectId ? { id: place.projectId, name: place.projectName ?? contextLabel } : null,
    document,
    cockpit: cockpit && {
      viewId: cockpit.viewId,
      viewName: cockpit.viewName,
      visibility: cockpit.visibility,
      scope: place.projectId ? 'project' : 'workspace',
      projectId: place.projectId ?? null,
      widgets: cockpit.widgets.map(({ id, type }) => ({ id, type })),
    },
  }
}
