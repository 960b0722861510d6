/*
 * Reads, saves, shares, reviews and archives the documents of a workspace, and brings sparse
 * replies into a shape that callers can rely on. Tags and shares are saved as whole lists, so a
 * save based on a partial reading would delete what was not seen. To prevent this, readings are
 * noted under keys such as `tags d` or `shares d`, and `updateDocument` and `setDocumentShares`
 * ask for that note before they send anything. The notes are shared through `sound-replies.ts`, so
 * a reading in one place affects a save in another.
 */
import type { TextKey } from '../core/texts.ts'
import { call, callJson, callList, fetchFile, form, workspaceApiPath, query, readIfAny } from './client.ts'
import type { DocumentFolder } from './document-folders.ts'
import { DocumentContentConflictError } from './errors.ts'
import { fillParts } from './plain-parts.ts'
import { isShortened, isWholeFor, noteReading, refuseReadInPart, soundRows, unexpected } from './sound-replies.ts'
import { tellPage } from './page-events.ts'

export type DocumentContextType = 'organization' | 'workspace' | 'project' | 'scope'
export type DocumentRole = 'viewer' | 'editor' | 'manager'
export type DocumentReviewStatus = 'pending_review' | 'approved' | 'changes_requested'

/** Where documents and folders lie. */
export interface DocumentPlace {
  contextType: DocumentContextType
  contextId: string
  organizationId?: string | null
  workspaceId?: string | null
  projectId?: string | null
  scopeId?: string | null
}

export interface Document extends DocumentPlace {
  id: string
  title: string
  description?: string | null
  /**
   * Text in both formats: a `tiptap_json` document holds its JSON as a string, and `getDocument`
   * refuses one that comes as an object.
   */
  content: string
  contentFormat: 'tiptap_json' | 'markdown'
  /** Grows with each saved content. */
  contentRevision: number
  docType: string
  /**
   * Saved as a whole list, so a change has to send the old tags along with the new ones.
   */
  tags: string[]
  folderId?: string | null
  folderPath?: { id: string; name: string }[]
  order?: number
  reviewStatus?: DocumentReviewStatus | null
  reviewedAt?: string | null
  reviewNote?: string | null
  /** What the reader may do. */
  effectiveRole?: DocumentRole
  sharedWithMe?: boolean
  accessMode?: 'inherited' | 'restricted'
  ownerId?: string | null
  archived?: boolean
  archivedAt?: string | null
  indexStatus?: 'pending' | 'indexing' | 'indexed' | 'failed'
  lastIndexedAt?: string | null
  indexError?: string | null
  createdAt: string
  updatedAt: string
}

/**
 * Carries neither content nor tags nor a revision, so it is enough for a list but not for editing.
 */
export type DocumentSummary = Pick<
  Document,
  'id' | 'title' | 'docType' | 'folderId' | 'folderPath' | 'contextType' | 'projectId' | 'scopeId' | 'reviewStatus'
> &
  Pick<Document, 'effectiveRole' | 'updatedAt'>

export interface DocumentShare {
  granteeUserId: string
  role: DocumentRole
}

export interface DocumentProperties {
  document: Document
  shares: DocumentShare[]
  /**
   * Decides what absent shares mean: an error when true, an empty list when false.
   */
  canManageShares: boolean
  linkedCards: { cardId: string; projectId: string; title: string; linkedAt: string }[]
}

export interface DocumentsHealthReport {
  total: number
  indexed: number
  pending: number
  indexing: number
  failed: number
  inReview: number
  stale: number
}

export interface DocumentSourceFileMetadata {
  originalName: string
  /** `pdf`, `image` or `document`; anything else has no preview. */
  previewKind: string
  /** `encrypted` and `conversion_error` are worth a notice. */
  extractionState: string
  extracted: boolean
}

/**
 * Both the type below and the lists read in `listCardDocuments` come from this array, so a further
 * level is added here alone.
 */
const CARD_LEVELS = ['direct', 'scope', 'project', 'workspace', 'organization'] as const
/** The documents that a card sees, by how far away they lie. */
export type CardDocumentsByLevel = Record<(typeof CARD_LEVELS)[number], Document[]>

interface Library {
  folders: DocumentFolder[]
  documents: Document[]
}

/** Where nothing was written or marked yet, a cloud may send nothing. */
export const filledDocument = (document: Document): Document =>
  document.tags && typeof document.content === 'string'
    ? document
    : { ...document, content: document.content ?? '', tags: document.tags ?? [] }
