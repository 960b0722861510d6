/*
 * Checks signing in, the account calls and the reading of the session against a faked cloud. A
 * table of routes covers requests and results, then separate tests look at refusals, outages, the
 * token that protects changes, and incomplete account records. The central distinction is between
 * a person who is signed out, which gives null, and a session that couldn't be read, which
 * rejects. The last tests call plain functions that need no reply.
 */
import { describe, expect, it } from 'vitest'
import { text } from '../core/i18n.ts'
import { AccountDeletionBlockedError, acceptInvitation, changePassword } from './account.ts'
import { deleteAccount, disable2fa, enable2fa, forgotPassword, regenerate2faBackupCodes } from './account.ts'
import { resendVerificationEmail, resetPassword } from './account.ts'
import { updateProfile, updateUserPreferences, verifyEmail } from './account.ts'
import { authenticate2fa, buildGitHubAuthStartUrl, fetchMe, fetchSessionUser } from './auth.ts'
import { login, logout, register, SessionUnreachableError, verifyGoogleCredential } from './auth.ts'
import { answer, jsonOf, proveRoutes, sent, fakeCloud } from '../../tests/support/api-calls.ts'
import { DEFAULT_USER_PREFERENCES, getUserPreferences, sessionUserFromDesktop } from './session-user.ts'

const user = { id: 'u', email: 'ada@acme.test' }
/**
 * What an account reads as when the reply doesn't tell. `known` joins these values and the default
 * preferences to the bare `user`.
 */
const untold = { emailVerified: true, twoFactorEnabled: false, hasPassword: true }
const known = { ...user, ...untold, preferences: DEFAULT_USER_PREFERENCES }
/**
 * Shared by the four rows that sign somebody in: the reply has a bare user, and the result must
 * have the completed one beside its token.
 */
const signsIn = { reply: { user, csrfToken: 'c' }, gives: { user: known, csrfToken: 'c' } }
/**
 * For calls that must resolve to undefined, whatever the reply holds.
 */
const nothing = { gives: undefined }

describe('each call', () => {
  // Several rows carry an edge case. Undefined arguments are left out of the body, but a name of '
  // ' is trimmed and sent as '', so a name can be emptied. The text 'true' doesn't count as
  // already verified, and backup codes that aren't texts are dropped: `['a', 2, null]` gives
  // `['a']`. The token 't/1' is escaped to `t%2F1`, so its slash can't split the path.
  proveRoutes([
    [
      'POST /auth/login',
      () => login('a', 'b'),
      'api.auth.loginFailed',
      { body: { email: 'a', password: 'b' }, ...signsIn },
    ],
    [
      'POST /auth/register',
      () => register('a', 'b', undefined, 'fr', true),
      'api.auth.registerFailed',
      { body: { email: 'a', password: 'b', lang: 'fr', acceptTerms: true }, ...signsIn },
    ],
    [
      'POST /auth/2fa/authenticate',
      () => authenticate2fa('t', '1'),
      'api.auth.invalid2faCode',
      { body: { twoFactorToken: 't', code: '1' }, ...signsIn },
    ],
    [
      'POST /auth/google/verify',
      () => verifyGoogleCredential('g', 'register'),
      'api.auth.registerFailed',
      { body: { credential: 'g', source: 'register' }, ...signsIn },
    ],
    [
      'PATCH /auth/me',
      () => updateProfile(' ', undefined, 'fr'),
      'api.auth.updateProfileFailed',
      { body: { name: '', language: 'fr' }, reply: { user }, gives: known },
    ],
    [
      'PATCH /auth/me/preferences',
      () => updateUserPreferences({ lastWsSlug: 'a' }),
      'api.auth.updatePreferencesFailed',
      {
        body: { lastWsSlug: 'a' },
        reply: { preferences: { lastWsSlug: 'a' } },
        gives: { ...DEFAULT_USER_PREFERENCES, lastWsSlug: 'a' },
      },
    ],
    [
      'POST /auth/change-password',
      () => changePassword('a', 'b'),
      'api.auth.changePasswordFailed',
      { body: { currentPassword: 'a', newPassword: 'b' }, ...nothing },
    ],
    [
      'POST /auth/forgot-password',
      () => forgotPassword('a', 'en'),
      'api.auth.forgotPasswordFailed',
      { body: { email: 'a', lang: 'en' }, ...nothing },
    ],
    [
      'POST /auth/reset-password',
      () => resetPassword('t', 'b'),
      'api.auth.resetPasswordFailed',
      { body: { token: 't', newPassword: 'b' }, ...nothing },
    ],
    [
      'POST /auth/verify-email',
      () => verifyEmail('t'),
      'api.auth.invalidOrExpiredLink',
      { body: { token: 't' }, reply: { alreadyVerified: 'true' }, gives: { alreadyVerified: false } },
    ],
    ['POST /auth/resend-verification', resendVerificationEmail, 'api.auth.resendEmailFailed', { body: {}, ...nothing }],
    [
      'POST /auth/2fa/enable',
      () => enable2fa('1'),
      'api.auth.invalidCode',
      { body: { code: '1' }, reply: { backupCodes: ['a', 2, null] }, gives: { backupCodes: ['a'] } },
    ],
    [
      'POST /auth/2fa/backup-codes',
      () => regenerate2faBackupCodes('1'),
      'api.auth.regenerateBackupCodesFailed',
      { body: { code: '1' }, gives: { backupCodes: [] } },
    ],
    [
      'POST /auth/2fa/disable',
      () => disable2fa('p', '1'),
      'api.auth.disable2faFailed',
      { body: { password: 'p', code: '1' }, ...nothing },
    ],
    [
      'DELETE /auth/me',
      () => deleteAccount('p'),
      'api.auth.deleteAccountFailed',
      { body: { password: 'p' }, ...nothing },
    ],
    ['POST /invitations/t%2F1/accept', () => acceptInvitation('t/1'), 'api.auth.acceptInvitationFailed'],
  ])
})

