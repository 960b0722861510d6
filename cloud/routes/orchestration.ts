/*
 * Lets people prepare, start and steer the run in which an agent pilots a project's cards. Routes
 * that act on a given run get it from `runOf`, which refuses runs of other projects and ended
 * ones, and note what happened through `advance`. Starting, answering a question, pausing,
 * resuming and stopping then call `keepPiloting`, after the new state has been set. Handing in a
 * card and judging a milestone only change the card and note the event.
 */
import type {
  OrchestrationPreparation,
  OrchestrationRun,
  OrchestrationSetup,
} from '../../renderer/api/orchestration.ts'
import { accounts } from '../server/accounts.ts'
import { agentOfUser } from '../agents/agents.ts'
import { assertMay, Refusal, requiredText, type Routes, type WorkspaceCall } from '../server/api.ts'
import { fieldsOf } from '../server/input.ts'
import { advance, hasEnded, keepPiloting, openCards, orchestrations, startRun } from '../work/orchestration.ts'
import { membersOfProject, projectOf } from '../projects/projects.ts'

/**
 * From the word in the path to the run's new status and the kind of event noted: 'stop' sets
 * 'cancelled'.
 */
const ACTIONS = {
  pause: { status: 'paused', kind: 'paused' },
  resume: { status: 'running', kind: 'resumed' },
  stop: { status: 'cancelled', kind: 'cancelled' },
} as const

/** Whoever steers a run has both rights: the route asks for the other one. */
const assertSteers = (call: WorkspaceCall) => assertMay(call, 'project.update')

