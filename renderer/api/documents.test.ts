/*
 * Checks the calls for documents, folders, meetings and media. A table first pairs calls with
 * their method, address, error key and body; single tests then feed replies through `answer` and
 * check what callers get back, among them replies that are incomplete or can't be read in full.
 * Some tests read a document and then save it, because what was noted in the reading decides
 * whether the save may go out. The last test sends nothing and merges two records in memory.
 */
import { describe, expect, it } from 'vitest'
import { text } from '../core/i18n.ts'
import * as folders from './document-folders.ts'
import * as documents from './documents.ts'
import { DocumentContentConflictError } from './errors.ts'
import * as media from './media.ts'
import * as meetings from './meetings.ts'
import { answer, AT, fakeCloud, proveRoutes } from '../../tests/support/api-calls.ts'

/**
 * For calls that resolve to no value, such as a permanent deletion.
 */
const nothing = { gives: undefined }
/**
 * In the expected form bodies the file shows up by its name, `a.pdf`.
 */
const file = new File(['a'], 'a.pdf')
const place = { contextType: 'project', contextId: 'p' } as const
const folder = { name: 'A', ...place }
const shares = [{ granteeUserId: 'u', role: 'viewer' as const }]
/**
 * The finalize row expects no field for the empty title, whereas a duration of 0 and an empty list
 * are still sent, as `0` and `[]`.
 */
const meeting = { title: '', timezone: 'Europe/Paris', durationMs: 0, partDurationsMs: [] }