describe('refusals', () => {
  fakeCloud()
  it('a wrong password and an unknown address read the same', async () => {
    // The reply's code says that the address is unknown, but the message must not, or the sign-in
    // form would reveal who has an account.
    answer({ status: 401, body: { code: 'USER_NOT_FOUND' } })
    await expect(login('a', 'b')).rejects.toThrow(text('api.auth.invalidCredentials'))
  })

  it('an invitation says what is wrong with it, and who sent it', async () => {
    // Code and inviter must both survive on the error, because a message alone couldn't tell the
    // page whom to name.
    answer({ status: 410, body: { code: 'INVITATION_EXPIRED', inviterName: 'Ada' } })
    await expect(acceptInvitation('t')).rejects.toMatchObject({ code: 'INVITATION_EXPIRED', inviterName: 'Ada' })
  })

  it('a deletion names what stands in its way', async () => {
    // `blockers` arrives as a list where a record is expected, and reads as an empty record. The
    // code alone is enough to make this the special error.
    answer({ status: 409, body: { code: 'ACCOUNT_DATA_UNDER_LEGAL_HOLD', blockers: [] } })
    const error = await deleteAccount('p').catch((thrown: unknown) => thrown)
    expect(error).toBeInstanceOf(AccountDeletionBlockedError)
    expect(error).toMatchObject({ code: 'ACCOUNT_DATA_UNDER_LEGAL_HOLD', blockers: {} })
    // The same status with another code must stay an ordinary error, so 409 by itself doesn't mean
    // that the deletion is blocked.
    answer({ status: 409, body: { code: 'OTHER' } })
    await expect(deleteAccount('p')).rejects.not.toBeInstanceOf(AccountDeletionBlockedError)
  })
})

