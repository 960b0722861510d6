/*
 * Follows an orchestration run from the outside, as Ada, while the test reaches into the cloud's
 * rows to play the part of computers and missions. It covers who may start a run, what happens
 * while no computer is there, and how a lost mission becomes a question to people. The runs
 * advance in the background, so the tests poll for what they expect. They share one cloud and one
 * project, which is why each started run is stopped at the end.
 */
import { expect, it } from 'vitest'
import type { OrchestrationEvent, OrchestrationRun } from '../../renderer/api/orchestration.ts'
import { runnerHosts } from '../agents/desktop-hosts.ts'
import { changeMission, hasEnded, missions } from '../agents/missions.ts'
import { memberships, roles } from '../server/directory.ts'
import { testCloud } from '../../tests/support/test-cloud.ts'
import { agentUserId } from '../seed/agents.ts'
import { PEOPLE, WORKSPACE } from '../seed/ids.ts'
import { PLACES, PROJECTS } from '../seed/plan.ts'

const local = testCloud()
const ada = local.as('ada')
const at = `/orgs/acme/workspaces/default/projects/${PROJECTS.relaunch.id}/orchestration`

/**
 * The chosen agent is both pilot and member of the team; Nora is the human in it.
 */
const setupFor = (agent: 'scout' | 'quill') => ({
  objective: 'Open the shop',
  acceptanceCriteria: ['It sells'],
  orchestratorUserId: agentUserId(PLACES[0], agent),
  teamUserIds: [agentUserId(PLACES[0], agent), PEOPLE.nora],
  concurrency: 2,
  lockedCardIds: [],
  milestoneCardIds: [],
})
const current = async () => (await ada('GET', `${at}/current`)).body as OrchestrationRun

it('asks for both rights of whoever steers a run', async () => {
  const { cloud } = local.server
  const nora = memberships(cloud).find(
    ({ userId, workspaceId }) => userId === PEOPLE.nora && workspaceId === WORKSPACE,
  )!
  // A role made for this test: it may read projects and use AI, which is not enough to start a
  // run.
  const role = { slug: 'helper', name: 'Helper', workspaceId: WORKSPACE, permissions: ['project.read', 'ai.use'] }
  roles(cloud).add(role as never)
  // The row belongs to the running cloud, so the next request already meets Nora with the smaller
  // role.
  nora.roleSlug = role.slug
  expect((await local.as('nora')('POST', `${at}/start`, setupFor('scout'))).status).toBe(403)
})

it('waits until a computer runs the tool of its pilot, and says who did what', async () => {
  const hosts = runnerHosts(local.server.cloud)
  // Remembers each host with its time before the next line overwrites it, so that the hosts can
  // come back later.
  const seen = hosts.all().map((host) => [host, host.lastSeenAt] as const)
  // A time long past makes the computers count as absent, and the run has to wait for one.
  for (const [host] of seen) host.lastSeenAt = '2020-01-01T00:00:00.000Z'
  const { body: run } = await ada('POST', `${at}/start`, setupFor('quill'))
  expect(run).toMatchObject({ status: 'waiting_runner', events: [{ kind: 'started', actorUserId: 'user-ada' }] })
  // Nothing else is sent to the run: the return of the computers alone must set it going again.
  for (const [host, lastSeenAt] of seen) host.lastSeenAt = lastSeenAt
  await expect
    .poll(async () => (await current()).events.map(({ kind }: OrchestrationEvent) => kind))
    .toContain('human_assignment_changed')
  const { body: stopped } = await ada('POST', `${at}/${run.id}/stop`, {})
  expect(stopped.events.at(-1)).toMatchObject({ kind: 'cancelled', actorUserId: 'user-ada' })
})

// The second case has a completed mission too. Its partial result must lead to a question just as
// a failure does.
it.each([
  ['failed', { status: 'failed' }],
  ['ended without being done', { status: 'completed', resolutionStatus: 'partial' }],
] as const)('asks people about a card whose run %s, and hands their answer to the next one', async (_, ended) => {
  const { cloud } = local.server
  // Its missions wait for a computer: they last until this test ends them.
  const setup = { ...setupFor('scout'), teamUserIds: [agentUserId(PLACES[0], 'quill')] }
  const { body: run } = await ada('POST', `${at}/start`, setup)
  // The pilot launches the missions of its run, so its user id singles them out.
  const sent = () => missions(cloud).filter(({ launcherUserId }) => launcherUserId === run.orchestratorUserId)
  // Missions without a card are passed over, since the question has to concern a card.
  const waiting = () => sent().find((mission) => mission.card && !hasEnded(mission))
  await expect.poll(waiting).toBeDefined()
  const lost = waiting()!
  changeMission(cloud, lost.id, { ...ended, summaryText: 'The line broke.' })
  /** The pilot may have another question first. */
  const answerAll = async () => {
    // Answers all open questions, so that another one cannot hold up the run. The question looked
    // for has the id of the lost mission; until it appears the result is undefined and the poll
    // goes on.
    const { questions } = await current()
    for (const { id, status } of questions)
      if (status === 'open') await ada('POST', `${at}/${run.id}/questions/${id}/answer`, { answer: 'Go on' })
    return questions.find(({ id }) => id === lost.id)
  }
  await expect.poll(answerAll).toMatchObject({ cardId: lost.card!.id, details: 'The line broke.' })
  // The same card under another mission id: the work was handed out anew, not resumed.
  const again = () => sent().find(({ id, card }) => card?.id === lost.card!.id && id !== lost.id)
  await expect.poll(again).toMatchObject({ objective: expect.stringContaining('Answer: Go on') })
  await ada('POST', `${at}/${run.id}/stop`, {})
  // Both cases have the same pilot. Without this, the second could take missions of the first for
  // its own.
  for (const { id } of sent()) missions(cloud).remove(id)
})
