/*
 * Exercises documents, the picture library, meetings and mail through the HTTP routes of one test
 * cloud, signed in as Ada, Marc or Nora. Most steps create their data with a request, feed the ids
 * and revisions from its answer into the next one, and compare status codes or bodies. The
 * requests inside a test build on each other, so their order matters.
 */
import { expect, it } from 'vitest'
import { paint } from '../server/pictures.ts'
import { PEOPLE } from '../seed/ids.ts'
import { PROJECTS, seedId } from '../seed/plan.ts'
import { testCloud } from '../../tests/support/test-cloud.ts'

const WS = '/orgs/acme/workspaces/default'
const MAIL = `${WS}/plugins/email/mail`

const local = testCloud()
const ada = local.as('ada')
const marc = local.as('marc')
const nora = local.as('nora')

const idsOf = (rows: { id: string }[]) => rows.map(({ id }) => id)
/**
 * The file is set after the other fields, so a field that is also called file would be replaced by
 * it.
 */
const formWith = (file: File, fields: Record<string, string> = {}) => {
  const form = new FormData()
  for (const [name, value] of Object.entries(fields)) form.set(name, value)
  form.set('file', file)
  return form
}

it('keeps the newer text when two people write in one document', async () => {
  const { id, contentRevision } = (await ada('POST', `${WS}/documents`, { title: 'Shared', content: '' })).body
  // Both writers quote the revision from the creation, as two people would who opened the same
  // text. The first save raises it by one, which leaves the second with an outdated base.
  const save = (who: typeof ada, content: string) =>
    who('PATCH', `${WS}/documents/${id}`, { content, baseContentRevision: contentRevision })
  expect((await save(marc, 'First')).status).toBe(200)
  // The refusal carries the current revision and who wrote it, and the read below proves that the
  // refused text replaced nothing.
  expect(await save(ada, 'Second')).toMatchObject({
    status: 409,
    body: { code: 'DOCUMENT_CONTENT_CONFLICT', currentRevision: contentRevision + 1, updatedById: PEOPLE.marc },
  })
  expect((await ada('GET', `${WS}/documents/${id}`)).body.content).toBe('First')
})

it('shows a restricted document to those it is shared with only', async () => {
  const { id } = (await marc('POST', `${WS}/documents`, { title: 'Secret', accessMode: 'restricted' })).body
  const shares = [{ granteeUserId: PEOPLE.nora, role: 'viewer' }]
  // Without a share the answer is 404, as for a document that does not exist. Once Nora is a
  // viewer she knows of it, so a forbidden change gets 403 instead.
  expect((await nora('GET', `${WS}/documents/${id}`)).status).toBe(404)
  // Marc owns the document, yet Ada sets its shares: being kept to a few people does not shut out
  // those whose permissions make them managers.
  await ada('PUT', `${WS}/documents/${id}/shares`, { shares })
  expect((await nora('GET', `${WS}/documents/${id}`)).body.effectiveRole).toBe('viewer')
  expect((await nora('PATCH', `${WS}/documents/${id}`, { title: 'Mine' })).status).toBe(403)
})

it('keeps an uploaded picture as it came, and pages the others each once', async () => {
  const bytes = paint(40, 30, [255, 255, 255], [0, 0, 0])
  // The accented name checks that letters outside ASCII survive the upload form.
  const picture = new File([new Uint8Array(bytes)], 'Été.png', { type: 'image/png' })
  const asset = (await ada('POST', `${WS}/media-assets`, formWith(picture))).body
  expect(asset).toMatchObject({ originalName: 'Été.png', size: bytes.length, width: 40, height: 30 })
  const file = await ada('GET', asset.url)
  expect(file.headers.get('content-type')).toBe('image/png')
  // The refusal is 415, unsupported media type, because the library takes pictures and this is a
  // text file.
  expect((await ada('POST', `${WS}/media-assets`, formWith(new File(['x'], 'a.txt')))).status).toBe(415)

  // The cursor is the creation time and the id of the last row seen, joined by a bar. The id
  // separates pictures that share a creation time.
  const page = async (after = '') => (await ada('GET', `${WS}/media-assets?limit=40&after=${after}`)).body
  const first = await page()
  const { createdAt, id } = first.at(-1)
  // Two pages of 40 reach at most 80 pictures, so this comparison needs a library no larger than
  // that.
  const all = idsOf([...first, ...(await page(encodeURIComponent(`${createdAt}|${id}`)))])
  const whole = idsOf((await ada('GET', `${WS}/media-assets?limit=500`)).body)
  // A set as large as the list means no picture came twice, and a list as long as the whole means
  // none was skipped.
  expect([all.length, new Set(all).size]).toEqual([whole.length, whole.length])
  // With 40 pictures or fewer the second page would be empty and paging would go untested.
  expect(whole.length).toBeGreaterThan(40)
})

it('keeps a picture that a text shows, also when it has left the library', async () => {
  const picture = new File([new Uint8Array(paint(40, 30, [0, 0, 0], [9, 9, 9]))], 'a.png', { type: 'image/png' })
  const upload = async () => (await ada('POST', `${WS}/media-assets`, formWith(picture))).body
  // The same bytes are uploaded twice, so the two assets differ in whether a text shows them and
  // not in their content.
  const [shown, other] = [await upload(), await upload()]
  // The text holds a full address while the asset's url is just a path, so the search for uses has
  // to recognise the path inside it.
  await ada('POST', `${WS}/documents`, { title: 'With a picture', content: `![](https://cloud.test${shown.url})` })
  for (const { id } of [shown, other]) await ada('DELETE', `${WS}/media-assets/${id}`)
  const listed = idsOf((await ada('GET', `${WS}/media-assets?limit=500`)).body)
  expect([listed.includes(shown.id), listed.includes(other.id)]).toEqual([false, false])
  // Both have left the list, but the file in use is still served, since deleting it would break
  // the document.
  expect([(await ada('GET', shown.url)).status, (await ada('GET', other.url)).status]).toEqual([200, 404])
})

