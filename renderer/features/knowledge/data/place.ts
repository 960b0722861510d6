import type { Document } from '../../../api/documents.ts'
import { useProjectList } from '../../../shell/projects/project-list.ts'
import { useScopesOf } from '../../../shell/projects/project-scopes.ts'
import type { DocumentContextInfo } from '../../documents/public.ts'

/** Names the project and the board of a document, and the ways there. */
export function useDocumentPlace(document: Document | undefined, wsBase: string): DocumentContextInfo {
  const { projects } = useProjectList()
  const projectId = document?.projectId
  const scopeId = document?.scopeId
  const [ofProject] = useScopesOf(projectId && scopeId ? [projectId] : [])
  if (!projectId) return {}
  const projectHref = `${wsBase}/projects/${encodeURIComponent(projectId)}`
  return {
    projectName: projects.find(({ id }) => id === projectId)?.name,
    projectHref,
    ...(scopeId && {
      scopeName: ofProject?.scopes?.find(({ id }) => id === scopeId)?.name,
      scopeHref: `${projectHref}?scope=${encodeURIComponent(scopeId)}`,
    }),
  }
}
