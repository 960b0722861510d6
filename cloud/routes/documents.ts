/*
 * Serves the documents of a workspace: lists, creation, file import, editing, review, sharing,
 * archiving, source files and links to cards. A single document is read or altered only after
 * documentOf has weighed the caller's role in it, while lists are cut down by visibleTo. Edits,
 * moves, reviews and archiving end in change, which stamps time and editor, announces the document
 * and returns it as the caller sees it. contentRevision counts the changes of the text and lets a
 * save based on an older one be refused. The folder routes share sharesIn.
 */
import type { Document, DocumentRole, DocumentShare } from '../../renderer/api/documents.ts'
import { assertMay, Refusal, requiredText, type Routes, type WorkspaceCall } from '../server/api.ts'
import { cards } from '../projects/cards.ts'
import { isOnHold } from '../mail/legal-holds.ts'
import {
  addDocument,
  documentLinks,
  documentsAround,
  documents,
  folderFor,
  folders,
  placeIn,
  RANK,
  roleIn,
  toDocument,
  toFolder,
  visibleTo,
  type DocumentRow,
} from '../documents/documents.ts'
import { files, readForm, sendFile, storeFile } from '../server/files.ts'
import { fieldsOf, newestBy, now, numberIn, recordsOf, rowOf, rowsOf, textOf } from '../server/input.ts'
import { write } from '../server/pictures.ts'
import { membershipOf } from '../server/directory.ts'
import { projectOf, seesProject } from '../projects/projects.ts'
import { tellCockpit } from '../server/rooms.ts'
import { scopes } from '../projects/scopes.ts'
import { cardOf } from './cards.ts'

/** A document of the workspace, that of the address when no other is named, for whoever may do this much with it. */
export function documentOf(
  call: WorkspaceCall,
  needed: DocumentRole = 'viewer',
  id = call.params['documentId'],
): DocumentRow {
  const row = rowOf(call, documents(call.cloud), id, 'DOCUMENT_NOT_FOUND')
  const role = roleIn(call.cloud, row, call.user.id)
  // No role at all looks like a missing document; a role that is too low gets the 403 below, since
  // its holder may know the document exists.
  if (!role) throw new Refusal(404, 'DOCUMENT_NOT_FOUND', 'There is no such document.')
  // Works only while RANK lists the roles from the weakest to the strongest. A viewer where editor
  // is needed has the lower index and is refused; a manager passes.
  if (RANK.indexOf(role) < RANK.indexOf(needed))
    throw new Refusal(403, 'AUTHORIZATION_MISSING_PERMISSION', `This needs the role ${needed}.`)
  return row
}

const read = (call: WorkspaceCall, row: DocumentRow) => toDocument(call.cloud, row, call.user.id)

function change(call: WorkspaceCall, { id, workspaceId }: DocumentRow, fields: Partial<DocumentRow>) {
  // The stamps follow the spread, so fields cannot override them. A later save conflict reports
  // this updatedById to the one who was too late.
  const row = documents(call.cloud).change(id, { ...fields, updatedAt: now(), updatedById: call.user.id })
  tellCockpit(call.cloud, workspaceId, 'document', id)
  return read(call, row)
}

const living = (call: WorkspaceCall) =>
  visibleTo(call.cloud, rowsOf(call, documents(call.cloud)), call.user.id).filter(({ archivedAt }) => !archivedAt)

/** What lies in the place of the query; a project's place can take in those of its boards. */
function inPlace(call: WorkspaceCall) {
  const { contextType, contextId, includeScopes } = call.query
  // For project P with scopes S1 and S2 the list becomes P, S1, S2 when includeScopes is the text
  // true, and stays P otherwise. Without a contextId the returned test lets every row through.
  const places = [contextId]
  if (contextType === 'project' && includeScopes === 'true')
    places.push(
      ...scopes(call.cloud)
        .filter(({ projectId }) => projectId === contextId)
        .map(({ id }) => id),
    )
  return (row: { contextId: string }) => !contextId || places.includes(row.contextId)
}

