/*
 * Takes a project draft from its framing through rounds of questions and a planned roadmap to a
 * finished project. Routes about a single draft reach it through draftOf, and edits are mostly
 * written through change, which stamps the time and gives back the client's view. Two things mark
 * work in progress: begin raises aiProcessing for refining and planning, and execute sets the
 * status to generating. Refining and building run in cloud.play and report to an EventLog that is
 * served as the response. The log of a build is also kept in executions, so that the progress
 * route can find it again.
 */
import type { WizardFraming, DraftRefineRequest, NewDraft, ProjectDraft } from '../../renderer/api/project-drafts.ts'
import { Refusal, type Routes, type WorkspaceCall } from '../server/api.ts'
import { drafts, type DraftRow } from '../projects/project-drafts.ts'
import { EventLog } from '../server/event-log.ts'
import { fieldsOf, newestBy, now, numberIn, rowOf, rowsOf } from '../server/input.ts'
import { phasesIn, playPhase } from '../work/phase-work.ts'
import { FIRST_COLUMNS, nextRound, plannedPhases } from '../work/prepared-plan.ts'
import {
  addProject,
  assertSeen,
  columnsOfScope,
  defaultScopeOf,
  projectOf,
  projects,
  tellProjects,
  toProject,
} from '../projects/projects.ts'
import { columns } from '../projects/scopes.ts'
import { addStarters } from '../work/starters.ts'
import { joinNewProject } from '../work/agents-in-projects.ts'

const FRAMING = { name: 'text', description: 'text', contextDocuments: 'texts' } as const

/**
 * Takes the workspace and the owner out of the row, so neither id reaches the client.
 */
const toDraft = ({ workspaceId: _workspace, ownerId: _owner, ...draft }: DraftRow): ProjectDraft => draft

