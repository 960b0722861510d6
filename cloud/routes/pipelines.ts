/*
 * Manages workflows: listing them by place, drafting, publishing, editing and deleting them, and
 * previewing what would run for a card. A draft belongs to one person and is laid over the
 * published definition, or over a blank one; publishing checks its steps and name, writes the
 * workflow and then drops the draft. Both ways of changing a workflow, by draft and directly,
 * share the reading of the body and the checks on places. The lookups for workflow, context and
 * answers are also used by the routes for runs.
 */
import {
  DEFAULT_PIPELINE_DEFINITION,
  type PipelineStartConfig,
  type WorkflowInputValue,
} from '../../renderer/api/pipeline-steps.ts'
import type {
  AiWorkflowDraftRequest,
  PipelineContext,
  PipelineDraft,
  WorkflowResolutionPreview,
} from '../../renderer/api/pipelines.ts'
import { agents, missionsOf } from '../agents/agents.ts'
import { assertMay, Refusal, requiredText, type Routes, type WorkspaceCall } from '../server/api.ts'
import { cards } from '../projects/cards.ts'
import { fieldsOf, now, rowOf, rowsOf } from '../server/input.ts'
import { hasEnded } from '../agents/missions.ts'
import { activeRunOf, isOver, pipelineRuns } from '../pipelines/pipeline-runs.ts'
import { issuesOf } from '../pipelines/pipeline-issues.ts'
import { pipelineTemplates, wizardDraft, wizardQuestions } from '../pipelines/pipeline-templates.ts'
import {
  blockersOf,
  cardConfigurations,
  definitionVersion,
  isAvailable,
  losesPlace,
  pipelineDrafts,
  pipelines,
  resolvePipeline,
  toPipeline,
  type PipelineRow,
} from '../pipelines/pipelines.ts'
import { projectOf } from '../projects/projects.ts'
import { scopes } from '../projects/scopes.ts'

/**
 * The id comes from the path unless a caller hands over another, as the draft routes do.
 */
export const pipelineOf = (call: WorkspaceCall, id = call.params['pipelineId']) =>
  rowOf(call, pipelines(call.cloud), id, 'PIPELINE_NOT_FOUND')

/** The card or the project that a run is for: one of this workspace. */
export function contextIn(call: WorkspaceCall): PipelineContext {
  const context = fieldsOf<PipelineContext>(call.body, { cardId: 'text', projectId: 'text', scopeId: 'text' })
  const card = cards(call.cloud).get(context.cardId ?? '')
  if (context.cardId && !card) throw new Refusal(404, 'CARD_NOT_FOUND', 'There is no such card.')
  // A card is checked through its own project, which goes before a project sent along with it.
  const projectId = card?.projectId ?? context.projectId
  if (projectId) projectOf(call, projectId)
  // Returned as it was sent: the project of a card is not filled in, so callers that need it look
  // the card up themselves.
  return context
}

/** What the start questions were answered with; nothing when the body does not say. */
export const inputValuesIn = ({ body }: WorkspaceCall) =>
  fieldsOf<{ inputValues: WorkflowInputValue[] }>(body, { inputValues: 'records' }).inputValues

/**
 * Leaves tests out, unlike the count below. With three real runs and two tests, this gives three
 * rows while the count says five.
 */
const runsOf = (call: WorkspaceCall, { id }: PipelineRow) =>
  pipelineRuns(call.cloud).filter(({ pipelineId, isTestRun }) => pipelineId === id && !isTestRun)

/** Tests count too: the history shows them. */
const countRuns = ({ cloud }: WorkspaceCall, { id }: PipelineRow) =>
  pipelineRuns(cloud).filter(({ pipelineId }) => pipelineId === id).length

const listed = (call: WorkspaceCall, rows: PipelineRow[]) =>
  rows.map((row) => ({ ...toPipeline(call.cloud, row, call.user), _count: { runs: countRuns(call, row) } }))

/**
 * The fields that a body may set in a definition, shared by drafts, direct edits and the wizard.
 */
const DRAFT = {
  name: 'text',
  description: 'text',
  steps: 'records',
  startConfig: 'record',
  availabilityMode: ['workspace', 'projects', 'scopes'],
  projectIds: 'texts',
  scopeIds: 'texts',
} as const

