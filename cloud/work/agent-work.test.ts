/*
 * Follows the work of agents from order to result over HTTP: missions that ask first, progress
 * streams, workflows with a gate, tool rules, runs on cards and replies in private chat. Where no
 * endpoint fits, rows are added to or read from the cloud directly. The tests share one cloud, so
 * seeded cards, agents and rules changed by one are seen by the next. Work goes on after a request
 * has been answered, which is why results are polled for.
 */
import { expect, it } from 'vitest'
import { addMission, missions } from '../agents/missions.ts'
import { addProposal, proposals } from '../agents/proposals.ts'
import { documents } from '../documents/documents.ts'
import { messages } from '../chat/chat.ts'
import { attentions } from '../projects/card-talk.ts'
import { cards } from '../projects/cards.ts'
import { automations } from '../projects/project-settings.ts'
import { agentUserId } from '../seed/agents.ts'
import { PEOPLE, WORKSPACE } from '../seed/ids.ts'
import { CARDS, PLACES, seedId } from '../seed/plan.ts'
import { LOCAL_NATIVE_TOOL_IDS } from '../../shared/runners.ts'
import { testCloud } from '../../tests/support/test-cloud.ts'

const WS = '/orgs/acme/workspaces/default'
/**
 * The first of the seeded places; agents are looked up in it by their short names.
 */
const [STUDIO] = PLACES
const DELIVERY = seedId(18, 1)

const local = testCloud()
const ada = local.as('ada')
const marc = local.as('marc')

/**
 * Reads the JSON of an event stream. The dot stops at the end of a line, so one `data:` line gives
 * one object, in the order sent.
 */
const eventsIn = (stream: string) => [...stream.matchAll(/data: (.*)/g)].map(([, data]) => JSON.parse(data!))

// Covers the whole way of a proposal: the run stops with `awaiting_approval`, the first approval
// is carried out, and the run then goes on to its end.
it('an agent that asks first waits for a word, is told only once, and writes what was approved', async () => {
  const order = { agentUserId: agentUserId(STUDIO, 'patch'), objective: 'Find out why it crashes' }
  const { runId, status } = (await ada('POST', `${WS}/agent-runtime/run`, order)).body
  expect(status).toBe('awaiting_approval')
  const asked = (await ada('GET', `${WS}/agent-runtime/proposals`)).body
  const proposal = asked.find(({ missionRunId }: { missionRunId: string }) => missionRunId === runId)
  // Called twice on purpose: the second call has to meet a proposal that is already decided, or
  // the document could be written twice.
  const approve = () => ada('POST', `${WS}/agent-runtime/proposals/${proposal.id}/approve`)
  expect((await approve()).body.success).toBe(true)
  expect((await approve()).body.code).toBe('PROPOSAL_NOT_PENDING')
  const detail = async () => (await ada('GET', `${WS}/agent-runtime/missions/${runId}/detail`)).body.status
  await expect.poll(detail).toBe('completed')
  // Title and content are compared with the input of the proposal, so what is written is what was
  // shown for approval.
  const written = documents(local.server.cloud).find(({ title }) => title === proposal.input.title)
  expect(written).toMatchObject({ content: proposal.input.content })
})

it('does not call done what it has no means to do', async () => {
  // Mission and proposal are added by hand, because the steps a played agent takes by itself do
  // not include `terminal.exec`.
  const { cloud } = local.server
  const order = { workspaceId: WORKSPACE, launcherUserId: PEOPLE.ada, agentUserId: agentUserId(STUDIO, 'patch') }
  const mission = addMission(cloud, { ...order, objective: 'Reset the database', status: 'awaiting_approval' })
  const { id } = addProposal(cloud, mission, 'terminal.exec', 'Reset it', { command: 'reset' })
  // Approval does not imply success: the request reports false, the proposal ends as failed and
  // the run closes as partial.
  expect((await ada('POST', `${WS}/agent-runtime/proposals/${id}/approve`)).body.success).toBe(false)
  expect(proposals(cloud).get(id)!.status).toBe('failed')
  await expect.poll(() => mission.resolutionStatus).toBe('partial')
})

