/*
 * Reads, changes and deletes the workflows of a workspace, keeps and publishes their drafts, has
 * drafts generated from a prompt, and asks which workflow would run in a given place. Apart from
 * `previewResolvedPipeline`, the functions hand a path, a text key for failures and some reply
 * options to the helpers of `client.ts`, and reject when the call fails. The preview sends its own
 * request and sorts the reply into a status value instead. Edits can pass through a draft, which
 * `savePipelineDraft` stores and `publishPipelineDraft` turns into a `Pipeline`, or go straight to
 * the workflow with `updatePipeline`. The module holds no changing state of its own, only default
 * parts for incomplete replies.
 */
import { errorMessageFromResponse, safeErrorMessage } from '../core/errors.ts'
import { apiFetch } from '../core/api-fetch.ts'
import { text } from '../core/i18n.ts'
import { call, callJson, callList, workspaceApiPath, query, readIfAny } from './client.ts'
import { PipelineGoneError, PipelineValidationError, type PipelineIssue } from './errors.ts'
import {
  DEFAULT_PIPELINE_DEFINITION,
  type PipelineStartConfig,
  type PipelineStep,
  type WorkflowInputValue,
} from './pipeline-steps.ts'
import { fillParts, filling } from './plain-parts.ts'
import { parseReply } from './sound-replies.ts'

export type PipelineAvailability = 'workspace' | 'projects' | 'scopes'

/** A workflow of the workspace. */
export interface Pipeline {
  id: string
  name: string
  description: string
  steps: PipelineStep[]
  startConfig: PipelineStartConfig
  enabled: boolean
  /** `workspace_default_ai_workflow` marks the one that cards fall back to. */
  systemKey?: string | null
  availabilityMode: PipelineAvailability
  availableProjects: { id: string; name: string }[]
  availableScopes: { id: string; name: string; projectId: string }[]
  updatedAt: string
  createdBy?: { name: string } | null
  _count?: { runs: number }
}

/** What the editor has not published yet. */
export interface PipelineDraft {
  /** Absent for a workflow that was never published. */
  pipelineId?: string | null
  name: string
  description: string
  steps: PipelineStep[]
  startConfig: PipelineStartConfig
  availabilityMode: PipelineAvailability
  /**
   * Plain ids, where `Pipeline` has records with names under `availableProjects` and
   * `availableScopes`. A pipeline must therefore be mapped before it can be saved as a draft.
   */
  projectIds: string[]
  scopeIds: string[]
  updatedAt?: string
}

export interface PipelineTemplate {
  name: string
  description: string
  steps: PipelineStep[]
  /**
   * Optional here, though required in `Pipeline` and `PipelineDraft`, so whoever starts a workflow
   * from a template has to supply one when it is absent.
   */
  startConfig?: PipelineStartConfig
}

export interface PipelineFilter {
  mode?: string
  projectId?: string
  scopeId?: string
  cardId?: string
  dedicatedOnly?: boolean
}
/**
 * Picks the five fields by name, so other properties on the object never reach the address and the
 * order stays fixed. A filter of `{ dedicatedOnly: true, cardId: 'c', mode: 'card' }` gives
 * `?mode=card&cardId=c&dedicatedOnly=true`.
 */
const buildPipelineQuery = ({ mode, projectId, scopeId, cardId, dedicatedOnly }: PipelineFilter) =>
  query({ mode, projectId, scopeId, cardId, dedicatedOnly })

/**
 * The list paths are the same as in `getPipeline`; a new list in `Pipeline` concerns both.
 */
export const listPipelines = (org: string, ws: string, filter: PipelineFilter = {}) =>
  callList<Pipeline>(
    'GET',
    workspaceApiPath(org, ws)`/pipelines` + buildPipelineQuery(filter),
    'pipelines.api.fetchError',
    {
      lists: ['steps', 'startConfig.inputs?', 'availableProjects?', 'availableScopes?'],
    },
  )

/** Those that can be given to the filter's place. */
export const listAssignablePipelines = (org: string, ws: string, filter: PipelineFilter = {}) =>
  callList<Pipeline>(
    'GET',
    workspaceApiPath(org, ws)`/pipelines/assignable` + buildPipelineQuery(filter),
    'pipelines.api.fetchError',
  )

export const getPipeline = (org: string, ws: string, pipelineId: string) =>
  callJson<Pipeline>('GET', workspaceApiPath(org, ws)`/pipelines/${pipelineId}`, 'pipelines.api.fetchError', {
    lists: ['steps', 'startConfig.inputs?', 'availableProjects?', 'availableScopes?'],
    texts: ['name', 'steps.type'],
    isSavedWhole: true,
    // Only a 404 gets its own error class, by which callers can tell a vanished workflow from a
    // failed request. Returning undefined leaves other failures to the common handling.
    refusal: (_, status, message) => (status === 404 ? new PipelineGoneError(message) : undefined),
  })

export const listPipelineTemplates = (org: string, ws: string) =>
  callList<PipelineTemplate>('GET', workspaceApiPath(org, ws)`/pipelines/templates`, 'pipelines.api.fetchError', {
    lists: ['steps'],
  })

