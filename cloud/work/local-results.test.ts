/*
 * Follows a run that a computer carries out, from claim to result, with the desktop's own HTTP
 * client against a test cloud. localRun makes a fresh card and mission and returns functions bound
 * to them, so each test reads as what the computer says and what people then see. The tests cover
 * reports and questions, failures, interruptions, a computer that was away, and who may steer a
 * run. Some move the clock or call expireWork, and so need not wait for hours to pass.
 */
import { expect, it, vi } from 'vitest'
import { testClient } from '../../tests/support/client-calls.ts'
import { testCloud } from '../../tests/support/test-cloud.ts'
import { CloudHttpClient } from '../../main/services/cloud/http-client.ts'
import type { MissionCompletionPayload } from '../../shared/missions.ts'
import type { DesktopWorkspace } from '../../shared/records.ts'
import type { ToolCompilation } from '../../shared/runners.ts'
import { agentOfUser } from '../agents/agents.ts'
import { expireWork } from '../agents/desktop-hosts.ts'
import { addMission, missions, policyHashOf } from '../agents/missions.ts'
import { cards } from '../projects/cards.ts'
import { agentUserId } from '../seed/agents.ts'
import { PEOPLE, SEED_PASSWORD, WORKSPACE } from '../seed/ids.ts'
import { PLACES, PROJECTS } from '../seed/plan.ts'
import { memberships } from '../server/directory.ts'
import { queueCardMission, subjectOf } from './agent-work.ts'

const AT = ['acme', 'default'] as const
const HOST = 'this-computer'
const agent = agentUserId(PLACES[0], 'quill')

const local = testCloud()
/**
 * Two clients stand for two sides: this one speaks as the computer, the one below as a person in
 * the app.
 */
const desktop = new CloudHttpClient()
const client = testClient(local, async () => ({
  ...(await import('../../renderer/api/card-activity.ts')),
  ...(await import('../../renderer/api/card-comments.ts')),
  ...(await import('../../renderer/api/cards.ts')),
  ...(await import('../../renderer/api/missions.ts')),
}))

/** A run on a new card with a list and a subtask, as a computer takes it, and how that computer ends it. */
async function localRun(title: string) {
  // The card goes through the API, but the mission is added straight to the table, so that its
  // execution mode can be set to the local one.
  const { cloud, url } = local.server
  const projectId = PROJECTS.mobile.id
  const { id } = await client.of.createCard(...AT, projectId, { title })
  const checklist = [{ title: 'Measure' }, { title: 'Mend' }] as never
  await client.of.updateCard(...AT, projectId, id, { assigneeIds: [agent], checklist })
  const subtask = await client.of.createCardSubtask(...AT, projectId, id, { title: 'Write it down' })
  // Read after the update, so that the checklist entries have the ids by which a result ticks them
  // off.
  const row = cards(cloud).get(id)!
  const order = { workspaceId: WORKSPACE, agentUserId: agent, launcherUserId: PEOPLE.ada, objective: title }
  const mission = addMission(cloud, { ...order, ...subjectOf(cloud, row), executionMode: 'local_desktop' })
  // The desktop client takes a token with each call, so a login of its own is needed beside the
  // one of the app's client.
  const { access_token: token } = (
    await local.as()('POST', '/auth/login', { email: 'ada@acme.test', password: SEED_PASSWORD })
  ).body
  const workspace = { id: WORKSPACE, slug: 'default', orgSlug: 'acme' } as DesktopWorkspace
  // What the calls about this one mission begin with; the host comes later, as its place differs
  // between them.
  const to = [url, token, workspace, mission.id] as const
  return {
    missionId: mission.id,
    itemId: row.checklist[0]!.id!,
    subtaskId: subtask.id,
    // The claim names the policy hash of the mission as it stands in the cloud, as a computer
    // would after compiling its tools for it.
    claim: () => desktop.claimLocalMission(...to, HOST, { policyHash: policyHashOf(mission) } as ToolCompilation),
    /** What a computer does every few seconds. */
    list: () => desktop.fetchLocalMissions(url, token, workspace, HOST),
    say: (event: string) => desktop.postLocalMissionEvent(...to, { event, data: {} }, HOST),
    complete: (result: object) => desktop.completeLocalMission(...to, result as MissionCompletionPayload, HOST),
    fail: (reason: string) => desktop.failLocalMission(...to, reason, HOST),
    events: async () => {
      const { progress = [] } = await client.of.getAgentMissionDetail(...AT, mission.id)
      return progress.map(({ event }) => event)
    },
    card: () => client.of.listCards(...AT, projectId).then((all) => all.find((card) => card.id === id)!),
    comments: () => client.of.listCardComments(...AT, projectId, id),
    attentions: () => client.of.listCardAttentions(...AT, projectId, id),
    answer: (attentionId: string) =>
      client.of.updateCardAttention(...AT, projectId, id, attentionId, { status: 'resolved', resolutionText: 'Yes' }),
    // What the app offers to do next with the card; the tests follow it from live through blocked
    // to a replay.
    next: async () => (await client.of.listCardActivity(...AT, projectId, id)).missionActionState,
  }
}