const library = (call: WorkspaceCall, isArchived: boolean) => {
  // Built once, so the scopes are searched a single time and the same test serves folders and
  // documents.
  const isAsked = inPlace(call)
  // Folders and documents are split by the same rule: no archivedAt means living. One call
  // therefore returns either the living or the archived, never a mixture.
  const wanted = (row: { contextId: string; archivedAt: string | null }) =>
    isAsked(row) && Boolean(row.archivedAt) === isArchived
  const { cloud, user } = call
  return {
    folders: visibleTo(cloud, rowsOf(call, folders(cloud)), user.id)
      .filter(wanted)
      .map((row) => toFolder(cloud, row, user.id)),
    documents: visibleTo(cloud, rowsOf(call, documents(cloud)), user.id)
      .filter(wanted)
      .map((row) => read(call, row)),
  }
}

/**
 * What a request may set on a document directly. Owner, revision, review and archive state are
 * absent, because the routes set those themselves.
 */
const FIELDS = {
  title: 'text',
  description: 'text?',
  content: 'text',
  contentFormat: ['tiptap_json', 'markdown'],
  docType: 'text',
  tags: 'texts',
  folderId: 'text?',
  accessMode: ['inherited', 'restricted'],
} as const

function fieldsIn({ body }: WorkspaceCall) {
  const fields = fieldsOf<DocumentRow>(body, FIELDS)
  // A patch may leave the title out, but one that is sent has to pass requiredText, with the same
  // error code as at creation.
  if (fields.title !== undefined) fields.title = requiredText(body, 'title', 'DOCUMENT_TITLE_REQUIRED')
  return fields
}

/** The new list of those with whom a thing is shared: members of the workspace. Who has left it falls out. */
export function sharesIn({ cloud, workspace, body }: WorkspaceCall, { shares: before }: Pick<DocumentRow, 'shares'>) {
  const asked = recordsOf<DocumentShare>(body, 'shares', { granteeUserId: 'text', role: RANK }) ?? []
  // Entries without a user or a role are dropped silently instead of failing the request.
  const shares = asked.filter((share): share is DocumentShare => Boolean(share.granteeUserId && share.role))
  const isMember = ({ granteeUserId }: DocumentShare) => Boolean(membershipOf(cloud, workspace.id, granteeUserId))
  const isKnown = ({ granteeUserId }: DocumentShare) => before.some((share) => share.granteeUserId === granteeUserId)
  // Someone new from outside the workspace fails the whole request, while someone already on the
  // list who has left is merely dropped. With A on the old list but gone, and B a member, asking
  // for A and B gives B alone; adding an outsider C gives a 404.
  if (shares.some((share) => !isMember(share) && !isKnown(share)))
    throw new Refusal(404, 'USER_NOT_FOUND', 'They do not belong to the workspace.')
  return shares.filter(isMember)
}

