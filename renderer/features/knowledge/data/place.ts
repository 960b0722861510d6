import type { Document } from '../../../api/documents.ts'
import { useProjectList } from '../../../shell/projects/project-list.ts'
import { useScopesOf } from '../../../shell/projects/project-scopes.ts'
import type { DocumentContextInfo } from '../../documents/public.ts'

/** Names the project and the board of a document, and the ways there. */
export function useDocumentPlace(document: Document | undefined, wsBase: string): DocumentContextInfo {
  const { projects } = useProjectList()
  const scopeId = document?.scopeId
  const own = document?.projectId
  // A document of a board may leave out the project, which the board then knows.
  const asked = own ? [own] : projects.map(({ id }) => id)
  const scope = useScopesOf(scopeId ? asked : [])
    .flatMap(({ scopes = [] }) => scopes)
    .find(({ id }) => id === scopeId)
  const projectId = own ?? scope?.projectId
  if (!projectId) return {}
  const projectHref = `${wsBase}/projects/${encodeURIComponent(projectId)}`
  return {
    projectName: projects.find(({ id }) => id === projectId)?.name,
    projectHref,
    ...(scopeId && {
      scopeName: scope?.name,
      scopeHref: `${projectHref}?scope=${encodeURIComponent(scopeId)}`,
    }),
  }
}
