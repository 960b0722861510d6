/*
 * Checks the list of waiting work and the deliveries through requests made as ada. Where a test
 * needs a certain situation, it changes agents or cards directly in the tables of the test cloud,
 * then reads the outcome back through the same requests.
 */
import { expect, it } from 'vitest'
import { agents } from '../agents/agents.ts'
import { cards } from '../projects/cards.ts'
import { agentUserId } from '../seed/agents.ts'
import { PLACES } from '../seed/plan.ts'
import { testCloud } from '../../tests/support/test-cloud.ts'

const AT = '/orgs/acme/workspaces/default/delegation'
const local = testCloud()
const ada = local.as('ada')

it('has something of every kind waiting, under ids that the desktop announces', async () => {
  const { items } = (await ada('GET', AT)).body
  // Seven kinds are named in delegation.ts itself; the others come from the attentions, which
  // bring their own.
  expect(new Set(items.map(({ kind }: { kind: string }) => kind)).size).toBe(9)
  for (const { id } of items) expect(id).toMatch(/^[a-z]+:[0-9a-f]{8}-(?:[0-9a-f]{4}-){3}[0-9a-f]{12}$/)
})

it('keeps an answer that no agent can go on with, until one can', async () => {
  const { items } = (await ada('GET', AT)).body
  const { id, sourceId } = items.find((item: { kind: string }) => item.kind === 'question')
  const answer = () => ada('POST', `${AT}/attentions/${sourceId}/answer`, { answer: 'Both', relaunch: true })
  // Pausing every agent leaves none to go on, whether or not the card has its own.
  const setAgents = (status: 'paused' | 'active') => {
    for (const agent of agents(local.server.cloud).all()) agent.status = status
  }
  setAgents('paused')
  expect((await answer()).body.code).toBe('DELEGATION_ANSWER_SAVED')
  const pending = (await ada('GET', AT)).body.items.find((item: { id: string }) => item.id === id)
  expect(pending.recovery).toEqual({ type: 'answer', answer: 'Both' })
  setAgents('active')
  expect((await answer()).status).toBe(200)
  expect((await ada('GET', AT)).body.items.some((item: { id: string }) => item.id === id)).toBe(false)
})

it('takes a correction once, and only for the newest version', async () => {
  const { deliveries } = (await ada('GET', AT)).body
  // A delivery carries latestDelivery only when it is not the newest of its card, so this finds an
  // outdated one.
  const older = deliveries.find((delivery: { latestDelivery?: object }) => delivery.latestDelivery)
  cards(local.server.cloud).get(older.cardId)!.assigneeIds = [agentUserId(PLACES[0], 'scout')]
  // The key is made from the id, so a second call for the same delivery repeats the same request.
  const correct = (id: string) =>
    ada('POST', `${AT}/deliveries/${id}/feedback`, {
      requestKey: `key-${id}`,
      outcome: 'changes_requested',
      note: 'Mend the frame',
    })
  expect((await correct(older.id)).body).toMatchObject({
    code: 'DELEGATION_NEWER_DELIVERY',
    latestDelivery: older.latestDelivery,
  })
  await correct(older.latestDelivery.id)
  await correct(older.latestDelivery.id)
  // The next version appears once the agent's run has ended, which takes a while after the answer.
  await expect
    .poll(async () => (await ada('GET', AT)).body.deliveries[0].version)
    .toBe(older.latestDelivery.version + 1)
  // Its agent was told what to mend, and says what came of it.
  const [next] = (await ada('GET', AT)).body.deliveries
  expect(next.snapshot.documents[0].content).toContain('Mend the frame')
  const before = (await ada('GET', `${AT}/deliveries/${older.latestDelivery.id}`)).body
  // Two equal requests left one feedback on the version they were about.
  expect(before.feedback).toHaveLength(1)
})