/** What the editor's own document says, without its formats. */
const wordsIn = (json: string) =>
  [...json.matchAll(/"text":("(?:[^"\\]|\\.)*")/g)].map(([, quoted]) => JSON.parse(quoted!) as string).join(' ')

/**
 * Endings whose bytes the import reads as text straight away. As with the kinds below, case does
 * not matter.
 */
const TEXTUAL = /\.(txt|md|csv|json|xml|ya?ml|html?|log)$/i

const KINDS = [
  [/\.pdf$/i, 'pdf'],
  [/\.docx?$/i, 'document'],
  [/\.(png|jpe?g|webp)$/i, 'image'],
] as const
/**
 * The first matching ending decides: scan.JPG is an image, letter.docx a document, and notes.txt
 * falls through to other.
 */
const previewKind = (name: string) => KINDS.find(([ending]) => ending.test(name))?.[1] ?? 'other'

function sourceOf(call: WorkspaceCall) {
  const document = documentOf(call)
  // One 404 covers both a document that never had a source and one whose file is gone. Past the
  // check below, source is known to exist, which spares the callers a test of their own.
  const file = files(call.cloud).get(document.source?.fileId ?? '')
  if (!document.source || !file) throw new Refusal(404, 'DOCUMENT_SOURCE_NOT_FOUND', 'It was not made from a file.')
  return { document, file, source: document.source }
}

/**
 * Hands folderFor the document's own place with the caller's role in it, and returns the folder id
 * that comes back.
 */
const moveTo = (call: WorkspaceCall, row: DocumentRow, folderId: string | null) =>
  folderFor(call, folderId, { ...row, role: roleIn(call.cloud, row, call.user.id) })

const linkedIds = ({ cloud }: WorkspaceCall, cardId: string) =>
  documentLinks(cloud)
    .filter((link) => link.cardId === cardId)
    .map(({ documentId }) => documentId)

const routes: Routes = (api, cloud) => {
  api.workspace.get('/documents/explorer', 'document.read', (call) => library(call, false))
  api.workspace.get('/documents/archived', 'document.read', (call) => library(call, true))
  api.workspace.get('/documents/all', 'document.read', (call) => living(call).map((row) => read(call, row)))
  api.workspace.get('/documents/summaries', 'document.read', (call) => {
    // toSorted makes a new array, and the order has to be settled before the limit cuts, so that
    // the newest stay.
    const all = living(call).toSorted(newestBy('updatedAt'))
    const { limit } = call.query
    // Without a limit the fallback is the full length. total is counted before the cut: a limit of
    // 10 on 40 documents gives 10 rows and a total of 40.
    const data = all.slice(0, numberIn(limit, all.length)).map((row) => {
      // Takes the text out of the answer and keeps everything else.
      const { content: _, ...summary } = read(call, row)
      return summary
    })
    return { data, total: all.length }
  })
  api.workspace.get('/documents/health', 'document.read', (call) => {
    const all = living(call)
    const count = (status: Document['indexStatus']) => all.filter(({ indexStatus }) => indexStatus === status).length
    // The line for stale lies 180 days back. The times are compared as text, which works because
    // ISO times in UTC sort in the order of time. All the counts leave archived documents out.
    const old = new Date(Date.now() - 180 * 24 * 3600_000).toISOString()
    return {
      total: all.length,
      indexed: count('indexed'),
      pending: count('pending'),
      indexing: count('indexing'),
      failed: count('failed'),
      inReview: all.filter(({ reviewStatus }) => reviewStatus === 'pending_review').length,
      stale: all.filter(({ updatedAt }) => updatedAt < old).length,
    }
  })
  api.workspace.get('/projects/:projectId/documents/all', 'document.read', (call) => {
    const { id } = projectOf(call)
    return living(call)
      .filter(({ projectId }) => projectId === id)
      .map((row) => read(call, row))
  })

  api.workspace.post('/documents', 'document.create', (call) => {
    // Asked for here as well, because fieldsIn lets a missing title pass.
    const title = requiredText(call.body, 'title', 'DOCUMENT_TITLE_REQUIRED')
    const place = { ...placeIn(call), workspaceId: call.workspace.id, ownerId: call.user.id }
    const fields = fieldsIn(call)
    const folderId = folderFor(call, fields.folderId, place)
    // The order of the spread matters: place, title and the folderId returned by folderFor win
    // over what the body's fields say.
    return read(call, addDocument(cloud, { ...fields, ...place, title, folderId }))
  })
  api.workspace.post('/documents/import-file', 'document.create', async (call) => {
    const form = await readForm(call.request)
    const file = await storeFile(cloud, form.get('file'))
    // An upload arrives as a form, so its entries are put in the place of the body before placeIn
    // looks at the call.
    const place = placeIn({ ...call, body: Object.fromEntries(form) })
    // Either sign is enough: a file named README with the type text/plain counts as text, and so
    // does data.csv whatever its type.
    const isText = TEXTUAL.test(file.name) || file.type.startsWith('text/')
    // A text file gets its content at once and starts as indexed. Any other starts empty and
    // pending, with extracted false, until the extract route fills it. The title is the file name,
    // cut to 200 characters.
    const row = addDocument(cloud, {
      ...place,
      workspaceId: call.workspace.id,
      ownerId: call.user.id,
      title: file.name.slice(0, 200),
      docType: 'reference',
      tags: isText ? ['imported-file'] : ['imported-file', 'source-file'],
      folderId: folderFor(call, textOf(form.get('folderId')), place),
      content: isText ? file.bytes.toString('utf8') : '',
      indexStatus: isText ? 'indexed' : 'pending',
      source: { fileId: file.id, extracted: isText },
    })
    return read(call, row)
  })

  api.workspace.get('/documents/:documentId', 'document.read', (call) => read(call, documentOf(call)))
  api.workspace.patch('/documents/:documentId', 'document.update', (call) => {
    const fields = fieldsIn(call)
    // Who sees a document is for those who manage it.
    const row = documentOf(call, fields.accessMode === undefined ? 'editor' : 'manager')
    // A folder named in the patch goes through folderFor as in a move, before anything is written.
    if (fields.folderId !== undefined) moveTo(call, row, fields.folderId)
    // Sending the same text again does not raise the revision and cannot conflict.
    if (fields.content === undefined || fields.content === row.content) return change(call, row, fields)
    // With revision 5 stored, a base of 4 is refused and told that 5 is current, while a base of 5
    // is saved as 6. The comparison is strict, so the text "5" conflicts too. A request that names
    // no base skips the check.
    const { baseContentRevision } = call.body
    if (baseContentRevision !== undefined && baseContentRevision !== row.contentRevision)
      throw new Refusal(409, 'DOCUMENT_CONTENT_CONFLICT', 'Somebody saved a newer text.', {
        currentRevision: row.contentRevision,
        updatedById: row.updatedById,
      })
    return change(call, row, { ...fields, contentRevision: row.contentRevision + 1 })
  })
  api.workspace.delete('/documents/:documentId', 'document.archive', (call) => {
    const row = documentOf(call, 'manager')
    // Anything but hard=true only archives. The void drops what change returns, so both kinds of
    // deletion answer with nothing.
    if (call.query['hard'] !== 'true') return void change(call, row, { archivedAt: now() })
    // The route itself asks only for the permission to archive; removing for good needs this
    // second one, and no legal hold.
    assertMay(call, 'document.delete')
    if (isOnHold(cloud, row.projectId)) throw new Refusal(409, 'DOCUMENT_LEGAL_HOLD', 'A legal hold keeps it.')
    documents(cloud).remove(row.id)
    tellCockpit(cloud, row.workspaceId, 'document', row.id, 'deleted')
  })
  api.workspace.post('/documents/:documentId/unarchive', 'document.archive', (call) => {
    const row = documentOf(call, 'manager')
    // A restored document would otherwise lie in a folder that is still archived.
    if (folders(cloud).get(row.folderId ?? '')?.archivedAt)
      throw new Refusal(409, 'PARENT_ARCHIVED', 'Restore its folder first.')
    return change(call, row, { archivedAt: null })
  })
  api.workspace.post('/documents/:documentId/move', 'document.update', (call) => {
    const row = documentOf(call, 'editor')
    // A body without folderId takes the document out of its folder.
    const { folderId = null } = fieldsOf<DocumentRow>(call.body, { folderId: 'text?' })
    // moveTo runs before change is entered, so a refused folder leaves the document where it was.
    return change(call, row, { folderId: moveTo(call, row, folderId) })
  })
  api.workspace.post('/documents/:documentId/review', 'document.update', (call) => {
    const { action } = call.body
    // Only a verdict is accepted; pending_review cannot be set through this route.
    if (action !== 'approved' && action !== 'changes_requested') throw new Refusal(400, 'INVALID_REQUEST_BODY')
    const reviewNote = textOf(call.body['note']) || null
    // change stamps updatedAt as well, so a review also takes the document off the stale count of
    // the health route.
    return change(call, documentOf(call, 'editor'), { reviewStatus: action, reviewNote, reviewedAt: now() })
  })
  api.workspace.post('/documents/:documentId/summary', 'ai.use', async (call) => {
    const { title, content, contentFormat } = documentOf(call)
    await cloud.pause(1.5)
    // Markdown is taken as it is; for the editor's format wordsIn collects each quoted value after
    // "text" and parses it as JSON, which resolves escaped quotes and line breaks. Markdown signs
    // then become spaces, hyphens included, so well-known turns into two words. The split keeps
    // the closing mark with its sentence.
    const sentences = (contentFormat === 'markdown' ? content : wordsIn(content))
      .replace(/[#*_>|-]/g, ' ')
      .split(/(?<=[.!?])\s+/)
    // "One. Two! Three?" yields "One. Two!". When no words are left, the title is repeated in
    // place of the sentences.
    const summary = `**${title}**: ${sentences.slice(0, 2).join(' ').trim() || title}`
    return { summary }
  })

  api.workspace.get('/documents/:documentId/properties', 'document.read', (call) => {
    const row = documentOf(call)
    // flatMap filters and converts in one pass: links of other documents, links whose card is gone
    // and cards in projects the caller does not see all yield an empty list and vanish.
    const linkedCards = documentLinks(cloud)
      .all()
      .flatMap(({ documentId, cardId, linkedAt }) => {
        const card = documentId === row.id ? cards(cloud).get(cardId) : undefined
        return card && seesProject(cloud, call.user.id, card.projectId)
          ? [{ cardId, projectId: card.projectId, title: card.title, linkedAt }]
          : []
      })
    // The same two conditions as the route that saves the shares: the role of manager in the
    // document and the permission to share.
    const canManageShares =
      roleIn(cloud, row, call.user.id) === 'manager' && call.permissions.includes('document.share')
    return { document: read(call, row), shares: row.shares, canManageShares, linkedCards }
  })
  api.workspace.put('/documents/:documentId/shares', 'document.share', (call) => {
    const row = documentOf(call, 'manager')
    // Assigned without change, so updatedAt and updatedById keep telling of the last edit.
    row.shares = sharesIn(call, row)
    return row.shares
  })

  api.workspace.get('/documents/:documentId/source-file/metadata', 'document.read', (call) => {
    const { file, source } = sourceOf(call)
    // No recorded state means ready; the extract route refuses whenever there is one.
    const { state = 'ready', extracted } = source
    return { originalName: file.name, previewKind: previewKind(file.name), extractionState: state, extracted }
  })
  api.workspace.get('/documents/:documentId/source-file', 'document.read', (call) =>
    sendFile(cloud, call.response, sourceOf(call).file.id),
  )
  api.workspace.get('/documents/:documentId/source-file/preview', 'document.read', (call) => {
    const { file } = sourceOf(call)
    // Only .doc and .docx go on to the PDF built below; PDFs, images and everything else are sent
    // as they are.
    if (previewKind(file.name) !== 'document') return sendFile(cloud, call.response, file.id)
    const bytes = write([file.name, '', 'The pages of this file, as the cloud converts them.'])
    // sendFile takes a file id, so the PDF is stored for the length of this answer and removed
    // right after. That requires sendFile to have fetched the file by the time it returns.
    const { id } = files(cloud).add({ name: `${file.name}.pdf`, type: 'application/pdf', bytes })
    const answer = sendFile(cloud, call.response, id)
    files(cloud).remove(id)
    return answer
  })
  api.workspace.post('/documents/:documentId/source-file/extract', 'document.update', async (call) => {
    // sourceOf is content with a viewer, so the right to edit has to be tested first.
    documentOf(call, 'editor')
    const { document, file, source } = sourceOf(call)
    await cloud.pause(1.5)
    if (source.state) throw new Refusal(422, 'DOCUMENT_SOURCE_UNREADABLE', 'Nobody can read this file.')
    source.extracted = true
    // Text the document already has is kept; only an empty one is filled.
    const content = document.content || `# ${file.name}\n\nThe text of the file, as it was read.`
    // The revision rises in either case, so a save based on the earlier one is refused as a
    // conflict.
    return change(call, document, { content, contentRevision: document.contentRevision + 1, indexStatus: 'indexed' })
  })

  api.workspace.get('/projects/:projectId/cards/:cardId/documents', 'document.read', (call) => {
    const levels = documentsAround(cloud, cardOf(call), call.workspace.id, call.user.id)
    // Keeps the levels as documentsAround names them and turns the rows of each into what the
    // caller may read.
    return Object.fromEntries(
      Object.entries(levels).map(([level, rows]) => [level, rows.map((row) => read(call, row))]),
    )
  })
  api.workspace.get('/projects/:projectId/cards/:cardId/documents/linkable', 'document.read', (call) => {
    // Only direct links to this card count; a document that reaches it in another way can still be
    // offered.
    const direct = linkedIds(call, cardOf(call).id)
    return living(call)
      .filter(({ id }) => !direct.includes(id))
      .map((row) => read(call, row))
  })
  api.workspace.post('/projects/:projectId/cards/:cardId/documents/:documentId/link', 'document.update', (call) => {
    const [card, document] = [cardOf(call), documentOf(call)]
    // A repeat changes nothing: the pair keeps its one link and its first linkedAt.
    if (linkedIds(call, card.id).includes(document.id)) return
    documentLinks(cloud).add({ cardId: card.id, documentId: document.id, linkedAt: now() })
  })
  api.workspace.delete('/projects/:projectId/cards/:cardId/documents/:documentId/link', 'document.update', (call) => {
    const card = cardOf(call)
    // Searches by the ids alone without loading the document, so a link can be removed after its
    // document is gone. If there is no such link the call still succeeds.
    const link = documentLinks(cloud).find(
      ({ cardId, documentId }) => cardId === card.id && documentId === call.params['documentId'],
    )
    if (link) documentLinks(cloud).remove(link.id)
  })
}
export default routes
