import os from 'node:os'
import type { LocalRepository } from '../../../shared/bridge/repos.ts'
import type { HostSyncPayload, RepositoryRef, SyncProvider } from '../../../shared/runner-hosts.ts'
import {
  runnerProviderLabel,
  type HostSyncCatalog,
  type LocalRunnerModelOption,
  type LocalRunnerProvider,
  type LocalRunnerProviderCatalog,
  type SharedLocalRunnerModel,
} from '../../../shared/runners.ts'
import { NO_EVIDENCE, normalizedCanary, providerFingerprint } from '../runners/policy/fingerprint.ts'
import type { LocalRunnerInventoryClock } from '../settings/settings-store.ts'

export interface HostSyncInput {
  catalog: Pick<HostSyncCatalog, 'models' | 'providers'>
  repositories: LocalRepository[]
  acceptsMissions: boolean
  appVersion?: string
}

interface Declaration extends HostSyncInput {
  workspaceId: string
  desktopHostId: string
  sharedModels: SharedLocalRunnerModel[]
  clock: LocalRunnerInventoryClock
}

const sortedBy = <Item>(items: readonly Item[], key: (item: Item) => string) =>
  items.toSorted((a, b) => key(a).localeCompare(key(b)))
const distinct = (texts: readonly string[] = []) => [...new Set(texts)].toSorted()
const keyOf = ({ provider, value }: SharedLocalRunnerModel) => `${provider}:${value}`

/** The whole of what a workspace learns about this computer. */
export function buildHostSyncPayload(declaration: Declaration): HostSyncPayload {
  const { catalog, repositories, acceptsMissions, appVersion, workspaceId, desktopHostId, clock } = declaration
  const providers = normalizeSyncProviders(catalog, appVersion)
  const ready = new Set(providers.flatMap(({ models }) => models.filter((model) => model.ready).map(keyOf)))
  return {
    schemaVersion: 3,
    desktopHostId,
    machineId: desktopHostId,
    inventoryRevision: clock.revision,
    inventoryIssuedAt: clock.issuedAt,
    displayName: os.hostname() || 'This machine',
    platform: process.platform,
    ...(appVersion ? { appVersion } : {}),
    providers,
    sharedModels: sortedBy(
      declaration.sharedModels.filter((model) => ready.has(keyOf(model))),
      keyOf,
    ),
    repositoryRefs: repositoryRefsForWorkspace(workspaceId, repositories),
    acceptsMissions,
  }
}

export function normalizeSyncProviders(catalog: HostSyncInput['catalog'], appVersion?: string): SyncProvider[] {
  const providers = catalog.providers.length > 0 ? catalog.providers : providersOfModels(catalog.models)
  return sortedBy(providers, ({ provider }) => provider).map((provider) => toSyncProvider(provider, appVersion))
}

/** The tool control is stated anew: the cloud trusts a fingerprint only when it covers exactly what is sent. */
function toSyncProvider(entry: LocalRunnerProviderCatalog, appVersion = 'unknown'): SyncProvider {
  const { actions: _actions, ...rest } = entry
  const { provider, version, toolControl: given } = entry
  const proof = {
    adapter: given?.adapter ?? `${provider}-unknown-v4`,
    fidelity: given?.fidelity ?? ('unsupported' as const),
    supportedToolIds: distinct(given?.supportedToolIds),
    controls: distinct(given?.controls),
    limitations: given?.limitations ? distinct(given.limitations) : ['runner_probe_unavailable'],
    canary: normalizedCanary(given?.canary),
  }
  const runtimeEvidenceDigest = given?.runtimeEvidenceDigest ?? NO_EVIDENCE
  const fingerprint = providerFingerprint(provider, version, appVersion, {
    ...proof,
    evidenceDigest: runtimeEvidenceDigest,
  })
  return {
    ...rest,
    models: sortedBy(entry.models, ({ value }) => value),
    toolControl: { ...proof, providerFingerprint: fingerprint, runtimeEvidenceDigest },
  }
}

/** How the cloud has always named these in a catalog without provider entries. */
const SHORT_LABELS: Partial<Record<LocalRunnerProvider, string>> = {
  cursor: 'Cursor',
  gemini: 'Gemini',
  copilot: 'GitHub Copilot',
}

function providersOfModels(models: readonly LocalRunnerModelOption[]): LocalRunnerProviderCatalog[] {
  const providers = [...new Set(models.map(({ provider }) => provider))]
  return providers.map((provider) => {
    const own = models.filter((model) => model.provider === provider)
    const any = (flag: 'imageInput' | 'imageGeneration' | 'imageEditing' | 'audioTranscription') =>
      own.some(({ capabilities }) => capabilities[flag] === true)
    return {
      provider,
      label: SHORT_LABELS[provider] ?? runnerProviderLabel(provider),
      state: 'ready',
      models: own,
      actions: [],
      capabilities: {
        headless: true,
        models: true,
        login: true,
        reasoning: own.some(({ supportedReasoningEfforts }) => Boolean(supportedReasoningEfforts?.length)),
        chat: true,
        repoEdits: true,
        imageInput: any('imageInput'),
        imageGeneration: any('imageGeneration'),
        imageEditing: any('imageEditing'),
        audioTranscription: any('audioTranscription'),
      },
    }
  })
}

/** By which projects and GitHub names the workspace finds the repositories that this computer has for it. */
export function repositoryRefsForWorkspace(workspaceId: string, repositories: LocalRepository[]): RepositoryRef[] {
  const refs = new Map<string, RepositoryRef>()
  for (const { exists, projectLinks = [], git } of repositories) {
    const links = projectLinks.filter((link) => link.workspaceId === workspaceId)
    if (!exists || links.length === 0) continue
    for (const { projectId } of links) refs.set(`project:${projectId}`, { projectId })
    for (const name of git.githubFullNames ?? []) {
      const githubFullName = name.toLowerCase()
      refs.set(`github:${githubFullName}`, { githubFullName })
    }
  }
  return sortedBy([...refs], ([key]) => key).map(([, ref]) => ref)
}