it('shows the first steps of a mission while it still works, and lets go of whoever leaves', async () => {
  // Slows the work down, so that the stream can be opened and the mission still found running
  // after its first event has arrived.
  local.server.cloud.pace = 0.3
  const launch = { agentUserId: agentUserId(STUDIO, 'scout'), objective: 'Look around' }
  const { missionRunId } = (await ada('POST', `${WS}/pilotage/missions/${seedId(50, 1)}/launch-agent`, launch)).body
  const at = `${WS}/agent-runtime/missions/${missionRunId}`
  const login = (await ada('POST', '/auth/login', { email: 'ada@acme.test', password: 'quillon-demo' })).body
  const leave = new AbortController()
  // A plain `fetch` is used because the body has to be read while it is still being sent, and
  // broken off from this side; hence the login for a token of its own.
  const stream = await fetch(`${local.server.url}${at}/progress`, {
    headers: { authorization: `Bearer ${login.access_token}` },
    signal: leave.signal,
  })
  const first = await stream.body!.getReader().read()
  expect(new TextDecoder().decode(first.value)).toContain('planning')
  expect((await ada('GET', `${at}/detail`)).body.status).toBe('running')
  // Leaves while the mission is at work. It must still complete afterwards, so the work may not
  // hang on the listener.
  leave.abort()
  local.server.cloud.pace = 0
  await expect.poll(async () => (await ada('GET', `${at}/detail`)).body.status).toBe('completed')
  // A finished mission can be read again from the start. With `lastIndex=5` the first five events
  // are left out and the rest is the same, as `slice(5)` gives.
  const all = eventsIn((await ada('GET', `${at}/progress`)).body)
  expect(eventsIn((await ada('GET', `${at}/progress?lastIndex=5`)).body)).toEqual(all.slice(5))
})

it('a workflow stops at its gate until one of its approvers lets it on', async () => {
  const start = { cardId: CARDS.search.id }
  const { id } = (await ada('POST', `${WS}/pipelines/${DELIVERY}/run`, start)).body
  const run = async () => (await ada('GET', `/pipeline-runs/${id}`)).body
  // The gate has to be reached before either approval is tried, since the run gets there in the
  // background.
  await expect.poll(async () => (await run()).status).toBe('waiting_approval')
  // The refusal must leave the run waiting, for the approval of the other client right after it
  // still has to succeed.
  expect((await marc('POST', `/pipeline-runs/${id}/approve`, {})).body.code).toBe('PIPELINE_RUN_APPROVER_FORBIDDEN')
  expect((await ada('POST', `/pipeline-runs/${id}/approve`, {})).status).toBe(200)
  await expect.poll(async () => (await run()).status).toBe('completed')
})

it('a test of a workflow can be followed from where the line broke', async () => {
  const { runId } = (await ada('POST', `${WS}/pipelines/${DELIVERY}/test-run`, { sampleName: 'bug_report' })).body
  const all = eventsIn((await ada('GET', `/pipeline-runs/${runId}/test-events`)).body)
  const rest = eventsIn((await ada('GET', `/pipeline-runs/${runId}/test-events?lastIndex=5`)).body)
  // With more than eight events in all, at least four remain after the first five, so the
  // comparison is not between two empty lists.
  expect(all.length).toBeGreaterThan(8)
  expect(rest).toEqual(all.slice(5))
})

it('refuses to save a tool profile over a newer one', async () => {
  const at = `${WS}/tool-access/profiles`
  const [{ id, policy, revision }] = (await ada('GET', at)).body.profiles
  // Both calls send the revision read at the start. The first save makes it outdated, so the
  // second one meets the conflict.
  const save = () => ada('PATCH', `${at}/${id}`, { name: 'Mine', policy, expectedRevision: revision })
  expect((await save()).status).toBe(200)
  expect((await save()).body.code).toBe('TOOL_ACCESS_PROFILE_REVISION_CONFLICT')
})

