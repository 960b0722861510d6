/*
 * Pins down how a draft turns into a request: how the address follows the name, which empty fields
 * are left out, and how autonomy follows the access preset. The functions are called directly,
 * without rendering the form.
 */
import { expect, it } from 'vitest'
import { autonomyForPreset, buildCreateBody, newDraft, problemOf, rename, slugOf } from './draft.ts'
import { deriveAgentSlug, isValidAgentSlug, randomAgentSlug } from './slug.ts'

const FALLBACK = 'agent-abc123'
const draft = { ...newDraft(FALLBACK), name: 'Quill' }

// In the last row a full slug would be 61 characters, 59 letters and "-b"; the expected one ends
// after the letters, without a dangling hyphen.
it.each([
  ['Équipe d’été', 'equipe-d-ete'],
  ['x', FALLBACK],
  ['名前', FALLBACK],
  ['  ', ''],
  [`${'a'.repeat(59)} b`, 'a'.repeat(59)],
])('names %s in addresses', (name, slug) => expect(deriveAgentSlug(name, FALLBACK)).toBe(slug))

it('always has a fallback that can be used', () => expect(isValidAgentSlug(randomAgentSlug())).toBe(true))

it('lets a typed identifier stay, and follows the name again once it is emptied', () => {
  const typed = { ...draft, slug: 'mine', isSlugTyped: true }
  // For a typed identifier rename returns the name alone, so 'mine' survives the spread.
  expect(slugOf({ ...typed, ...rename(typed, 'Other') })).toBe('mine')
  // isSlugTyped is still true here; the empty slug alone makes slugOf go back to the name.
  expect(slugOf({ ...typed, name: 'Other', slug: '' })).toBe('other')
  expect(problemOf({ ...typed, slug: 'Not So' })).toBe('team.create.slugInvalid')
})

it('leaves out whatever is empty', () => {
  // The policy is only passed through, so a fragment of one will do.
  const policy = { mode: 'none' } as never
  const body = buildCreateBody({ ...draft, rules: ['', ' '] }, { profileId: null, policy })
  expect(body).toMatchObject({ name: 'Quill', slug: 'quill', mcpOnly: false, rules: [' '], toolAccessPolicy: policy })
  for (const key of ['description', 'roleId', 'skills', 'localRunnerProvider', 'toolAccessProfileId'])
    expect(body).not.toHaveProperty(key)
  const local = buildCreateBody({ ...draft, executionMode: 'local_desktop' }, { profileId: 'p', policy: null })
  expect(local).toMatchObject({ localRunnerProvider: 'codex', localRunnerHostId: null, toolAccessProfileId: 'p' })
  expect(local).not.toHaveProperty('localRunnerOptions')
  expect(local).not.toHaveProperty('toolAccessPolicy')
})

it('decides alone only where it may do everything', () => {
  expect(autonomyForPreset('all', 'approval')).toBe('autonomous')
  expect(autonomyForPreset('read', 'autonomous')).toBe('supervised')
  expect(autonomyForPreset('read', 'approval')).toBe('approval')
})
