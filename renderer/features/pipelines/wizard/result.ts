import type { AiWorkflowDraftResult } from '../../../api/pipelines.ts'
import { parsePipelineStartConfig, parsePipelineSteps } from '../model/parse.ts'
import type { PipelineEditorState } from '../state/content.ts'

/** What the AI made, over what stands there: whatever it leaves out stays as it is. */
export function applyWizardResult(
  result: AiWorkflowDraftResult,
  current: PipelineEditorState,
  /** The workspace's own workflow applies everywhere. */
  isDefault: boolean,
): PipelineEditorState {
  const start = parsePipelineStartConfig(result.startConfig)
  const saysStart = start.inputs.length > 0 || (start.sharedAgentInstructions ?? '').trim() !== ''
  const places =
    isDefault || !result.availabilityMode
      ? {}
      : {
          availabilityMode: result.availabilityMode,
          projectIds: result.projectIds ?? [],
          scopeIds: result.scopeIds ?? [],
        }
  return {
    ...current,
    name: result.name?.trim() || current.name,
    description: result.description || current.description,
    steps: parsePipelineSteps(result.steps),
    startConfig: saysStart ? start : current.startConfig,
    ...places,
  }
}
