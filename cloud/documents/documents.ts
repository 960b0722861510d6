import type { DocumentFolder } from '../../renderer/api/document-folders.ts'
import type {
  CardDocumentsByLevel,
  Document,
  DocumentPlace,
  DocumentRole,
  DocumentShare,
} from '../../renderer/api/documents.ts'
import type { WorkspacePermission } from '../../renderer/api/permissions.ts'
import { Refusal, type WorkspaceCall } from '../server/api.ts'
import type { Cloud } from '../server/cloud.ts'
import { permissionsOf, membershipOf } from '../server/directory.ts'
import { now, rowOf, textOf } from '../server/input.ts'
import { tellCockpit } from '../server/rooms.ts'
import { projects, seesProject } from '../projects/projects.ts'
import { scopes } from '../projects/scopes.ts'

/**
 * The part that documents and folders have in common, so that one set of access rules serves both.
 */
interface Shared {
  workspaceId: string
  projectId?: string | null
  ownerId: string
  accessMode: 'inherited' | 'restricted'
  shares: DocumentShare[]
  archivedAt: string | null
  /** The folder in which a document lies, or another folder. */
  folderId?: string | null
  parentId?: string | null
}

export interface DocumentRow
  extends Omit<Document, keyof Shared | 'effectiveRole' | 'sharedWithMe' | 'folderPath' | 'archived'>, Shared {
  folderId: string | null
  updatedById: string
  /** The file that it was made from. */
  source: { fileId: string; extracted: boolean; state?: 'encrypted' | 'conversion_error' } | null
}

export interface FolderRow
  extends Omit<DocumentFolder, keyof Shared | 'effectiveRole' | 'sharedWithMe' | 'parentKey' | 'archived'>, Shared {
  parentId: string | null
}

export const documents = (cloud: Cloud) => cloud.table<DocumentRow>('documents')
export const folders = (cloud: Cloud) => cloud.table<FolderRow>('documentFolders')
/** Which cards a document is tied to. */
export const documentLinks = (cloud: Cloud) =>
  cloud.table<{ id: string; cardId: string; documentId: string; linkedAt: string }>('documentLinks')

/** Where a new document or folder comes to lie; the place must be part of the workspace. */
export function placeIn({ cloud, workspace, organization, user, body }: WorkspaceCall): DocumentPlace {
  const contextType = body['contextType'] ?? 'workspace'
  // The workspace's id is the fallback for every kind of place, so an organization, project or
  // scope has to be named by its own id.
  const contextId = textOf(body['contextId']) || workspace.id
  const none = { organizationId: null, workspaceId: null, projectId: null, scopeId: null }
  if (contextType === 'organization' && contextId === organization.id)
    return { ...none, contextType, contextId, organizationId: contextId }
  if (contextType === 'workspace' && contextId === workspace.id)
    return { ...none, contextType, contextId, workspaceId: contextId }
  const scope = contextType === 'scope' ? scopes(cloud).get(contextId) : undefined
  // A scope leads to its project. When no scope was found, the id is tried as a project's, and the
  // last condition below then turns away a call that did not ask for a project.
  const project = projects(cloud).get(scope?.projectId ?? contextId)
  if (
    project?.workspaceId !== workspace.id ||
    !seesProject(cloud, user.id, project.id) ||
    (contextType !== 'project' && !scope)
  )
    throw new Refusal(400, 'INVALID_REQUEST_BODY', 'There is no such place for documents.')
  return scope
    ? { ...none, contextType: 'scope', contextId, projectId: project.id, scopeId: scope.id }
    : { ...none, contextType: 'project', contextId, projectId: project.id }
}

/**
 * Ordered from weakest to strongest, because roleIn compares positions in this list.
 */
export const RANK: DocumentRole[] = ['viewer', 'editor', 'manager']

/**
 * Documents carry folderId and folders carry parentId, so whichever is set names the folder above.
 */
const folderAbove = (cloud: Cloud, { folderId, parentId }: Shared) => folders(cloud).get(folderId ?? parentId ?? '')

