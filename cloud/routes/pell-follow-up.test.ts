/*
 * Runs the page's own API functions against a test cloud and checks both what the routes answer
 * and which events reach people who listen. The tests lean on seeded rows, found by their state or
 * by a seed id, and change them through the API alone. Each test starts from a fresh sign-in, and
 * two of them switch to another person at the end to show what that person is refused.
 */
import { beforeEach, expect, it } from 'vitest'
import { testClient } from '../../tests/support/client-calls.ts'
import { listen } from '../../tests/support/cloud-socket.ts'
import { testCloud } from '../../tests/support/test-cloud.ts'
import { PEOPLE } from '../seed/ids.ts'
import { PROJECTS, seedId } from '../seed/plan.ts'

/**
 * The path arguments that the client functions take first, spread into each call.
 */
const AT = ['acme', 'default'] as const
const local = testCloud()
/**
 * The client modules are imported when testClient calls this function, not when the test file
 * loads.
 */
const client = testClient(local, async () => ({
  ...(await import('../../renderer/api/chat.ts')),
  ...(await import('../../renderer/api/pell-follow-up.ts')),
}))
beforeEach(() => client.signIn())

/**
 * Asks for a new snapshot each time and takes the first subject in that state. The `!` only quiets
 * the types: if the seed holds no such subject, the test fails where it reads a property of the
 * result.
 */
const subject = async (state: string) =>
  (await client.of.fetchPellProactivity(...AT)).initiatives.find((initiative) => initiative.state === state)!
const key = () => crypto.randomUUID()

it('keeps what is done about a subject, once for each request, and tells the page', async () => {
  const { of } = client
  const { events } = await listen(local.server.url, local.as('ada'), 'chat')
  const asked = await subject('waiting_user')
  const answer = { action: 'answer', requestKey: key(), answer: 'The faster one' } as const
  // `more` is spread last, so a call can replace the request key and keep the rest of the answer.
  const send = (more: object) => of.postPellFollowUpAction(...AT, asked.id, { ...answer, ...more })
  // The wrong version is refused before the row remembers the key, which is why the next call can
  // succeed with the same key.
  await expect(send({ expectedVersion: 'older' })).rejects.toThrow()
  const version = { expectedVersion: asked.interaction!.version }
  expect(await send(version)).toMatchObject({ state: 'resolved', resolution: 'The faster one' })
  // The subject is resolved by now and would refuse an answer; the known key makes this a repeat,
  // which gets the row as it stands.
  expect(await send(version)).toMatchObject({ state: 'resolved' })
  // With a new key the call is no repeat, so the resolved state refuses it.
  await expect(send({ requestKey: key() })).rejects.toThrow()
  await expect.poll(events).toContain('pell:follow-up.changed')

  const stopped = (await of.fetchPellProactivity(...AT)).initiatives.find(({ canAct }) => canAct)!
  await of.postPellFollowUpAction(...AT, stopped.id, { action: 'act', requestKey: key() })
  // The action is answered while the agent is still at work, so the final state has to be polled
  // for.
  await expect.poll(async () => (await of.getPellInitiative(...AT, stopped.id)).state).toBe('resolved')
  const gone = await subject('dismissed')
  expect(await of.postPellFollowUpAction(...AT, gone.id, { action: 'reopen', requestKey: key() })).toMatchObject({
    state: 'active',
  })
  // Subjects belong to one person, so another member gets a refusal for an id that exists.
  await client.signIn('lea')
  await expect(of.getPellInitiative(...AT, gone.id)).rejects.toThrow()
})

it('shows a subject as it stood in an earlier message, and keeps wishes and watches', async () => {
  const { of } = client
  const { id } = await subject('resolved').then(() => of.getPellInitiative(...AT, seedId(70, 4)))
  // With a follow-up id the route shows the subject stored with that follow-up, whatever the live
  // row says now.
  expect((await of.getPellInitiative(...AT, id, { followUpId: seedId(70, 50) })).state).toBe('waiting_user')
  const { settings } = await of.fetchPellProactivity(...AT)
  // Hours run from 0 to 23, so 24 is the first value that is too high.
  await expect(of.updatePellFollowUpPreferences(...AT, { ...settings, quietStart: 24 })).rejects.toThrow()
  const off = await of.updatePellFollowUpPreferences(...AT, { ...settings, enabled: false })
  expect([off.lifecycle, off.coverage['planning']]).toEqual(['disabled', { state: 'disabled' }])
  const watch = { targetType: 'project', targetId: PROJECTS.mobile.id, title: 'App', instruction: 'Delays' } as const
  const requestKey = key()
  await of.createPellWatch(...AT, { ...watch, requestKey })
  // The second call repeats the key, so it returns the snapshot without adding a second watch.
  const { watches } = await of.createPellWatch(...AT, { ...watch, requestKey })
  expect(watches.filter(({ title }) => title === 'App')).toHaveLength(1)
  const after = await of.setPellWatchEnabled(...AT, watches.at(-1)!.id, false)
  expect(after.watches.at(-1)).toMatchObject({ title: 'App', enabled: false })
})

it('tells people of a channel that they join, leave or see archived', async () => {
  const { of } = client
  const ada = await listen(local.server.url, local.as('ada'), 'chat')
  const marc = await listen(local.server.url, local.as('marc'), 'chat')
  const channel = await of.createChatConversation(...AT, { name: 'Fair', categoryId: 'workspace' } as never)
  expect(channel.categoryId).toBeNull()
  // Returns a function because expect.poll calls it again for each attempt. It reads the same
  // `heard` array every time, so it sees events that were added in between.
  const told =
    ({ heard }: typeof ada) =>
    () =>
      heard.flatMap(({ event, payload }) => {
        // Some payloads name the conversation in conversationId, others only have an id of their
        // own; the default covers both.
        const { id, conversationId = id } = payload as { id?: string; conversationId?: string }
        return event.startsWith('chat:conversation') && conversationId === channel.id ? [event] : []
      })
  await of.setChatParticipants(...AT, channel.id, [PEOPLE.ada, PEOPLE.marc])
  await expect.poll(told(marc)).toEqual(['chat:conversation.created'])
  await of.updateChatConversation(...AT, channel.id, { archived: true } as never)
  await expect.poll(told(marc)).toEqual(['chat:conversation.created', 'chat:conversation.removed'])
  await of.updateChatConversation(...AT, channel.id, { archived: false } as never)
  // toEqual compares the whole list, so an extra event for ada at any step would fail here.
  await expect
    .poll(told(ada))
    .toEqual(['chat:conversation.created', 'chat:conversation.removed', 'chat:conversation.created'])
})

it('lets a guide speak to one person alone, and once for each key', async () => {
  const { of } = client
  const said = { contentText: 'What shall we adapt?', metadata: { kind: 'pell_guide' }, idempotencyKey: key() }
  const { conversations } = await of.listChatConversations(...AT)
  const general = conversations.find(({ workspaceDefault }) => workspaceDefault)!
  await expect(of.sendPellGuideMessage(...AT, general.id, said)).rejects.toThrow()
  // The awaits in the array run one after the other, so this tests a repeat after an answer, not
  // two sends at once.
  const [first, again] = [
    await of.sendPellGuideMessage(...AT, seedId(21, 31), said),
    await of.sendPellGuideMessage(...AT, seedId(21, 31), said),
  ]
  expect(again.id).toBe(first.id)
  await client.signIn('lea')
  // Somebody else must be refused even with a key that is already known, rather than get the
  // stored message.
  await expect(of.sendPellGuideMessage(...AT, seedId(21, 31), said)).rejects.toThrow()
})
