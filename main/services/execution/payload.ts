/*
 * Builds the completion report from a runner's result and, if the run resumed a finished one, from
 * the earlier payload. Summaries, completed ids and output variables are merged, and the joined
 * summary then helps to fill variables that are still blank. Files, diff, verification, remaining
 * work and status come from the latest result alone.
 */
import type { LocalMission, MissionCompletionPayload } from '../../../shared/missions.ts'
import type { LocalRunnerResult } from '../runners/mission/result.ts'
import type { MissionExecutionInput } from './mission-run.ts'
import { recoverLocalRunnerOutputVariables } from './output-variables.ts'

/** Agents leave blank what they have nothing new to say of. */
const filled = (variables: Record<string, unknown>) =>
  Object.fromEntries(Object.entries(variables).filter(([, value]) => value !== '' && value !== null))

/**
 * A `Set` keeps the first occurrence, so `['a']` and `['a', 'b']` give `['a', 'b']`. A missing
 * list counts as empty.
 */
const together = (...lists: (string[] | undefined)[]) => [...new Set(lists.flatMap((list) => list ?? []))]

/**
 * The result of a run as the cloud receives it. Where an earlier run had finished when somebody said one more thing, the
 * cloud gets both reports.
 */
export function toPayload(
  { target, mission, resume }: Pick<MissionExecutionInput, 'target' | 'mission' | 'resume'>,
  result: LocalRunnerResult,
  { outputVariableDefinitions: definitions }: LocalMission,
  desktopVersion: string,
): MissionCompletionPayload {
  const earlier = resume?.completionPayload
  const { filesChanged, diffSummary, verification, remainingWork, usage } = result
  const summary = [earlier?.summary, result.summary].filter(Boolean).join('\n\n')
  const objectiveMet = result.objectiveMet === true
  // A result without a status becomes `needs_input`, for which the recovery below fills nothing.
  const resolutionStatus = result.resolutionStatus ?? 'needs_input'
  // The last spread wins. With `pages` 2 earlier and 3 now the result is 3; with `/shop` earlier
  // and a blank now it is `/shop`, because `filled` removes the blank. The first spread keeps
  // names that have only a blank value.
  const { outputVariables } = recoverLocalRunnerOutputVariables({
    definitions,
    outputVariables: { ...result.outputVariables, ...earlier?.outputVariables, ...filled(result.outputVariables) },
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
    completedSubtaskIds: together(earlier?.completedSubtaskIds, result.completedSubtaskIds),
    completedChecklistItemIds: together(earlier?.completedChecklistItemIds, result.completedChecklistItemIds),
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
