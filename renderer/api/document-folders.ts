/*
 * Creates, changes, moves, shares and removes document folders through the workspace's
 * `/document-folders` routes. The functions keep no state: each builds its address, names the text
 * key for a failure and leaves the rest to the client. The folders themselves are listed together
 * with the documents, by `getDocumentExplorer` and `listArchivedDocuments`.
 */
import { call, callJson, callList, workspaceApiPath, query } from './client.ts'
import type { DocumentPlace, DocumentRole, DocumentShare } from './documents.ts'

export interface DocumentFolder extends DocumentPlace {
  id: string
  name: string
  parentId: string | null
  /** The parent's id, or `root`. */
  parentKey?: string
  order: number
  archived?: boolean
  archivedAt?: string | null
  sharedWithMe?: boolean
  effectiveRole?: DocumentRole
  accessMode?: 'inherited' | 'restricted'
  ownerId?: string | null
  createdAt: string
  updatedAt: string
}

export const createDocumentFolder = (
  org: string,
  ws: string,
  folder: Pick<DocumentFolder, 'name' | 'contextType' | 'contextId'> & { parentId?: string | null },
) =>
  callJson<DocumentFolder>('POST', workspaceApiPath(org, ws)`/document-folders`, 'api.documents.createError', {
    json: folder,
  })

/**
 * Sends the given fields and no others. The type admits every folder field, so nothing here limits
 * what a caller may try to change.
 */
export const updateDocumentFolder = (org: string, ws: string, folderId: string, changes: Partial<DocumentFolder>) =>
  callJson<DocumentFolder>(
    'PATCH',
    workspaceApiPath(org, ws)`/document-folders/${folderId}`,
    'api.documents.updateError',
    {
      json: changes,
    },
  )

/**
 * The parent has to be named, and `null` is sent as it stands rather than left out.
 */
export const moveDocumentFolder = (org: string, ws: string, folderId: string, place: { parentId: string | null }) =>
  callJson<DocumentFolder>(
    'POST',
    workspaceApiPath(org, ws)`/document-folders/${folderId}/move`,
    'api.documents.updateError',
    { json: place },
  )

/** Counts what would go with a folder, the folder itself included. */
export const getDocumentFolderDeletePreview = (org: string, ws: string, folderId: string) =>
  callJson<{ folderCount: number; documentCount: number; cardLinkCount: number }>(
    'GET',
    workspaceApiPath(org, ws)`/document-folders/${folderId}/delete-preview`,
    'api.documents.deleteError',
  )

/** `cascade` takes along what lies in the folder, `hard` leaves nothing to restore. */
export const deleteDocumentFolder = (
  org: string,
  ws: string,
  folderId: string,
  { cascade, hard }: { cascade?: boolean; hard?: boolean } = {},
) =>
  call(
    'DELETE',
    workspaceApiPath(org, ws)`/document-folders/${folderId}` + query({ cascade, hard }),
    'api.documents.deleteError',
  )

export const unarchiveDocumentFolder = (org: string, ws: string, folderId: string) =>
  callJson<DocumentFolder>(
    'POST',
    workspaceApiPath(org, ws)`/document-folders/${folderId}/unarchive`,
    'api.documents.unarchiveFolderError',
  )

/**
 * The list goes back as a whole through `setDocumentFolderShares`, so a share lost in reading
 * would be lost in saving too; `isSavedWhole` tells the client so.
 */
export const listDocumentFolderShares = (org: string, ws: string, folderId: string) =>
  callList<DocumentShare>(
    'GET',
    workspaceApiPath(org, ws)`/document-folders/${folderId}/shares`,
    'api.documents.fetchError',
    {
      isSavedWhole: true,
      texts: ['role'],
    },
  )

/**
 * Sends the complete list, not a change to it: to add one person, pass the present shares along
 * with the new one.
 */
export const setDocumentFolderShares = (org: string, ws: string, folderId: string, shares: DocumentShare[]) =>
  callList<DocumentShare>(
    'PUT',
    workspaceApiPath(org, ws)`/document-folders/${folderId}/shares`,
    'api.documents.updateError',
    { json: { shares } },
  )