describe('the session', () => {
  fakeCloud()
  it('is gone on 401 and 403; an outage tells nothing', async () => {
    // These two statuses are clear answers that nobody is signed in, so they give null instead of
    // an error.
    for (const status of [401, 403]) {
      answer({ status })
      expect(await fetchSessionUser()).toBeNull()
    }
    // A 502 says nothing about the session. `fetchSessionUser` rejects and keeps the status, so
    // the caller needn't treat the person as signed out; `fetchMe` gives null here.
    answer({ status: 502 })
    await expect(fetchSessionUser()).rejects.toMatchObject({ status: 502 })
    expect(await fetchMe()).toBeNull()
    // Replies that arrive well but can't be read as an account: null, a list, a user without
    // fields, and text that isn't JSON. None of them may pass for being signed out.
    for (const body of ['null', [], { user: {} }, 'no JSON']) {
      answer({ body })
      await expect(fetchSessionUser()).rejects.toBeInstanceOf(SessionUnreachableError)
    }
    // Fails the transport itself, before there is a status. The replaced stream stays for the rest
    // of this test, so the cases with an answer have to come first.
    window.quillon!.api.stream = () => {
      throw new Error('down')
    }
    await expect(fetchSessionUser()).rejects.toBeInstanceOf(SessionUnreachableError)
    // A caller that cancels gets the usual `AbortError`, and so can tell its own cancelling from
    // an outage.
    await expect(fetchSessionUser(AbortSignal.abort())).rejects.toMatchObject({ name: 'AbortError' })
  })

  // Signing out must not fail for the caller, even on a 500. The request is still checked, so the
  // call can't pass by doing nothing.
  it('ends whatever the cloud answers', async () => {
    answer({ status: 500 })
    await expect(logout()).resolves.toBeUndefined()
    expect(sent[0]).toMatchObject({ method: 'POST', path: '/auth/logout' })
  })

  it('brings its token, which later changes carry', async () => {
    // An object with no user at all means signed out, unlike the empty user above. Its token must
    // be kept even so, because calls made while signed out need it too.
    answer({ body: { csrfToken: 'drawn' } })
    expect(await fetchSessionUser()).toBeNull()
    await resendVerificationEmail()
    // `sent.at(-1)` is the latest request, the one made after the token arrived. Its body is an
    // empty object rather than nothing.
    expect(sent.at(-1)!.headers).toMatchObject({ 'x-csrf-token': 'drawn' })
    expect(jsonOf(sent.at(-1)!)).toEqual({})
  })
})

it('broken preferences read as their defaults', () => {
  // Each field is judged on its own: 'Acme' with its capital and the text 'no' fall back to their
  // defaults, while 'studio' is kept.
  const preferences = { lastOrgSlug: 'Acme', lastWsSlug: 'studio', autoMarkAiTasksReadOnOpen: 'no' }
  expect(getUserPreferences({ preferences })).toEqual({ ...DEFAULT_USER_PREFERENCES, lastWsSlug: 'studio' })
  // A slug of 65 characters is too long and reads as null.
  expect(getUserPreferences({ preferences: { lastWsSlug: 'a'.repeat(65) } }).lastWsSlug).toBeNull()
})

// `plan` is no field of the record and must not slip through, which `toEqual` would notice. Fields
// that the desktop doesn't tell are filled in, and no user gives null. The `as never` casts let
// these incomplete accounts past the compiler.
it("the desktop's account has the fields of the record only", () => {
  expect(sessionUserFromDesktop({ user: null } as never)).toBeNull()
  expect(sessionUserFromDesktop({ user: { ...user, name: 'Ada', plan: 'x' } } as never)).toEqual({
    ...user,
    name: 'Ada',
    emailVerified: true,
    twoFactorEnabled: false,
    hasPassword: true,
    onboardingCompletedAt: null,
    preferences: DEFAULT_USER_PREFERENCES,
  })
})

// `siteSessionId` decides: without it, even a given `utmSource` is left out, and with it the other
// details follow as `ss_cta` and `utm_source`. The `$` in the patterns proves that nothing comes
// after. The redirect '/a?b' is escaped to `%2Fa%3Fb`, so its question mark can't start a second
// query.
it('a GitHub sign-in names the visit only when there was one', () => {
  const start = (visit: object) => buildGitHubAuthStartUrl('login', '/a?b', 'fr', visit)
  expect(start({ utmSource: 'x' })).toMatch(/\/auth\/github\/start\?source=login&redirect=%2Fa%3Fb&lang=fr$/)
  expect(start({ siteSessionId: 's', utmSource: 'x', ctaId: 'c' })).toMatch(/&ss_sid=s&ss_cta=c&utm_source=x$/)
})
