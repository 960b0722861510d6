/*
 * Keeps the tree of document folders in a workspace: creating, renaming, moving, sharing,
 * archiving, restoring and deleting. Routes that name a folder start with folderOf, which wants
 * any role in it, or managed, which wants a manager. Patch and move end in change, which stamps
 * the time, announces the folder and returns it as the caller sees it. Deleting and restoring act
 * on the whole subtree, with the documents that lie in it.
 */
import { Refusal, requiredText, type Routes, type WorkspaceCall } from '../server/api.ts'
import {
  documentLinks,
  documents,
  folderFor,
  folders,
  placeIn,
  roleIn,
  toFolder,
  treeOf,
  type FolderRow,
} from '../documents/documents.ts'
import { fieldsOf, now, rowOf, rowsOf } from '../server/input.ts'
import { isOnHold } from '../mail/legal-holds.ts'
import { tellCockpit } from '../server/rooms.ts'
import { sharesIn } from './documents.ts'

const folderOf = (call: WorkspaceCall): FolderRow => {
  const row = rowOf(call, folders(call.cloud), call.params['folderId'], 'FOLDER_NOT_FOUND')
  // Whoever has no role in a folder gets the same 404 as for one that does not exist, and so does
  // not learn of it.
  if (!roleIn(call.cloud, row, call.user.id)) throw new Refusal(404, 'FOLDER_NOT_FOUND', 'There is no such folder.')
  return row
}

const managed = (call: WorkspaceCall): FolderRow => {
  const row = folderOf(call)
  // A 403 gives nothing away here, since folderOf has already established that the caller may see
  // the folder.
  if (roleIn(call.cloud, row, call.user.id) !== 'manager')
    throw new Refusal(403, 'AUTHORIZATION_MISSING_PERMISSION', 'Somebody else manages this folder.')
  return row
}

/** Two folders side by side have two names. */
function freeName(call: WorkspaceCall, name: string, { parentId, contextId, id }: Partial<FolderRow>) {
  // Rivals share both parent and context. Archived folders give up their names, and the folder
  // itself is left out, so a patch may keep its own name. An undefined parentId means the top
  // level, as null does.
  const siblings = rowsOf(call, folders(call.cloud)).filter(
    (row) => row.id !== id && row.parentId === (parentId ?? null) && row.contextId === contextId && !row.archivedAt,
  )
  // Upper and lower case make no difference: Plans is refused beside plans.
  if (siblings.some((row) => row.name.toLowerCase() === name.toLowerCase()))
    throw new Refusal(409, 'DUPLICATE_FOLDER_NAME', 'There is such a folder already.')
  return name
}

/**
 * Gathers a folder's subtree, itself included, and the documents lying in it. Archived documents
 * are not filtered out, so they count in the preview and go with a deletion.
 */
const below = (call: WorkspaceCall, folder: FolderRow) => {
  const tree = treeOf(call.cloud, folder)
  const ids = new Set(tree.map(({ id }) => id))
  return { tree, inside: documents(call.cloud).filter(({ folderId }) => ids.has(folderId ?? '')) }
}

