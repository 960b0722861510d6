/*
 * Keeps the AI settings of a workspace: the models of the built-in server, the accounts with
 * outside providers, the standard source and the routing per purpose. Most settings sit in one
 * object per workspace, got from `aiConfigOf` and changed in place, while the provider accounts
 * are rows of their own that the standard refers to by id. Deleting an account therefore also has
 * to mend the standard. `candidatesFor` brings the server, the accounts and the shared local
 * models together into the catalog from which a routing can be chosen.
 */
import type { AiModelSlots, AiProviderProfileInput, AiRoutingCatalogCandidate } from '../../renderer/api/ai-config.ts'
import {
  AI_PURPOSES,
  aiConfigOf,
  aiProfiles,
  modelRoleOf,
  SERVER_MODELS,
  toAiProfile,
  type AiProfileRow,
} from '../people/ai-config.ts'
import { runnerProviderLabel } from '../../shared/runners.ts'
import { Refusal, requiredText, type Routes, type WorkspaceCall } from '../server/api.ts'
import { fieldsOf, now, rowOf, rowsOf } from '../server/input.ts'
import { sharedModels } from '../agents/shared-models.ts'

/**
 * Shared by the server profile and the provider profiles, so both accept the same model fields.
 * The keys have to keep the form role plus `Model`, because `candidatesFor` builds them that way.
 */
const SLOTS = {
  mainModel: 'text?',
  miniModel: 'text?',
  nanoModel: 'text?',
  imageModel: 'text?',
  transcriptionModel: 'text?',
} as const

const OFFERED = {
  text: ['quillon-large', 'quillon-medium', 'quillon-small', 'quillon-large-preview'],
  image: ['quillon-picture', 'quillon-sketch'],
  transcription: ['quillon-ear'],
}