const routes: Routes = (api, cloud) => {
  const at = '/projects/:projectId/orchestration'
  // The project's last run in table order, ended or not, or undefined when it had none; callers
  // that need a living one ask `hasEnded` themselves.
  const currentRun = (call: WorkspaceCall) => {
    const project = projectOf(call)
    return orchestrations(cloud)
      .filter(({ projectId }) => projectId === project.id)
      .at(-1)
  }
  const runOf = (call: WorkspaceCall) => {
    const run = orchestrations(cloud).get(call.params['runId'] ?? '')
    // An unknown run gives undefined here and is refused like one of another project. This comes
    // before the test for an ended run, so a foreign run's state is not told.
    if (run?.projectId !== projectOf(call).id) throw new Refusal(404, 'NOT_FOUND', 'There is no such run.')
    if (hasEnded(run)) throw new Refusal(409, 'ORCHESTRATION_ENDED', 'The run has ended.')
    return run
  }
  const cardIn = (call: WorkspaceCall, run: OrchestrationRun) => {
    const card = run.cards.find(({ cardId }) => cardId === call.params['cardId'])
    if (!card) throw new Refusal(404, 'NOT_FOUND', 'The run has no such card.')
    return card
  }

  api.workspace.get(`${at}/preparation`, 'project.read', (call): OrchestrationPreparation => {
    const project = projectOf(call)
    // Shown as `activeRun` only until it ends, then null; the `current` route goes on returning
    // the ended one.
    const current = currentRun(call)
    return {
      ...(project.description && { objective: project.description }),
      team: membersOfProject(cloud, project.id).map(({ userId }) => {
        // A member without an agent is a person: available at all times, but not able to pilot. An
        // agent is available only while its status is 'active'.
        const agent = agentOfUser(cloud, userId)
        return {
          userId,
          name: accounts(cloud).get(userId)!.name,
          isAgent: Boolean(agent),
          canOrchestrate: Boolean(agent),
          available: !agent || agent.status === 'active',
          ...(agent?.executionMode && { executionMode: agent.executionMode }),
          ...(agent?.description && { description: agent.description }),
          skills: agent?.skills ?? [],
        }
      }),
      cards: openCards(cloud, project.id).map(({ id, title, assigneeIds }) => ({
        cardId: id,
        title,
        assigneeUserIds: assigneeIds,
      })),
      maxConcurrency: 5,
      activeRun: current && !hasEnded(current) ? current : null,
    }
  })
  api.workspace.get(`${at}/current`, 'project.read', currentRun)

  api.workspace.post(`${at}/start`, 'ai.use', (call) => {
    assertSteers(call)
    const project = projectOf(call)
    const current = currentRun(call)
    // Keeps a project to one unfinished run, on which `currentRun` relies when it looks at the
    // last one only.
    if (current && !hasEnded(current)) throw new Refusal(409, 'UNIQUE_CONSTRAINT_VIOLATION', 'A run is going on.')
    const setup = fieldsOf<OrchestrationSetup>(call.body, {
      acceptanceCriteria: 'texts',
      orchestratorUserId: 'text',
      teamUserIds: 'texts',
      concurrency: 'number',
      lockedCardIds: 'texts',
      milestoneCardIds: 'texts',
    })
    // The same condition that `canOrchestrate` shows in the preparation; a body that names no
    // pilot fails here too.
    if (!agentOfUser(cloud, setup.orchestratorUserId))
      throw new Refusal(409, 'ORCHESTRATION_PILOT_TOOLS_REQUIRED', 'The pilot is an agent.')
    // The defaults stand first so that what the body gave replaces them: a concurrency of 5 wins
    // over the 3. `objective` is read apart because a run cannot start without one.
    const asked = {
      acceptanceCriteria: [],
      teamUserIds: [],
      lockedCardIds: [],
      milestoneCardIds: [],
      concurrency: 3,
      orchestratorUserId: '',
      ...setup,
      objective: requiredText(call.body, 'objective'),
    }
    const run = startRun(cloud, project, asked, call.user.id)
    keepPiloting(cloud, run)
    return run
  })

  api.workspace.post(`${at}/:runId/questions/:questionId/answer`, 'ai.use', (call) => {
    assertSteers(call)
    const run = runOf(call)
    const answer = requiredText(call.body, 'answer')
    const question = run.questions.find(({ id }) => id === call.params['questionId'])
    // An unknown question has no status and is refused like one already answered, so each question
    // takes one answer.
    if (question?.status !== 'open') throw new Refusal(409, 'NOT_FOUND', 'The question is not open.')
    Object.assign(question, { status: 'resolved', answer })
    // Worked out after the question was resolved, or the one just answered would still count as
    // open. With two open questions the first answer leaves the run waiting and the second sets it
    // running.
    const isWaiting = run.status === 'waiting_input' && run.questions.every(({ status }) => status !== 'open')
    // The empty change leaves the status alone, so an answer given while the run is paused does
    // not resume it.
    advance(run, isWaiting ? { status: 'running' } : {}, {
      kind: 'question_answered',
      actorUserId: call.user.id,
      payload: { questionId: question.id, title: question.title, answer },
    })
    keepPiloting(cloud, run)
    return run
  })
  api.workspace.post(`${at}/:runId/cards/:cardId/submit`, 'task.update', (call) => {
    const run = runOf(call)
    const card = cardIn(call, run)
    // Here the assignment of the card decides, not the right to steer: a steering member cannot
    // hand in somebody else's card, and a blocked card waits.
    if (card.assigneeUserId !== call.user.id || card.isBlocked)
      throw new Refusal(403, 'AUTHORIZATION_MISSING_PERMISSION', 'The card is not yours to hand in.')
    card.stage = 'review'
    card.reviewSummary = requiredText(call.body, 'summary')
    const payload = { title: card.title, summary: card.reviewSummary }
    return advance(run, {}, { kind: 'card_submitted', actorUserId: call.user.id, payload })
  })
  api.workspace.post(`${at}/:runId/cards/:cardId/milestone`, 'ai.use', (call) => {
    assertSteers(call)
    const run = runOf(call)
    const card = cardIn(call, run)
    const { approved, reason } = fieldsOf<{ approved: boolean; reason: string }>(call.body, {
      approved: 'flag',
      reason: 'text',
    })
    // Only a card that was handed in can be judged; a rejected one has to be submitted again
    // before the next verdict.
    if (card.stage !== 'review') throw new Refusal(409, 'CARD_REVIEW_REQUIRED', 'The card is not in review.')
    // The pilot closes the card once it has read what the person said.
    card.humanMilestoneApproved = approved === true
    // A body without `approved` counts as a rejection and sends the card back to its assignee. An
    // approved card stays in review.
    if (!approved) card.stage = 'assigned'
    const kind = approved ? 'milestone_approved' : 'milestone_rejected'
    return advance(
      run,
      {},
      { kind, actorUserId: call.user.id, payload: { cardId: card.cardId, title: card.title, summary: reason } },
    )
  })
  api.workspace.post(`${at}/:runId/:action`, 'ai.use', (call) => {
    assertSteers(call)
    const action = ACTIONS[call.params['action'] as keyof typeof ACTIONS]
    // The word is checked before the run is looked up, so an unknown action gives 400 whatever the
    // run.
    if (!action) throw new Refusal(400, 'INVALID_REQUEST_BODY', 'There is no such action.')
    // `runOf` is evaluated first and throws for an ended run, so no event is noted on one.
    const run = advance(runOf(call), { status: action.status }, { kind: action.kind, actorUserId: call.user.id })
    keepPiloting(cloud, run)
    return run
  })
}
export default routes
