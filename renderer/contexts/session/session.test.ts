import { beforeEach, expect, it, vi } from 'vitest'
import { SessionUnreachableError } from '../../api/auth.ts'
import { DEFAULT_USER_PREFERENCES, type SessionUser } from '../../api/session-user.ts'
import { UserFacingError } from '../../core/errors.ts'
import { changeLanguage, currentLanguage } from '../../core/i18n.ts'
import { registerSignOutReset } from '../../core/sign-out.ts'
import { createSession } from './session.ts'

const saves = vi.hoisted(() => [] as { done(answer: object): void; fail(error: Error): void }[])
vi.mock('../../api/account.ts', () => ({
  updateUserPreferences: () => new Promise((done, fail) => saves.push({ done, fail })),
}))

const person = (id: string, more: Partial<SessionUser> = {}): SessionUser => ({
  id,
  name: id,
  email: `${id}@acme.test`,
  emailVerified: true,
  twoFactorEnabled: false,
  hasPassword: true,
  onboardingCompletedAt: null,
  preferences: DEFAULT_USER_PREFERENCES,
  ...more,
})

const signedIn = (found: () => Promise<SessionUser | null>, refusal = new Error('offline')) =>
  createSession({ restore: found, refresh: found, logout: async () => Promise.reject(refusal) })

const forget = vi.fn()
registerSignOutReset(forget)
beforeEach(() => {
  saves.length = 0
  localStorage.clear()
  forget.mockClear()
})

it('tells a silent cloud from a missing session', async () => {
  let answer: () => Promise<SessionUser | null> = async () => Promise.reject(new SessionUnreachableError(503))
  const session = signedIn(() => answer())
  await session.restore()
  expect(session.state.get()).toMatchObject({ user: null, loading: false, sessionUnreachable: true })
  answer = async () => person('ada', { language: 'fr' })
  await session.restore()
  expect(session.state.get()).toMatchObject({ user: { id: 'ada' }, sessionUnreachable: false })
  await vi.waitFor(() => expect(currentLanguage()).toBe('fr'), 10_000)
  await changeLanguage('en')
})

it('does not let a late answer replace who signed in meanwhile', async () => {
  let answer = (_user: SessionUser) => {}
  const session = signedIn(() => new Promise((done) => (answer = done)))
  const restoring = session.restore()
  session.adopt(person('lea'))
  answer(person('ada'))
  expect(await restoring).toBeNull()
  expect(session.state.get()).toMatchObject({ user: { id: 'lea' }, loading: false })
})

it('does not sign in again who left while the account was read', async () => {
  let answer = (_user: SessionUser) => {}
  const session = signedIn(() => new Promise((done) => (answer = done)))
  session.adopt(person('ada'))
  const refreshing = session.refresh()
  session.expire()
  answer(person('ada'))
  await refreshing
  expect(session.state.get()).toMatchObject({ user: null, expiredSessionEmail: 'ada@acme.test' })
})

it('keeps the e-mail of an expired session, and the data of another person away from the next', async () => {
  const session = signedIn(async () => null)
  session.adopt(person('ada'))
  session.expire()
  session.expire()
  expect(session.state.get()).toMatchObject({ user: null, expiredSessionEmail: 'ada@acme.test' })
  session.adopt(person('ada'))
  expect(forget).not.toHaveBeenCalled()
  session.expire()
  session.adopt(person('lea'))
  expect(forget).toHaveBeenCalledOnce()
  await session.logout()
  expect(session.state.get()).toMatchObject({ user: null, expiredSessionEmail: null })
  expect(forget).toHaveBeenCalledTimes(2)
  // The window was loaded anew meanwhile.
  signedIn(async () => null).adopt(person('lea'))
  expect(forget).toHaveBeenCalledTimes(2)
  signedIn(async () => null).adopt(person('ada'))
  expect(forget).toHaveBeenCalledTimes(3)
})

it('goes on with a session that could not be ended', async () => {
  const session = signedIn(async () => null, new UserFacingError('Still signed in.'))
  session.adopt(person('ada'))
  await expect(session.logout()).rejects.toThrow('Still signed in.')
  expect(session.state.get().user?.id).toBe('ada')
})

it('takes back a refused preference, and never the end of the session', async () => {
  const session = signedIn(async () => null)
  session.adopt(person('ada'))
  const isOn = () => session.state.get().user?.preferences.autoMarkAiTasksReadOnOpen
  const refused = async (meanwhile: () => void) => {
    const saving = session.updatePreferences({ autoMarkAiTasksReadOnOpen: false })
    expect(isOn()).toBe(false)
    meanwhile()
    saves.at(-1)!.fail(new Error('refused'))
    await expect(saving).rejects.toThrow('refused')
  }
  await refused(() => {})
  expect(isOn()).toBe(true)
  await refused(session.expire)
  expect(session.state.get().user).toBeNull()
})

it('keeps what somebody was typing when the window closed, to the last word, for them alone', async () => {
  const KEY = 'quillon.draft.card-comment:7'
  signedIn(async () => null).adopt(person('iris'))
  sessionStorage.setItem(KEY, '"a word"')
  window.addEventListener('pagehide', () => sessionStorage.setItem(KEY, '"a word to Lea"'), { once: true })
  window.dispatchEvent(new Event('pagehide'))
  document.dispatchEvent(new Event('visibilitychange'))
  sessionStorage.clear()
  const opened = signedIn(async () => null)
  opened.adopt(person('marc'))
  expect(sessionStorage.length).toBe(0)
  opened.adopt(person('iris'))
  expect(sessionStorage.getItem(KEY)).toBe('"a word to Lea"')
})
