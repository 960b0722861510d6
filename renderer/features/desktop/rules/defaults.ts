/*
 * Holds complete, empty values for what the main process reports, so that screens can read nested
 * fields without checking for null. The panel's first state refers to these same objects, so they
 * must be replaced and never changed in place.
 */
import type {
  CodexModelCatalog,
  CodexPluginCatalog,
  CodexRuntimeSnapshot,
} from '../../../../shared/bridge/codexRuntime.ts'
import type { LocalExecutionSnapshot } from '../../../../shared/bridge/localExecution.ts'
import type { LocalRunnerModelCatalog } from '../../../../shared/runners.ts'

/** What the screens show before this computer's first answer, and in place of one that failed. */

export const DEFAULT_CODEX_RUNTIME_SNAPSHOT: CodexRuntimeSnapshot = {
  mode: 'auto',
  state: 'missing',
  cliAvailable: false,
  serverAvailable: false,
  capabilities: { exec: false, appServer: false, execServer: false, imageInput: false, imageGeneration: false },
}

/**
 * Inactive and without a workspace: the execution tab reads as off, and the edited workspace must
 * come from the screen or the session.
 */
export const DEFAULT_LOCAL_EXECUTION_SNAPSHOT: LocalExecutionSnapshot = {
  active: false,
  settings: {
    enabled: false,
    runtimeMode: 'auto',
    localRunnerProvider: null,
    localRunnerModel: null,
    localRunnerOptions: {},
    codexModel: null,
    codexReasoningEffort: null,
    claudeModel: null,
    claudePermissionMode: 'acceptEdits',
    cursorModel: null,
  },
  workspace: null,
  queue: [],
  executions: [],
}

/**
 * With no models to look up, the codex reasoning choice falls back to the full list of levels.
 */
export const DEFAULT_CODEX_MODEL_CATALOG: CodexModelCatalog = { models: [], lastLoadedAt: '' }
/**
 * The counts are stored beside the list and not derived from it, so they have to agree with it.
 */
export const DEFAULT_CODEX_PLUGIN_CATALOG: CodexPluginCatalog = {
  plugins: [],
  installedCount: 0,
  enabledCount: 0,
  lastLoadedAt: '',
}
/** Without a time: it was never loaded. */
export const DEFAULT_RUNNER_MODEL_CATALOG: LocalRunnerModelCatalog = { models: [], providers: [], lastLoadedAt: '' }