/**
 * Sends just the fields in `changes`: `{ enabled: false }` is the entire body when a workflow is
 * switched off.
 */
export const updatePipeline = (org: string, ws: string, pipelineId: string, changes: Partial<Pipeline>) =>
  callJson<Pipeline>('PUT', workspaceApiPath(org, ws)`/pipelines/${pipelineId}`, 'pipelines.api.updateError', {
    json: changes,
    isSavedWhole: true,
  })

/**
 * Deletes nothing. A failure is told with the same text key as a failed `deletePipeline`.
 */
export const getPipelineDeletePreview = (org: string, ws: string, pipelineId: string) =>
  callJson<{ activeRunCount: number; runCount: number }>(
    'GET',
    workspaceApiPath(org, ws)`/pipelines/${pipelineId}/delete-preview`,
    'pipelines.api.deleteError',
  )

/**
 * Goes through `call`, not `callJson`, because nothing is read from the reply.
 */
export const deletePipeline = (org: string, ws: string, pipelineId: string) =>
  call('DELETE', workspaceApiPath(org, ws)`/pipelines/${pipelineId}`, 'pipelines.api.deleteError')

export interface AiWizardQuestion {
  id: string
  question: string
  /**
   * Null or absent in a reply, it becomes an empty list before `generatePipelineDraftQuestions`
   * returns, so a question without choices has zero options.
   */
  options?: { id: string; label: string; description?: string; value?: string; recommended?: boolean }[]
  allowCustom?: boolean
  placeholder?: string
}

export interface AiWorkflowDraftRequest {
  prompt: string
  recipeId: string
  complexity: 'simple' | 'standard' | 'advanced'
  mode: 'create' | 'improve'
  pipelineId?: string
  currentName?: string
  currentDescription?: string
  currentSteps?: PipelineStep[]
  availabilityMode: PipelineAvailability
  projectIds: string[]
  scopeIds: string[]
  answers?: { questionId: string; question: string; answer: string; selectedOptionId?: string }[]
}

export interface AiWorkflowDraftResult {
  name: string
  description: string
  steps: PipelineStep[]
  startConfig: PipelineStartConfig
  availabilityMode?: PipelineAvailability
  projectIds?: string[]
  scopeIds?: string[]
  recipeId?: string
  complexity?: string
  summary: { stepCount: number; nodeTypes: string[]; actionTypes: string[] }
  warnings: { code: string; message: string }[]
}

/**
 * Replaces `options: null` or a non-list with `[]`, and a missing question with an empty text. The
 * id gets no default.
 */
const fillQuestion = filling<AiWizardQuestion>({ question: '', options: [] })

export async function generatePipelineDraftQuestions(org: string, ws: string, request: AiWorkflowDraftRequest) {
  const { questions } = await callJson<{ questions: AiWizardQuestion[] }>(
    'POST',
    workspaceApiPath(org, ws)`/pipelines/ai-draft/questions`,
    'pipelines.aiWizard.errors.questions',
    { plain: { questions: [] }, isLong: true, json: request },
  )
  // `plain` reaches only the top of the reply and ensures a list to map over; the gaps inside each
  // question are filled here.
  return questions.map(fillQuestion)
}

export async function generatePipelineAiDraft(org: string, ws: string, request: AiWorkflowDraftRequest) {
  const result = await callJson<AiWorkflowDraftResult>(
    'POST',
    workspaceApiPath(org, ws)`/pipelines/ai-draft/generate`,
    'pipelines.aiWizard.errors.generate',
    { plain: { summary: {}, warnings: [] }, isLong: true, json: request },
  )
  // Relies on `plain` above having put at least an empty record in `summary`, since `fillParts`
  // cannot write to undefined. Only the two lists get defaults; `stepCount` stays as it came.
  fillParts(result.summary, { nodeTypes: [], actionTypes: [] })
  return result
}

/** Nothing when there is no draft: of a pipeline, or of a new one when none is named. One without steps is none either. */
export const getPipelineDraft = (org: string, ws: string, pipelineId?: string) =>
  readIfAny<PipelineDraft>(
    workspaceApiPath(org, ws)`/pipelines/draft` + query({ pipelineId }),
    'pipelines.api.fetchError',
    {
      lists: ['steps?'],
      isSavedWhole: true,
    },
  )

/**
 * The path carries no id: the workflow is named by `pipelineId` in the body, whereas reading,
 * deleting and publishing a draft name it in the query.
 */
export const savePipelineDraft = (org: string, ws: string, draft: PipelineDraft) =>
  callJson<PipelineDraft>('PUT', workspaceApiPath(org, ws)`/pipelines/draft`, 'pipelines.api.updateError', {
    json: draft,
    isSavedWhole: true,
    // A place where it may be used can be gone, too.
    refusal: ({ code }, _, message) => (code === 'PIPELINE_NOT_FOUND' ? new PipelineGoneError(message) : undefined),
  })

export const deletePipelineDraft = (org: string, ws: string, pipelineId?: string) =>
  call('DELETE', workspaceApiPath(org, ws)`/pipelines/draft` + query({ pipelineId }), 'pipelines.api.deleteError')