const WIZARD = {
  ...DRAFT,
  prompt: 'text',
  recipeId: 'text',
  complexity: ['simple', 'standard', 'advanced'],
  currentName: 'text',
  answers: 'records',
} as const
/**
 * The start questions are an object within the body, so their fields are read in a second pass
 * with this list.
 */
const START = { schemaVersion: 'number', sharedAgentInstructions: 'text', inputs: 'records' } as const

function definitionIn<Row extends Pick<PipelineRow, 'startConfig'>>({ body }: WorkspaceCall, more: object = {}) {
  const fields = fieldsOf<Row>(body, { ...DRAFT, ...more })
  // Without start questions in the body the key stays absent, so that the spread over the stored
  // definition doesn't replace them.
  if (!fields.startConfig) return fields
  const start = fieldsOf<PipelineStartConfig>(fields.startConfig as unknown as Record<string, unknown>, START)
  // What the sent start questions leave out comes from the default definition, not from what was
  // stored. Sending only inputs therefore sets the instructions back to their default.
  return { ...fields, startConfig: { ...DEFAULT_PIPELINE_DEFINITION, ...start } }
}

/**
 * The projects and boards of a definition: those of other workspaces are as good as absent. Where the workflow may be used
 * already it stays, also for those who don't see the place.
 */
function assertPlaces(
  call: WorkspaceCall,
  { projectIds = [], scopeIds = [] }: Partial<PipelineDraft>,
  known?: PipelineRow,
) {
  // projectOf is called for its refusal only. Places the workflow has already are passed over, so
  // that somebody can save it without seeing all of them.
  for (const id of projectIds) if (!known?.projectIds.includes(id)) projectOf(call, id)
  for (const id of scopeIds) {
    if (known?.scopeIds.includes(id)) continue
    const scope = scopes(call.cloud).get(id)
    if (!scope) throw new Refusal(404, 'SCOPE_NOT_FOUND', 'There is no such board.')
    // A board is open to those who can reach its project, so the check is made there.
    projectOf(call, scope.projectId)
  }
}

/**
 * One draft for each person, workspace and workflow. Without a workflow the last part is "new", so
 * somebody has a single draft of a new workflow per workspace, and starting another replaces it.
 */
const draftId = ({ workspace, user }: WorkspaceCall, pipelineId: unknown) =>
  [workspace.id, user.id, typeof pipelineId === 'string' ? pipelineId : 'new'].join(':')

/**
 * The base for the first draft of a new workflow. Its empty name may be saved but not published.
 */
const BLANK = {
  name: '',
  description: '',
  steps: [],
  startConfig: DEFAULT_PIPELINE_DEFINITION,
  availabilityMode: 'workspace',
  projectIds: [],
  scopeIds: [],
} satisfies PipelineDraft

/**
 * Picks only what a draft may hold, so that the id, the switch and the creator of the workflow
 * don't end up in it.
 */
const definitionOf = (call: WorkspaceCall, pipelineId: string): PipelineDraft => {
  const { name, description, steps, startConfig, availabilityMode, projectIds, scopeIds } = pipelineOf(call, pipelineId)
  return { name, description, steps, startConfig, availabilityMode, projectIds, scopeIds }
}

/** A draft of a new workflow needs the right to create one; any other the right to change it. */
const assertMayDraft = (call: WorkspaceCall, pipelineId: unknown) =>
  assertMay(call, pipelineId ? 'pipeline.update' : 'pipeline.create')

/**
 * The key has to be built just as the configuration route at the end builds it. Nothing stored
 * gives an empty list.
 */
export const storedValues = ({ cloud }: WorkspaceCall, pipelineId: string, cardId = '') =>
  cardConfigurations(cloud).get(`${pipelineId}:${cardId}`)?.values ?? []

