/*
 * Manages which AI models a workspace uses: the platform's own, the workspace's accounts with
 * providers, the default between them, and the routes that choose a source for each purpose. The
 * functions keep no state; each sends one request through the shared client helpers. Several reads
 * fill in what a reply leaves out, so callers get empty lists or records instead of missing ones.
 * Routes are read and saved as one whole, so an edit starts from `getAiRouting` and ends with the
 * full list in `saveAiRouting`.
 */
import type { LocalRunnerProvider } from '../../shared/runners.ts'
import { call, callJson, callJsonOrNull, workspaceApiPath, query } from './client.ts'
import { soundRows } from './sound-replies.ts'

/**
 * Slot names end in `Model`, while `AiModelRole` uses the bare words: the slot `mainModel` belongs
 * to the role `main`. The two unions are separate, so a new kind of model needs an entry in both.
 */
type ModelSlot = 'mainModel' | 'miniModel' | 'nanoModel' | 'imageModel' | 'transcriptionModel'
export type AiModelSlots = Partial<Record<ModelSlot, string | null>>

/** The models of the platform that the workspace uses. */
export interface AiServerProfile extends AiModelSlots {
  apiKeyHint?: string
}

export type AiProvider = 'openai' | 'anthropic' | 'openrouter' | 'custom'

/** An account of the workspace's own with an AI provider. */
export interface AiProviderProfile extends AiModelSlots {
  id: string
  name: string
  provider: AiProvider
  /** The end of the stored key; the key itself never comes back. */
  apiKeyHint?: string
  baseUrl?: string | null
  isActive: boolean
}
/**
 * The key travels one way: it is sent as `apiKey` and is known afterwards by its `apiKeyHint`. The
 * id is left out because an update carries it in the path. All fields are optional, as creating
 * and updating share this type, so the compiler won't notice a missing name or provider.
 */
export type AiProviderProfileInput = Omit<Partial<AiProviderProfile>, 'id' | 'apiKeyHint'> & { apiKey?: string }

export interface AiModelOption {
  id: string
  /** `unavailable` marks a model that cannot be used. */
  status: string
  family?: string
  category?: string
  releasedAt?: string | null
  ownedBy?: string
}

export interface AiModelOptions {
  options: AiModelOption[]
  fetchedAt: string | null
  source: 'api' | 'cache' | 'catalog' | 'none'
  stale: boolean
  error?: string
}

/**
 * The type doesn't tie the two fields together, so code that reads a `profile` mode must still
 * check that `profileId` is there.
 */
export interface AiDefaultSetting {
  mode: 'server' | 'profile'
  profileId?: string
}

export type AiModelRole = 'main' | 'mini' | 'nano' | 'image' | 'transcription'

/**
 * One shape for three kinds of source, told apart by `sourceType`; the compiler doesn't check
 * which optional fields go with which. `provider` is a local runner's here, not the `AiProvider`
 * of a profile.
 */
export interface AiRouteCandidate {
  sourceType: 'server' | 'profile' | 'local_desktop'
  id: string
  profileId?: string
  modelRole?: AiModelRole
  provider?: LocalRunnerProvider
  model?: string
  targetMode?: 'any_compatible' | 'specific_host'
  hostId?: string
  options?: Record<string, unknown>
}

export interface AiRoute {
  purpose: string
  fallbackMode: 'ordered'
  /** The first is the source in use, the others stand in for it. */
  candidates: AiRouteCandidate[]
}

export interface AiRoutingPolicy {
  routes: AiRoute[]
}

/**
 * A candidate with what is needed to show it. It also fits where an `AiRouteCandidate` is
 * expected, but `saveAiRouting` sends its routes as they are, so labels and status would be sent
 * along unless they are taken off first.
 */
export interface AiRoutingCatalogCandidate extends AiRouteCandidate {
  key: string
  label: string
  sourceLabel: string
  description?: string
  machineLabel?: string
  machineName?: string
  machineCount?: number
  sourceIsBuiltInServer: boolean
  status: string
  unavailableReasonCode?: string
  unavailableReason?: string
  capabilities: Partial<
    Record<'reasoning' | 'imageInput' | 'imageGeneration' | 'imageEditing' | 'audioTranscription' | 'local', boolean>
  >
}

export interface AiRoutingCatalog {
  purposes: { purpose: string; icon: string }[]
  /**
   * Keyed by the `purpose` of the entries above. A purpose may have no key here even though the
   * type promises a list.
   */
  candidatesByPurpose: Record<string, AiRoutingCatalogCandidate[]>
  emptyState: { kind: string }
}

/** An empty record where the platform has no models of its own. */
export const getAiServerProfile = async (org: string, ws: string): Promise<AiServerProfile> =>
  (await callJsonOrNull<AiServerProfile>(
    'GET',
    workspaceApiPath(org, ws)`/ai-config/server-profile`,
    'api.aiConfig.loadServerProfileFailed',
  )) ?? {}

export const saveAiServerProfile = (org: string, ws: string, models: AiModelSlots) =>
  callJson<AiServerProfile>(
    'PUT',
    workspaceApiPath(org, ws)`/ai-config/server-profile`,
    'api.aiConfig.saveServerProfileFailed',
    { json: models },
  )

