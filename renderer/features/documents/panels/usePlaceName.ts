import type { Document } from '../../../api/documents.ts'
import { formatContextLocationLabel, getDocumentEntityLabel } from '../../../contexts/document-location.ts'
import { useOrgWorkspace } from '../../../contexts/org-workspace.tsx'
import { useText } from '../../../core/i18n.ts'
import { useProjectList } from '../../../shell/projects/project-list.ts'
import { useScopesOf } from '../../../shell/projects/project-scopes.ts'

type Placed = Pick<Document, 'contextType' | 'contextId' | 'organizationId' | 'workspaceId' | 'projectId' | 'scopeId'>

const NONE: ReadonlyMap<string, string> = new Map()

/** The project, board, workspace or organization to which something belongs, in words. */
export function usePlaceName(item: Placed) {
  const t = useText()
  const { currentOrg, currentWorkspace } = useOrgWorkspace()
  const { projects } = useProjectList()
  const { projectId, scopeId, contextType, contextId } = item
  const [ofProject] = useScopesOf(projectId && scopeId ? [projectId] : [])
  const entityLabel = getDocumentEntityLabel(
    item,
    NONE,
    { currentOrg, currentWorkspace },
    {
      projectNameById: new Map(projects.map(({ id, name }) => [id, name])),
      scopeNameById: new Map(ofProject?.scopes?.map(({ id, name }) => [id, name])),
    },
  )
  return formatContextLocationLabel(contextType, contextId, t, { entityLabel })
}