/**
 * The `?.` makes a null entry fail the first test, after which the later reads are sure to have a
 * record. A step index of '1' is refused because it is a string, but an empty message would pass.
 */
const isIssue = (entry: Partial<PipelineIssue> | null): entry is PipelineIssue =>
  typeof entry?.stepIndex === 'number' && typeof entry.field === 'string' && typeof entry.message === 'string'

export const publishPipelineDraft = (org: string, ws: string, pipelineId?: string) =>
  callJson<Pipeline>(
    'POST',
    workspaceApiPath(org, ws)`/pipelines/draft/publish` + query({ pipelineId }),
    'pipelines.api.updateError',
    {
      refusal({ code, errors }, _status, message) {
        // Both conditions are needed: another code, or `errors` that is no list, falls back to the
        // ordinary error for the status.
        if (code !== 'PIPELINE_VALIDATION_FAILED' || !Array.isArray(errors)) return undefined
        // Entries that cannot be read are dropped silently, so the error may arrive with fewer
        // issues than were sent, or with none.
        return new PipelineValidationError(message, errors.filter(isIssue))
      },
      unreadable: '[pipelines] Publish error response was not JSON',
    },
  )

/** Keeps what a card answers to the start questions of its workflow. */
export const savePipelineCardConfiguration = (
  org: string,
  ws: string,
  pipelineId: string,
  cardId: string,
  configuration: { expectedDefinitionVersion: string; inputValues: WorkflowInputValue[] },
) =>
  call(
    'PUT',
    workspaceApiPath(org, ws)`/pipelines/${pipelineId}/cards/${cardId}/configuration`,
    'pipelines.api.updateError',
    { json: configuration },
  )

export interface PipelineContext {
  cardId?: string
  projectId?: string
  scopeId?: string
}

/** The workflow that would run for a card, and whether it can. */
export interface WorkflowResolutionPreview {
  pipeline: Pipeline
  resolvedFrom: 'explicit' | 'card' | 'scope' | 'project' | 'default'
  resolvedPipelineId: string
  /** A run is refused when the workflow has changed since. */
  definitionVersion: string
  canLaunch: boolean
  canModifyConfiguration: boolean
  startConfig: PipelineStartConfig
  values: WorkflowInputValue[]
  suggestions: { inputId: string; agent: { id: string; name: string; state: string }; origin: string }[]
  agents: {
    id: string
    name: string
    state: 'available' | 'busy' | 'unavailable'
    reasonCode?: string
    reason?: string
  }[]
  blockers: { inputId?: string; code: string; message: string }[]
  activeRun?: { id: string; status: string }
}

/**
 * Check `status` before reading further, as `preview` exists only under `ok`. `none` is a proper
 * answer, not a failure.
 */
export type PipelineResolvePreview =
  | { status: 'none' }
  | { status: 'ok'; preview: WorkflowResolutionPreview }
  | { status: 'error'; kind: 'http' | 'network'; message: string }

const PREVIEW: Partial<WorkflowResolutionPreview> = {
  pipeline: { name: '' } as Pipeline,
  startConfig: DEFAULT_PIPELINE_DEFINITION,
  values: [],
  suggestions: [],
  agents: [],
  blockers: [],
}

/** Never fails: screens show the outcome in place. */
export async function previewResolvedPipeline(
  org: string,
  ws: string,
  context: PipelineContext & { inputValues?: WorkflowInputValue[] },
): Promise<PipelineResolvePreview> {
  // Without `as const` the status would widen to string and no longer fit the union.
  const failed = (kind: 'http' | 'network', message: string) => ({ status: 'error', kind, message }) as const
  let response: Response
  try {
    // The signal limits the wait to 60 seconds. An aborted request rejects and so ends as a
    // `network` outcome like a lost connection.
    response = await apiFetch(workspaceApiPath(org, ws)`/pipelines/resolve-preview`, {
      signal: AbortSignal.timeout(60_000),
      method: 'POST',
      body: JSON.stringify(context),
    })
  } catch (error) {
    return failed('network', safeErrorMessage(error, text('pipelines.context.previewErrorNetwork')))
  }
  // Must come before the `ok` check, which would otherwise report a 404 as an error.
  if (response.status === 404) return { status: 'none' }
  if (!response.ok) return failed('http', await errorMessageFromResponse(response, text('pipelines.api.fetchError')))
  const reply = await response.text()
  // A blank body is caught before parsing, where it would count as an invalid reply.
  if (!reply.trim()) return { status: 'none' }
  try {
    const preview = fillParts(parseReply(reply) as WorkflowResolutionPreview, PREVIEW)
    // `fillParts` looks one level deep, so a `startConfig` of `{}` passes the line above with its
    // own parts still missing. If it was absent altogether, it is already the default and nothing
    // changes here.
    fillParts(preview.startConfig, DEFAULT_PIPELINE_DEFINITION)
    return { status: 'ok', preview }
  } catch {
    // Reached when the text cannot be parsed, and also for a reply such as `null`, which has no
    // parts to fill.
    return failed('http', 'Invalid preview response')
  }
}
