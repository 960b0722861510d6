/*
 * Starts, follows, guides and cancels missions of agents, and decides on the proposals they make.
 * A mission is played elsewhere and adds to its own progress list; the stream here reads that list
 * repeatedly until the run ends or waits for approval. A decision changes the proposal, is
 * recorded as an event, and then wakes the mission if it was waiting. Lookups by id also check
 * that the person may see the project, and a proposal must still be pending before its status is
 * touched.
 */
import { cancelMission, goOnAfterDecision, playMission, startCardMission, toAgentRun } from '../work/agent-work.ts'
import { cardFor, carryOut } from '../work/tool-deeds.ts'
import { agentOfUser } from '../agents/agents.ts'
import { answered, assertMay, Refusal, requiredText, type Routes, type WorkspaceCall } from '../server/api.ts'
import { withCostsFor } from '../server/costs.ts'
import { addComment } from '../projects/card-talk.ts'
import { cards } from '../projects/cards.ts'
import { changeProposal } from '../work/chat-agents.ts'
import { fieldsOf, newestBy, numberIn, rowOf, rowsOf } from '../server/input.ts'
import { drawFor } from '../documents/media.ts'
import {
  addMission,
  guide,
  hasEnded,
  missions,
  toMissionDetail,
  toMissionRuns,
  type MissionRow,
} from '../agents/missions.ts'
import { proposalEvent, recordCockpitEvent } from '../pilotage/pilotage.ts'
import { assertSeen, projectOf, projectsFor, seesProject } from '../projects/projects.ts'
import { proposals, toProposal, type ProposalRow } from '../agents/proposals.ts'

/**
 * Both steps refuse with the same code, so someone who may not see the project gets the same code
 * as for a mission that does not exist.
 */
function missionOf(call: WorkspaceCall): MissionRow {
  const mission = rowOf(call, missions(call.cloud), call.params['missionId'], 'MISSION_NOT_FOUND')
  assertSeen(call, mission.project?.id, 'MISSION_NOT_FOUND')
  return mission
}

/** A proposal that this person may decide on, and that nobody has decided yet. */
function openProposal(call: WorkspaceCall): ProposalRow {
  // The order of the checks decides the answer: first whether the proposal exists and is visible,
  // then whether this person decides on it, and last whether it is still open. Somebody who may
  // not decide is therefore not told its status by the last refusal.
  const proposal = rowOf(call, proposals(call.cloud), call.params['proposalId'], 'PROPOSAL_NOT_FOUND')
  assertSeen(call, proposal.projectId, 'PROPOSAL_NOT_FOUND')
  if (!toProposal(call.cloud, proposal, call.user.id).canReview)
    throw new Refusal(403, 'AUTHORIZATION_MACHINE_OWNER_REQUIRED', 'Somebody else decides on this.')
  if (proposal.status !== 'pending') throw new Refusal(409, 'PROPOSAL_NOT_PENDING', `It is ${proposal.status}.`)
  return proposal
}

/**
 * Does what was approved, in the project that the agent works on, or in the first one that the person sees. Answers with
 * nothing where it could not.
 */
function carryOutProposal({ cloud, workspace, user }: WorkspaceCall, proposal: ProposalRow) {
  // A proposal without baseDescription skips the comparison with the card. With one, a card that
  // is not found also counts as different, so nothing is carried out.
  const { toolId, input, projectId, cardId, actorId, baseDescription } = proposal
  // If the person sees no project at all, this is null and the tool is run without one.
  const project = projectId ?? projectsFor(cloud, workspace.id, user.id)[0]?.id ?? null
  const actor = { workspaceId: workspace.id, agentUserId: actorId, projectId: project, cardId: cardId ?? null }
  // What people have written into the card since stays.
  if (baseDescription !== undefined && cardFor(cloud, actor, { ...input })?.description !== baseDescription)
    return undefined
  return carryOut(cloud, actor, toolId, { ...input })
}

/** The run that waited for the decision goes on. */
function goOn(call: WorkspaceCall, proposal: ProposalRow) {
  // A failed proposal counts as approved here, because the outcome records what the person decided
  // and not whether the deed succeeded.
  const outcome = proposal.status === 'rejected' ? 'rejected' : 'approved'
  recordCockpitEvent(call.cloud, proposalEvent(proposal, 'proposal_reviewed', call.user.id, outcome))
  const mission = missions(call.cloud).get(proposal.missionRunId ?? '')
  // A mission that was cancelled or has moved on in the meantime is left alone. The rest of the
  // run is handed to play and not awaited, so the decision is answered without waiting for it.
  if (mission?.status === 'awaiting_approval') call.cloud.play(() => goOnAfterDecision(call.cloud, mission, proposal))
}