it('leaves ticks, a report and a question, and says last that it is complete', async () => {
  await client.signIn()
  const run = await localRun('Find out why it is slow')
  expect(await run.next()).toBe('live')
  await client.of.sendMissionGuidance(...AT, run.missionId, { content: 'Look at the pictures first.' } as never)
  // Claimed twice on purpose: the events below show the guidance consumed once.
  await run.claim()
  await run.claim()
  expect(await run.events()).toEqual(['human_guidance', 'human_guidance_consumed'])
  // One of two checklist entries is reported as done, together with an id that this card does not
  // have. The foreign id must neither fail the call nor tick anything.
  await run.complete({
    summary: 'It loads each picture twice.',
    resolutionStatus: 'needs_input',
    filesChanged: ['src/pictures.ts'],
    diffSummary: '1 file changed',
    remainingWork: ['May old pictures go?'],
    completedChecklistItemIds: [run.itemId, 'of-another-card'],
    completedSubtaskIds: [run.subtaskId],
  })
  // The first two events were checked above. The order matters here: complete comes last, after
  // the result and the changes to the board.
  expect((await run.events()).slice(2)).toEqual(['local_result', 'local_board_reconciled', 'complete'])
  expect(await run.card()).toMatchObject({
    subtaskDoneCount: 1,
    checklist: [{ done: true }, { done: false }],
    cardAttentionState: 'needs_input',
  })
  // The report holds the summary and the changed files; what remains to be done becomes a question
  // instead.
  expect((await run.comments()).at(-1)).toMatchObject({
    isAgent: true,
    content: 'It loads each picture twice.\n\n**Changed files**\n\n```\nsrc/pictures.ts\n```',
  })
  const [question] = await run.attentions()
  expect(question).toMatchObject({ kind: 'question', title: 'May old pictures go?', lastMissionRunId: run.missionId })
  expect(await run.next()).toBe('blocked')
  // Answering does not start a run by itself; it changes what is offered from blocked to resolving
  // and replaying.
  await run.answer(question!.id)
  expect(await run.next()).toBe('resolve_then_replay')
})

it('leaves a blocker when it fails, and nothing but its report when all is done', async () => {
  await client.signIn()
  const failing = await localRun('Mend the rotation')
  await failing.claim()
  await failing.fail('Local mission was stopped by the user.')
  expect(await failing.events()).toEqual(['error'])
  // The reason given by the computer ends up in the title of the blocker.
  expect(await failing.attentions()).toMatchObject([
    { kind: 'blocker', title: 'Agent run ended with status: failed (Local mission was stopped by the user.)' },
  ])
  const done = await localRun('Mend the mirror')
  await done.claim()
  await done.complete({ summary: 'Mended.', resolutionStatus: 'done' })
  // With nothing left open, the card can simply be run again.
  expect([await done.attentions(), await done.next()]).toEqual([[], 'replay'])
})

