import type { ApiBridge } from './api.ts'
import type { AppBridge } from './app.ts'
import type { CodexRuntimeBridge } from './codexRuntime.ts'
import type { DelegationBridge } from './delegation.ts'
import type { FilesBridge } from './files.ts'
import type { LocalExecutionBridge } from './localExecution.ts'
import type { LocalRunnersBridge } from './localRunners.ts'
import type { MissionsBridge } from './missions.ts'
import type { ProcessesBridge } from './processes.ts'
import type { ReposBridge } from './repos.ts'
import type { ProjectsBridge, SessionBridge, WorkspacesBridge } from './session.ts'
import type { ToolsBridge } from './tools.ts'
import type { UpdatesBridge } from './updates.ts'
import type { WindowControlsBridge } from './window.ts'

/** Everything that the page can ask of this computer, as `window.quillon`. */
export interface QuillonBridge {
  delegation: DelegationBridge
  app: AppBridge
  session: SessionBridge
  api: ApiBridge
  workspaces: WorkspacesBridge
  projects: ProjectsBridge
  repos: ReposBridge
  files: FilesBridge
  tools: ToolsBridge
  codexRuntime: CodexRuntimeBridge
  localRunners: LocalRunnersBridge
  missions: MissionsBridge
  localExecution: LocalExecutionBridge
  updates: UpdatesBridge
  processes: ProcessesBridge
  windowControls: WindowControlsBridge
}

/** A member that listens to a push: it returns the function that ends the listening. */
export type Listen<Value> = (listener: (value: Value) => void) => () => void