it('names a speaker without touching what people have written into the report', async () => {
  const form = new FormData()
  form.append('files', new File(['sound'], 'meeting-part-1.webm'))
  const finalize = `${WS}/projects/${PROJECTS.relaunch.id}/meetings/finalize`
  const { meeting, document } = (await ada('POST', finalize, form)).body
  const [speaker] = meeting.speakers
  // The words in front stand for what a person typed; a report rendered afresh would lose them.
  const content = `Mine. ${document.content}`
  await ada('PATCH', `${WS}/documents/${document.id}`, { content })
  // In a replacement string, $& means the matched text. A rename that passed the name as a plain
  // string would insert the old name here, which is why the expected text is built with a function
  // as well.
  const speakerMap = { [speaker.id]: 'Nora $&' }
  const named = (await ada('PATCH', `${WS}/meetings/${meeting.id}/speakers`, { speakerMap })).body
  expect(named.document.content).toBe(content.replaceAll(`**${speaker.label}**`, () => '**Nora $&**'))
})

it('sends a draft once, however often the button was pressed, and takes it back in time', async () => {
  const [{ id: accountId }] = (await ada('GET', `${MAIL}/accounts`)).body
  const write = async (email: string) => {
    const draft = (await ada('POST', `${MAIL}/drafts`, { accountId, projectId: PROJECTS.relaunch.id })).body
    const text = { revision: draft.revision, to: [{ email }], subject: 'Hello', bodyText: 'Good morning' }
    expect((await ada('PUT', `${MAIL}/drafts/${draft.id}`, text)).status).toBe(200)
    // The first save moved the draft to a new revision, so the same request sent again is out of
    // date and gets 409.
    expect((await ada('PUT', `${MAIL}/drafts/${draft.id}`, text)).status).toBe(409)
    return draft.id
  }
  // Each call makes a new idempotency key, so a second send cannot be recognised by its key; it
  // has to be refused because of the draft itself.
  const send = (draftId: string) => ada('POST', `${MAIL}/outbox`, { draftId, idempotencyKey: crypto.randomUUID() })
  const look = async (id: string) => (await ada('GET', `${MAIL}/outbox/${id}`)).body

  const taken = await write('sofia@harbor-ceramics.test')
  const { id } = (await send(taken)).body
  expect((await send(taken)).body.code).toBe('MAIL_SEND_IN_PROGRESS')
  // Taking the mail back works while the undo period runs, and it frees the draft to be sent again
  // below.
  expect((await ada('DELETE', `${MAIL}/outbox/${id}`)).body.status).toBe('cancelled')
  // With no undo period the next send goes out at once, so its status can be read without waiting.
  await ada('PUT', `${MAIL}/preferences`, { undoSendSeconds: 0 })
  expect((await look((await send(taken)).body.id)).status).toBe('sent')
  const { items } = (await ada('GET', `${MAIL}/threads?accountId=${accountId}&limit=1`)).body
  expect(items[0]).toMatchObject({ subject: 'Hello', primaryProject: { id: PROJECTS.relaunch.id } })

  // The .invalid ending is reserved and never resolves, which makes it a dependable address for a
  // failed delivery.
  const lost = (await send(await write('nobody@gone.invalid'))).body
  expect(await look(lost.id)).toMatchObject({ status: 'failed', lastError: expect.stringContaining('gone.invalid') })
})

it('files the earlier mail of a sender, but not what another project holds', async () => {
  const thread = seedId(62, 4)
  const link = { primaryProjectId: PROJECTS.relaunch.id, referenceProjectIds: [] }
  // Linking one conversation by hand returns senders for whom a rule could be made; the first of
  // them is used for the rest of the test.
  const { autoLinkCandidate } = (await ada('PUT', `${MAIL}/threads/${thread}/link`, link)).body
  const [{ email: senderEmail }] = autoLinkCandidate.candidates
  const rule = { accountId: autoLinkCandidate.accountId, projectId: PROJECTS.relaunch.id, senderEmail }
  // The preview is asked before the rule exists, so that its count can be held against what the
  // backfill really links.
  const { indexedThreadCount } = (await ada('POST', `${MAIL}/rules/sender-auto-link/preview`, rule)).body
  const order = { ...rule, includeHistory: true }
  const { backfill } = (await ada('POST', `${MAIL}/rules/sender-auto-link`, order)).body
  const look = async () => (await ada('GET', `${MAIL}/rule-backfills/${backfill.id}`)).body
  // The backfill goes on after the rule has been answered, so its counts are read once it reports
  // completion.
  await expect.poll(async () => (await look()).status).toBe('completed')
  expect(await look()).toMatchObject({ linkedCount: indexedThreadCount, alreadyLinkedCount: 1 })
  expect((await look()).skippedConflictCount).toBeGreaterThan(0)
})

it('deletes nothing that a legal hold keeps', async () => {
  const document = `${WS}/documents/${seedId(40, 21)}`
  expect((await ada('DELETE', `${document}?hard=true`)).body.code).toBe('DOCUMENT_LEGAL_HOLD')
  const hold = `${MAIL}/projects/${PROJECTS.northwind.id}/legal-hold`
  // The same deletion is tried before and after the release, so nothing but the hold can explain
  // the different answers.
  await ada('POST', `${hold}/release`, { confirmed: true, reason: 'It is settled' })
  expect((await ada('DELETE', `${document}?hard=true`)).status).toBe(204)
})