const routes: Routes = (api, cloud) => {
  const read = (call: WorkspaceCall, row: FolderRow) => toFolder(cloud, row, call.user.id)
  const tell = ({ workspaceId, id }: FolderRow, action?: 'created' | 'deleted') =>
    tellCockpit(cloud, workspaceId, 'folder', id, action)
  const change = (call: WorkspaceCall, { id }: FolderRow, fields: Partial<FolderRow>) => {
    const row = folders(cloud).change(id, { ...fields, updatedAt: now() })
    tell(row)
    return read(call, row)
  }

  api.workspace.post('/document-folders', 'document.create', (call) => {
    const place = placeIn(call)
    const parentId = folderFor(call, fieldsOf<FolderRow>(call.body, { parentId: 'text?' }).parentId, place)
    const name = requiredText(call.body, 'name', 'DOCUMENT_FOLDER_NAME_REQUIRED')
    // The count of folders present becomes the order: with 4 there, the new one gets 4. freeName
    // runs while the row is being put together, so a clash throws before anything is added.
    const row = folders(cloud).add({
      ...place,
      workspaceId: call.workspace.id,
      name: freeName(call, name, { parentId, contextId: place.contextId }),
      parentId,
      order: rowsOf(call, folders(cloud)).length,
      ownerId: call.user.id,
      accessMode: 'inherited',
      shares: [],
      archivedAt: null,
      createdAt: now(),
      updatedAt: now(),
    })
    tell(row, 'created')
    return read(call, row)
  })
  api.workspace.patch('/document-folders/:folderId', 'document.update', (call) => {
    const fields = fieldsOf<FolderRow>(call.body, { order: 'number', accessMode: ['inherited', 'restricted'] })
    // Changing accessMode asks for a manager; name and order ask only for a role in the folder,
    // besides the permission of the route.
    const row = fields.accessMode ? managed(call) : folderOf(call)
    // Without a name in the body the present one is kept, and it still passes through freeName.
    const name =
      call.body['name'] === undefined ? row.name : requiredText(call.body, 'name', 'DOCUMENT_FOLDER_NAME_REQUIRED')
    return change(call, row, { ...fields, name: freeName(call, name, row) })
  })
  api.workspace.post('/document-folders/:folderId/move', 'document.update', (call) => {
    const row = folderOf(call)
    // A body without parentId moves the folder to the top level.
    const { parentId = null } = fieldsOf<FolderRow>(call.body, { parentId: 'text?' })
    // The tree holds the folder itself and what is below it. Accepting one of these as parent
    // would close a circle with no way up to the top.
    if (parentId && treeOf(cloud, row).some(({ id }) => id === parentId))
      throw new Refusal(400, 'INVALID_REQUEST_BODY', 'A folder does not fit into itself.')
    folderFor(call, parentId, { ...row, role: roleIn(cloud, row, call.user.id) })
    // Called for its refusal only: the name stays, but it has to be free among the folders at the
    // new place.
    freeName(call, row.name, { ...row, parentId })
    return change(call, row, { parentId })
  })
  api.workspace.get('/document-folders/:folderId/delete-preview', 'document.read', (call) => {
    const { tree, inside } = below(call, folderOf(call))
    const ids = new Set(inside.map(({ id }) => id))
    const cardLinkCount = documentLinks(cloud).filter(({ documentId }) => ids.has(documentId)).length
    // folderCount includes the folder itself, so one with two subfolders gives 3. The numbers come
    // from below, as those of the deletion do.
    return { folderCount: tree.length, documentCount: inside.length, cardLinkCount }
  })
  api.workspace.delete('/document-folders/:folderId', 'document.archive', (call) => {
    const row = managed(call)
    const { tree, inside } = below(call, row)
    const isHard = call.query['hard'] === 'true'
    if (isHard && !call.permissions.includes('document.delete'))
      throw new Refusal(403, 'AUTHORIZATION_MISSING_PERMISSION', 'You may only archive it.')
    // A tree of length 1 is the folder alone. Anything more, or a single document, needs
    // cascade=true.
    if (call.query['cascade'] !== 'true' && (tree.length > 1 || inside.length))
      throw new Refusal(409, 'FOLDER_NOT_EMPTY', 'The folder is not empty.')
    // One entry the caller does not manage stops the whole operation. This and the other checks
    // precede the first write, so a refusal leaves everything in place.
    if ([...tree, ...inside].some((entry) => roleIn(cloud, entry, call.user.id) !== 'manager'))
      throw new Refusal(409, 'RESTRICTED_DESCENDANTS', 'Something in it belongs to somebody else.')
    // Asked only for a hard deletion, because archiving keeps the rows.
    if (isHard && inside.some(({ projectId }) => isOnHold(cloud, projectId)))
      throw new Refusal(409, 'DOCUMENT_LEGAL_HOLD', 'A legal hold keeps it.')
    if (isHard) {
      for (const { id } of tree) folders(cloud).remove(id)
      for (const { id } of inside) documents(cloud).remove(id)
    } else for (const row of [...tree, ...inside]) row.archivedAt = now()
    // Announced as deleted in both cases, archived or removed.
    tell(row, 'deleted')
    return { folderCount: tree.length, documentCount: inside.length }
  })
  api.workspace.post('/document-folders/:folderId/unarchive', 'document.archive', (call) => {
    const row = managed(call)
    // Otherwise the folder would come back under a parent that is still archived.
    if (folders(cloud).get(row.parentId ?? '')?.archivedAt)
      throw new Refusal(409, 'PARENT_ARCHIVED', 'Restore the folder above it first.')
    // Each document found below is restored, also one that had been archived by itself before the
    // folder was.
    for (const document of below(call, row).inside) document.archivedAt = null
    for (const folder of treeOf(cloud, row)) folder.archivedAt = null
    tell(row)
    return read(call, row)
  })
  api.workspace.get('/document-folders/:folderId/shares', 'document.read', (call) => folderOf(call).shares)
  api.workspace.put('/document-folders/:folderId/shares', 'document.share', (call) => {
    const row = managed(call)
    // The new list replaces the old one whole. sharesIn throws before the assignment, so a refused
    // list leaves the shares untouched.
    row.shares = sharesIn(call, row)
    return row.shares
  })
}
export default routes
