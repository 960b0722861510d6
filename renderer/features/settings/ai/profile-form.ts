import type { AiModelSlots, AiProvider, AiProviderProfile, AiProviderProfileInput } from '../../../api/ai-config.ts'
import { isSame } from '../../../core/is-same.ts'
import { changedRecord } from '../../../ui/forms/changed-record.ts'
import { mergeRecord } from '../../../ui/forms/shared-record.ts'

/** Each with the word by which texts know it. */
export const MODEL_SLOTS = [
  ['mainModel', 'modelMain', 'text'],
  ['miniModel', 'modelFast', 'text'],
  ['nanoModel', 'modelEconomic', 'text'],
  ['imageModel', 'modelImage', 'image'],
  ['transcriptionModel', 'modelTranscription', 'transcription'],
] as const
export type ModelSlot = (typeof MODEL_SLOTS)[number][0]
export type ModelKind = (typeof MODEL_SLOTS)[number][2]

type Models = Record<ModelSlot, string>

const modelsOf = (main: string, small: string, image = '', transcription = ''): Models => ({
  mainModel: main,
  miniModel: small,
  nanoModel: small,
  imageModel: image,
  transcriptionModel: transcription,
})
const OPENAI = modelsOf('gpt-4o', 'gpt-4o-mini', 'gpt-image-1.5', 'gpt-4o-mini-transcribe')

const AI_PROVIDER_DEFAULT_MODELS: Record<AiProvider, Models> = {
  openai: OPENAI,
  anthropic: {
    ...modelsOf('claude-sonnet-4-20250514', 'claude-haiku-4-5-20251001'),
  },
  openrouter: modelsOf('openai/gpt-4o', 'openai/gpt-4o-mini', 'openai/gpt-image-1.5'),
  custom: OPENAI,
}

/** What an empty field stands for; nothing with a provider that only a newer program knows. */
export const standardModelsOf = (provider: AiProvider): Models =>
  Object.hasOwn(AI_PROVIDER_DEFAULT_MODELS, provider) ? AI_PROVIDER_DEFAULT_MODELS[provider] : modelsOf('', '')

/** What a person sets of an account with a provider, but for its key: that is kept nowhere. */
export interface ProfileForm extends Models {
  name: string
  provider: AiProvider
  baseUrl: string
  isActive: boolean
}

const slotsOf = (models: AiModelSlots): Models =>
  Object.fromEntries(MODEL_SLOTS.map(([slot]) => [slot, models[slot] ?? ''])) as Models

export const formOf = (profile: Partial<AiProviderProfile>): ProfileForm => ({
  ...slotsOf(profile),
  name: profile.name ?? '',
  provider: profile.provider ?? 'openai',
  baseUrl: profile.baseUrl ?? '',
  isActive: profile.isActive ?? false,
})

/** What somebody typed stays; what a provider stood for gives way to the next one's. */
export function withProvider(form: ProfileForm, provider: AiProvider): ProfileForm {
  const [before, next] = [standardModelsOf(form.provider), standardModelsOf(provider)]
  const isStandard = (slot: ModelSlot) => !form[slot] || form[slot] === before[slot]
  const models = Object.fromEntries(MODEL_SLOTS.map(([slot]) => [slot, isStandard(slot) ? next[slot] : form[slot]]))
  return { ...form, ...models, provider, baseUrl: provider === form.provider ? form.baseUrl : '' }
}

export const hasBaseUrl = (provider: AiProvider) => provider === 'custom' || provider === 'openrouter'

/** The address that is called with the key: a stored key never goes to another one. */
const targetOf = ({ provider, baseUrl }: Pick<ProfileForm, 'provider' | 'baseUrl'>) =>
  `${provider} ${hasBaseUrl(provider) ? baseUrl.trim() : ''}`

/**
 * What was changed since `begun`, laid over the account as it is now. A key and models are for the address that showed
 * while they were typed: where somebody else has moved the account, the person decides whose access stays.
 */
export function mergeProfile(
  form: ProfileForm,
  begun: ProfileForm,
  newest: ProfileForm,
  { hasKey, isSure }: { hasKey: boolean; isSure: boolean },
): ProfileForm {
  const merged = mergeRecord(form, [begun], newest, true)
  const isOwnAccess = hasKey || MODEL_SLOTS.some(([slot]) => merged[slot] !== newest[slot])
  const [own, next] = [form, merged].map((one) => (isOwnAccess ? targetOf(one) : ''))
  // Whoever is sure has been shown all of it.
  mergeRecord({ ...form, target: own }, [{ ...begun, target: '' }], { ...newest, target: next }, isSure)
  // Moved back without a key of its own, the account would lose theirs.
  return hasKey && own !== next ? { ...form, name: merged.name, isActive: merged.isActive } : merged
}

export const needsNewKey = (form: ProfileForm, stored: AiProviderProfile) =>
  Boolean(stored.apiKeyHint) && targetOf(form) !== targetOf(formOf(stored))

export function toNewProfile(form: ProfileForm, apiKey: string): AiProviderProfileInput {
  const baseUrl = hasBaseUrl(form.provider) ? form.baseUrl.trim() : ''
  const models = MODEL_SLOTS.flatMap(([slot]) => (form[slot] ? [[slot, form[slot]]] : []))
  return {
    name: form.name.trim(),
    provider: form.provider,
    ...(apiKey && { apiKey }),
    ...(baseUrl && { baseUrl }),
    ...(Object.fromEntries(models) as Partial<Models>),
    isActive: form.isActive,
  }
}

const inputOf = (form: ProfileForm): AiProviderProfileInput => ({
  name: form.name.trim(),
  provider: form.provider,
  baseUrl: (hasBaseUrl(form.provider) && form.baseUrl.trim()) || null,
  ...(Object.fromEntries(MODEL_SLOTS.map(([slot]) => [slot, form[slot].trim() || null])) as AiModelSlots),
  isActive: form.isActive,
})

export function toChangedProfile(form: ProfileForm, apiKey: string, stored: AiProviderProfile): AiProviderProfileInput {
  const [sent, untouched] = [inputOf(form), inputOf(formOf(stored))]
  return {
    ...changedRecord(sent, untouched, stored),
    // The address of another provider is no longer shown: it must not come to life again.
    ...(sent.provider !== untouched.provider && { baseUrl: sent.baseUrl ?? null }),
    ...(apiKey && { apiKey }),
  }
}

/** Whether an account is as somebody has sent it. Of a key only the end comes back. */
export const isStored = (form: ProfileForm, apiKey: string, now: AiProviderProfile) =>
  isSame(inputOf(form), inputOf(formOf(now))) && (!apiKey || Boolean(now.apiKeyHint?.endsWith(apiKey.slice(-4))))

/** All of them, an unset one as an empty text. Where none came, those that are stored may only have been unreadable. */
export const toServerModels = (form: ProfileForm, stored: AiModelSlots): AiModelSlots =>
  MODEL_SLOTS.some(([slot]) => stored[slot]) ? slotsOf(form) : changedRecord(slotsOf(form), slotsOf(stored), stored)