const STREAM_STEP_MS = 200

/** Sends the progress of a run as it grows: it belongs to whoever carries the run out, so it is read again and again. */
async function streamProgress({ response, query }: WorkspaceCall, mission: MissionRow, isNew = false) {
  // A reader who has had three entries sends 3 and continues with the fourth, so a broken
  // connection can be taken up again without repeats.
  let next = numberIn(query['lastIndex'], 0)
  response.writeHead(200, { 'Content-Type': 'text/event-stream', 'Cache-Control': 'no-store' })
  response.flushHeaders()
  // A new run is announced by its id before any progress, so the reader can ask for it again
  // later.
  if (isNew) response.write(`event: mission_created\ndata: ${JSON.stringify({ missionRunId: mission.id })}\n\n`)
  for (;;) {
    // Nothing is awaited between this reading and the writes below, so the final round still sends
    // all the entries present when the run stopped.
    const isOver = hasEnded(mission) || mission.status === 'awaiting_approval'
    for (const { event, data } of mission.progress.slice(next))
      response.write(`event: ${event}\ndata: ${JSON.stringify(data)}\n\n`)
    // An index beyond the end must not fall back: with 5 asked for and 3 entries present, it stays
    // 5, and the entries in between are not sent again.
    next = Math.max(next, mission.progress.length)
    // A reader who has gone away ends the loop too; otherwise it would keep polling for as long as
    // the mission runs.
    if (isOver || response.destroyed) break
    await new Promise((done) => setTimeout(done, STREAM_STEP_MS))
  }
  response.end()
  return answered
}

