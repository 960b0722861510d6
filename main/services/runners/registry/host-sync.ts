/*
 * Builds the catalog that is declared to the cloud and puts a tool control verdict on each
 * provider entry. `catalog` reads the models, answers from its cache if nothing relevant changed,
 * and otherwise probes the entries side by side. For an entry, `toolControl` picks a model, gets a
 * probe target and hands it to `probeToolControl`. The answers to the LM Studio contract question
 * have a cache of their own, which outlives the catalog's because asking is slow. `forget` empties
 * both.
 */
import {
  isAdditionalRunnerProvider,
  isLocalApiRunnerProvider,
  type HostSyncCatalog,
  type LocalRunnerModelCatalog,
  type LocalRunnerProvider,
  type LocalRunnerProviderCatalog,
  type LocalRunnerToolControl,
} from '../../../../shared/runners.ts'
import { LOCAL_API_PATH, NO_EVIDENCE } from '../policy/fingerprint.ts'
import { failedCatalogToolControl, isRunnableState, unsupportedProbe } from '../policy/tool-control.ts'
import { runnerModels } from './catalog.ts'
import { probeLmStudioContract, type ContractProbe } from './lmstudio-contract.ts'
import { probeToolControl, type ProbeTarget } from './probe.ts'
import type { LocalApiRunnerRuntime, LocalApiRunnerTarget, RunnerRuntimes } from './runtimes.ts'

const HOST_SYNC_TTL_MS = 60_000
/** A model may have been busy or still loading when it failed. */
const FAILED_CONTRACT_TTL_MS = 10 * 60_000

export interface HostSyncOptions {
  forceRefresh?: boolean
  /** As chosen in the local execution settings. */
  selectedProvider?: LocalRunnerProvider | null
  selectedModel?: string | null
}

/** Makes what this computer declares to the cloud: the model catalog, with every runner probed just now. */
export class HostSync {
  private readonly runtimes: RunnerRuntimes
  /**
   * Holds a single value: a result under another key, for example after another model was
   * selected, replaces it.
   */
  private cache: { key: string; at: number; value: HostSyncCatalog } | undefined
  private readonly contracts = new Map<string, { at: number; contract: ContractProbe }>()

  constructor(runtimes: RunnerRuntimes) {
    this.runtimes = runtimes
  }

  forget() {
    this.cache = undefined
    this.contracts.clear()
  }

  async catalog(desktopVersion: string, options: HostSyncOptions): Promise<HostSyncCatalog> {
    const { forceRefresh, selectedProvider, selectedModel } = options
    if (forceRefresh) this.contracts.clear()
    // The models are read before the cache is looked at, because the key is made from them. The
    // cache saves the probes, not this reading.
    const catalog = await runnerModels(this.runtimes, { forceRefresh })
    const key = hostSyncCacheKey(desktopVersion, catalog, options)
    const { cache } = this
    if (!forceRefresh && cache?.key === key && Date.now() - cache.at < HOST_SYNC_TTL_MS) return cache.value

    // The selected model matters only while LM Studio is the selected provider; the null used
    // otherwise matches no model.
    const lmStudioModel = selectedProvider === 'lmstudio' ? selectedModel : null
    // A probe that rejects becomes a failed verdict on its own entry, so one broken runner does
    // not cost the others theirs.
    const probe = async (entry: LocalRunnerProviderCatalog): Promise<LocalRunnerProviderCatalog> => ({
      ...entry,
      toolControl: await this.toolControl(entry, desktopVersion, lmStudioModel).catch(() =>
        failedCatalogToolControl(entry, 'runtime_probe_failed'),
      ),
    })
    const value = { ...catalog, providers: await Promise.all(catalog.providers.map(probe)) }
    // The time is taken after the probes, so their duration does not count against the lifetime of
    // the value.
    this.cache = { key, at: Date.now(), value }
    return value
  }