/** The cloud calls the given address with a key: never one of its own network. */
function checkBaseUrl(baseUrl: string | null | undefined) {
  // No address, or an empty one, means there is nothing to check, and it also lets a profile drop
  // its address.
  if (!baseUrl) return
  // `URL.parse` gives null for text that is no URL instead of throwing. The missing protocol then
  // differs from `https:`, so such text is refused like any other blocked address.
  const url = URL.parse(baseUrl)
  const isInside = /^(localhost|127\.|10\.|192\.168\.|169\.254\.|172\.(1[6-9]|2\d|3[01])\.|\[)/
  if (url?.protocol !== 'https:' || isInside.test(url.hostname))
    throw new Refusal(400, 'aiConfig.baseUrlBlocked', 'The cloud may not call this address.')
}

/**
 * Both creating and changing a profile read their body here, so the address is checked before
 * either stores it. Fields may be missing; POST fills in defaults, PUT keeps the old values.
 */
function profileIn({ body }: WorkspaceCall): Partial<AiProfileRow> {
  const fields = fieldsOf<AiProviderProfileInput>(body, {
    ...SLOTS,
    name: 'text',
    provider: ['openai', 'anthropic', 'openrouter', 'custom'],
    apiKey: 'text',
    baseUrl: 'text?',
    isActive: 'flag',
  })
  checkBaseUrl(fields.baseUrl)
  return fields
}

/**
 * Matched to `AI_PURPOSES` by position, so a purpose added or moved there needs the same step
 * here.
 */
const ICONS = ['text', 'zap', 'coin', 'image', 'eye', 'brush', 'audio']

/** Every source that could serve a purpose: the platform, the workspace's accounts, its computers. */
function candidatesFor(call: WorkspaceCall, purpose: string): AiRoutingCatalogCandidate[] {
  const modelRole = modelRoleOf(purpose)
  // The role `main` gives the slot `mainModel`, which is a field both of the server's models and
  // of a profile.
  const slot = `${modelRole}Model` as keyof AiModelSlots
  const config = aiConfigOf(call.cloud, call.workspace.id)
  // The server comes as available for each purpose: where the workspace has set no model for the
  // slot, the label falls back to the platform's own.
  const server: AiRoutingCatalogCandidate = {
    key: `server:${modelRole}`,
    id: `server:${modelRole}`,
    sourceType: 'server',
    modelRole,
    label: config.models[slot] ?? SERVER_MODELS[slot],
    sourceLabel: 'Quillon',
    sourceIsBuiltInServer: true,
    status: 'available',
    capabilities: { reasoning: modelRole === 'main', imageInput: true },
  }
  // A profile is listed even when it can't serve the purpose, so that a reader sees it and why. It
  // needs to be active and to have a model in this slot. The reason code speaks only of a missing
  // model: an inactive profile that has one is unavailable without a code.
  const profiles = rowsOf(call, aiProfiles(call.cloud)).map((profile): AiRoutingCatalogCandidate => ({
    key: `profile:${profile.id}:${modelRole}`,
    id: `profile:${profile.id}:${modelRole}`,
    sourceType: 'profile',
    profileId: profile.id,
    modelRole,
    label: profile[slot] ?? profile.name,
    sourceLabel: profile.name,
    sourceIsBuiltInServer: false,
    status: profile.isActive && profile[slot] ? 'available' : 'unavailable',
    ...(!profile[slot] && { unavailableReasonCode: 'model_not_configured' }),
    capabilities: { reasoning: modelRole === 'main' },
  }))
  const isTextual = modelRole !== 'image' && modelRole !== 'transcription'
  // One shared model becomes several candidates: one for any computer that has it, and one for
  // each host. A model on two hosts yields three. The last part of the key, `any` or the host id,
  // keeps them apart.
  const local = sharedModels(call).flatMap((model): AiRoutingCatalogCandidate[] => {
    const { provider, value, label, hosts, capabilities } = model
    const common = {
      sourceType: 'local_desktop',
      provider,
      model: value,
      label,
      sourceLabel: runnerProviderLabel(provider),
      sourceIsBuiltInServer: false,
      capabilities: { local: true, reasoning: Boolean(capabilities.reasoning) },
    } as const
    const anyHost: AiRoutingCatalogCandidate = {
      ...common,
      key: `local:${provider}:${value}:any`,
      id: `local:${provider}:${value}:any`,
      targetMode: 'any_compatible',
      machineCount: model.machineCount,
      status: model.selectable ? 'available' : 'unavailable',
      ...(model.unavailableReasonCode && { unavailableReasonCode: model.unavailableReasonCode }),
    }
    // Each entry stands for a single computer, so its count is 1 or 0, whereas the entry above
    // carries the count over all of them.
    const oneHost = hosts.map(({ hostId, displayName, selectable, reasonCode }): AiRoutingCatalogCandidate => ({
      ...common,
      key: `local:${provider}:${value}:${hostId}`,
      id: `local:${provider}:${value}:${hostId}`,
      targetMode: 'specific_host',
      hostId,
      machineName: displayName,
      machineCount: selectable ? 1 : 0,
      status: selectable ? 'available' : 'unavailable',
      ...(reasonCode && { unavailableReasonCode: reasonCode }),
    }))
    return [anyHost, ...oneHost]
  })
  // Local models are offered for text purposes only; for images and transcription the list ends
  // with the profiles.
  return [server, ...profiles, ...(isTextual ? local : [])]
}

const profileOf = (call: WorkspaceCall) =>
  rowOf(call, aiProfiles(call.cloud), call.params['profileId'], 'AI_PROFILE_NOT_FOUND')

const routes: Routes = (api) => {
  const configOf = ({ cloud, workspace }: WorkspaceCall) => aiConfigOf(cloud, workspace.id)

  api.workspace.get('/ai-config/server-profile', 'workspace.read', (call) => ({
    apiKeyHint: '…cloud',
    ...configOf(call).models,
  }))
  // `Object.assign` writes into the stored models and returns them, so the answer holds all slots
  // although the request may name just one.
  api.workspace.put('/ai-config/server-profile', 'ai.configure', (call) =>
    Object.assign(configOf(call).models, fieldsOf<AiModelSlots>(call.body, SLOTS)),
  )
  api.workspace.get('/ai-config/model-options', 'workspace.read', async (call) => {
    const { kind = 'text', source } = call.query
    // `Object.hasOwn` is needed because a plain lookup would also find inherited names:
    // `constructor` would pass as a kind and then fail at `map`.
    if (!Object.hasOwn(OFFERED, kind)) throw new Refusal(400, 'INVALID_REQUEST_BODY', 'There is no such kind of model.')
    // The month comes from the place in the list, so the third model gets `03`. The fixed zero
    // before it fits lists of up to nine entries.
    const options = OFFERED[kind as keyof typeof OFFERED].map((id, at) => ({
      id,
      status: id.endsWith('preview') ? 'unavailable' : 'available',
      family: id.split('-')[0],
      category: kind,
      releasedAt: `2026-0${at + 1}-15`,
      ownedBy: 'quillon',
    }))
    return { options, fetchedAt: now(), source: source === 'profile' ? 'api' : 'catalog', stale: false }
  })

  api.workspace.get('/ai-config/profiles', 'workspace.read', (call) => ({
    profiles: rowsOf(call, aiProfiles(call.cloud)).map(toAiProfile),
  }))
  api.workspace.post('/ai-config/profiles', 'ai.manage_providers', (call) => {
    // The defaults come first so that whatever the body gives replaces them. The name is asked for
    // separately below, since `profileIn` lets it be absent.
    const profile = { provider: 'openai', isActive: true, apiKey: '', ...profileIn(call) } as const
    const name = requiredText(call.body, 'name')
    return toAiProfile(aiProfiles(call.cloud).add({ ...profile, name, workspaceId: call.workspace.id }))
  })
  api.workspace.put('/ai-config/profiles/:profileId', 'ai.manage_providers', (call) => {
    const before = profileOf(call)
    const changes = profileIn(call)
    // What the profile will be after the change, so a field left out of the request compares as
    // unchanged.
    const { provider, baseUrl } = { ...before, ...changes }
    // A key is for the address for which somebody typed it: another one would get a secret that isn't for it.
    const isMoved = provider !== before.provider || (baseUrl || null) !== (before.baseUrl || null)
    // The order matters: the key is emptied first and the changes are laid over it. A request that
    // moves the profile and brings a new key keeps that key; one that only moves it ends with
    // none.
    return toAiProfile(aiProfiles(call.cloud).change(before.id, { ...(isMoved && { apiKey: '' }), ...changes }))
  })
  api.workspace.delete('/ai-config/profiles/:profileId', 'ai.manage_providers', (call) => {
    const { id } = profileOf(call)
    aiProfiles(call.cloud).remove(id)
    const config = configOf(call)
    // A standard that pointed to the deleted profile would lead nowhere, so it returns to the
    // server. A standard naming another profile stays.
    if (config.standard.profileId === id) config.standard = { mode: 'server' }
  })
  api.workspace.post('/ai-config/profiles/:profileId/test', 'ai.manage_providers', async (call) => {
    const profile = profileOf(call)
    await call.cloud.pause(0.7)
    // The verdict rests on the length of the stored key alone: eight characters are refused, nine
    // pass. A key emptied by a move is thus refused until a new one is typed.
    const ok = profile.apiKey.length > 8
    return { ok, message: ok ? 'The provider answered.' : 'The provider refused the key.', latencyMs: 412 }
  })

  api.workspace.get('/ai-config/default', 'workspace.read', (call) => configOf(call).standard)
  api.workspace.put('/ai-config/default', 'ai.configure', (call) => {
    const { mode, profileId } = call.body
    // The standard is replaced as a whole, so no `profileId` from an earlier choice is left beside
    // the mode `server`.
    if (mode === 'server') configOf(call).standard = { mode }
    else if (mode === 'profile')
      configOf(call).standard = { mode, profileId: rowOf(call, aiProfiles(call.cloud), String(profileId)).id }
    else throw new Refusal(400, 'INVALID_REQUEST_BODY', 'mode is not valid.')
  })

  api.workspace.get('/ai-config/routing', 'workspace.read', (call) => ({ routes: configOf(call).routes }))
  api.workspace.put('/ai-config/routing', 'ai.configure', (call) => {
    const { routes: asked } = fieldsOf<{ routes: never[] }>(call.body, { routes: 'records' })
    // An empty list is still a routing and clears all routes; only a missing list or another
    // schema version is refused. The new list replaces the old one, so a client has to send every
    // route it wants to keep.
    if (call.body['schemaVersion'] !== 1 || !asked)
      throw new Refusal(400, 'INVALID_REQUEST_BODY', 'This is no routing.')
    configOf(call).routes = asked
    return { routes: asked }
  })
  api.workspace.get('/ai-config/routing/catalog', 'workspace.read', (call) => ({
    purposes: AI_PURPOSES.map((purpose, at) => ({ purpose, icon: ICONS[at] })),
    candidatesByPurpose: Object.fromEntries(AI_PURPOSES.map((purpose) => [purpose, candidatesFor(call, purpose)])),
    emptyState: { kind: sharedModels(call).length ? 'none' : 'open_desktop' },
  }))
}
export default routes
