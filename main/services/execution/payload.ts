import type { LocalMission, MissionCompletionPayload } from '../../../shared/missions.ts'
import type { LocalRunnerResult } from '../runners/mission/result.ts'
import type { MissionExecutionInput } from './mission-run.ts'
import { recoverLocalRunnerOutputVariables } from './output-variables.ts'

/** The result of a run as the cloud receives it. */
export function toPayload(
  { target, mission }: Pick<MissionExecutionInput, 'target' | 'mission'>,
  result: LocalRunnerResult,
  { outputVariableDefinitions: definitions }: LocalMission,
  desktopVersion: string,
): MissionCompletionPayload {
  const { summary, filesChanged, diffSummary, verification, remainingWork, usage } = result
  const objectiveMet = result.objectiveMet === true
  const resolutionStatus = result.resolutionStatus ?? 'needs_input'
  const { outputVariables } = recoverLocalRunnerOutputVariables({
    definitions,
    outputVariables: result.outputVariables,
    summary,
    filesChanged,
    diffSummary,
    objectiveMet,
    resolutionStatus,
  })
  return {
    summary,
    filesChanged,
    diffSummary,
    verification,
    remainingWork,
    resolutionStatus,
    objectiveMet,
    completedSubtaskIds: result.completedSubtaskIds ?? [],
    completedChecklistItemIds: result.completedChecklistItemIds ?? [],
    outputVariables,
    ...(usage && {
      usage: {
        idempotencyKey: `desktop:${mission.id}`,
        channel: 'desktop',
        provider: result.provider ?? target.provider,
        model: target.localRunnerModel ?? mission.agent?.localRunner?.model ?? 'unknown',
        runnerVersion: desktopVersion,
        ...usage,
      },
    }),
  }
}
