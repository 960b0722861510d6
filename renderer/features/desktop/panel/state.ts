import type {
  CodexModelCatalog,
  CodexPluginCatalog,
  CodexRuntimeSnapshot,
} from '../../../../shared/bridge/codexRuntime.ts'
import type { LocalExecutionSnapshot } from '../../../../shared/bridge/localExecution.ts'
import type { RunnerLocationDiagnostic } from '../../../../shared/bridge/localRunners.ts'
import type { LocalRepository } from '../../../../shared/bridge/repos.ts'
import type { DesktopSession } from '../../../../shared/bridge/session.ts'
import type { ToolDescriptor } from '../../../../shared/bridge/tools.ts'
import type { DesktopProject } from '../../../../shared/records.ts'
import type { LocalRunnerModelCatalog, SharedLocalRunnerModel } from '../../../../shared/runners.ts'
import {
  DEFAULT_CODEX_MODEL_CATALOG,
  DEFAULT_CODEX_PLUGIN_CATALOG,
  DEFAULT_CODEX_RUNTIME_SNAPSHOT,
  DEFAULT_LOCAL_EXECUTION_SNAPSHOT,
  DEFAULT_RUNNER_MODEL_CATALOG,
} from '../rules/defaults.ts'

export type NamedWorkspace = { id: string; name: string }

/** What the panel shows of this computer, as the main process told it last. */
export interface RunnerPanelState {
  /** The workspace on the screen behind the panel; the session has the one that this computer serves. */
  appWorkspace: NamedWorkspace | null
  session: DesktopSession | null
  codexRuntime: CodexRuntimeSnapshot
  localExecution: LocalExecutionSnapshot
  tools: ToolDescriptor[]
  codexModels: CodexModelCatalog
  codexPlugins: CodexPluginCatalog
  runnerCatalog: LocalRunnerModelCatalog
  repositories: LocalRepository[]
  projects: DesktopProject[]
  sharedModels: SharedLocalRunnerModel[]
  /** None before the first answer. */
  diagnostics: RunnerLocationDiagnostic[] | null
  /** The action in progress. */
  busyKey: string | null
  errorText: string | null
  autoConnectText: string | null
  isAnythingLlmOpen: boolean
}

export const FIRST_STATE: RunnerPanelState = {
  appWorkspace: null,
  session: null,
  codexRuntime: DEFAULT_CODEX_RUNTIME_SNAPSHOT,
  localExecution: DEFAULT_LOCAL_EXECUTION_SNAPSHOT,
  tools: [],
  codexModels: DEFAULT_CODEX_MODEL_CATALOG,
  codexPlugins: DEFAULT_CODEX_PLUGIN_CATALOG,
  runnerCatalog: DEFAULT_RUNNER_MODEL_CATALOG,
  repositories: [],
  projects: [],
  sharedModels: [],
  diagnostics: null,
  busyKey: null,
  errorText: null,
  autoConnectText: null,
  isAnythingLlmOpen: false,
}

/** In which workspace the panel shares models and links projects: the one on the screen, as far as there is one. */
export const editedWorkspace = (state: RunnerPanelState): NamedWorkspace | null =>
  state.appWorkspace ?? state.session?.selectedWorkspace ?? state.localExecution.workspace ?? null
