/*
 * Pins down how the form of an AI account is filled, sent and merged, using plain objects and no
 * server. The cases follow the life of a form: choosing a provider, building what is sent for a
 * new or a changed account, deciding whether the key must be typed again, and merging with what
 * somebody else has saved meanwhile.
 */
import { expect, it } from 'vitest'
import type { AiProviderProfile } from '../../../api/ai-config.ts'
import { OvertakenError } from '../../../ui/forms/overtaken.ts'
import {
  formOf,
  isStored,
  mergeProfile,
  needsNewKey,
  toChangedProfile,
  toNewProfile,
  withProvider,
} from './profile-form.ts'

/**
 * An account without any data: provider 'openai', every text empty, not active.
 */
const EMPTY = formOf({})

it('follows the provider where nobody typed a model', () => {
  // Choosing 'openai' fills the empty slots with its standard models; 'mine' then stands for a
  // typed one.
  const openai = { ...withProvider(EMPTY, 'openai'), miniModel: 'mine', baseUrl: 'https://ai.example' }
  // 'gpt-4o' equals the old standard and gives way, while 'mine' differs and stays. The
  // transcription slot empties because openrouter has no standard for it.
  const openrouter = withProvider(openai, 'openrouter')
  expect(openrouter).toMatchObject({
    mainModel: 'openai/gpt-4o',
    miniModel: 'mine',
    transcriptionModel: '',
    baseUrl: '',
  })
  expect(withProvider({ ...openrouter, baseUrl: 'https://a.example' }, 'openrouter').baseUrl).toBe('https://a.example')
  // One that a newer cloud has stored.
  const newer = formOf({ provider: 'quite_new' as never, mainModel: 'theirs' })
  // An unknown provider has only empty standards, so 'theirs' counts as typed and the empty nano
  // slot is filled.
  expect(withProvider(newer, 'anthropic')).toMatchObject({
    mainModel: 'theirs',
    nanoModel: 'claude-haiku-4-5-20251001',
  })
})

it('sends what was set: nothing for an empty slot of a new account, null for one that was emptied', () => {
  expect(toNewProfile({ ...EMPTY, name: ' Team ' }, '')).toEqual({ name: 'Team', provider: 'openai', isActive: false })
  const stored = {
    name: 'Team',
    provider: 'custom',
    baseUrl: 'https://ai.example',
    mainModel: 'm',
  } as AiProviderProfile
  // The address turns null because 'openai' takes none, although the form still holds the old one.
  const changed = toChangedProfile({ ...formOf(stored), provider: 'openai', mainModel: '' }, 'sk-1', stored)
  expect(changed).toEqual({ name: 'Team', provider: 'openai', apiKey: 'sk-1', baseUrl: null, mainModel: null })
  // Both sides are trimmed before they are compared, so the trailing space is no difference.
  expect(isStored({ ...formOf(stored), name: 'Team ' }, '', stored)).toBe(true)
  expect(isStored({ ...formOf(stored), mainModel: '' }, '', stored)).toBe(false)
})

it('sends back as it came what only a newer cloud knows, and nothing for what is missing', () => {
  const stored = { name: 'T', provider: 'quite_new', baseUrl: 'https://a.example', isActive: null } as never
  const renamed = toChangedProfile({ ...formOf(stored), name: 'Team' }, '', stored)
  expect(renamed).toEqual({ name: 'Team', provider: 'quite_new', baseUrl: 'https://a.example' })
})

it('asks for the key again wherever it would go somewhere else', () => {
  const stored = { name: 'T', provider: 'custom', baseUrl: 'https://a.example', apiKeyHint: '…1' } as AiProviderProfile
  const form = formOf(stored)
  expect(needsNewKey({ ...form, name: 'Other', mainModel: 'x' }, stored)).toBe(false)
  expect(needsNewKey({ ...form, baseUrl: 'https://b.example' }, stored)).toBe(true)
  expect(needsNewKey(withProvider(form, 'openai'), stored)).toBe(true)
  // Without a hint there is no stored key that could go elsewhere.
  expect(needsNewKey(withProvider(form, 'openai'), { ...stored, apiKeyHint: undefined } as never)).toBe(false)
})

it('lays what was changed over what somebody else has made of the account, and sends no key to another address', () => {
  const begun = { ...withProvider(EMPTY, 'openai'), name: 'Team' }
  const moved = withProvider(begun, 'anthropic')
  const asked = { hasKey: false, isSure: false }
  const renamed = { ...begun, name: 'Writing' }
  // Only the name was changed and no key typed, so the new provider is taken over without asking.
  expect(mergeProfile(renamed, begun, moved, asked)).toEqual({ ...moved, name: 'Writing' })
  expect(() => mergeProfile(renamed, begun, { ...begun, name: 'Code' }, asked)).toThrow(OvertakenError)

  const withModel = { ...begun, transcriptionModel: 'ear' }
  // 'ear' differs from the newest model, which ties the change to the old provider: 'openai'
  // against 'anthropic' is a conflict.
  expect(() => mergeProfile(withModel, begun, moved, asked)).toThrow(OvertakenError)
  expect(mergeProfile(withModel, begun, moved, { ...asked, isSure: true }).provider).toBe('anthropic')
  expect(() => mergeProfile(renamed, begun, moved, { ...asked, hasKey: true })).toThrow(OvertakenError)
  // With a key of its own and consent, the form keeps its own provider and models.
  expect(mergeProfile(renamed, begun, moved, { hasKey: true, isSure: true })).toEqual(renamed)
})