it('decides about tools as the page does, and refuses what it cannot read', async () => {
  const agentsAt = `${WS}/agents`
  // Fetches the agents anew on each call, so the tools seen are those after the latest change of
  // policy.
  const of = async (slug: string) => {
    const all = (await ada('GET', agentsAt)).body as { id: string; slug: string; tools: string[] }[]
    return all.find((agent) => agent.slug === slug)!
  }
  const { id, tools } = await of('scout')
  expect(tools).toContain('move_card')
  const [profile] = (await ada('GET', `${WS}/tool-access/profiles`)).body.profiles
  // Mode `all` with a single denial: the expected list is the former one without `move_card`, in
  // the same order, which shows that nothing else was lost.
  const exception = { ...profile.policy, mode: 'all', decisions: { move_card: 'deny' }, capabilityLevels: {} }
  await ada('PATCH', `${agentsAt}/${id}`, { toolAccessPolicy: exception })
  expect((await of('scout')).tools).toEqual(tools.filter((tool) => tool !== 'move_card'))
  // The decision `sure` is not a known one. The policy is refused as a whole instead of being
  // saved without that entry.
  const odd = { ...exception, decisions: { move_card: 'sure' } }
  expect((await ada('PATCH', `${agentsAt}/${id}`, { toolAccessPolicy: odd })).body.code).toBe(
    'TOOL_ACCESS_POLICY_INVALID',
  )
  const catalog = (await ada('GET', `${WS}/tool-access/catalog?agentId=${(await of('quill')).id}`)).body
  expect(catalog.context).toEqual({ provider: 'codex' })
  expect((await of('quill')).tools).toEqual(expect.arrayContaining([...LOCAL_NATIVE_TOOL_IDS]))
})

it('the agent of a card works on it at once, a local one when a computer takes the work', async () => {
  const projectId = CARDS.search.project.id
  // Creates a card assigned to one agent. The launch later names just card and project, so the
  // agent is found through the assignment.
  const cardFor = async (slug: 'scout' | 'quill') => {
    const card = { title: 'Compare the tariffs', assigneeIds: [agentUserId(STUDIO, slug)] }
    return (await ada('POST', `${WS}/projects/${projectId}/cards`, card)).body.id
  }
  const launch = async (cardId: string) => ada('POST', `${WS}/agent-runtime/card-mission`, { cardId, projectId })
  const scouts = await cardFor('scout')
  const stream = (await launch(scouts)).body
  // The events are checked for presence, not for order or number, so further steps do not break
  // the test.
  expect([...stream.matchAll(/event: (\w+)/g)].map(([, event]) => event)).toEqual(
    expect.arrayContaining(['mission_created', 'planning', 'step_started', 'finalizing', 'complete']),
  )
  const quills = await cardFor('quill')
  // The local agent's run answers `queued` instead of streaming, as it waits for a computer. While
  // it waits, a second launch of the same card is refused.
  expect((await launch(quills)).body).toMatchObject({ status: 'queued' })
  expect((await launch(quills)).body.code).toBe('CARD_NOT_RUNNABLE')

  const comments = `${WS}/projects/${projectId}/cards/${scouts}/comments`
  await ada('POST', comments, { content: 'And now?', mentionedUserIds: [agentUserId(STUDIO, 'scout')] })
  const last = async () => (await ada('GET', comments)).body.data.at(-1)
  // The reply comes in the background, so the newest comment is polled until it is the agent's and
  // points to the question.
  await expect.poll(last).toMatchObject({ isAgent: true, replyTo: { content: 'And now?' } })
})