/** Marks are saved as a whole: those that can't be read are never stored as they are here. */
function readTags(document: Document): Document {
  // `null` is none, unless nothing else could be read either.
  const isNone = document.tags === undefined || (document.tags === null && typeof document.title === 'string')
  // Anything but a list is treated as empty here; `isWhole` then decides whether that is the truth
  // or a gap.
  const given: readonly unknown[] = Array.isArray(document.tags) ? document.tags : []
  const tags = given.filter((tag) => typeof tag === 'string')
  // Whole means that there are no tags, or a list from which nothing fell out. `[null, 'old', 7]`
  // keeps one of three and is not whole.
  const isWhole = isNone || (Array.isArray(document.tags) && tags.length === given.length)
  // A list that was already shortened before it came here would pass the count above, so that is
  // asked separately. The result is noted for whole readings too, which lets a good reading lift
  // the refusal left by a bad one.
  noteReading(`tags ${document.id}`, !isWhole || isShortened(document, 'tags'))
  return filledDocument(isWhole ? document : { ...document, tags })
}
/**
 * Unusable rows have to go first, since `readTags` looks into each row and would throw on `null`.
 */
const readable = (documents: readonly Document[], fallback: TextKey = 'api.documents.fetchError') =>
  soundRows(documents, fallback).map(readTags)
const filledLibrary = ({ documents, ...library }: Library): Library => ({
  ...library,
  documents: readable(documents),
})

/** An update may leave out what depends on the reader, and the path when the folder did not change. */
export const mergeDocumentRecord = (previous: Document, update: Document): Document => {
  // Only these three fall back on `previous`. Everything else is taken from `update` alone, so a
  // field that is missing there is missing in the result.
  const { effectiveRole, sharedWithMe, folderPath, ...rest } = update
  // `??` treats `null` like an absent value but keeps `false`, so `sharedWithMe: false` replaces
  // an earlier `true`. The old path is used again only under the same folder id.
  const merged = {
    effectiveRole: effectiveRole ?? previous.effectiveRole,
    sharedWithMe: sharedWithMe ?? previous.sharedWithMe,
    folderPath: folderPath ?? (update.folderId === previous.folderId ? previous.folderPath : undefined),
  }
  // What neither record knows is left out, so the result gets no keys that hold `undefined`.
  const known = Object.entries(merged).filter(([, value]) => value !== undefined)
  return { ...rest, ...Object.fromEntries(known) }
}

/**
 * `includeScopes` is turned into text because `query` leaves out a plain `false`, and this address
 * is meant to carry `includeScopes=false`.
 */
export const getDocumentExplorer = async (
  org: string,
  ws: string,
  contextType: DocumentContextType,
  contextId: string,
  includeScopes = false,
) =>
  filledLibrary(
    await callJson<Library>(
      'GET',
      workspaceApiPath(org, ws)`/documents/explorer` +
        query({ contextType, contextId, includeScopes: String(includeScopes) }),
      'api.documents.fetchError',
      { lists: ['folders', 'documents'] },
    ),
  )

export const listArchivedDocuments = (
  org: string,
  ws: string,
  context: { contextType?: DocumentContextType; contextId?: string; includeScopes?: boolean } = {},
) =>
  callJson<Library>(
    'GET',
    workspaceApiPath(org, ws)`/documents/archived` + query({ ...context }),
    'api.documents.fetchArchivedError',
    { lists: ['folders', 'documents'] },
  )

/**
 * For routes whose reply is the list itself. Tags are noted per document, so listing is enough to
 * guard a later save, even if the document was never opened.
 */
const listDocuments = async (address: string, fallback: TextKey) =>
  (await callList<Document>('GET', address, fallback)).map(readTags)

export const listAllDocuments = (org: string, ws: string) =>
  listDocuments(workspaceApiPath(org, ws)`/documents/all`, 'api.documents.fetchError')

/**
 * Without a limit the parameter is not sent; a limit of 0 goes out as `limit=0`.
 */
export const listDocumentSummaries = (org: string, ws: string, limit?: number) =>
  callJson<{ data: DocumentSummary[]; total: number }>(
    'GET',
    workspaceApiPath(org, ws)`/documents/summaries` + query({ limit: limit?.toString() }),
    'api.documents.fetchError',
    { lists: ['data'] },
  )

export const getDocumentsHealth = (org: string, ws: string) =>
  callJson<DocumentsHealthReport>('GET', workspaceApiPath(org, ws)`/documents/health`, 'api.documents.fetchError')

export const listProjectDocuments = (org: string, ws: string, projectId: string) =>
  listDocuments(workspaceApiPath(org, ws)`/projects/${projectId}/documents/all`, 'api.documents.fetchProjectError')

export const createDocument = (org: string, ws: string, document: Partial<Document>) =>
  callJson<Document>('POST', workspaceApiPath(org, ws)`/documents`, 'api.documents.createError', { json: document })

