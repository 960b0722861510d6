import type { DocumentFolder } from '../api/document-folders.ts'
import type { Document, DocumentContextType } from '../api/documents.ts'
import type { Translate } from '../core/i18n.ts'
import type { TextKey } from '../core/texts.ts'

/** A document or a folder, as far as its place is concerned. */
type Placed = { contextType: DocumentContextType } & Partial<
  Pick<Document, 'organizationId' | 'workspaceId' | 'projectId' | 'scopeId' | 'folderId' | 'folderPath'>
> &
  Partial<Pick<DocumentFolder, 'parentId'>>

type Folder = Pick<DocumentFolder, 'id' | 'name'> & { parentId?: string | null }

interface Named {
  id: string
  name: string
}

/** Where somebody is: documents of the organization and of the workspace are named after it. */
export interface PlacesSnapshot {
  currentOrg?: Named | null
  currentWorkspace?: Named | null
}

interface NamesById {
  projectNameById: ReadonlyMap<string, string>
  scopeNameById: ReadonlyMap<string, string>
}

/** The kind of a place, followed by its name or, where nobody knows it, the beginning of its id. */
export function formatContextLocationLabel(
  contextType: string,
  contextId: string | null | undefined,
  t: Translate,
  { entityLabel }: { entityLabel?: string | null | undefined } = {},
): string {
  const name = entityLabel?.trim() || contextId?.slice(0, 8)
  return [t(`knowledge.context.${contextType}` as TextKey), name].filter(Boolean).join(' · ')
}

/** The names from the top folder down. */
export function buildFolderPath(folder: Folder, folders: readonly Folder[]): string {
  const names: string[] = []
  const visited = new Set<string>()
  for (let at: Folder | undefined = folder; at && !visited.has(at.id);) {
    visited.add(at.id)
    names.unshift(at.name)
    const { parentId }: Folder = at
    at = folders.find(({ id }) => id === parentId)
  }
  return names.join(' / ')
}

/** The name of the project, board, workspace or organization that something belongs to. */
export function getDocumentEntityLabel(
  { contextType, projectId, scopeId, workspaceId, organizationId }: Placed,
  labels: ReadonlyMap<string, string>,
  { currentOrg, currentWorkspace }: PlacesSnapshot,
  { projectNameById, scopeNameById }: NamesById,
): string | undefined {
  switch (contextType) {
    case 'project':
      return projectId ? (labels.get(`project:${projectId}`) ?? projectNameById.get(projectId)) : undefined
    case 'scope':
      return projectId && scopeId
        ? (labels.get(`scope:${projectId}:${scopeId}`) ?? scopeNameById.get(scopeId))
        : undefined
    case 'workspace':
      return workspaceId && currentWorkspace?.id === workspaceId ? currentWorkspace.name : undefined
    case 'organization':
      return organizationId && currentOrg?.id === organizationId ? currentOrg.name : undefined
  }
}

const CONTEXT_IDS = { project: 'projectId', scope: 'scopeId', workspace: 'workspaceId' } as const

/** Where a document or a folder stands, in words. */
export function getDocumentLocationLabel(
  item: Placed,
  t: Translate,
  { folders, entityLabel }: { folders?: readonly Folder[]; entityLabel?: string | undefined } = {},
): string {
  const contextId = item[CONTEXT_IDS[item.contextType as keyof typeof CONTEXT_IDS] ?? 'organizationId']
  const inside = folders?.find(({ id }) => id === (item.folderId || item.parentId))
  const path = item.folderPath?.length
    ? item.folderPath.map(({ name }) => name).join(' / ')
    : inside && buildFolderPath(inside, folders!)
  return [formatContextLocationLabel(item.contextType, contextId, t, { entityLabel }), path].filter(Boolean).join(' · ')
}