it('begins the next run with what people have answered, in the card or in the inbox, on the agent’s own computer', async () => {
  const { cloud } = local.server
  const projectId = CARDS.search.project.id
  const at = `${WS}/projects/${projectId}/cards`
  const { id: cardId } = (await ada('POST', at, { title: 'Pay', assigneeIds: [agentUserId(STUDIO, 'quill')] })).body
  // Adds an open question to the card directly and returns its id. The runs of these tests do not
  // ask such questions themselves.
  const ask = (title: string) =>
    attentions(cloud).add({
      cardId,
      title,
      details: '',
      kind: 'question',
      proposedAnswers: [],
      status: 'open',
      resolutionText: null,
      lastMissionRunId: null,
      originMissionRunId: null,
      createdAt: new Date().toISOString(),
    }).id
  const runs = () => missions(cloud).filter(({ card }) => card?.id === cardId)
  const answer = { answer: 'Both', relaunch: true }
  await ada('POST', `${WS}/delegation/attentions/${ask('Cards or vouchers?')}/answer`, answer)
  // Answering with `relaunch` queues a run, and the array of one element also proves that there is
  // no second.
  expect(runs()).toMatchObject([{ executionMode: 'local_desktop', status: 'queued' }])
  // `[^]*` matches across line breaks, which a dot would not. The title has to come first, and
  // question and answer have to follow each other directly.
  expect(runs()[0]!.objective).toMatch(/^Pay\n[^]*Cards or vouchers\?\nAnswer: Both/)

  // While a run is at it, that run hears the next answer.
  await ada('POST', `${WS}/delegation/attentions/${ask('By when?')}/answer`, { ...answer, answer: 'Monday' })
  // Still one run: the answer is kept with the waiting run as guidance, joined from question and
  // answer.
  expect(runs()).toMatchObject([{ pendingGuidance: [{ content: 'By when?\nMonday' }] }])

  // The waiting run has to end first, since a card with a queued run cannot be launched again. The
  // next question is then settled in the card, without a relaunch.
  await ada('POST', `${WS}/agent-runtime/missions/${runs()[0]!.id}/cancel`)
  await ada('PATCH', `${at}/${cardId}/attentions/${ask('In which currency?')}`, {
    status: 'resolved',
    resolutionText: 'Euro',
  })
  await ada('POST', `${WS}/agent-runtime/card-mission`, { cardId, projectId })
  // All three answers are in the new objective, in the order in which the questions were asked,
  // although they came by two different ways.
  expect(runs()[1]!.objective).toMatch(/Answer: Both[^]*Answer: Monday[^]*In which currency\?\nAnswer: Euro$/)
})

it('adds whom a rule names to those who have the card already', async () => {
  const projectId = CARDS.search.project.id
  const action = { type: 'assign_user', userId: PEOPLE.nora } as const
  const rule = { name: 'Nora looks', enabled: true, trigger: 'task_status_changed', condition: {}, action } as const
  // The rule is stored for the seeded project, so it also holds for tests further down that change
  // the status of a card there.
  automations(local.server.cloud).add({ ...rule, projectId })
  const at = `${WS}/projects/${projectId}/cards`
  const { id } = (await ada('POST', at, { title: 'Shared', assigneeIds: [PEOPLE.marc] })).body
  await ada('PATCH', `${at}/${id}`, { status: 'in_progress' })
  // The exact list is compared: the person from the rule comes after the one assigned before, and
  // nobody is replaced.
  expect(cards(local.server.cloud).get(id)!.assigneeIds).toEqual([PEOPLE.marc, PEOPLE.nora])
})

it('keeps to itself what is asked for in private', async () => {
  const { cloud } = local.server
  const scout = agentUserId(STUDIO, 'scout')
  const { id } = (await ada('POST', `${WS}/chat/dms/open`, { targetUserId: scout })).body
  // Long enough for an answer that would be written down.
  const contentText = 'Please keep this between us!'
  // The text has 28 characters, and 28 divided by 3 leaves 1. The check guards that property, so
  // that a reworded message does not quietly miss the case meant here.
  expect(contentText.length % 3).toBe(1)
  await ada('POST', `${WS}/chat/conversations/${id}/messages`, { contentText })
  const answers = () => messages(cloud).filter((row) => row.conversationId === id && row.senderUserId === scout)
  // Waiting for the answer comes first; looking for the document any earlier could pass merely
  // because nothing had happened yet.
  await expect.poll(answers).toHaveLength(1)
  expect(documents(cloud).find(({ content }) => content === contentText)).toBeUndefined()
})