/**
 * Goes out as a form and not as JSON, because it carries the file. An empty folder id is turned
 * into `undefined`, which adds no field.
 */
export const importDocumentFile = (
  org: string,
  ws: string,
  file: File,
  { contextType, contextId, folderId }: { contextType: DocumentContextType; contextId: string; folderId?: string },
) =>
  callJson<Document>('POST', workspaceApiPath(org, ws)`/documents/import-file`, 'api.documents.importFileError', {
    isLong: true,
    form: form({ contextType, contextId, folderId: folderId || undefined, file }),
  })

/**
 * `content?` accepts content that is absent or `null`, which then becomes empty text, and refuses
 * any other kind. The tags are noted as well, so this reading decides whether `updateDocument` may
 * store new ones.
 */
export const getDocument = async (org: string, ws: string, documentId: string) =>
  readTags(
    await callJson<Document>('GET', workspaceApiPath(org, ws)`/documents/${documentId}`, 'api.documents.fetchError', {
      texts: ['content?'],
    }),
  )

/** New content names the revision that it was written on, and is refused when somebody saved a newer one. */
export async function updateDocument(
  org: string,
  ws: string,
  documentId: string,
  changes: Partial<Document> & { baseContentRevision?: number },
) {
  // Only changes that name tags are held back, and an empty list counts as naming them. Title or
  // content can still be saved after a partial reading.
  if (changes.tags) refuseReadInPart(`tags ${documentId}`, 'api.documents.updateError')
  return callJson<Document>('PATCH', workspaceApiPath(org, ws)`/documents/${documentId}`, 'api.documents.updateError', {
    json: changes,
    refusal({ code, currentRevision, updatedById }, status) {
      // With `undefined` the client goes on to its usual error, so a 409 for another reason is not
      // mistaken for a conflict.
      if (status !== 409 || code !== 'DOCUMENT_CONTENT_CONFLICT') return undefined
      // The conflict is reported even if its details can't be read: a revision that comes as the
      // text `4` is given as `null`, not converted.
      return new DocumentContentConflictError(
        typeof currentRevision === 'number' ? currentRevision : null,
        typeof updatedById === 'string' ? updatedById : null,
      )
    },
  })
}

/** Nothing for a document that was not made from a file. */
export const getDocumentSourceMetadata = (org: string, ws: string, documentId: string) =>
  readIfAny<DocumentSourceFileMetadata>(
    workspaceApiPath(org, ws)`/documents/${documentId}/source-file/metadata`,
    'documents.sourcePreviewLoadError',
  )

export const getDocumentSourceFile = (org: string, ws: string, documentId: string) =>
  fetchFile(workspaceApiPath(org, ws)`/documents/${documentId}/source-file`, 'documents.sourcePreviewLoadError')

export const getDocumentSourcePreview = (org: string, ws: string, documentId: string) =>
  fetchFile(workspaceApiPath(org, ws)`/documents/${documentId}/source-file/preview`, 'documents.sourcePreviewLoadError')

export const extractDocumentSource = (org: string, ws: string, documentId: string) =>
  callJson<Document>(
    'POST',
    workspaceApiPath(org, ws)`/documents/${documentId}/source-file/extract`,
    'documents.sourceExtractError',
    { isLong: true },
  )

/**
 * `folderId: null` is sent as it stands and names no folder.
 */
export const moveDocument = (org: string, ws: string, documentId: string, place: { folderId: string | null }) =>
  callJson<Document>('POST', workspaceApiPath(org, ws)`/documents/${documentId}/move`, 'api.documents.updateError', {
    json: place,
  })

/**
 * Stricter than the reading below: without the `?`, the list has to be there, and each share in it
 * needs its role as text.
 */
const isWholeShares = isWholeFor({ lists: ['shares'], texts: ['shares.role'] })

/** Whoever manages the shares saves them as a whole; others may not be told of them. */
export async function getDocumentProperties(org: string, ws: string, documentId: string) {
  const properties = await callJson<DocumentProperties>(
    'GET',
    workspaceApiPath(org, ws)`/documents/${documentId}/properties`,
    'api.documents.fetchError',
    { lists: ['shares?'], plain: { linkedCards: [] } },
  )
  // For a manager, an absent list must not pass as an empty one, because the next save would then
  // remove the real shares.
  if (properties.canManageShares && !isWholeShares(properties)) throw unexpected('api.documents.fetchError')
  // Unreadable shares are already dropped at this point and the remaining ones look complete.
  // `[null, share]` therefore shows one share, and this note keeps `setDocumentShares` from saving
  // just that one.
  noteReading(`shares ${documentId}`, isShortened(properties, 'shares'))
  // Filled last: ahead of the check for managers, an absent list would already look like an empty
  // one.
  return fillParts(properties, { shares: [] })
}

