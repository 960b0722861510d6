/*
 * Tests campaigns from the client's side: calls go through the renderer's own API and composer
 * modules to a test cloud, and the results are read from its sent mails and its campaign table.
 * Sending goes on in the background after a call has returned, so the tests wait with `reach` for
 * a status before they count mails. Each test gives its campaigns titles of their own, by which
 * `mails` finds what was sent for them.
 */
import { expect, it, vi } from 'vitest'
import { testClient } from '../../tests/support/client-calls.ts'
import { testCloud } from '../../tests/support/test-cloud.ts'
import { campaigns } from '../people/campaigns.ts'
import { PEOPLE } from '../seed/ids.ts'
import { accounts } from '../server/accounts.ts'
import { sentMails } from '../server/sent-mails.ts'

const local = testCloud()
const client = testClient(local, async () => ({
  ...(await import('../../renderer/api/admin-communications.ts')),
  ...(await import('../../renderer/api/announcements.ts')),
  ...(await import('../../renderer/features/admin/communications/data/campaign-work.ts')),
  ...(await import('../../renderer/features/admin/communications/logic/campaign-draft.ts')),
}))

const both = (en: string, fr: string) => ({ en, fr })
/**
 * The French body of the announcement is left empty on purpose of the first test, which expects
 * the English one in its place.
 */
const input = (title: string, channels: ('email' | 'x' | 'announcement')[]) => ({
  title,
  channels,
  content: {
    email: { subject: both(title, `${title} (fr)`), bodyHtml: both('', ''), bodyText: both('Hello', 'Bonjour') },
    announcement: { title: both(title, `${title} (fr)`), body: both('Hello', '') },
  },
  audience: {},
  scheduledAt: null,
})
/**
 * Matches by the start of the subject, so that “Spring” also finds “Spring (fr)”. No title may
 * therefore be the beginning of another one.
 */
const mails = (title: string) => sentMails(local.server.cloud).filter(({ subject }) => subject.startsWith(title))
/**
 * Asks again until the list for this status contains the campaign, and fails if that doesn't
 * happen within the time `vi.waitFor` allows.
 */
const reach = (id: string, status: string) =>
  vi.waitFor(async () =>
    expect((await client.of.listCommsCampaigns({ status })).items?.map((one) => one.id)).toContain(id),
  )

it('sends a campaign once, to the people who were counted, each in their language', async () => {
  const { cloud } = local.server
  await client.signIn('ada')
  // Nora declines news before the count is taken, so `total` must already leave her out.
  accounts(cloud).get(PEOPLE.nora)!.preferences = { productUpdatesEmailEnabled: false }
  const { total } = await client.of.previewCommsAudience({})
  const { id } = await client.of.createCommsCampaign(input('Spring', ['email', 'x', 'announcement']))
  await client.of.sendCommsCampaign(id)
  // The first call has made the campaign count as sent, though its mails may still be on their
  // way; from then on it can be neither sent again nor changed.
  await expect(client.of.sendCommsCampaign(id)).rejects.toThrow()
  await expect(client.of.updateCommsCampaign(id, input('Summer', ['email']))).rejects.toThrow()
  // X is not connected.
  await reach(id, 'partial')
  await client.of.retryCommsCampaign(id)
  await reach(id, 'partial')

  // Still one mail for each reader after the retry, because `reached` keeps the ids that were
  // already mailed. The set of addresses shows that nobody got two while somebody else got none.
  expect(mails('Spring')).toHaveLength(total)
  expect(new Set(mails('Spring').map(({ to }) => to)).size).toBe(total)
  const to = (name: string) => mails('Spring').find((mail) => mail.to === `${name}@acme.test`)
  expect([to('lea'), to('ada')]).toMatchObject([
    { subject: 'Spring (fr)', text: 'Bonjour' },
    { subject: 'Spring', text: 'Hello' },
  ])
  expect(to('nora')).toBeUndefined()
  await client.signIn('lea')
  // The title is in Lea's language, but the body falls back to English because its French text is
  // empty.
  expect(await client.of.fetchNextAnnouncement()).toMatchObject({ title: 'Spring (fr)', body: 'Hello' })
})