describe('each call', () => {
  // Several rows hold values that are easily lost or sent by mistake. A limit of 0 still goes out
  // as `limit=0`, and `includeScopes` goes out as `false` when left out, but `hard: false` leaves
  // no trace beside `cascade=true`. For media, the title is trimmed to `A` and a search of one
  // blank is dropped.
  proveRoutes([
    [
      'GET {ws}/documents/explorer?contextType=project&contextId=p&includeScopes=false',
      () => documents.getDocumentExplorer(...AT, 'project', 'p'),
      'api.documents.fetchError',
    ],
    [
      'GET {ws}/documents/archived?contextType=project&contextId=p&includeScopes=true',
      () => documents.listArchivedDocuments(...AT, { ...place, includeScopes: true }),
      'api.documents.fetchArchivedError',
    ],
    [
      'GET {ws}/documents/summaries?limit=0',
      () => documents.listDocumentSummaries(...AT, 0),
      'api.documents.fetchError',
    ],
    [
      'POST {ws}/documents',
      () => documents.createDocument(...AT, { title: 'A' }),
      'api.documents.createError',
      { body: { title: 'A' } },
    ],
    [
      'POST {ws}/documents/import-file',
      () => documents.importDocumentFile(...AT, file, place),
      'api.documents.importFileError',
      {
        body: [
          ['contextType', 'project'],
          ['contextId', 'p'],
          ['file', 'a.pdf'],
        ],
      },
    ],
    [
      'PATCH {ws}/documents/d',
      () => documents.updateDocument(...AT, 'd', { content: '', baseContentRevision: 2 }),
      'api.documents.updateError',
      { body: { content: '', baseContentRevision: 2 } },
    ],
    [
      'POST {ws}/documents/d/move',
      () => documents.moveDocument(...AT, 'd', { folderId: null }),
      'api.documents.updateError',
      { body: { folderId: null } },
    ],
    [
      'PUT {ws}/documents/d/shares',
      () => documents.setDocumentShares(...AT, 'd', shares),
      'api.documents.updateError',
      { body: { shares } },
    ],
    [
      'DELETE {ws}/documents/d?hard=true',
      () => documents.deleteDocumentPermanently(...AT, 'd'),
      'api.documents.deleteError',
      nothing,
    ],
    [
      'POST {ws}/documents/d/review',
      () => documents.reviewDocument(...AT, 'd', 'approved'),
      'api.documents.reviewError',
      { body: { action: 'approved' } },
    ],
    [
      'POST {ws}/document-folders',
      () => folders.createDocumentFolder(...AT, folder),
      'api.documents.createError',
      { body: folder },
    ],
    [
      'PATCH {ws}/document-folders/f',
      () => folders.updateDocumentFolder(...AT, 'f', { name: 'B' }),
      'api.documents.updateError',
      { body: { name: 'B' } },
    ],
    [
      'POST {ws}/document-folders/f/move',
      () => folders.moveDocumentFolder(...AT, 'f', { parentId: 'g' }),
      'api.documents.updateError',
      { body: { parentId: 'g' } },
    ],
    [
      'DELETE {ws}/document-folders/f?cascade=true',
      () => folders.deleteDocumentFolder(...AT, 'f', { cascade: true, hard: false }),
      'api.documents.deleteError',
      nothing,
    ],
    [
      'PUT {ws}/document-folders/f/shares',
      () => folders.setDocumentFolderShares(...AT, 'f', shares),
      'api.documents.updateError',
      { body: { shares } },
    ],
    [
      'POST {ws}/projects/p/meetings/live-transcription',
      () => meetings.transcribeMeetingChunk(...AT, 'p', file, { sequence: 0, elapsedMs: 0 }),
      'api.meetings.liveTranscriptionError',
      {
        body: [
          ['sequence', '0'],
          ['elapsedMs', '0'],
          ['file', 'a.pdf'],
        ],
      },
    ],
    [
      'POST {ws}/projects/p/meetings/finalize',
      () => meetings.finalizeMeeting(...AT, 'p', [file, file], meeting),
      'api.meetings.finalizeError',
      {
        body: [
          ['timezone', 'Europe/Paris'],
          ['durationMs', '0'],
          ['partDurationsMs', '[]'],
          ['files', 'a.pdf'],
          ['files', 'a.pdf'],
        ],
      },
    ],
    [
      'PATCH {ws}/meetings/m/speakers',
      () => meetings.updateMeetingSpeakers(...AT, 'm', { s: 'Ada' }),
      'api.meetings.updateSpeakersError',
      { body: { speakerMap: { s: 'Ada' } } },
    ],
    [
      'POST {ws}/documents/d/meeting-report',
      () => meetings.refreshMeetingReport(...AT, 'd'),
      'api.meetings.reportError',
      { body: { mode: 'refresh' } },
    ],
    [
      'GET {ws}/media-assets?projectId=p&limit=20',
      () => media.listMediaAssets(...AT, { limit: 20, q: ' ', projectId: 'p' }),
      'api.mediaAssets.fetchError',
    ],
    [
      'POST {ws}/media-assets?cardId=c&title=A',
      () => media.uploadMediaAsset(...AT, file, { title: ' A ', cardId: 'c' }),
      'api.mediaAssets.uploadError',
      { body: [['file', 'a.pdf']] },
    ],
    [
      'PATCH {ws}/media-assets/a',
      () => media.updateMediaAsset(...AT, 'a', { cardId: null }),
      'api.mediaAssets.updateError',
      { body: { cardId: null } },
    ],
  ])
})

