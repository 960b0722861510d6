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
export interface PipelineEditorState extends Places {
  name: string
  description: string
  steps: Steps
  startConfig: PipelineStartConfig
}

export const BLANK: PipelineEditorState = {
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

export const contentOf = (pipeline: Pipeline): PipelineEditorState => ({
  name: pipeline.name,
  description: pipeline.description ?? '',
  steps: parsePipelineSteps(pipeline.steps),
  startConfig: parsePipelineStartConfig(pipeline.startConfig),
  availabilityMode: pipeline.availabilityMode ?? 'workspace',
  projectIds: (pipeline.availableProjects ?? []).map(({ id }) => id),
  scopeIds: (pipeline.availableScopes ?? []).map(({ id }) => id),
})

const texts = new WeakMap<object, string>()

/** A step is compared at each letter that somebody types anywhere: it is written down once. */
function textOf(part: object): string {
  const text = texts.get(part) ?? JSON.stringify(part)
  texts.set(part, text)
  return text
}

export const isSamePlaces = (one: Places, other: Places) =>
  JSON.stringify(placesOf(one)) === JSON.stringify(placesOf(other))

/** Two that say the same read the same. */
export const printOf = (content: PipelineEditorState) => {
  const { name, description, startConfig, steps } = content
  return [JSON.stringify([name, description, placesOf(content)]), textOf(startConfig), ...steps.map(textOf)].join('\n')
}
export const isSameContent = (one: PipelineEditorState, other: PipelineEditorState) =>
  one === other || printOf(one) === printOf(other)