export async function getAiModelOptions(
  org: string,
  ws: string,
  asked: { source: 'server' | 'profile'; kind: 'text' | 'image' | 'transcription'; profileId?: string },
): Promise<AiModelOptions> {
  // Typed as partial because the reply may lack any of these fields; the defaults below make it
  // whole.
  const { options, fetchedAt, source, stale, error } = await callJson<Partial<AiModelOptions>>(
    'GET',
    workspaceApiPath(org, ws)`/ai-config/model-options` + query({ ...asked }),
    'api.aiConfig.loadModelOptionsFailed',
    { lists: ['options?'] },
  )
  // A reply of `{}` becomes no options, `fetchedAt: null`, source 'none' and `stale: false`.
  // `error` is added just when it has text, so an empty one leaves no key behind.
  return {
    options: options ?? [],
    fetchedAt: fetchedAt ?? null,
    source: source ?? 'none',
    stale: Boolean(stale),
    ...(error && { error }),
  }
}

/**
 * The list comes wrapped in an object, and a missing or null `profiles` reads as no profiles.
 */
export async function listAiProfiles(org: string, ws: string): Promise<AiProviderProfile[]> {
  const { profiles } = await callJson<{ profiles?: AiProviderProfile[] | null }>(
    'GET',
    workspaceApiPath(org, ws)`/ai-config/profiles`,
    'api.aiConfig.loadProfilesFailed',
    { lists: ['profiles?'] },
  )
  return profiles ?? []
}

export const createAiProfile = (org: string, ws: string, profile: AiProviderProfileInput) =>
  callJson<AiProviderProfile>(
    'POST',
    workspaceApiPath(org, ws)`/ai-config/profiles`,
    'api.aiConfig.createProfileFailed',
    {
      json: profile,
    },
  )

/**
 * The profile is named by the path, since the input type has no id.
 */
export const updateAiProfile = (org: string, ws: string, profileId: string, profile: AiProviderProfileInput) =>
  callJson<AiProviderProfile>(
    'PUT',
    workspaceApiPath(org, ws)`/ai-config/profiles/${profileId}`,
    'api.aiConfig.updateProfileFailed',
    { json: profile },
  )

export const deleteAiProfile = (org: string, ws: string, profileId: string) =>
  call('DELETE', workspaceApiPath(org, ws)`/ai-config/profiles/${profileId}`, 'api.aiConfig.deleteProfileFailed')

/** Tries the stored profile. */
export const testAiProfile = (org: string, ws: string, profileId: string) =>
  callJson<{ ok: boolean; message: string; latencyMs: number }>(
    'POST',
    workspaceApiPath(org, ws)`/ai-config/profiles/${profileId}/test`,
    'api.aiConfig.testProfileFailed',
  )

export const getAiDefault = (org: string, ws: string) =>
  callJson<AiDefaultSetting>('GET', workspaceApiPath(org, ws)`/ai-config/default`, 'api.aiConfig.loadDefaultFailed')

/**
 * Without a `profileId` the field is undefined and JSON drops it, so choosing the server sends `{
 * mode: 'server' }`.
 */
export const setAiDefault = (org: string, ws: string, mode: AiDefaultSetting['mode'], profileId?: string) =>
  call('PUT', workspaceApiPath(org, ws)`/ai-config/default`, 'api.aiConfig.setDefaultFailed', {
    json: { mode, profileId },
  })

/**
 * What `getAiRouting` asks of each route: a list of candidates, each with a text as its
 * `sourceType`. Routes are saved as a whole list, so one that got lost in reading would also be
 * missing from the next save.
 */
const ROUTE = { lists: ['candidates'], texts: ['candidates.sourceType'], isSavedWhole: true }

/** A workspace that never chose its models may have no routes. */
export async function getAiRouting(org: string, ws: string): Promise<AiRoutingPolicy> {
  // Shared by the request and the check of the rows, so a failure in either gives the same
  // message.
  const failed = 'api.aiConfig.loadRoutingFailed'
  const address = workspaceApiPath(org, ws)`/ai-config/routing`
  const policy = await callJson<Partial<AiRoutingPolicy>>('GET', address, failed, {
    lists: ['routes?'],
    isSavedWhole: true,
  })
  // The policy is spread first, so its other fields survive while `routes` is replaced by the
  // checked list. Missing routes become an empty list before the check.
  return { ...policy, routes: soundRows(policy.routes ?? [], failed, ROUTE) }
}

/**
 * Takes the full list of routes, not a single changed one, and adds the schema version itself. The
 * order of the candidates matters and is sent as given.
 */
export const saveAiRouting = (org: string, ws: string, routes: AiRoute[]) =>
  callJson<AiRoutingPolicy>('PUT', workspaceApiPath(org, ws)`/ai-config/routing`, 'api.aiConfig.saveRoutingFailed', {
    json: { schemaVersion: 1, routes },
  })

/**
 * Purposes and candidates have empty plain values, so a catalogue without them can still be looped
 * over. `emptyState` has none.
 */
export const getAiRoutingCatalog = (org: string, ws: string) =>
  callJson<AiRoutingCatalog>(
    'GET',
    workspaceApiPath(org, ws)`/ai-config/routing/catalog`,
    'api.aiConfig.loadRoutingCatalogFailed',
    { plain: { purposes: [], candidatesByPurpose: {} } },
  )