  private async toolControl(
    entry: LocalRunnerProviderCatalog,
    desktopVersion: string,
    lmStudioModel: string | null | undefined,
  ): Promise<LocalRunnerToolControl> {
    const { provider, version } = entry
    const ready = entry.models.filter((model) => model.ready)
    const selected = provider === 'lmstudio' ? ready.find((model) => model.value === lmStudioModel) : undefined
    // LM Studio needs an unambiguous model. With `a` and `b` ready, a selection of `b` is probed,
    // while a selection of `c` or none fails here. With only `a` ready, `a` is probed whatever was
    // selected, and with none ready the entry fails.
    if (provider === 'lmstudio' && !selected && ready.length !== 1)
      return failedCatalogToolControl(entry, 'lmstudio_provider_tool_control_requires_single_ready_model')
    const target = await probeTargetForCatalogProvider(entry, (selected ?? ready[0])?.value, this.runtimes)
    if (!target) return failedCatalogToolControl(entry, 'runtime_probe_target_unavailable')

    // Takes the place of the direct contract question inside `probeToolControl`, so that repeated
    // syncs go through the remembered answers.
    const askContract = (server: LocalApiRunnerTarget | undefined, localApi: LocalApiRunnerRuntime | undefined) =>
      this.rememberedContract(version, server, localApi)
    const probe = await probeToolControl(target, desktopVersion, this.runtimes, askContract)
    // A verdict that promises anything must name what it was based on; without a digest it is
    // lowered to unsupported.
    const lacksEvidence = probe.fidelity !== 'unsupported' && probe.runtimeEvidenceDigest === NO_EVIDENCE
    return lacksEvidence ? unsupportedProbe(provider, desktopVersion, 'runtime_evidence_unavailable', version) : probe
  }

  /** The question may keep the model busy for minutes, and the cloud is told every minute. A claim always asks anew. */
  private async rememberedContract(
    version: string | undefined,
    server: LocalApiRunnerTarget | undefined,
    localApi: LocalApiRunnerRuntime | undefined,
  ): Promise<ContractProbe> {
    // Another address, model or version makes another key and so leads to a new question.
    const key = [server?.baseUrl, server?.model, version].join(' ')
    const known = this.contracts.get(key)
    const isVerified = (known?.contract.controls.length ?? 0) > 0
    // A contract with at least one control is kept until `forget` or a forced refresh. One without
    // controls is asked again after ten minutes: after nine the old answer is returned, after ten
    // the model is asked.
    if (known && (isVerified || Date.now() - known.at < FAILED_CONTRACT_TTL_MS)) return known.contract
    const contract = await probeLmStudioContract(server, localApi)
    this.contracts.set(key, { at: Date.now(), contract })
    return contract
  }
}

/**
 * Of the models only the number that is ready goes into the key, not their names. If a second
 * model becomes ready, the 1 turns into 2 and the cached catalog no longer matches.
 */
function hostSyncCacheKey(desktopVersion: string, catalog: LocalRunnerModelCatalog, options: HostSyncOptions) {
  const providers = catalog.providers.map(({ provider, state, version, models }) => [
    provider,
    state,
    version,
    models.filter((model) => model.ready).length,
  ])
  return JSON.stringify([desktopVersion, options.selectedProvider, options.selectedModel, providers])
}

/** What there is to probe behind an entry of the catalog; a runner that cannot run has nothing. */
async function probeTargetForCatalogProvider(
  { provider, state }: LocalRunnerProviderCatalog,
  model: string | undefined,
  { codex, claude, cursor, additional, localApi }: RunnerRuntimes,
): Promise<ProbeTarget | undefined> {
  // `toolControl` turns undefined into a verdict of its own, so a runner that cannot run is not
  // asked for an execution target.
  if (!isRunnableState(state)) return undefined
  if (provider === 'codex') return { provider, ...(await codex.resolveExecutionTarget('cli')) }
  if (provider === 'claude') return { provider, ...(await claude.resolveExecutionTarget('acceptEdits')) }
  if (provider === 'cursor') return { provider, ...(await cursor.resolveExecutionTarget()) }
  // The three runners above resolve without a model; the ones below need one.
  if (!model) return undefined
  if (isLocalApiRunnerProvider(provider) && localApi) {
    const localApiRunner = await localApi.resolveExecutionTarget(provider, model)
    // No program is started for a local API, so a marker stands where the executable would be. The
    // default probe in `probe.ts` recognises it.
    return { provider, executablePath: LOCAL_API_PATH, argsPrefix: [], localApiRunner }
  }
  if (isAdditionalRunnerProvider(provider) && additional) {
    const { executablePath, argsPrefix } = await additional.resolveExecutionTarget(provider, model)
    return { provider, executablePath, argsPrefix }
  }
  return undefined
}
