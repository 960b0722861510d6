import type { LocalMission, MissionEvent } from '../../../../shared/missions.ts'
import type { LocalRunnerExecutionPlan } from '../policy/plan.ts'
import type { StartedRunner } from '../process/run-tool.ts'
import type { LocalRunnerResumeContext } from './prompt-sections.ts'

/** What every command-line runner is given for one mission. */
export interface MissionRunnerInput {
  executablePath: string
  /** Stand before all other arguments. */
  argsPrefix?: string[]
  /** The folder that the tool works in. */
  repository: { id: string; path: string }
  mission: LocalMission
  toolPlan?: Pick<LocalRunnerExecutionPlan, 'args' | 'env' | 'redactions' | 'nativeToolIds' | 'gatewayToolIds'>
  resume?: LocalRunnerResumeContext
  signal?: AbortSignal
  onStarted?: (started: StartedRunner) => void | Promise<void>
  /** Delivers one event of progress; a refusal fails the run. */
  onEvent: (event: MissionEvent) => Promise<void>
}

/** No event says more. */
export const MAX_EVENT_MESSAGE_CHARS = 1_000