it('sends at the planned time, but nothing that was cancelled until then', async () => {
  await client.signIn('ada')
  const ids: string[] = []
  for (const title of ['Planned', 'Stopped']) {
    const { id } = await client.of.createCommsCampaign(input(title, ['email']))
    // The 400 ms leave room to look at the mails and to cancel the second campaign before its time
    // comes.
    await client.of.scheduleCommsCampaign(id, new Date(Date.now() + 400).toISOString())
    ids.push(id)
  }
  expect(mails('Planned')).toEqual([])
  // `waitForTime` keeps no handle to its timer, so the timer still fires and has to see from the
  // row that the campaign is no longer to be sent.
  await client.of.cancelCommsCampaign(ids[1]!)
  await reach(ids[0]!, 'sent')
  expect([mails('Planned').length > 0, mails('Stopped')]).toEqual([true, []])
})

it('stays one campaign when its composer is left and opened again while it is sent', async () => {
  const { cloud } = local.server
  await client.signIn('ada')
  const draft = client.of.draftOf(input('Twice', ['email']))
  const before = campaigns(cloud).all().length
  const kept: string[] = []
  const work = {
    ...({ mode: 'send', draft, campaignId: null, origin: 'one', baseKey: null } as const),
    onKept: (id: string) => kept.push(id),
    onOvertaken() {},
  }
  // Aimed at the request that creates a campaign, twice: the step at which a repeated attempt
  // could leave a second campaign behind.
  const lost = { kind: 'lose', method: 'POST', path: '/admin/communications/campaigns' } as const
  cloud.faults.add({ ...lost, times: 2 })
  await client.of.carryOut(work)
  // The same work again, with the same `origin` and still no `campaignId`, as from a composer that
  // was opened anew. It must end at the campaign of the first call.
  await client.of.carryOut(work)
  await reach(kept[0]!, 'sent')
  // Once it is sent, the same `origin` can't be used to carry out a different text.
  await expect(client.of.carryOut({ ...work, draft: { ...draft, title: 'Thrice' } })).rejects.toThrow()
  expect(campaigns(cloud).all()).toHaveLength(before + 1)
  expect(new Set(mails('Twice').map(({ to }) => to)).size).toBe(mails('Twice').length)
})

it('never stores a campaign over what another administrator has saved since, unless they are told', async () => {
  await client.signIn('ada')
  const { id } = await client.of.createCommsCampaign(input('Ours', ['email']))
  // The key is the draft as JSON; as `baseKey` it tells which stored version the writer started
  // from.
  const keyOf = (title: string) => JSON.stringify(client.of.draftOf(input(title, ['email'])))
  const told: string[] = []
  const work = {
    ...({ mode: 'draft', draft: client.of.draftOf(input('Mine', ['email'])), campaignId: id, origin: 'two' } as const),
    onKept() {},
    onOvertaken: ({ title }: { title?: string | null }) => told.push(title ?? ''),
  }
  await client.of.updateCommsCampaign(id, input('Theirs', ['email']))
  // The writer started from “Ours”, but “Theirs” is stored by now: the work is refused, and
  // `onOvertaken` receives the stored campaign.
  await expect(client.of.carryOut({ ...work, baseKey: keyOf('Ours') })).rejects.toThrow()
  expect([told, campaigns(local.server.cloud).get(id)!.title]).toEqual([['Theirs'], 'Theirs'])
  // Without a `baseKey` there is no version to compare with, and the draft replaces what is
  // stored.
  await client.of.carryOut({ ...work, baseKey: null })
  expect(campaigns(local.server.cloud).get(id)!.title).toBe('Mine')
})

it('gives a known password to no other server, and nothing at all to who is no administrator', async () => {
  await client.signIn('ada')
  const mailbox = (await client.of.listCommsConnections()).find(({ provider }) => provider === 'email')!
  expect(JSON.stringify(mailbox)).not.toMatch(/password/i)
  const { host, user, fromEmail } = mailbox as Record<'host' | 'user' | 'fromEmail', string>
  const fields = {
    label: 'News',
    host,
    port: 465,
    secure: true,
    user,
    fromName: 'Q',
    fromEmail,
    isDefault: true,
  } as const
  // The fields carry no password. With the host unchanged the known one stays in use, so the test
  // mail goes out; with another host, below, the test must fail.
  await client.of.updateCommsEmailConnection(mailbox.id, fields)
  expect(await client.of.testCommsConnection(mailbox.id)).toEqual({ emailedTo: 'ada@acme.test' })
  await client.of.updateCommsEmailConnection(mailbox.id, { ...fields, host: 'smtp.other.test' })
  await expect(client.of.testCommsConnection(mailbox.id)).rejects.toThrow()

  await client.signIn('marc')
  await expect(client.of.listCommsCampaigns()).rejects.toThrow()
  await expect(client.of.createCommsCampaign(input('Mine', ['email']))).rejects.toThrow()
})