export async function setDocumentShares(org: string, ws: string, documentId: string, shares: DocumentShare[]) {
  // The request replaces the whole list, so a share that was dropped in reading would be deleted
  // by it. The refusal lasts until the properties of this document have been read whole.
  refuseReadInPart(`shares ${documentId}`, 'api.documents.fetchError')
  return callList<DocumentShare>(
    'PUT',
    workspaceApiPath(org, ws)`/documents/${documentId}/shares`,
    'api.documents.updateError',
    { json: { shares } },
  )
}

/**
 * Shares its method and address with the permanent deletion; only the missing `hard=true` makes
 * this the one that `unarchiveDocument` can undo.
 */
export const archiveDocument = (org: string, ws: string, documentId: string) =>
  call('DELETE', workspaceApiPath(org, ws)`/documents/${documentId}`, 'api.documents.archiveError')

export const deleteDocumentPermanently = (org: string, ws: string, documentId: string) =>
  call(
    'DELETE',
    workspaceApiPath(org, ws)`/documents/${documentId}` + query({ hard: true }),
    'api.documents.deleteError',
  )

export const unarchiveDocument = (org: string, ws: string, documentId: string) =>
  callJson<Document>(
    'POST',
    workspaceApiPath(org, ws)`/documents/${documentId}/unarchive`,
    'api.documents.unarchiveError',
  )

export type DocumentReviewAction = 'approved' | 'changes_requested'

/** Tells every screen that shows the document, or asked for its review. */
export const DOCUMENT_REVIEWED_EVENT = 'quillon:document-reviewed'

export async function reviewDocument(
  org: string,
  ws: string,
  documentId: string,
  action: DocumentReviewAction,
  note?: string,
): Promise<Document> {
  // A review without a note sends just the action, since an `undefined` field does not appear in
  // JSON.
  const document = await callJson<Document>(
    'POST',
    workspaceApiPath(org, ws)`/documents/${documentId}/review`,
    'api.documents.reviewError',
    { json: { action, note } },
  )
  // Has to stay behind the awaited call: a refused review rejects there, and no screen is told of
  // a decision that was not kept. The event carries the document as the cloud returned it.
  tellPage(DOCUMENT_REVIEWED_EVENT, { document, action })
  return document
}

export const summarizeDocument = (org: string, ws: string, documentId: string) =>
  callJson<{ summary: string }>(
    'POST',
    workspaceApiPath(org, ws)`/documents/${documentId}/summary`,
    'api.documents.summaryError',
    { isLong: true },
  )

/** A level without documents may be missing in the reply. */
export async function listCardDocuments(org: string, ws: string, projectId: string, cardId: string) {
  const levels = await callJson<Partial<CardDocumentsByLevel>>(
    'GET',
    workspaceApiPath(org, ws)`/projects/${projectId}/cards/${cardId}/documents`,
    'api.documents.fetchCardDocsError',
    { lists: CARD_LEVELS.map((level) => `${level}?`) },
  )
  // Built from `CARD_LEVELS` and not from the reply, so all five levels are present and unknown
  // fields are left out. `{ direct: [own], project: null }` gives one document under `direct` and
  // four empty lists.
  return Object.fromEntries(
    CARD_LEVELS.map((level) => [level, readable(levels[level] ?? [], 'api.documents.fetchCardDocsError')]),
  ) as CardDocumentsByLevel
}

/**
 * One flat list, unlike `listCardDocuments`, which sorts by level; the tags are checked and noted
 * in the same way.
 */
export const listLinkableCardDocuments = (org: string, ws: string, projectId: string, cardId: string) =>
  listDocuments(
    workspaceApiPath(org, ws)`/projects/${projectId}/cards/${cardId}/documents/linkable`,
    'api.documents.fetchCardDocsError',
  )

/**
 * Linking and unlinking use the same address and differ only in the method; the path names both
 * the card and the document, so no body is needed.
 */
export const linkCardDocument = (org: string, ws: string, projectId: string, cardId: string, documentId: string) =>
  call(
    'POST',
    workspaceApiPath(org, ws)`/projects/${projectId}/cards/${cardId}/documents/${documentId}/link`,
    'api.documents.linkError',
  )

export const unlinkCardDocument = (org: string, ws: string, projectId: string, cardId: string, documentId: string) =>
  call(
    'DELETE',
    workspaceApiPath(org, ws)`/projects/${projectId}/cards/${cardId}/documents/${documentId}/link`,
    'api.documents.unlinkError',
  )