/** What somebody may do with a document or folder; nothing when it is kept from them. */
export function roleIn(cloud: Cloud, row: Shared, userId: string): DocumentRole | undefined {
  const membership = membershipOf(cloud, row.workspaceId, userId)
  // Membership and sight of the project come first: neither ownership nor a share helps somebody
  // who lacks one of them.
  if (!membership || !seesProject(cloud, userId, row.projectId)) return undefined
  const permissions: readonly WorkspacePermission[] = permissionsOf(cloud, membership)
  // This stands before the check for restricted rows, so owners and those who may delete documents
  // also manage what is closed to others.
  if (row.ownerId === userId || permissions.includes('document.delete')) return 'manager'
  const shared = row.shares.find(({ granteeUserId }) => granteeUserId === userId)?.role
  // A restricted row ends the climb: its own shares decide and the folder above has no say.
  if (row.accessMode === 'restricted') return shared
  const above = folderAbove(cloud, row)
  // Without a folder above, the workspace permissions decide. With one, its answer counts even
  // when it is undefined, so a hidden folder hides its contents. The climb ends only if no folder
  // lies, directly or indirectly, inside itself.
  const inherited = above ? roleIn(cloud, above, userId) : permissions.includes('document.update') ? 'editor' : 'viewer'
  // Whoever manages a folder manages nobody else's documents in it.
  const usual = inherited === 'manager' ? 'editor' : inherited
  // A share can raise a role but not lower it. An editor by inheritance with a viewer share stays
  // editor, as 0 is not above 1, while somebody kept out of the folder gets in with the role of
  // the share.
  return shared && (!usual || RANK.indexOf(shared) > RANK.indexOf(usual)) ? shared : usual
}

/** The nearest folder around a thing that is not for everybody: it says who sees what lies in it. */
const keeperOf = (cloud: Cloud, folder: FolderRow | undefined): FolderRow | undefined =>
  !folder || folder.accessMode === 'restricted' ? folder : keeperOf(cloud, folderAbove(cloud, folder))

/** A folder into which the caller may put a thing of this place; none when no id is named. */
export function folderFor(
  call: WorkspaceCall,
  id: string | null | undefined,
  thing: Pick<Shared, 'folderId' | 'parentId'> & { contextId: string; role?: DocumentRole | undefined },
): string | null {
  const { cloud, user } = call
  const beforeId = thing.folderId ?? thing.parentId ?? null
  // Staying in the same folder passes without a check, so an editor can send the folder back
  // unchanged.
  if (id && id === beforeId) return id
  const folder = id ? rowOf(call, folders(cloud), id, 'FOLDER_NOT_FOUND') : undefined
  const role = folder && roleIn(cloud, folder, user.id)
  // A folder hidden from the caller gets the same code as a missing one, so the answer does not
  // give away that it exists.
  if (folder && !role) throw new Refusal(404, 'FOLDER_NOT_FOUND', 'There is no such folder.')
  if (folder && folder.contextId !== thing.contextId)
    throw new Refusal(400, 'INVALID_REQUEST_BODY', 'The folder lies in another place.')
  const before = folders(cloud).get(beforeId ?? '')
  // Two places with the same keeper, or with none, are open to the same people. Taking a document
  // from a subfolder of a restricted folder to the top changes the keeper from that folder to
  // undefined, so it counts as a move elsewhere.
  const isElsewhere = keeperOf(cloud, before) !== keeperOf(cloud, folder)
  // Viewers of the target may put nothing in it, and a change of keeper takes a manager of the
  // thing. Without thing.role, as for something new, the second condition does not apply.
  if (role === 'viewer' || (isElsewhere && thing.role && thing.role !== 'manager'))
    throw new Refusal(403, 'AUTHORIZATION_MISSING_PERMISSION', 'Somebody else decides who sees this.')
  return folder?.id ?? null
}

/**
 * The role falls back to viewer even when roleIn finds none, so this does not tell whether a
 * person may see the row; callers must settle that first.
 */
const seenBy = (cloud: Cloud, row: Shared, userId: string) => ({
  effectiveRole: roleIn(cloud, row, userId) ?? 'viewer',
  sharedWithMe: row.shares.some(({ granteeUserId }) => granteeUserId === userId),
  archived: Boolean(row.archivedAt),
})

