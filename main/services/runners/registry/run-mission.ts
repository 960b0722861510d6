/*
 * Takes a claimed mission from its last checks to the runner's result. `runMission` refuses a
 * stopped run, a missing compilation or a changed computer, then creates the tool plan and passes
 * it with the mission to `runWith`, which picks the runner by the target's provider. The plan is
 * cleaned up whether the runner succeeds or throws. Codex events are renamed on their way to the
 * caller.
 */
import type { MissionEvent } from '../../../../shared/missions.ts'
import type { ToolCompilation } from '../../../../shared/runners.ts'
import { runnerProviderLabel } from '../../../../shared/runners.ts'
import type { MissionMcpLease } from '../../cloud/records.ts'
import { runClaudeMission } from '../claude/runner.ts'
import { runCodexMission } from '../codex/runner.ts'
import { runCursorMission } from '../cursor/runner.ts'
import type { LocalRun } from '../mission/input.ts'
import type { LocalRunnerResult } from '../mission/result.ts'
import { createLocalRunnerExecutionPlan, type LocalRunnerExecutionPlan } from '../policy/plan.ts'
import { localRunnerAbortError } from '../../../programs/abort.ts'
import { assertCompilationStillMatchesHost } from './compile.ts'
import type { RunnerRuntimes } from './runtimes.ts'
import type { ExecutionTarget } from './targets.ts'

export interface MissionRunInput extends LocalRun {
  target: ExecutionTarget
  /** As the cloud accepted it. */
  compilation: ToolCompilation | null | undefined
  /** Only for a compilation with tools of the mission gateway. */
  gateway?: MissionMcpLease
  desktopVersion: string
}

/** Runs a claimed mission to its end; nothing of its policy files is left when the caller hears of the outcome. */
export async function runMission(input: MissionRunInput, runtimes: RunnerRuntimes): Promise<LocalRunnerResult> {
  // What remains in `mission` is the `LocalRun` part, the only part of the input that is handed on
  // whole to the runners.
  const { target, compilation, gateway, desktopVersion, ...mission } = input
  // Comes first so that a run stopped early ends with its own reason, before anything is probed or
  // written.
  const stopped = localRunnerAbortError(mission.signal)
  if (stopped) throw stopped
  if (!compilation) throw new Error('Mission execution requires an immutable local tool compilation.')
  // Must stay ahead of the plan: a refusal here happens outside the `try`, when there is no plan
  // to clean up yet.
  await assertCompilationStillMatchesHost(target, compilation, desktopVersion, runtimes)
  const { provider } = target
  const { privateFolder } = runtimes
  const toolPlan = await createLocalRunnerExecutionPlan({
    provider,
    compilation,
    gateway,
    repositoryPath: mission.repository.path,
    privateFolder,
  })
  try {
    // The `await` matters: returning the bare promise would let `finally` remove the plan while
    // the runner is still working with it.
    const result = await runWith(target, { ...mission, toolPlan }, runtimes)
    return { ...result, provider }
  } finally {
    await toolPlan.cleanup()
  }
}

type PlannedMission = LocalRun & { toolPlan: LocalRunnerExecutionPlan }

/**
 * Renames the target's general fields to those each runner expects, for example `localRunnerModel`
 * to `claudeModel`. The checks on `provider` also narrow the type, which makes fields such as
 * `codexReasoningEffort` accessible.
 */
function runWith(target: ExecutionTarget, mission: PlannedMission, runtimes: RunnerRuntimes) {
  const { executablePath, argsPrefix } = target
  if (target.provider === 'codex') {
    const { localRunnerModel: codexModel, codexReasoningEffort } = target
    const onEvent = (event: MissionEvent) => mission.onEvent(toGenericCodexEvent(event))
    // `onEvent` has to follow the spread, or the mission's own callback would replace the
    // translating one.
    return runCodexMission({ ...mission, executablePath, argsPrefix, codexModel, codexReasoningEffort, onEvent })
  }
  if (target.provider === 'claude') {
    const { localRunnerModel: claudeModel, claudePermissionMode: permissionMode } = target
    return runClaudeMission({ ...mission, executablePath, argsPrefix, claudeModel, permissionMode })
  }
  if (target.provider === 'cursor') {
    const { localRunnerModel: cursorModel, localRunnerOptions } = target
    // Only the boolean `true` counts; the string `'true'` or a 1 in the mission's options leaves
    // the workspace untrusted.
    const trustWorkspace = localRunnerOptions['trustWorkspace'] === true
    return runCursorMission({ ...mission, executablePath, argsPrefix, cursorModel, trustWorkspace })
  }
  const label = runnerProviderLabel(target.provider)
  // Two kinds of target are left, and the presence of `localApiRunner` tells them apart.
  if ('localApiRunner' in target) {
    if (!runtimes.localApi) throw new Error(`${label} target is not available.`)
    return runtimes.localApi.runMission({ ...mission, target: target.localApiRunner })
  }
  if (!runtimes.additional) throw new Error(`${label} runner target is not available.`)
  return runtimes.additional.runMission({ ...mission, target: target.additionalRunner })
}

/** Codex has event names of its own; the cloud knows one set for all runners. */
export function toGenericCodexEvent({ event, data }: MissionEvent): MissionEvent {
  // `provider` is written last, so it wins over one in `data`: `{ message: 'Hi' }` becomes `{
  // message: 'Hi', provider: 'codex' }`. Names other than these two pass through unchanged.
  if (event === 'codex_event') return { event: 'local_runner_event', data: { ...data, provider: 'codex' } }
  if (event === 'codex_stderr') return { event: 'local_runner_stderr', data: { ...data, provider: 'codex' } }
  return { event, data }
}
