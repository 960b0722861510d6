/*
 * Plays several people against one local cloud, through requests and sockets, and checks the
 * answers as well as the events that others hear. Sockets are opened before the action whose
 * events matter, so that nothing is missed. Effects that arrive after the answer are polled for,
 * while stored state is read again with a new request.
 */
import { expect, it } from 'vitest'
import { PEOPLE } from '../seed/ids.ts'
import { PROJECTS, seedId } from '../seed/plan.ts'
import { listen } from '../../tests/support/cloud-socket.ts'
import { testCloud } from '../../tests/support/test-cloud.ts'

const WS = '/orgs/acme/workspaces/default'

const local = testCloud()
const ada = local.as('ada')
const marc = local.as('marc')
const nora = local.as('nora')

const open = (who: typeof ada, namespace: 'chat' | 'scope') => listen(local.server.url, who, namespace)

const workspaceId = async () => (await ada('GET', `${WS}`)).body.id

it('says a message once to those who take part, and to nobody else', async () => {
  const { id } = (await ada('POST', `${WS}/chat/dms/open`, { targetUserId: PEOPLE.marc })).body
  const [marcs, noras] = await Promise.all([open(marc, 'chat'), open(nora, 'chat')])
  // Both calls carry the same idempotency key, which makes the second a repeat and not a new
  // message.
  const say = () => ada('POST', `${WS}/chat/conversations/${id}/messages`, { contentText: 'Hi', idempotencyKey: 'k1' })
  // The second request starts only after the first is answered, so this tests a repeat and not a
  // race.
  const [first, again] = [await say(), await say()]
  expect(again.body.id).toBe(first.body.id)
  await expect.poll(marcs.events).toContain('chat:message.created')
  // The poll above has made sure that the event came; counting then shows that the repeat didn't
  // announce the message again.
  expect(marcs.events().filter((event) => event === 'chat:message.created')).toHaveLength(1)
  // Checked after the participant has heard the message, when an event that wrongly went to the
  // outsider has had its chance to arrive too.
  expect(noras.events()).not.toContain('chat:message.created')
  // An outsider is told that the conversation doesn't exist, and not that it is closed to them.
  expect((await nora('GET', `${WS}/chat/conversations/${id}/messages`)).body.code).toBe('CHAT_CONVERSATION_NOT_FOUND')
})

it('an agent that is written to thinks and answers', async () => {
  const agents = (await ada('GET', `${WS}/agents`)).body
  const scout = agents.find(({ slug }: { slug: string }) => slug === 'scout')
  const { id } = (await ada('POST', `${WS}/chat/dms/open`, { targetUserId: scout.userId })).body
  // Listening starts before the question is sent, because the status event comes before the
  // answer.
  const { events } = await open(ada, 'chat')
  await ada('POST', `${WS}/chat/conversations/${id}/messages`, { contentText: 'What is new?' })
  // Fetches the messages anew each time, so the poll below can see the answer appear.
  const last = async () => (await ada('GET', `${WS}/chat/conversations/${id}/messages`)).body.messages.at(-1)
  // The request returns before the agent has answered; until then the last message is still the
  // question.
  await expect.poll(async () => (await last()).senderUserId).toBe(scout.userId)
  expect(events()).toContain('chat:agent.status')
})

it('open cockpits hear of each change, and see who else is there and holds a widget', async () => {
  const id = await workspaceId()
  const [adas, marcs] = await Promise.all([open(ada, 'scope'), open(marc, 'scope')])
  // Each join is acknowledged before anything else is sent, so both are in the room when the
  // heartbeat and the lock go out.
  for (const { socket } of [adas, marcs]) expect(await socket.emitWithAck('join:cockpit', id)).toEqual({ ok: true })
  adas.socket.emit('cockpit:heartbeat', { workspaceId: id })
  marcs.socket.emit('cockpit:lock', { workspaceId: id, viewId: 'v', widgetId: 'w' })
  const lock = { viewId: 'v', widgetId: 'w', userId: PEOPLE.marc }
  // Each empty object matches any entry, but the arrays must be equally long: this asks for
  // exactly two people present. The second has sent only a lock and counts all the same.
  await expect.poll(() => adas.heard.at(-1)?.payload).toMatchObject({ presence: [{}, {}], locks: [lock] })
  // No unlock is sent: losing the connection must free the widget as well as end the presence.
  marcs.socket.disconnect()
  await expect.poll(() => adas.heard.at(-1)?.payload).toMatchObject({ presence: [{}], locks: [] })

  const mission = `${WS}/pilotage/missions/${seedId(50, 0)}`
  expect((await ada('PATCH', mission, { status: 'in_progress' })).body.blockedReason).toBeNull()
  // Other events may lie between, and the order of these two doesn't matter.
  await expect.poll(adas.events).toEqual(expect.arrayContaining(['cockpit:event', 'cockpit:update']))
  const { recentEvents } = (await ada('GET', `${WS}/pilotage/dashboard`)).body
  // The newest event comes first; its metadata also shows that the seeded mission was blocked
  // before the change.
  expect(recentEvents[0].metadata).toMatchObject({ fromStatus: 'blocked', toStatus: 'in_progress' })
})

it('an objective that follows its cards is done when they are', async () => {
  const { id } = (await ada('POST', `${WS}/projects`, { name: 'Small' })).body
  const { id: cardId } = (await ada('POST', `${WS}/projects/${id}/cards`, { title: 'Only one' })).body
  // With this mode the status is derived from the linked project's cards, so the test never sets
  // it on the mission itself.
  const mission = { objective: 'Finish it', linkedProjectId: id, statusMode: 'projected' }
  const { id: missionId, status } = (await ada('POST', `${WS}/pilotage/missions`, mission)).body
  // The only card is still open, so 0 of 1 is done and the objective hasn't started.
  expect(status).toBe('to_launch')
  await ada('PATCH', `${WS}/projects/${id}/cards/${cardId}`, { status: 'done' })
  const { missions } = (await ada('GET', `${WS}/pilotage/projects/${id}/dashboard`)).body
  // Finishing the card gives 1 of 1, which alone turns the mission to done.
  expect(missions).toMatchObject([{ id: missionId, status: 'done', progress: { doneCards: 1, totalCards: 1 } }])
  expect((await ada('GET', `${WS}/pilotage/projects/${PROJECTS.refonte.id}/dashboard`)).status).toBe(404)
})

it('a message that offers a picture follows what people decide, and shows what came of it', async () => {
  const general = (await ada('GET', `${WS}/chat/conversations`)).body.conversations[0].id
  const offer = async () => {
    const { messages } = (await ada('GET', `${WS}/chat/conversations/${general}/messages`)).body
    // Searches from the end, so the latest message with such an offer is taken, and messages
    // without a proposal are passed over.
    return messages.findLast(({ contentJson }: { contentJson?: { proposal?: { toolId: string } } }) => {
      return contentJson?.proposal?.toolId === 'generate_image'
    })
  }
  const { proposal } = (await offer()).contentJson
  const { body } = await ada('POST', `${WS}/agent-runtime/proposals/${proposal.id}/approve`)
  // Read again, since the first copy was fetched before the approval and can't show its outcome.
  const { contentJson } = await offer()
  // The asset named in the answer to the approval must be the one that the message now shows.
  expect(contentJson).toMatchObject({
    proposal: { status: 'approved' },
    generatedMediaAssets: [{ id: body.data.assetId }],
  })
  // Fetching the file proves that the id leads to a real picture and not just to a record.
  const file = await ada('GET', `${WS}/media-assets/${body.data.assetId}/file`)
  expect(file.headers.get('content-type')).toBe('image/png')
})