it('ends a run that was interrupted and is not taken up again, though its computer still asks for work', async () => {
  await client.signIn()
  const run = await localRun('Sort the pictures')
  await run.claim()
  // Each call moves the clock ten minutes on before asking, so two calls in a row cover twenty.
  const listed = async () => {
    vi.setSystemTime(Date.now() + 10 * 60_000)
    return (await run.list()).some(({ id }) => id === run.missionId)
  }
  // Only Date is faked. Real timers keep running, as the requests to the test server may depend on
  // them.
  vi.useFakeTimers({ toFake: ['Date'] })
  try {
    // Asking for work keeps a claimed run alive although it sends no events for twenty minutes.
    expect([await listed(), await listed()]).toEqual([true, true])
    await run.say('local_runner_interrupted')
    await run.say('local_runner_started')
    // Starting again cancels the interruption, so the same twenty minutes do no harm.
    expect([await listed(), await listed()]).toEqual([true, true])
    await run.say('local_runner_interrupted')
    // Now nothing takes the run up again: it is still listed after ten minutes and gone after
    // twenty.
    expect([await listed(), await listed()]).toEqual([true, false])
  } finally {
    // In a finally block, so that a failed expectation does not leave later tests with a moved
    // clock.
    vi.useRealTimers()
  }
  expect(await run.events()).toContain('local_runner_lost')
})

it('takes the report of a computer that was away, and tells the next run what nobody had read', async () => {
  await client.signIn()
  const { cloud } = local.server
  const run = await localRun('Mend the crop')
  await run.claim()
  vi.useFakeTimers({ toFake: ['Date'] })
  try {
    // An hour without a word from the computer is enough for expireWork to fail the run.
    vi.setSystemTime(Date.now() + 60 * 60_000)
    expireWork(cloud)
    expect(missions(cloud).get(run.missionId)!.status).toBe('failed')
    // A sign of life from the computer takes the failed run up again, so that guidance and a
    // result can still reach it.
    await run.say('local_runner_event')
    await client.of.sendMissionGuidance(...AT, run.missionId, { content: 'And the frame?' } as never)
    await run.complete({ summary: 'Mended.', resolutionStatus: 'done' })
  } finally {
    vi.useRealTimers()
  }
  const ended = missions(cloud).get(run.missionId)!
  // The guidance came after the claim and the run ended without picking it up, so it is still
  // pending.
  expect(ended).toMatchObject({ status: 'completed', pendingGuidance: [{ content: 'And the frame?' }] })
  const card = cards(cloud).get(ended.card!.id)!
  const next = queueCardMission(cloud, agentOfUser(cloud, agent)!, card, PEOPLE.ada)
  // The guidance moves rather than being copied: one entry with the new run, none left with the
  // old one.
  expect([next.pendingGuidance.length, ended.pendingGuidance.length]).toEqual([1, 0])
})

it('leaves a card to the agent that began it anew while the computer was away', async () => {
  await client.signIn()
  const { cloud } = local.server
  const run = await localRun('Mend the flash')
  await run.claim()
  vi.useFakeTimers({ toFake: ['Date'] })
  try {
    vi.setSystemTime(Date.now() + 60 * 60_000)
    expireWork(cloud)
    const card = cards(cloud).get(missions(cloud).get(run.missionId)!.card!.id)!
    // This is what differs from the test before: a newer run now has the card, so the late event
    // is turned away and the old run stays failed.
    queueCardMission(cloud, agentOfUser(cloud, agent)!, card, PEOPLE.ada)
    await expect(run.say('local_runner_event')).rejects.toThrow('not running')
  } finally {
    vi.useRealTimers()
  }
  expect(missions(cloud).get(run.missionId)!.status).toBe('failed')
})

it('lets only those who may use agents steer one on a computer', async () => {
  await client.signIn()
  const { missionId } = await localRun('Tidy up')
  // The role is changed in the table before marc signs in, so that his session begins as a
  // reviewer.
  memberships(local.server.cloud).find(({ userId }) => userId === PEOPLE.marc)!.roleSlug = 'reviewer'
  await client.signIn('marc')
  await expect(client.of.sendMissionGuidance(...AT, missionId, { content: 'Delete all' } as never)).rejects.toThrow(
    /permission/i,
  )
})
