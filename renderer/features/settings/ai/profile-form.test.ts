import { expect, it } from 'vitest'
import type { AiProviderProfile } from '../../../api/ai-config.ts'
import { formOf, needsNewKey, toChangedProfile, toNewProfile, withProvider } from './profile-form.ts'

const EMPTY = formOf({})

it('follows the provider where nobody typed a model', () => {
  const openai = { ...withProvider(EMPTY, 'openai'), miniModel: 'mine', baseUrl: 'https://ai.example' }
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
  expect(withProvider(newer, 'anthropic')).toMatchObject({
    mainModel: 'theirs',
    nanoModel: 'claude-haiku-4-5-20251001',
  })
})

it('sends what was set: nothing for an empty slot of a new account, null for one that was emptied', () => {
  expect(toNewProfile({ ...EMPTY, name: ' Team ' }, '')).toEqual({ name: 'Team', provider: 'openai', isActive: false })
  const changed = toChangedProfile({ ...EMPTY, name: 'Team', baseUrl: 'https://ai.example' }, 'sk-1')
  expect(changed).toMatchObject({ apiKey: 'sk-1', baseUrl: null, mainModel: null })
})

it('asks for the key again wherever it would go somewhere else', () => {
  const stored = { name: 'T', provider: 'custom', baseUrl: 'https://a.example', apiKeyHint: '…1' } as AiProviderProfile
  const form = formOf(stored)
  expect(needsNewKey({ ...form, name: 'Other', mainModel: 'x' }, stored)).toBe(false)
  expect(needsNewKey({ ...form, baseUrl: 'https://b.example' }, stored)).toBe(true)
  expect(needsNewKey(withProvider(form, 'openai'), stored)).toBe(true)
  expect(needsNewKey(withProvider(form, 'openai'), { ...stored, apiKeyHint: undefined } as never)).toBe(false)
})
