/*
 * Works out which workflow applies to a card, where a workflow may be used and what still stops it
 * from starting. resolvePipeline walks from the card up to the workspace and takes the first
 * enabled workflow on the way, while blockersOf holds the answers of a card against the start
 * questions. isAvailable is the one test of where a workflow may be used; losesPlace runs it on
 * the row before and after a change. Rows live in tables of the cloud, and toPipeline turns a
 * stored row into what a given reader may see.
 */
import { createHash } from 'node:crypto'
import type { PipelineStartConfig, WorkflowInputValue } from '../../renderer/api/pipeline-steps.ts'
import type {
  Pipeline,
  PipelineContext,
  PipelineDraft,
  WorkflowResolutionPreview,
} from '../../renderer/api/pipelines.ts'
import { cards } from '../projects/cards.ts'
import type { Cloud } from '../server/cloud.ts'
import { projects, seesProject } from '../projects/projects.ts'
import { scopes } from '../projects/scopes.ts'
import type { Account } from '../server/accounts.ts'
import { workspaces } from '../server/directory.ts'
import { sayIn } from '../server/words.ts'

export interface PipelineRow extends Omit<Pipeline, 'availableProjects' | 'availableScopes' | '_count'> {
  workspaceId: string
  projectIds: string[]
  scopeIds: string[]
}

/** Each editor has a draft of their own for a workflow. */
export interface PipelineDraftRow extends PipelineDraft {
  id: string
}

/** What a card answers to the start questions of a workflow. */
export interface CardConfigurationRow {
  id: string
  values: WorkflowInputValue[]
}

export const pipelines = (cloud: Cloud) => cloud.table<PipelineRow>('pipelines')
export const pipelineDrafts = (cloud: Cloud) => cloud.table<PipelineDraftRow>('pipelineDrafts')
export const cardConfigurations = (cloud: Cloud) => cloud.table<CardConfigurationRow>('pipelineCardConfigurations')

/** Where it may be used is told to everybody; what the places are called only to those who see their project. */
export function toPipeline(
  cloud: Cloud,
  { workspaceId: _, projectIds, scopeIds, ...row }: PipelineRow,
  { id: userId, language }: Account,
): Pipeline {
  const hidden = sayIn(language)('Restricted project', 'Projet restreint')
  const nameFor = (projectId: string, name: string) => (seesProject(cloud, userId, projectId) ? name : hidden)
  return {
    ...row,
    availableProjects: projectIds.flatMap((id) => {
      // An id whose project is gone is dropped from the answer rather than shown as an empty
      // entry; boards are treated the same below.
      const project = projects(cloud).get(id)
      return project ? [{ id, name: nameFor(id, project.name) }] : []
    }),
    availableScopes: scopeIds.flatMap((id) => {
      const scope = scopes(cloud).get(id)
      // A board has no visibility of its own: its name is hidden when the reader cannot see the
      // project it belongs to. Its id and projectId are given in either case.
      return scope ? [{ id, name: nameFor(scope.projectId, scope.name), projectId: scope.projectId }] : []
    }),
  }
}

/** Changes whenever the steps or the start questions do. */
export const definitionVersion = ({ steps, startConfig }: Pick<PipelineRow, 'steps' | 'startConfig'>) =>
  createHash('sha256')
    .update(JSON.stringify([steps, startConfig]))
    .digest('hex')
    .slice(0, 16)

/**
 * Only the list that belongs to the mode counts. In 'projects' mode scopeIds are ignored, so a
 * context that names just a board does not match; it has to carry its projectId too.
 */
export const isAvailable = ({ availabilityMode, projectIds, scopeIds }: PipelineRow, context: PipelineContext) =>
  availabilityMode === 'workspace' ||
  (availabilityMode === 'projects'
    ? projectIds.includes(context.projectId ?? '')
    : scopeIds.includes(context.scopeId ?? ''))