describe('answers of their own', () => {
  fakeCloud()

  it('a document that somebody saved meanwhile is not overwritten', async () => {
    const code = 'DOCUMENT_CONTENT_CONFLICT'
    // Status and code must both match. The 409 gives a conflict error, in which the revision `4`
    // becomes `null` because it came as text and not as a number; the 400 with the same code stays
    // an ordinary error.
    answer({ status: 409, body: { code, currentRevision: '4', updatedById: 'u' } }, { status: 400, body: { code } })
    // Empty changes name no tags, so the guard against partly read tags is not asked.
    const refused = await documents.updateDocument(...AT, 'd', {}).catch((error: unknown) => error)
    expect(refused).toBeInstanceOf(DocumentContentConflictError)
    expect(refused).toMatchObject({ currentRevision: null, updatedById: 'u' })
    await expect(documents.updateDocument(...AT, 'd', {})).rejects.not.toBeInstanceOf(DocumentContentConflictError)
  })

  it('a document in which nothing was written yet opens, one that can not be read does not', async () => {
    // `null` for content and tags opens as empty text and an empty list. In the second reply the
    // content is an object, which `content?` does not let pass, although the tags are fine.
    answer({ body: { id: 'd', content: null, tags: null } }, { body: { id: 'd', content: { type: 'doc' }, tags: [] } })
    expect(await documents.getDocument(...AT, 'd')).toEqual({ id: 'd', content: '', tags: [] })
    await expect(documents.getDocument(...AT, 'd')).rejects.toThrow(text('api.documents.fetchError'))
  })

  it('the shares of a document come whole to whoever may change them, and need not come to others', async () => {
    const read = () => documents.getDocumentProperties(...AT, 'd')
    // Neither reply holds shares. For a reader who can't manage them that means an empty list; for
    // one who can, the empty list could be saved over the real shares, so the reading fails.
    answer({ body: { canManageShares: false } }, { body: { canManageShares: true } })
    expect(await read()).toMatchObject({ shares: [], linkedCards: [] })
    await expect(read()).rejects.toThrow(text('api.documents.fetchError'))
  })

  it('shares of which some could not be read are shown, and not saved without those', async () => {
    const read = () => documents.getDocumentProperties(...AT, 'd')
    // `null` is dropped and the one real share is shown. The gap is noted for `d`, so the save
    // below is refused before a request goes out, with the text of a failed fetch.
    answer({ body: { canManageShares: true, shares: [null, ...shares] } })
    expect((await read()).shares).toEqual(shares)
    await expect(documents.setDocumentShares(...AT, 'd', shares)).rejects.toThrow(text('api.documents.fetchError'))
    // A whole reading of the same document lifts the refusal, and the same save goes through.
    answer({ body: { canManageShares: true, shares } }, { body: shares })
    await read()
    expect(await documents.setDocumentShares(...AT, 'd', shares)).toEqual(shares)
  })

  it('a card without documents on some levels shows those of the others', async () => {
    const own = { id: 'd', content: '', tags: [] }
    const none = { scope: [], project: [], workspace: [], organization: [] }
    // `project: null` and the three absent levels become empty lists, while an object in place of
    // the list in `direct` fails the call.
    answer({ body: { direct: [own], project: null } }, { body: { direct: { id: 'd' } } })
    expect(await documents.listCardDocuments(...AT, 'p', 'c')).toEqual({ ...none, direct: [own] })
    await expect(documents.listCardDocuments(...AT, 'p', 'c')).rejects.toThrow(text('api.documents.fetchCardDocsError'))
  })

  it('a document whose marks can’t be read stands beside the others, and its marks are never stored anew', async () => {
    // Tags that are an object count as unreadable: the document is listed with none, and the
    // listing alone is enough to have a later save of tags refused.
    answer({ body: [{ id: 'd', content: '', tags: {} }] })
    expect(await documents.listAllDocuments(...AT)).toEqual([{ id: 'd', content: '', tags: [] }])
    await expect(documents.updateDocument(...AT, 'd', { tags: ['new'] })).rejects.toThrow()
    // The text `old` is no list and gives no tags; of `[null, 'old', 7]` only `old` is left.
    // Storing `['new']` after either would wipe marks that the reader never saw.
    for (const tags of ['old', [null, 'old', 7]]) {
      answer({ body: { id: 'd', title: 'Plan', tags } })
      expect(await documents.getDocument(...AT, 'd')).toMatchObject({
        title: 'Plan',
        tags: tags === 'old' ? [] : ['old'],
      })
      await expect(documents.updateDocument(...AT, 'd', { tags: ['new'] })).rejects.toThrow()
    }
    // The first reading is whole, so the save after it passes. The second has `null` tags and no
    // title either, which counts as unreadable, so the save is refused without using up the fourth
    // reply.
    answer({ body: { id: 'd', tags: ['old'] } }, { body: {} }, { body: { id: 'd', tags: null } }, { body: {} })
    await documents.getDocument(...AT, 'd')
    await documents.updateDocument(...AT, 'd', { tags: ['old', 'new'] })
    await documents.getDocument(...AT, 'd')
    await expect(documents.updateDocument(...AT, 'd', { tags: ['new'] })).rejects.toThrow()
    // With a title beside it, `null` means that there are no tags yet, and the first one may be
    // saved.
    answer({ body: { id: 'd', title: 'Plan', tags: null } }, { body: {} })
    await documents.getDocument(...AT, 'd')
    await documents.updateDocument(...AT, 'd', { tags: ['first'] })
  })

  it('a document that was not made from a file has no source', async () => {
    // The 404 is an answer here and not a failure.
    answer({ status: 404 })
    expect(await documents.getDocumentSourceMetadata(...AT, 'd')).toBeNull()
  })

  it('a saved review is told to every screen, a refused one is not', async () => {
    const told: unknown[] = []
    // Keeps what each event carries, so that both the number of events and their content can be
    // checked.
    const listen = (event: Event) => told.push((event as CustomEvent).detail)
    window.addEventListener(documents.DOCUMENT_REVIEWED_EVENT, listen)
    answer({ body: { id: 'd' } }, { status: 403 })
    await documents.reviewDocument(...AT, 'd', 'changes_requested', 'Shorter')
    await expect(documents.reviewDocument(...AT, 'd', 'approved')).rejects.toThrow(text('api.error.forbidden'))
    // Removed ahead of the check below, so that a failed comparison does not leave it on the
    // window.
    window.removeEventListener(documents.DOCUMENT_REVIEWED_EVENT, listen)
    // One entry for two calls: the refused review rejects before `tellPage` is reached. The note
    // `Shorter` is sent to the cloud but is not part of the event.
    expect(told).toEqual([{ document: { id: 'd' }, action: 'changes_requested' }])
  })

  it('a full page of images leads to the next one', async () => {
    const items = [
      { id: 'a', createdAt: '1' },
      { id: 'b', createdAt: '2' },
    ]
    // This one reply serves the next three calls, which differ only in their limit.
    answer({ body: items })
    // Two items for a limit of 2 make a full page, so the cursor is built from the last item's
    // `createdAt` and `id`, as `2|b`. For a limit of 3 the same two are a short page and end the
    // list.
    expect(await media.listMediaAssetsPage(...AT, { limit: 2 })).toEqual({ items, total: null, nextAfter: '2|b' })
    expect(await media.listMediaAssetsPage(...AT, { limit: 3 })).toMatchObject({ nextAfter: null })
    expect(await media.listMediaAssetsPage(...AT)).toMatchObject({ nextAfter: null })
    // Three rows for a limit of 3 are a full page, even though `null` is then dropped. Counting
    // the two that are left would end the list too early. The second reply is no list and fails.
    answer({ body: [null, ...items] }, { body: {} })
    expect(await media.listMediaAssetsPage(...AT, { limit: 3 })).toMatchObject({ items, nextAfter: '2|b' })
    await expect(media.listMediaAssetsPage(...AT)).rejects.toThrow(text('api.mediaAssets.fetchError'))
  })
})

it('an update keeps what it leaves out, but not the path of another folder', () => {
  const before = { id: 'd', title: 'A', folderId: 'f', folderPath: [{ id: 'f', name: 'F' }], effectiveRole: 'editor' }
  const merge = (update: object) =>
    documents.mergeDocumentRecord(before as documents.Document, update as documents.Document)
  // A role of `null` counts as left out, so `editor` stays, and the path stays because the folder
  // is still `f`.
  expect(merge({ id: 'd', title: 'B', folderId: 'f', effectiveRole: null })).toEqual({ ...before, title: 'B' })
  // The folder changed from `f` to `g` and no path came along. The old path would name the wrong
  // folder, so the result has none.
  expect(merge({ id: 'd', title: 'A', folderId: 'g' })).toEqual({
    id: 'd',
    title: 'A',
    folderId: 'g',
    effectiveRole: 'editor',
  })
})