const routes: Routes = (api, cloud) => {
  /** What each draft's building had to say, for whoever comes back to it. */
  const executions = new WeakMap<DraftRow, EventLog>()
  const at = '/project-drafts/:draftId'
  /** Until it has become a project, a draft is its author's alone. */
  const draftOf = (call: WorkspaceCall) => {
    // A missing draft and somebody else's private draft are both refused with the code
    // DRAFT_NOT_FOUND, so the code does not tell a caller which of the two it was.
    const draft = rowOf(call, drafts(cloud), call.params['draftId'], 'DRAFT_NOT_FOUND')
    // The author's sole right ends as soon as projectId is set. That can be at creation, when the
    // draft is started for an existing project, and from then on assertSeen decides who gets
    // through.
    if (draft.ownerId !== call.user.id && !draft.projectId)
      throw new Refusal(404, 'DRAFT_NOT_FOUND', 'There is no such draft.')
    assertSeen(call, draft.projectId, 'DRAFT_NOT_FOUND')
    return draft
  }
  // The id in the body goes through projectOf before it is used. Without one the result is null,
  // which stands for a draft that is tied to no project.
  const projectIn = (call: WorkspaceCall) => {
    const { projectId } = fieldsOf<NewDraft>(call.body, { projectId: 'text?' })
    return projectId ? projectOf(call, projectId).id : null
  }
  // The time comes after the spread, so a caller of change cannot overwrite it.
  const change = (draft: DraftRow, fields: Partial<DraftRow>) =>
    toDraft(drafts(cloud).change(draft.id, { ...fields, updatedAt: now() }))

  // Lists by owner alone. A colleague's draft that belongs to a project is missing here, even
  // where draftOf would hand it out by its id.
  api.workspace.get('/project-drafts', 'project.create', (call) =>
    rowsOf(call, drafts(cloud))
      .filter(({ ownerId }) => ownerId === call.user.id)
      .toSorted(newestBy('updatedAt'))
      .map(toDraft),
  )
  api.workspace.get('/project-drafts/by-project/:projectId', 'project.read', (call) => {
    const { id } = projectOf(call)
    const draft = rowsOf(call, drafts(cloud)).find(({ projectId }) => projectId === id)
    // A project that was made without a draft is no error: the answer is then undefined, not a
    // refusal.
    return draft && toDraft(draft)
  })
  api.workspace.post('/project-drafts', 'project.create', (call) => {
    // The empty values come first, so whatever was sent wins over them.
    const framing = { name: '', description: '', contextDocuments: [], ...fieldsOf<WizardFraming>(call.body, FRAMING) }
    // Resolved before the row is added, so a refused project leaves no draft behind.
    const projectId = projectIn(call)
    const draft = drafts(cloud).add({
      workspaceId: call.workspace.id,
      ownerId: call.user.id,
      projectId,
      framing,
      refinementRounds: [],
      currentReadiness: null,
      recommendedRounds: 3,
      maxRounds: 5,
      roadmap: null,
      status: 'framing',
      aiProcessing: false,
      updatedAt: now(),
    })
    return toDraft(draft)
  })
  api.workspace.get(at, 'project.create', (call) => toDraft(draftOf(call)))
  api.workspace.delete(at, 'project.create', (call) => {
    drafts(cloud).remove(draftOf(call).id)
  })
  api.workspace.patch(`${at}/framing`, 'project.create', (call) => {
    const draft = draftOf(call)
    // The framing is written as one value, so the stored one is spread beneath the sent fields to
    // keep the parts that the request leaves out.
    return change(draft, { framing: { ...draft.framing, ...fieldsOf<WizardFraming>(call.body, FRAMING) } })
  })
  api.workspace.get(`${at}/status`, 'project.create', (call) => {
    const { aiProcessing, status } = draftOf(call)
    return { aiProcessing, status }
  })

  /** Marks the draft as being worked on: a second piece of work has to wait. */
  const begin = (call: WorkspaceCall) => {
    const draft = draftOf(call)
    // Nothing is awaited between this check and raising the flag, so two requests cannot both get
    // past it. Whoever calls begin has to lower the flag again, as refine and plan do in their
    // last change.
    if (draft.aiProcessing) throw new Refusal(409, 'DRAFT_ANALYSIS_CONFLICT', 'The draft is being analysed.')
    draft.aiProcessing = true
    return draft
  }

  api.workspace.post(`${at}/refine`, 'ai.use', (call) => {
    const rules = { answers: 'record', forceGenerate: 'flag', continueRefining: 'flag' } as const
    // Read before begin: a body refused after the flag was raised would leave the draft marked as
    // busy.
    const { answers, forceGenerate } = fieldsOf<DraftRefineRequest>(call.body, rules)
    const draft = begin(call)
    // The answers belong to the round asked last. With three rounds, the one at index 2 gets them
    // and the other two stay as they are; with no rounds yet, they are attached to nothing. The
    // copies reach the draft in the change below.
    const rounds = draft.refinementRounds.map((round, index, all) =>
      answers && index === all.length - 1 ? { ...round, answers } : round,
    )
    const log = new EventLog()
    cloud.play(async () => {
      await cloud.pause(2)
      const round = nextRound(rounds, call.workspace.locale, Boolean(forceGenerate))
      // A round that finds the draft ready is not kept as a round; its readiness alone is stored.
      // With two rounds so far, a ready result leaves two and moves the status to
      // ready_for_roadmap, while any other result is appended as the third.
      const isReady = round.readiness?.readiness === 'ready'
      const changed = change(draft, {
        refinementRounds: isReady ? rounds : [...rounds, round],
        currentReadiness: round.readiness,
        status: isReady ? 'ready_for_roadmap' : 'refining',
        aiProcessing: false,
      })
      // Sent after the flag is down, so a client that answers this event at once is not turned
      // away by begin.
      log.add('complete', { draft: changed })
      log.end()
    })
    return log.serve(call.response)
  })

  api.workspace.post(`${at}/submit-vision`, 'ai.use', async (call) => {
    const draft = draftOf(call)
    const { isFollowUp } = fieldsOf<{ isFollowUp: boolean }>(call.body, { isFollowUp: 'flag' })
    await cloud.pause(1)
    // Stores nothing. The first submission gets the questions of the round that would come next,
    // and a follow-up gets an empty object.
    return isFollowUp
      ? {}
      : { followUpQuestions: nextRound(draft.refinementRounds, call.workspace.locale, false).questions }
  })

  // Serves both generating and regenerating: each run replaces the whole roadmap, and the feedback
  // is what can make the two differ. As in refine, the body is read before begin raises the flag.
  const plan = async (call: WorkspaceCall) => {
    const { feedback } = fieldsOf<{ feedback: string }>(call.body, { feedback: 'text' })
    const draft = begin(call)
    await cloud.pause(2)
    const phases = plannedPhases(draft.framing.name, call.workspace.locale, feedback)
    return change(draft, { roadmap: { phases }, status: 'roadmap', aiProcessing: false })
  }
  api.workspace.post(`${at}/generate-roadmap`, 'ai.use', plan)
  api.workspace.post(`${at}/regenerate-roadmap`, 'ai.use', plan)
  api.workspace.patch(`${at}/roadmap`, 'project.create', (call) => {
    // Where phasesIn yields nothing, the phases become an empty list. The roadmap still exists
    // then, so execute accepts it and build has no phase to play.
    return change(draftOf(call), { roadmap: { phases: phasesIn(call.body) ?? [] } })
  })
  // Dropping the roadmap makes execute refuse the draft until a new one is planned or saved. The
  // refinement rounds stay.
  api.workspace.post(`${at}/revert-to-refining`, 'project.create', (call) =>
    change(draftOf(call), { status: 'refining', roadmap: null }),
  )

  /** Builds the project that a draft describes, or fills the one that it belongs to. */
  const build = async (call: WorkspaceCall, draft: DraftRow, log: EventLog) => {
    const { workspace, user } = call
    const isFrench = workspace.locale === 'fr'
    // Execute has refused drafts without a roadmap, which is what the assertion relies on. Phases
    // and framing are picked up before the first pause, so this build goes on with the ones it
    // started from.
    const phases = draft.roadmap!.phases
    const { name, description } = draft.framing
    await cloud.pause(1)
    // Whether a project was already there decides much of what follows: a new one is joined, given
    // starters and announced, and it is removed on failure. An existing one is spared all four.
    const known = projects(cloud).get(draft.projectId ?? '')
    const project = known ?? addProject(cloud, { workspaceId: workspace.id, name, description }, user.id, isFrench)
    if (!known) joinNewProject(cloud, project)
    // Raising the revision makes a roadmap save that still expects the old number fail with a
    // conflict.
    project.roadmap = { phases, revision: project.roadmap.revision + 1 }
    const { id: scopeId } = defaultScopeOf(cloud, project.id)!
    // A scope that already has columns keeps them as they are. The first columns go into an empty
    // one, numbered from 0 in list order.
    const names = columnsOfScope(cloud, scopeId).length ? [] : FIRST_COLUMNS[workspace.locale]
    for (const [order, column] of names.entries())
      columns(cloud).add({ projectId: project.id, scopeId, name: column, order })
    log.add('columns_created', { columns: names.map((column) => ({ name: column })) })
    // Read from the response's locals, not from the request body. When it is absent, the build
    // runs its normal course.
    const { outcome } = call.response.locals as { outcome?: 'fail' | 'degrade' }
    if (outcome === 'fail') {
      await cloud.pause(1)
      // Removes just a project that this build created. One that was there before stays, with its
      // new roadmap and any columns added above.
      if (!known) cloud.removeWhole(project.id)
      // Execute refuses a draft that is generating, so the status has to go back to roadmap before
      // the build can be tried again.
      change(draft, { status: 'roadmap' })
      log.add('error', { message: 'DRAFT_EXECUTION_INTERRUPTED' })
      return log.end()
    }
    const degraded = outcome === 'degrade' ? ['cards', 'labels'] : []
    const [phase] = phases
    // A degraded build plays just the first deliverable: of four, one is played. The shortened
    // list goes into a copy of the phase, so the project's roadmap still holds all four.
    const deliverables = degraded.length ? phase?.deliverables.slice(0, 1) : phase?.deliverables
    if (phase && deliverables) {
      const part = { ...phase, deliverables }
      await playPhase(cloud, log, { project, phase: part, userId: user.id, language: workspace.locale })
    }
    if (degraded.length) log.add('generation_degraded', { parts: degraded })
    else if (!known) addStarters(cloud, log, project, workspace.locale, user.id)
    // Only the first phase is played here, so the tracking starts at index 0. Unlocking the next
    // phase adds one to that and opens index 1.
    project.tracking = { currentPhaseIndex: 0, executedPhases: [0] }
    change(draft, { projectId: project.id, status: 'completed', aiProcessing: false })
    // Others hear of a new project once its columns and cards are in place, not when the row is
    // made.
    if (!known) tellProjects(cloud, project, 'project:created', toProject(cloud, project, user.id))
    const roadmap = { phases: phases.map((phase) => ({ name: phase.name })) }
    log.add('complete', { projectId: project.id, degraded, roadmap, executedPhases: [0] })
    log.end()
  }

  api.workspace.post(`${at}/execute`, 'ai.use', (call) => {
    const draft = draftOf(call)
    // The status is checked and set to generating without an await in between, so a second request
    // finds the build running.
    if (draft.status === 'generating') throw new Refusal(409, 'DRAFT_EXECUTION_RUNNING', 'The project is being built.')
    if (!draft.roadmap) throw new Refusal(409, 'DRAFT_ANALYSIS_CONFLICT', 'The draft has no roadmap yet.')
    const projectId = projectIn(call)
    // A null projectId is left out of the change, so a project that the draft is already tied to
    // is not wiped.
    change(draft, { status: 'generating', ...(projectId && { projectId }) })
    const log = new EventLog()
    // The key is the row object itself, so the progress route finds the log as long as the table
    // hands out this same object. A later execute puts its own log in place of this one.
    executions.set(draft, log)
    cloud.play(() => build(call, draft, log))
    return log.serve(call.response)
  })
  api.workspace.get(`${at}/execute/progress`, 'project.create', (call) => {
    const log = executions.get(draftOf(call))
    if (!log) throw new Refusal(404, 'DRAFT_EXECUTION_INTERRUPTED', 'Nothing is being built.')
    // Serves the same log again, during the build or after it, and passes on the index that the
    // client had reached.
    return log.serve(call.response, numberIn(call.query['lastIndex'], 0))
  })
}
export default routes
