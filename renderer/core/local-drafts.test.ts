// @vitest-environment jsdom
import { afterEach, expect, it, vi } from 'vitest'
import { readLocalDraft, writeLocalDraft } from './local-drafts.ts'
import { saveOnboardingSession } from './setup-memory.ts'
import { forgetLeftWords } from './left-words.ts'
import { registerSignInReader, runSignInReturn, runSignOutReset } from './sign-out.ts'

const isText = (value: unknown) => typeof value === 'string'
const KEY = 'quillon:cockpit-view:test'

afterEach(() => {
  // The spies sit on the prototype that both storages share, so one left in place would make
  // writes fail in later tests too.
  vi.restoreAllMocks()
  localStorage.clear()
})

it('gives back only what its reader knows, and leaves the rest alone', () => {
  writeLocalDraft('local', KEY, 'a brief')
  expect(readLocalDraft('local', KEY, isText)).toBe('a brief')
  expect(readLocalDraft('session', 'quillon.draft.test', isText)).toBeNull()
  // `{"broken` makes the parser throw, while `12` parses well and is refused by `isText`; both
  // must come out as null.
  for (const stored of ['{"broken', '12', '']) {
    localStorage.setItem(KEY, stored)
    expect(readLocalDraft('local', KEY, isText)).toBeNull()
    // Compares the raw text, because a reader that answers null could still have removed or
    // rewritten the entry.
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

it('gives what somebody typed and did not send to nobody but them', () => {
  // Written straight into the storages below, so the words carry the JSON quotes that
  // `writeLocalDraft` would have added.
  const typed = {
    local: { 'quillon:new-project-brief:acme/main/': '"a secret plan"' },
    session: { 'quillon:roadmap-edit:shop': '"its phases"', 'quillon.draft.card-comment:7': '"a word to Lea"' },
  }
  for (const [key, words] of Object.entries(typed.local)) localStorage.setItem(key, words)
  for (const [key, words] of Object.entries(typed.session)) sessionStorage.setItem(key, words)
  saveOnboardingSession('acme', 'main', { answers: { project_brief: 'a new shop' }, selectedLanguage: null })
  writeLocalDraft('local', KEY, 'a view')
  const read = vi.fn()
  registerSignInReader(read)

  runSignOutReset('ada')
  runSignInReturn('lea')
  // Keys with `:ada:` are left out of the comparison: what is set aside for her may stay, but
  // under no other key than the view's.
  expect(Object.keys(localStorage).filter((key) => !key.includes(':ada:'))).toEqual([KEY])
  expect(sessionStorage.length).toBe(0)
  expect(read).not.toHaveBeenCalled()

  // Takes a key for which Ada's older words are kept. The later expectation wants the newer words
  // to win over those.
  sessionStorage.setItem('quillon:roadmap-edit:shop', '"typed since"')
  runSignInReturn('ada')
  const inside = (storage: Storage) => Object.fromEntries(Object.entries(storage) as [string, string][])
  expect(inside(localStorage)).toEqual({ ...typed.local, [KEY]: '"a view"' })
  // Further entries are allowed here, unlike in the exact comparison of local storage above.
  expect(inside(sessionStorage)).toMatchObject({ ...typed.session, 'quillon:roadmap-edit:shop': '"typed since"' })
  expect(read).toHaveBeenCalledOnce()

  runSignOutReset('ada')
  // Forgetting comes between sign-out and return, so there is nothing left to give back, and the
  // counts below stay low.
  forgetLeftWords('ada')
  runSignInReturn('ada')
  writeLocalDraft('local', 'quillon.draft.test', 'nobody is known')
  runSignOutReset()
  expect([localStorage.length, sessionStorage.length]).toEqual([1, 0])
})

it('leaves them to nobody else, also where there is no room for all', () => {
  sessionStorage.setItem('quillon.draft.long', '"as long as a book"')
  sessionStorage.setItem('quillon.draft.short', '"a word"')
  const store = Storage.prototype.setItem
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(function (this: Storage, key, words) {
    if (words.includes('book')) throw new DOMException('full', 'QuotaExceededError')
    // Passing `this` on keeps the write in the storage it was meant for, local or session.
    store.call(this, key, words)
  })
  runSignOutReset('ada')
  // The long draft found no room, yet it is gone from here as well: losing it is preferred to
  // leaving it for the next person.
  expect(sessionStorage.length).toBe(0)
  runSignInReturn('ada')
  expect(Object.entries(sessionStorage)).toEqual([['quillon.draft.short', '"a word"']])
})
