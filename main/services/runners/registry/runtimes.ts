/*
 * Holds the contracts between the registry and the services that know the runners; there are only
 * types here. Codex, Claude and Cursor each have a runtime of their own, while the further
 * command-line runners and the local model servers are families, with one service for many
 * providers. In both cases `resolveExecutionTarget` settles what to start. The families also run
 * the mission themselves, whereas the built-in runtimes only supply the start data that `runWith`
 * passes to the mission functions. `RunnerRuntimes` bundles it all for the registry's functions.
 */
import type {
  CodexCapabilities,
  CodexModelCatalog,
  CodexRuntimeSnapshot,
} from '../../../../shared/bridge/codexRuntime.ts'
import type { LocalApiRunnerConfigureResult, LocalRunnerLoginResult } from '../../../../shared/bridge/localRunners.ts'
import type { LocalAiJob, LocalAiJobResult } from '../../../../shared/missions.ts'
import type {
  AdditionalRunnerProvider,
  ClaudePermissionMode,
  LocalApiRunnerProvider,
  LocalRunnerModelOption,
  LocalRunnerProvider,
  LocalRunnerProviderCatalog,
  LocalRunnerSnapshot,
} from '../../../../shared/runners.ts'
import type { RunnerDiscoveryInfo } from '../locations/discovery-cache.ts'
import type { LocalRunnerLocationStore } from '../locations/location-store.ts'
import type { LocalRun } from '../mission/input.ts'
import type { LocalRunnerResult } from '../mission/result.ts'
import type { LmStudioMcpIntegration, LocalRunnerExecutionPlan } from '../policy/plan.ts'
import type { ToolControlProbeOperation } from './probe.ts'

interface CatalogOptions {
  forceRefresh?: boolean
}

/**
 * No method takes a provider, since one runtime serves one runner. The type parameters exist
 * because Codex reports its models and state in shapes of its own.
 */
interface RunnerRuntime<Models, Snapshot> {
  snapshot(): Promise<Snapshot>
  models(options?: CatalogOptions): Promise<Models>
  login(): Promise<LocalRunnerLoginResult>
  invalidateDiscovery(): void
}

export interface RuntimeModels {
  models: LocalRunnerModelOption[]
  /**
   * Can explain an empty or short list: `resolveCursorModel` shows this text when the selected
   * model is not among `models`.
   */
  error?: string
}

/**
 * Lacks the provider and the name, which `toSnapshot` adds.
 */
export type RuntimeSnapshot = Pick<LocalRunnerSnapshot, 'cliAvailable' | 'state' | 'version' | 'lastError'>

/** What starts a built-in runner. */
interface RunnerStart {
  /**
   * These fields are spread into the `ExecutionTarget` as they are, so their names must match
   * those of `AnyTarget`.
   */
  executablePath: string
  argsPrefix: string[]
  runner: string
}

export interface CodexRuntime extends RunnerRuntime<CodexModelCatalog, CodexRuntimeSnapshot> {
  resolveExecutionTarget(mode: 'cli'): Promise<RunnerStart>
  discoveryInfo(): Promise<RunnerDiscoveryInfo & { capabilities: CodexCapabilities }>
}

export interface ClaudeRuntime extends RunnerRuntime<RuntimeModels, RuntimeSnapshot> {
  needsAuthentication(): Promise<boolean>
  /**
   * The mode that comes back, not the one asked for, is stored in the target and later given to
   * Claude, so an implementation can settle on another.
   */
  resolveExecutionTarget(
    permissionMode: ClaudePermissionMode,
  ): Promise<RunnerStart & { permissionMode: ClaudePermissionMode }>
  discoveryInfo(): Promise<RunnerDiscoveryInfo>
}

export interface CursorRuntime extends RunnerRuntime<RuntimeModels, RuntimeSnapshot> {
  resolveExecutionTarget(): Promise<RunnerStart>
  discoveryInfo(): Promise<RunnerDiscoveryInfo>
}

