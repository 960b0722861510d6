import type { LocalMission, MissionEvent } from '../../../../shared/missions.ts'
import type { LocalRunnerExecutionPlan } from '../policy/plan.ts'
import type { StartedRunner } from '../../../programs/run-tool.ts'
import type { RepositorySnapshot } from './changes.ts'
import type { LocalRunnerResumeContext } from './prompt-sections.ts'

/** What every runner is given for one mission. */
export interface LocalRun {
  /** The folder that the tool works in. */
  repository: { id: string; path: string }
  mission: LocalMission
  resume?: LocalRunnerResumeContext
  /** How the folder was when the mission began: the tool may have worked on it before. */
  baseline?: RepositorySnapshot
  signal?: AbortSignal
  onStarted?: (started: StartedRunner) => void | Promise<void>
  /** Takes one event of progress. Whoever takes it delivers it; the run waits for nobody. */
  onEvent: (event: MissionEvent) => void
}

/** The same for a command-line runner. */
export interface MissionRunnerInput extends LocalRun {
  executablePath: string
  /** Stand before all other arguments. */
  argsPrefix?: string[]
  toolPlan?: Pick<LocalRunnerExecutionPlan, 'args' | 'env' | 'redactions' | 'nativeToolIds' | 'gatewayToolIds'>
}

/** No event says more. */
export const MAX_EVENT_MESSAGE_CHARS = 1_000
