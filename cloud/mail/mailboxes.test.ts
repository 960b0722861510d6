/*
 * Checks over HTTP that mail and documents stay with the people who may read them. All tests share
 * one cloud with its seeded users, so what one leaves behind is there for the next. Ids are looked
 * up directly in the tables, because the user who must be kept out could not learn them through
 * the API.
 */
import { expect, it } from 'vitest'
import { testCloud } from '../../tests/support/test-cloud.ts'
import { mailAccounts, mailThreads } from './mail.ts'
import { WORKSPACE } from '../seed/ids.ts'
import { PROJECTS } from '../seed/plan.ts'

const WS = '/orgs/acme/workspaces/default'
const MAIL = `${WS}/plugins/email/mail`

const local = testCloud()
const ada = local.as('ada')
const lea = local.as('lea')

/**
 * Finds Ada's own mailbox and one conversation in it; both have to be in the seed, or the lookup
 * throws before anything is tested.
 */
const personal = () => {
  const { cloud } = local.server
  const isOwn = ({ email }: { email: string }) => email === 'ada@studio.test'
  const { id, email } = mailAccounts(cloud).find((row) => row.workspaceId === WORKSPACE && isOwn(row))!
  return { id, email, threadId: mailThreads(cloud).find(({ accountId }) => accountId === id)!.id }
}

it('shows a personal mailbox to its owner alone, whichever way is tried', async () => {
  const { id, threadId } = personal()
  const draft = { accountId: id, projectId: PROJECTS.relaunch.id }
  // The draft is written first, because two of the attempts below need the id of one that exists.
  const { body: written } = await ada('POST', `${MAIL}/drafts`, draft)
  // Searches the whole answer for the mailbox id, so it would notice a leak in any field. Asking
  // as Ada as well shows that the id does appear for somebody allowed to see it.
  const found = async (who: typeof ada, path: string) =>
    JSON.stringify((await who('GET', `${MAIL}/${path}`)).body).includes(id) ? 'told' : 'silent'
  expect([await found(ada, 'accounts'), await found(lea, 'accounts')]).toEqual(['told', 'silent'])
  const tries: [method: string, path: string, body?: object][] = [
    ['GET', `folders?accountId=${id}`],
    ['GET', `contacts?accountId=${id}`],
    ['GET', `threads/${threadId}`],
    ['GET', `threads/${threadId}/bodies`],
    ['POST', 'threads/actions', { threadIds: [threadId], action: 'delete' }],
    ['GET', `drafts/${written.id}`],
    ['POST', 'outbox', { draftId: written.id, idempotencyKey: 'a' }],
    ['DELETE', `accounts/${id}`],
    ['PUT', `accounts/${id}/agent-grants`, {}],
  ]
  // The path stands beside the status so that a failing comparison names the request.
  for (const [method, path, body] of tries)
    expect([path, (await lea(method, `${MAIL}/${path}`, body)).status]).toEqual([path, 404])
  // The list does not refuse a foreign mailbox but comes back empty, so it is checked apart from
  // the attempts that end in 404.
  const listed = async (who: typeof ada) => (await who('GET', `${MAIL}/threads?accountId=${id}`)).body.total
  expect([(await listed(ada)) > 0, await listed(lea)]).toEqual([true, 0])
})

it('lets nobody else connect it again', async () => {
  const { email, id } = personal()
  const servers = { password: 'right', imapHost: 'imap.studio.test', smtpHost: 'smtp.studio.test' }
  const connect = (who: typeof ada) => who('POST', `${MAIL}/connect/imap-smtp`, { email, ...servers })
  expect((await connect(lea)).body.code).toBe('MAIL_ACCOUNT_OWNED_ELSEWHERE')
  // The owner gets the existing mailbox back under the same id, not a second one.
  expect((await connect(ada)).body.id).toBe(id)
})

it('gives no document by mail that is kept from whoever asks', async () => {
  const file = new FormData()
  file.set('file', new File(['Raises'], 'raises.txt'))
  const { id } = (await ada('POST', `${WS}/documents/import-file`, file)).body
  const marc = local.as('marc')
  const read = () => marc('GET', `${MAIL}/documents/${id}/attachment`)
  // Marc can read the document before it is restricted, which proves that the later 404 comes from
  // the restriction and not from a wrong path.
  expect((await read()).status).toBe(200)
  await ada('PATCH', `${WS}/documents/${id}`, { accessMode: 'restricted' })
  expect((await read()).status).toBe(404)
})