/** A place that has chosen this workflow and would lose it by the change. */
export function losesPlace(cloud: Cloud, before: PipelineRow, after: PipelineRow): boolean {
  // A place where the workflow could not be used before the change either does not count as lost.
  const isLost = (context: PipelineContext) => isAvailable(before, context) && !isAvailable(after, context)
  const isChosen = ({ defaultPipelineId }: { defaultPipelineId?: string | null }) => defaultPipelineId === before.id
  const ofProjects = projects(cloud).filter(isChosen)
  const ofBoards = scopes(cloud).filter(isChosen)
  const ofCards = cards(cloud).filter(({ pipelineId }) => pipelineId === before.id)
  // The workspace asks with an empty context, which only the 'workspace' mode satisfies. A card
  // row names no board, so in 'scopes' mode it is enough that one allowed board lies in its
  // project: with a single board of project A left, cards of A keep the workflow and cards of B
  // lose it.
  return (
    (isLost({}) && isChosen(workspaces(cloud).get(before.workspaceId) ?? {})) ||
    ofProjects.some(({ id }) => isLost({ projectId: id })) ||
    ofBoards.some(({ id, projectId }) => isLost({ projectId, scopeId: id })) ||
    ofCards.some(({ projectId }) =>
      after.availabilityMode === 'scopes'
        ? !after.scopeIds.some((id) => scopes(cloud).get(id)?.projectId === projectId)
        : isLost({ projectId }),
    )
  )
}

/** The workflow that applies to a card: its own, its board's, its project's, or the workspace's. */
export function resolvePipeline(cloud: Cloud, workspaceId: string, { cardId, projectId, scopeId }: PipelineContext) {
  const card = cards(cloud).get(cardId ?? '')
  const workspace = workspaces(cloud).get(workspaceId)
  // The order of this list is the order of precedence. The project falls back to the card's own
  // when the caller names none, but the board does not: without a scopeId that step finds nothing.
  const asked: [WorkflowResolutionPreview['resolvedFrom'], string | null | undefined][] = [
    ['card', card?.pipelineId],
    ['scope', scopes(cloud).get(scopeId ?? '')?.defaultPipelineId],
    ['project', projects(cloud).get(projectId ?? card?.projectId ?? '')?.defaultPipelineId],
    ['default', workspace?.defaultPipelineId],
  ]
  for (const [resolvedFrom, id] of asked) {
    const pipeline = pipelines(cloud).get(id ?? '')
    // A choice that is disabled, deleted or of another workspace is passed over, not reported. If
    // the card's own workflow is disabled and its board has none, the project's is used and
    // resolvedFrom says 'project'.
    if (pipeline?.workspaceId === workspaceId && pipeline.enabled) return { pipeline, resolvedFrom }
  }
  // Last resort is the workspace's row with a systemKey, taken whether enabled or not. Callers
  // must still expect undefined when there is no such row.
  const standard = pipelines(cloud).find((row) => row.workspaceId === workspaceId && Boolean(row.systemKey))
  return standard ? { pipeline: standard, resolvedFrom: 'default' as const } : undefined
}

/** Which start questions still lack an answer. */
export const blockersOf = ({ inputs }: PipelineStartConfig, values: WorkflowInputValue[]) =>
  inputs.flatMap((input) => {
    const value = values.find(({ inputId }) => inputId === input.id)
    // Values such as 0 and false count as answers. This check returns first, so an input gives at
    // most one blocker.
    if (input.required && (value?.value === undefined || value.value === null || value.value === ''))
      return [{ inputId: input.id, code: 'MISSING_REQUIRED_INPUT', message: `${input.name} is missing.` }]
    // An agent that is filled in also needs a person's confirmation; an optional one left empty
    // passes.
    if (input.type === 'agent' && value?.value && !value.confirmed)
      return [{ inputId: input.id, code: 'UNCONFIRMED_AGENT_ROLE', message: `Confirm who plays ${input.name}.` }]
    return []
  })
