import { DEFAULT_PIPELINE_DEFINITION, type PipelineStartConfig } from '../../../api/pipeline-steps.ts'
import type { Pipeline, PipelineAvailability } from '../../../api/pipelines.ts'
import type { Steps } from '../model/links.ts'
import { parsePipelineStartConfig, parsePipelineSteps } from '../model/parse.ts'

/** Where a workflow may be used. */
interface Places {
  availabilityMode: PipelineAvailability
  projectIds: readonly string[]
  scopeIds: readonly string[]
}

/** All of a workflow that people edit. It is never changed, only replaced. */
export interface PipelineContent extends Places {
  name: string
  description: string
  steps: Steps
  startConfig: PipelineStartConfig
}

export const BLANK: PipelineContent = {
  name: '',
  description: '',
  steps: [],
  startConfig: { ...DEFAULT_PIPELINE_DEFINITION, inputs: [] },
  availabilityMode: 'workspace',
  projectIds: [],
  scopeIds: [],
}

export const placesOf = ({ availabilityMode, projectIds, scopeIds }: Places): Places => ({
  availabilityMode,
  projectIds,
  scopeIds,
})

export const contentOf = (pipeline: Pipeline): PipelineContent => ({
  name: pipeline.name,
  description: pipeline.description ?? '',
  steps: parsePipelineSteps(pipeline.steps),
  startConfig: parsePipelineStartConfig(pipeline.startConfig),
  availabilityMode: pipeline.availabilityMode ?? 'workspace',
  projectIds: (pipeline.availableProjects ?? []).map(({ id }) => id),
  scopeIds: (pipeline.availableScopes ?? []).map(({ id }) => id),
})

const snapshots = new WeakMap<PipelineContent, string>()

/** Two contents say the same when their snapshots do. */
function snapshotOf(content: PipelineContent): string {
  const { name, description, steps, startConfig, availabilityMode, projectIds, scopeIds } = content
  const known = snapshots.get(content)
  const snapshot =
    known ?? JSON.stringify([name, description, steps, startConfig, availabilityMode, projectIds, scopeIds])
  snapshots.set(content, snapshot)
  return snapshot
}

export const isSamePlaces = (one: Places, other: Places) =>
  JSON.stringify(placesOf(one)) === JSON.stringify(placesOf(other))

export const isSameContent = (one: PipelineContent, other: PipelineContent) =>
  one === other || snapshotOf(one) === snapshotOf(other)
