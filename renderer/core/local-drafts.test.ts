// @vitest-environment jsdom
import { afterEach, expect, it, vi } from 'vitest'
import { readLocalDraft, writeLocalDraft } from './local-drafts.ts'
import { saveOnboardingSession } from './setup-memory.ts'
import { runSignOutReset } from './sign-out.ts'

const isText = (value: unknown) => typeof value === 'string'
const KEY = 'quillon:cockpit-view:test'

afterEach(() => {
  vi.restoreAllMocks()
  localStorage.clear()
})

it('gives back only what its reader knows, and leaves the rest alone', () => {
  writeLocalDraft('local', KEY, 'a brief')
  expect(readLocalDraft('local', KEY, isText)).toBe('a brief')
  expect(readLocalDraft('session', 'quillon.draft.test', isText)).toBeNull()
  for (const stored of ['{"broken', '12', '']) {
    localStorage.setItem(KEY, stored)
    expect(readLocalDraft('local', KEY, isText)).toBeNull()
    expect(localStorage.getItem(KEY)).toBe(stored)
  }
  writeLocalDraft('local', KEY, null)
  expect(localStorage.getItem(KEY)).toBeNull()
})

it('says that a full storage took nothing', () => {
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError')
  })
  expect(writeLocalDraft('local', KEY, 'long')).toBe(false)
})

it('leaves nothing that was typed to the next person', () => {
  writeLocalDraft('local', 'quillon:new-project-brief:acme/main/', 'a secret plan')
  writeLocalDraft('session', 'quillon:roadmap-edit:shop', 'its phases')
  writeLocalDraft('session', 'quillon.draft.card-comment:7', 'a word to Lea')
  saveOnboardingSession('acme', 'main', { answers: { project_brief: 'a new shop' }, selectedLanguage: null })
  writeLocalDraft('local', KEY, 'a view')
  runSignOutReset()
  expect([localStorage.length, sessionStorage.length]).toEqual([1, 0])
})
