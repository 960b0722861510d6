/*
 * Sends comments and crash reports to the routes of a local cloud and checks what the author, the
 * team and an outsider get back. Marc writes, ada acts for the team, and lea stands for everybody
 * else. The tests share one cloud, so they use different request keys, and the unread count is
 * compared with what it was before.
 */
import { expect, it } from 'vitest'
import { paint } from '../server/pictures.ts'
import { testCloud } from '../../tests/support/test-cloud.ts'

const local = testCloud()
const marc = local.as('marc')
const ada = local.as('ada')

interface Item {
  id: string
  version: number
  status: string
  preview: string
  unreadByUser: boolean
  messages: { body: string; author?: object }[]
  attachments: { id: string }[]
}

/**
 * The file's type is only what the sender claims, so it can be set apart from what the bytes are.
 */
const comment = (requestKey: string, picture?: BlobPart, type = 'image/png') => {
  const form = new FormData()
  form.set('requestKey', requestKey)
  form.set('body', 'The board jumps.')
  form.set('context', JSON.stringify({ path: '/o/acme', platform: 'desktop', version: '1', locale: 'en' }))
  if (picture !== undefined) form.set('screenshot', new File([picture], 'board.png', { type }))
  return form
}

it('takes a comment once, and tells its author nothing that the team says among itself', async () => {
  const first = await marc('POST', '/feedback', comment('one'))
  const again = await marc('POST', '/feedback', comment('one'))
  const item = first.body as Item
  expect([first.status, (again.body as Item).id]).toEqual([200, item.id])
  const count = async () => ((await marc('GET', '/feedback/counts')).body as { unread: number }).unread
  const before = await count()

  const note = { body: 'A secret', requestKey: 'note', internal: true }
  const noted = (await ada('POST', `/admin/feedback/${item.id}/messages`, note)).body as Item
  // The same note goes out again under its key. It must change nothing, or noted.version would be
  // out of date for the second PATCH below.
  await ada('POST', `/admin/feedback/${item.id}/messages`, note)
  const change = { priority: 'urgent', requestKey: 'priority' }
  const address = `/admin/feedback/${item.id}`
  // The author's item carries authorVersion, which an internal note leaves alone while version
  // rises by one. For the team that number is out of date, hence the 409.
  expect((await ada('PATCH', address, { ...change, expectedVersion: item.version })).status).toBe(409)
  expect((await ada('PATCH', address, { ...change, expectedVersion: noted.version })).status).toBe(200)
  const seen = (await marc('GET', `/feedback/${item.id}`)).body as Item
  // Neither the note nor the new priority may show, not even as a higher version or a later
  // updatedAt.
  expect(seen).toEqual({ ...item })
  expect(JSON.stringify((await marc('GET', '/feedback?q=secret')).body)).toContain('"items":[]')
  expect(await count()).toBe(before)

  await ada('POST', `${address}/messages`, { body: 'Mended.', requestKey: 'answer', resolve: true })
  const answered = (await marc('GET', `/feedback/${item.id}`)).body as Item
  expect(answered).toMatchObject({ status: 'resolved', unreadByUser: true })
  // The internal note is absent, and resolving has added a last message with an empty body.
  expect(answered.messages.map(({ body }) => body)).toEqual(['The board jumps.', 'Mended.', ''])
  expect(answered.messages[1]!.author).toBeUndefined()
  // Something has come since the person looked.
  await marc('PATCH', `/feedback/${item.id}/read`, { seenVersion: item.version })
  expect(await count()).toBe(before + 1)
  await marc('PATCH', `/feedback/${item.id}/read`, { seenVersion: answered.version })
  expect(await count()).toBe(before)
  // Reading is no change, so the version stands still.
  expect(((await marc('GET', `/feedback/${item.id}`)).body as Item).version).toBe(answered.version)
})

it('judges a picture by its bytes, and shows it to its author and the team alone', async () => {
  expect((await marc('POST', '/feedback', comment('two', '<svg onload="alert(1)"/>'))).status).toBe(400)
  // 4 MiB are 4,194,304 bytes; this is one more.
  expect((await marc('POST', '/feedback', comment('two', new Uint8Array(4_194_305)))).status).toBe(413)
  const png = new Uint8Array(paint(4, 4, [0, 0, 0], [9, 9, 9]))
  // A refused try does not use up its request key, so "two" still works here. PNG bytes pass
  // although the type says text/html.
  const { attachments } = (await marc('POST', '/feedback', comment('two', png, 'text/html'))).body as Item
  const read = async (who: typeof marc) => (await who('GET', `/feedback/attachments/${attachments[0]!.id}`)).status
  // Lea is told that there is no such picture, not that she may not see it.
  expect([await read(marc), await read(ada), await read(local.as('lea'))]).toEqual([200, 200, 404])
  expect((await local.as('lea')('GET', '/admin/feedback')).status).toBe(403)
})

it('makes an issue of crashes with one cause, and opens it again when it comes back', async () => {
  const crash = (number: number) =>
    marc('POST', '/errors/report', { message: `Card ${number} broke`, name: 'Error', route: '/o/acme/w/default/inbox' })
  const find = async () =>
    ((await ada('GET', '/admin/errors?q=broke&status=all')).body as { items: { id: string }[] }).items
  await crash(1)
  await crash(2)
  const [issue, ...others] = await find()
  expect(others).toEqual([])
  // Both messages come down to "Card # broke", so one issue counts 2 errors but marc only once.
  expect(issue).toMatchObject({ status: 'open', occurrenceCount: 2, affectedUserCount: 1, affectedWorkspaceCount: 1 })
  await ada('PATCH', `/admin/errors/${issue!.id}`, { status: 'resolved' })
  await crash(3)
  // The count goes on from 2 to 3 on the same issue instead of starting a second one.
  expect(await find()).toMatchObject([{ status: 'open', occurrenceCount: 3, regressedAt: expect.any(String) }])
})