export interface AdditionalRunnerTarget {
  provider: AdditionalRunnerProvider
  executablePath: string
  runner: string
  /**
   * Never absent, although `resolveExecutionTarget` may be called without a model: the service
   * then has to choose one or reject.
   */
  model: string
  argsPrefix: string[]
  /**
   * How the prompt reaches the program: through standard input, as an argument or in a file.
   */
  promptMode: 'stdin' | 'argument' | 'message-file'
}

export interface LocalApiRunnerTarget {
  provider: LocalApiRunnerProvider
  runner: string
  model: string
  baseUrl: string
  /** Lives in memory only. */
  apiKey?: string
  responsesApi: boolean
}

/** A mission as the runners beyond the three built-in ones are given it. */
export interface RunnerMission<Target> extends LocalRun {
  /**
   * The family's own target, exactly as its `resolveExecutionTarget` returned it, not the
   * surrounding `ExecutionTarget`.
   */
  target: Target
  toolPlan: LocalRunnerExecutionPlan
}

/**
 * `Target` links two methods: what `resolveExecutionTarget` returns is what `runMission` later
 * receives. Calls about one runner name their provider because the service stands for several.
 */
interface RunnerFamily<Provider extends LocalRunnerProvider, Target> {
  snapshots(): Promise<LocalRunnerSnapshot[]>
  catalogs(options?: CatalogOptions): Promise<LocalRunnerProviderCatalog[]>
  login(provider: Provider): Promise<LocalRunnerLoginResult>
  /**
   * `model` is undefined when neither the mission nor this computer's settings name one for the
   * provider.
   */
  resolveExecutionTarget(provider: Provider, model: string | undefined): Promise<Target>
  runMission(mission: RunnerMission<Target>): Promise<LocalRunnerResult>
}

/** The further command-line runners, all behind one service. */
export interface AdditionalRunnerRuntime extends RunnerFamily<AdditionalRunnerProvider, AdditionalRunnerTarget> {
  /**
   * The registry passes its own argument on, so undefined means the whole family.
   */
  invalidateDiscovery(provider?: AdditionalRunnerProvider): void
  discoveryInfo(
    provider: AdditionalRunnerProvider,
  ): Promise<RunnerDiscoveryInfo & { state: 'ready' | 'missing' | 'not_executable' | 'error' }>
}

export interface LmStudioContract {
  verified: boolean
  controls: string[]
  limitations: string[]
  runtimeEvidenceDigest: string
}

/** The local model servers, all behind one service. */
export interface LocalApiRunnerRuntime extends RunnerFamily<LocalApiRunnerProvider, LocalApiRunnerTarget> {
  configure(
    provider: LocalApiRunnerProvider,
    input: { baseUrl?: string; apiKey?: string },
  ): Promise<LocalApiRunnerConfigureResult>
  runLocalAiJob(job: LocalAiJob, signal?: AbortSignal): Promise<LocalAiJobResult>
  probeLmStudioMissionPolicy(
    target: LocalApiRunnerTarget,
    integration: LmStudioMcpIntegration,
  ): Promise<LmStudioContract>
}

/** Everything behind the registry. It works without the last five. */
export interface RunnerRuntimes {
  /**
   * The three built-in runtimes are required, so code may call them directly. For the optional
   * families a caller must decide what absence means: the snapshots leave them out, while
   * resolving a target throws.
   */
  codex: CodexRuntime
  claude: ClaudeRuntime
  cursor: CursorRuntime
  additional?: AdditionalRunnerRuntime
  localApi?: LocalApiRunnerRuntime
  locations?: LocalRunnerLocationStore
  /** The documented controls of the installed version are taken for granted without one. */
  toolControlProbe?: ToolControlProbeOperation
  /** The program's own folder, for files that hold a mission to its tools; the temporary one without it. */
  privateFolder?: string
}