/** What would run for a card and what is still in its way. */
function previewFor(call: WorkspaceCall): WorkflowResolutionPreview | undefined {
  const { cloud, workspace, permissions } = call
  const context = contextIn(call)
  const found = resolvePipeline(cloud, workspace.id, context)
  if (!found) return undefined
  const { pipeline, resolvedFrom } = found
  // Answers in the body go first, even an empty list, so a form can show what is missing once its
  // fields are cleared. Stored answers are used only if the body has none.
  const values = inputValuesIn(call) ?? storedValues(call, pipeline.id, context.cardId)
  const activeRun = activeRunOf(cloud, context.cardId)
  const blockers = blockersOf(pipeline.startConfig, values)
  const known = rowsOf(call, agents(cloud)).filter(({ archivedAt }) => !archivedAt)
  // Assignees are listed by user id, so agents are matched by userId and not by their own id. The
  // first agent among them becomes the suggestion.
  const assigned = known.find(({ userId }) =>
    cards(cloud)
      .get(context.cardId ?? '')
      ?.assigneeIds.includes(userId),
  )
  // A launch needs the permission, no open blockers and no active run. The active run is also
  // listed among the blockers, to give the reason. An agent that was chosen but is archived by now
  // appears with an empty name.
  return {
    pipeline: toPipeline(cloud, pipeline, call.user),
    resolvedFrom,
    resolvedPipelineId: pipeline.id,
    definitionVersion: definitionVersion(pipeline),
    canLaunch: permissions.includes('pipeline.run') && !blockers.length && !activeRun,
    canModifyConfiguration: permissions.includes('task.update'),
    startConfig: pipeline.startConfig,
    values: values.map((value) => ({
      ...value,
      ...(value.type === 'agent' && { agentName: known.find(({ id }) => id === value.value)?.name ?? '' }),
    })),
    suggestions: pipeline.startConfig.inputs.flatMap((input) =>
      input.type === 'agent' && input.source === 'assigned_agent' && assigned
        ? [
            {
              inputId: input.id,
              agent: { id: assigned.id, name: assigned.name, state: 'available' },
              origin: 'assigned_agent_suggestion',
            },
          ]
        : [],
    ),
    agents: known.map((agent) => {
      // An agent is busy while at least one of its missions has not ended. Being inactive goes
      // first: an inactive agent with open missions is unavailable, not busy.
      const isBusy = missionsOf(cloud, agent).some((mission) => !hasEnded(mission))
      if (agent.status !== 'active')
        return { id: agent.id, name: agent.name, state: 'unavailable', reasonCode: 'inactive' }
      return { id: agent.id, name: agent.name, state: isBusy ? 'busy' : 'available' }
    }),
    blockers: activeRun ? [...blockers, { code: 'ACTIVE_RUN_EXISTS', message: 'A run is under way.' }] : blockers,
    ...(activeRun && { activeRun: { id: activeRun.id, status: activeRun.status } }),
  }
}

/** The workflow that everything falls back to: the chosen one, and the one that came with the workspace. */
const isDefault = ({ workspace }: WorkspaceCall, { id, systemKey }: PipelineRow) =>
  workspace.defaultPipelineId ? workspace.defaultPipelineId === id : Boolean(systemKey)

/** Refuses a change that would take the workflow from somebody who has chosen it. */
function assertKeepsPlaces({ cloud }: WorkspaceCall, row: PipelineRow, fields: Partial<PipelineRow>) {
  // Compares the row as it is with the row as it would be, so it must run before the change is
  // stored.
  if (losesPlace(cloud, row, { ...row, ...fields }))
    throw new Refusal(409, 'PIPELINE_AVAILABILITY_IN_USE', 'The workflow is in use where it would be missing.')
}

