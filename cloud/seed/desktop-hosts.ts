/*
 * Stores two runner hosts in the workspace of each place in the plan. `provider` describes one
 * provider with its models, `computer` wraps such descriptions into a sync payload, and the seed
 * adds workspace, owner and last-seen time before it stores the result.
 */
import type { HostSyncPayload, SyncProvider } from '../../shared/runner-hosts.ts'
import { LOCAL_NATIVE_TOOL_IDS, runnerProviderLabel, type LocalRunnerProvider } from '../../shared/runners.ts'
import { runnerHosts } from '../agents/desktop-hosts.ts'
import type { Seed } from '../server/seeds.ts'
import { daysFromNow, PEOPLE } from './ids.ts'
import { PLACES } from './plan.ts'

export const ADAS_LAPTOP = 'host-ada-laptop'

/**
 * A provider without an entry here gets 'runtime_canary_not_verified' from `provider`; of the
 * three seeded below, that is claude.
 */
const LIMITATIONS: Partial<Record<LocalRunnerProvider, string>> = {
  codex: 'builtin_tools_not_fully_isolatable',
  ollama: 'native_tool_enforcement_not_provable',
}

/**
 * Each value becomes one model, with the value as its label too. Spreading `false` adds nothing,
 * so a model of another provider than codex has no supportedReasoningEfforts key at all.
 */
const provider = (name: LocalRunnerProvider, ...values: string[]): SyncProvider => {
  // Shared by the provider and its models; the provider adds headless, models and login on top.
  const capabilities = { chat: true, reasoning: true, repoEdits: name !== 'ollama' }
  return {
    provider: name,
    label: runnerProviderLabel(name),
    state: 'ready',
    capabilities: { ...capabilities, headless: true, models: true, login: true },
    models: values.map((value) => ({
      provider: name,
      value,
      label: value,
      source: 'runner',
      ready: true,
      capabilities,
      ...(name === 'codex' && { supportedReasoningEfforts: [{ effort: 'medium' }, { effort: 'high' }] }),
    })),
    toolControl: {
      adapter: `${name}-v1`,
      providerFingerprint: `${name}-seed`,
      fidelity: name === 'ollama' ? 'unsupported' : 'partial',
      runtimeEvidenceDigest: '',
      supportedToolIds: [...LOCAL_NATIVE_TOOL_IDS],
      controls: [],
      limitations: [LIMITATIONS[name] ?? 'runtime_canary_not_verified'],
      canary: { catalog: true, allowedCall: true, deniedCall: true, noneWithoutPrompt: true, signature: `${name}-1` },
    },
  }
}

/**
 * sharedModels is derived from the providers, so the two lists cannot drift apart: two codex
 * models and one ollama model give three pairs of provider and value.
 */
const computer = (desktopHostId: string, displayName: string, providers: SyncProvider[]): HostSyncPayload => ({
  schemaVersion: 3,
  desktopHostId,
  machineId: `machine-${desktopHostId}`,
  inventoryRevision: 1,
  inventoryIssuedAt: daysFromNow(0),
  displayName,
  platform: 'linux',
  appVersion: '0.1.0',
  providers,
  sharedModels: providers.flatMap(({ models }) =>
    models.map(({ provider: name, value }) => ({ provider: name, value })),
  ),
  repositoryRefs: [{ githubFullName: 'acme/website' }],
  acceptsMissions: true,
})

/** Two computers that nobody runs: one always counts as on, the other as off for days. */
const seed: Seed = (cloud) => {
  for (const { workspaceId } of PLACES) {
    // Both host ids recur in each workspace, so a row is told apart by host id and workspaceId
    // together.
    runnerHosts(cloud).add({
      ...computer(ADAS_LAPTOP, "Ada's laptop", [
        provider('codex', 'gpt-5-codex', 'gpt-5-codex-mini'),
        provider('ollama', 'qwen2.5-coder:14b'),
      ]),
      workspaceId,
      ownerId: PEOPLE.ada,
      lastSeenAt: daysFromNow(365),
    })
    runnerHosts(cloud).add({
      ...computer('host-studio', 'Studio workstation', [provider('claude', 'claude-sonnet-4')]),
      workspaceId,
      ownerId: PEOPLE.marc,
      lastSeenAt: daysFromNow(-3),
    })
  }
}
export default seed