/** The folders around a document, as far as somebody sees them. */
function pathOf(cloud: Cloud, folderId: string | null, userId: string): { id: string; name: string }[] {
  const folder = folders(cloud).get(folderId ?? '')
  // The path breaks off at the first hidden folder and leaves out those above it, even visible
  // ones. What remains runs from the outermost folder to the nearest.
  if (!folder || !roleIn(cloud, folder, userId)) return []
  return [...pathOf(cloud, folder.parentId, userId), { id: folder.id, name: folder.name }]
}

export function toDocument(cloud: Cloud, row: DocumentRow, userId: string): Document {
  // Taking these fields out keeps the list of shares, the source file and the last writer from
  // reaching the reader.
  const { shares: _s, source: _f, updatedById: _u, ...document } = row
  return { ...document, ...seenBy(cloud, row, userId), folderPath: pathOf(cloud, row.folderId, userId) }
}

export function toFolder(cloud: Cloud, row: FolderRow, userId: string): DocumentFolder {
  const { shares: _, ...folder } = row
  return { ...folder, ...seenBy(cloud, row, userId), parentKey: row.parentId ?? 'root' }
}

/** The rows of the workspace that a person may see. */
export const visibleTo = <Row extends Shared>(cloud: Cloud, rows: Row[], userId: string) =>
  rows.filter((row) => roleIn(cloud, row, userId))

/** The living documents that somebody sees from a card, by how far away they lie. */
export function documentsAround(
  cloud: Cloud,
  card: { id: string; projectId: string },
  workspaceId: string,
  userId: string,
): Record<keyof CardDocumentsByLevel, DocumentRow[]> {
  const linked = documentLinks(cloud).filter(({ cardId }) => cardId === card.id)
  const isLinked = ({ id }: DocumentRow) => linked.some(({ documentId }) => documentId === id)
  const here = documents(cloud).filter((row) => row.workspaceId === workspaceId && !row.archivedAt)
  const seen = visibleTo(cloud, here, userId)
  // Linked documents are left out of the other levels, so a document tied to the card appears
  // once, under direct.
  const others = seen.filter((row) => !isLinked(row))
  // The scope level covers every scope of the card's project, not one particular scope.
  const inProject = others.filter(({ projectId }) => projectId === card.projectId)
  return {
    direct: seen.filter(isLinked),
    scope: inProject.filter(({ contextType }) => contextType === 'scope'),
    project: inProject.filter(({ contextType }) => contextType === 'project'),
    workspace: others.filter(({ contextType }) => contextType === 'workspace'),
    organization: others.filter(({ contextType }) => contextType === 'organization'),
  }
}

type NewDocument = DocumentPlace & Pick<DocumentRow, 'workspaceId' | 'ownerId' | 'title'> & Partial<DocumentRow>

export function addDocument(cloud: Cloud, fields: NewDocument): DocumentRow {
  // The given fields come after the defaults and win over them; even a field passed as undefined
  // would blank its default. updatedById is set last, so that it falls back to the owner.
  const row = documents(cloud).add({
    description: '',
    content: '',
    contentFormat: 'markdown',
    contentRevision: 1,
    docType: 'document',
    tags: [],
    folderId: null,
    order: 0,
    accessMode: 'inherited',
    shares: [],
    archivedAt: null,
    indexStatus: 'indexed',
    lastIndexedAt: now(),
    createdAt: now(),
    updatedAt: now(),
    source: null,
    ...fields,
    updatedById: fields.updatedById ?? fields.ownerId,
  })
  // Told after the row is stored, and with the id that the table returned.
  tellCockpit(cloud, row.workspaceId, 'document', row.id, 'created')
  return row
}

/** A folder with everything below it. */
export const treeOf = (cloud: Cloud, folder: FolderRow): FolderRow[] => [
  folder,
  ...folders(cloud)
    .filter(({ parentId }) => parentId === folder.id)
    .flatMap((child) => treeOf(cloud, child)),
]