const routes: Routes = (api) => {
  api.workspace.get('/pipelines', 'pipeline.read', (call) => {
    const { scopeId, mode, dedicatedOnly } = call.query
    // A board can use what its project can.
    const projectId = call.query['projectId'] ?? scopes(call.cloud).get(scopeId ?? '')?.projectId
    const all = rowsOf(call, pipelines(call.cloud))
    // Availability matters only if the query names a place; otherwise the whole workspace is
    // listed.
    const isAsked = projectId || scopeId
    const context = { projectId: projectId ?? '', scopeId: scopeId ?? '' }
    return listed(
      call,
      all
        .filter((row) => !isAsked || isAvailable(row, context))
        .filter(({ availabilityMode }) => !mode || availabilityMode === mode)
        .filter(({ availabilityMode }) => dedicatedOnly !== 'true' || availabilityMode !== 'workspace'),
    )
  })
  // Narrower than the list above: switched-off workflows are left out, and availability is checked
  // even when no place was named.
  api.workspace.get('/pipelines/assignable', 'pipeline.read', (call) => {
    const { projectId = '', scopeId = '', cardId = '' } = call.query
    // The project is taken from the card, or else from the board; a projectId in the query goes
    // before both.
    const owner = cards(call.cloud).get(cardId)?.projectId ?? scopes(call.cloud).get(scopeId)?.projectId ?? ''
    const context = { projectId: projectId || owner, scopeId }
    return listed(
      call,
      rowsOf(call, pipelines(call.cloud)).filter((row) => row.enabled && isAvailable(row, context)),
    )
  })
  api.workspace.get('/pipelines/templates', 'pipeline.read', ({ user }) => pipelineTemplates(user.language, user.id))

  api.workspace.post('/pipelines/ai-draft/questions', 'ai.use', async ({ cloud, user }) => {
    await cloud.pause(1)
    return { questions: wizardQuestions(user.language) }
  })
  api.workspace.post('/pipelines/ai-draft/generate', 'ai.use', async ({ cloud, user, body }) => {
    await cloud.pause(2.5)
    // The empty prompt stands first, so that one in the body replaces it.
    return wizardDraft(user.language, { prompt: '', ...fieldsOf<AiWorkflowDraftRequest>(body, WIZARD) }, user.id)
  })

  api.workspace.get('/pipelines/draft', 'pipeline.read', (call) => {
    const draft = pipelineDrafts(call.cloud).get(draftId(call, call.query['pipelineId']))
    if (!draft) throw new Refusal(404, 'PIPELINE_DRAFT_NOT_FOUND', 'There is no draft.')
    // The id is the storage key, made of workspace and person, and is kept out of the answer.
    const { id: _, ...fields } = draft
    return fields
  })
  // The route asks only for reading, because the right that is needed depends on the body:
  // creating for a new workflow, updating for a known one. assertMayDraft settles that first.
  api.workspace.put('/pipelines/draft', 'pipeline.read', (call) => {
    const pipelineId = call.body['pipelineId'] ?? null
    assertMayDraft(call, pipelineId)
    const id = draftId(call, pipelineId)
    const fields = definitionIn<PipelineDraft>(call)
    assertPlaces(call, fields, pipelineId ? pipelineOf(call, pipelineId as string) : undefined)
    // What a draft leaves out stays as it is.
    const known = pipelineDrafts(call.cloud).get(id) ?? (pipelineId ? definitionOf(call, pipelineId as string) : BLANK)
    // Later spreads win: the body's fields go over what was known, and the key, the workflow and
    // the time go over both.
    const draft = { ...known, ...fields, id, pipelineId: pipelineId as string, updatedAt: now() }
    pipelineDrafts(call.cloud).put(draft)
    return draft
  })
  api.workspace.delete('/pipelines/draft', 'pipeline.read', (call) => {
    assertMayDraft(call, call.query['pipelineId'])
    pipelineDrafts(call.cloud).remove(draftId(call, call.query['pipelineId']))
  })
  api.workspace.post('/pipelines/draft/publish', 'pipeline.read', (call) => {
    const { pipelineId } = call.query
    assertMayDraft(call, pipelineId)
    const draft = pipelineDrafts(call.cloud).get(draftId(call, pipelineId))
    if (!draft) throw new Refusal(404, 'PIPELINE_DRAFT_NOT_FOUND', 'There is no draft.')
    const errors = issuesOf(call, draft.steps)
    // The name is no step, hence the index -1. It joins the other problems, so that the caller
    // gets them all in one refusal.
    if (!draft.name.trim()) errors.push({ stepIndex: -1, field: 'name', message: 'Give the workflow a name.' })
    if (errors.length) throw new Refusal(400, 'PIPELINE_VALIDATION_FAILED', 'The workflow is not complete.', { errors })
    // The draft's key and its link to the workflow are taken off, or they would be written into
    // the workflow itself.
    const { id, pipelineId: _, ...fields } = draft
    const known = pipelineId ? pipelineOf(call, pipelineId) : undefined
    // Checked before writing, since publishing can narrow where the workflow may be used.
    if (known) assertKeepsPlaces(call, known, fields)
    // A known workflow keeps its creator and its switch, as the draft holds neither. A new one
    // starts switched on.
    const published = known
      ? pipelines(call.cloud).change(known.id, { ...fields, updatedAt: now() })
      : pipelines(call.cloud).add({
          ...fields,
          workspaceId: call.workspace.id,
          enabled: true,
          createdBy: { name: call.user.name },
          updatedAt: now(),
        })
    // Only after the workflow is written: a refusal further up leaves the draft for another
    // attempt.
    pipelineDrafts(call.cloud).remove(id)
    return toPipeline(call.cloud, published, call.user)
  })

  api.workspace.post('/pipelines/resolve-preview', 'pipeline.read', (call) => {
    const preview = previewFor(call)
    if (!preview) throw new Refusal(404, 'PIPELINE_NOT_FOUND', 'No workflow applies here.')
    return preview
  })

  api.workspace.get('/pipelines/:pipelineId', 'pipeline.read', (call) =>
    toPipeline(call.cloud, pipelineOf(call), call.user),
  )
  api.workspace.put('/pipelines/:pipelineId', 'pipeline.update', (call) => {
    const known = pipelineOf(call)
    const { id } = known
    // The switch can be set here only; drafts don't read it.
    const fields = definitionIn<PipelineRow>(call, { enabled: 'flag' })
    assertPlaces(call, fields, known)
    // If the workspace has chosen a default, only that one is protected; if not, it is the one
    // with a systemKey. It must stay on because everything else falls back to it.
    if (fields.enabled === false && isDefault(call, known))
      throw new Refusal(409, 'PIPELINE_DEFAULT_REQUIRED', 'The default workflow stays switched on.')
    assertKeepsPlaces(call, known, fields)
    // The name is optional here, but if it is sent it has to pass requiredText.
    if (fields.name !== undefined) fields.name = requiredText(call.body, 'name')
    return toPipeline(call.cloud, pipelines(call.cloud).change(id, { ...fields, updatedAt: now() }), call.user)
  })
  api.workspace.get('/pipelines/:pipelineId/delete-preview', 'pipeline.delete', (call) => {
    const pipeline = pipelineOf(call)
    // Counts real runs alone, the same ones that would stop the deletion, while runCount includes
    // tests.
    const activeRunCount = runsOf(call, pipeline).filter((run) => !isOver(run)).length
    return { activeRunCount, runCount: countRuns(call, pipeline) }
  })
  api.workspace.delete('/pipelines/:pipelineId', 'pipeline.delete', (call) => {
    const pipeline = pipelineOf(call)
    if (isDefault(call, pipeline))
      throw new Refusal(409, 'PIPELINE_DEFAULT_REQUIRED', 'The default workflow can not be deleted.')
    // Tests under way don't prevent the deletion, since runsOf leaves them out.
    if (runsOf(call, pipeline).some((run) => !isOver(run)))
      throw new Refusal(409, 'PIPELINE_HAS_ACTIVE_RUNS', 'Runs are still under way.')
    pipelines(call.cloud).remove(pipeline.id)
  })
  api.workspace.put('/pipelines/:pipelineId/cards/:cardId/configuration', 'task.update', (call) => {
    const pipeline = pipelineOf(call)
    // Answers belong to the questions of one version, so they are not stored against a workflow
    // that was edited meanwhile.
    if (call.body['expectedDefinitionVersion'] !== definitionVersion(pipeline))
      throw new Refusal(409, 'PIPELINE_VERSION_CHANGED', 'The workflow has changed meanwhile.')
    const id = `${pipeline.id}:${call.params['cardId']}`
    // Replaces the card's earlier answers as a whole. A body without inputValues leaves an empty
    // list, which clears them.
    cardConfigurations(call.cloud).put({ id, values: inputValuesIn(call) ?? [] })
  })
}
export default routes