const routes: Routes = (api) => {
  api.workspace.post('/agent-runtime/run', 'ai.configure', async (call) => {
    const objective = requiredText(call.body, 'objective')
    const agent = agentOfUser(call.cloud, String(call.body['agentUserId']))
    // An agent of another workspace or an archived one is refused just like an unknown one. An
    // unknown agent also fails the first comparison, since undefined is no workspace id.
    if (agent?.workspaceId !== call.workspace.id || agent.archivedAt) throw new Refusal(404, 'AGENT_NOT_FOUND')
    if (agent.status !== 'active') throw new Refusal(409, 'AGENT_UNAVAILABLE', 'The agent is not active.')
    // A missing, unreadable or zero value becomes 20, then the result is held between 1 and 50: -3
    // gives 1 and 200 gives 50.
    const maxSteps = Math.min(Math.max(Number(call.body['maxSteps']) || 20, 1), 50)
    const mission = addMission(call.cloud, {
      workspaceId: call.workspace.id,
      agentUserId: agent.userId,
      launcherUserId: call.user.id,
      objective,
    })
    // Unlike a card mission, this run is awaited, and the answer describes the mission as it
    // stands afterwards.
    await playMission(call.cloud, mission, maxSteps)
    return toAgentRun(mission)
  })

  /** Has the agent of a card work on it. The answer follows the run, unless a computer has to take it first. */
  api.workspace.post('/agent-runtime/card-mission', 'ai.use', (call) => {
    const { cloud, user } = call
    const card = cards(cloud).get(requiredText(call.body, 'cardId'))
    if (!card) throw new Refusal(404, 'CARD_NOT_FOUND', 'There is no such card.')
    projectOf(call, card.projectId)
    // Assignees may be people as well as agents. Those without an agent drop out, and the first
    // active agent in the order of assignment takes the card.
    const assigned = card.assigneeIds.flatMap((id) => agentOfUser(cloud, id) ?? [])
    const agent = assigned.find(({ status }) => status === 'active')
    // A card has one unfinished mission at a time. Starting another is refused, unless the request
    // names that very mission, in which case it is followed and not started again.
    const active = missions(cloud).find((mission) => mission.card?.id === card.id && !hasEnded(mission))
    // Approved, the run goes on by itself; whoever asks for that may follow it.
    if (active && active.id === call.body['retryOfMissionRunId']) return streamProgress(call, active, true)
    if (!agent || card.archived || active) throw new Refusal(409, 'CARD_NOT_RUNNABLE', 'No agent can take it now.')
    const mission = startCardMission(cloud, agent, card, user.id)
    // Such a run is answered with its status and id instead of a stream. The progress route can
    // follow it later.
    if (mission.executionMode === 'local_desktop') return { status: mission.status, missionRunId: mission.id }
    return streamProgress(call, mission, true)
  })

  api.workspace.get('/agent-runtime/missions', 'workspace.read', (call) => {
    const { agentUserId, activeOnly } = call.query
    const found = rowsOf(call, missions(call.cloud))
      .filter((mission) => !agentUserId || mission.agentUserId === agentUserId)
      .filter(({ project }) => seesProject(call.cloud, call.user.id, project?.id))
      .filter((mission) => activeOnly !== 'true' || !hasEnded(mission))
      .toSorted(newestBy('createdAt'))
    return toMissionRuns(call.cloud, found)
  })
  api.workspace.get('/agent-runtime/missions/:missionId/detail', 'workspace.read', (call) =>
    withCostsFor(call.user, toMissionDetail(call.cloud, missionOf(call))),
  )
  api.workspace.get('/agent-runtime/missions/:missionId/progress', 'workspace.read', (call) =>
    streamProgress(call, missionOf(call)),
  )
  api.workspace.post('/agent-runtime/missions/:missionId/cancel', 'ai.use', (call) => {
    const mission = missionOf(call)
    // Cancelling a mission that has already ended does nothing and is no error, so a repeated
    // click or a late one does no harm.
    if (hasEnded(mission)) return
    const message = call.user.language === 'fr' ? "Mission annulée par l'utilisateur" : 'Mission cancelled by user'
    cancelMission(call.cloud, mission, message)
  })
  api.workspace.post('/agent-runtime/missions/:missionId/guidance', 'comment.create', (call) => {
    const mission = missionOf(call)
    // On somebody's computer the words become part of what a tool there is asked to do.
    if (mission.executionMode === 'local_desktop') assertMay(call, 'ai.use')
    if (hasEnded(mission)) throw new Refusal(409, 'MISSION_NOT_RUNNING', 'The mission has ended.')
    const content = requiredText(call.body, 'content', 'COMMENT_CONTENT_REQUIRED')
    // The content is left out of these rules because it was required and read just above, with its
    // own error code.
    const rules = { replyToId: 'text?', attachmentIds: 'texts' } as const
    const fields = fieldsOf<{ replyToId: string; attachmentIds: string[] }>(call.body, rules)
    // A mission need not have a card. Then no comment is written, and the guidance still reaches
    // the mission without one.
    const card = cards(call.cloud).get(mission.card?.id ?? '')
    const comment = card && addComment(call.cloud, card, call.user.id, { ...fields, content })
    guide(call.cloud, mission, call.user, content, comment)
    return { comment }
  })

  api.workspace.get('/agent-runtime/proposals', 'workspace.read', (call) =>
    rowsOf(call, proposals(call.cloud))
      .filter(({ projectId }) => seesProject(call.cloud, call.user.id, projectId))
      .toSorted(newestBy('createdAt'))
      .map((proposal) => toProposal(call.cloud, proposal, call.user.id)),
  )
  api.workspace.post('/agent-runtime/proposals/:proposalId/approve', 'ai.use', async (call) => {
    const proposal = openProposal(call)
    // The status changes before the pause, so a second approval arriving meanwhile finds the
    // proposal no longer pending and gets a 409. Set afterwards, the same deed could be carried
    // out twice.
    changeProposal(call.cloud, proposal.id, 'executing')
    await call.cloud.pause(0.8)
    const picture = proposal.toolId === 'generate_image' ? drawFor(call.cloud, proposal) : undefined
    // A picture counts as the deed itself; without one the tool is carried out. An empty result
    // from it marks the proposal as failed.
    const isDone = Boolean(picture ?? carryOutProposal(call, proposal))
    const decided = changeProposal(call.cloud, proposal.id, isDone ? 'approved' : 'failed', picture)
    // The mission is woken after a failure as well, otherwise it would go on waiting for a
    // decision that has already been made.
    goOn(call, decided)
    if (!isDone) return { success: false }
    return { success: true, data: { proposalId: proposal.id, ...(picture && { ...picture, assetId: picture.id }) } }
  })
  api.workspace.post('/agent-runtime/proposals/:proposalId/reject', 'ai.use', (call) => {
    // The proposal is checked as open before the change runs, because the argument is evaluated
    // first.
    goOn(call, changeProposal(call.cloud, openProposal(call).id, 'rejected'))
  })
}
export default routes
