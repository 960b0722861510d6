/*
 * Sends the calls about the signed-in account: profile, password, e-mail verification, two-factor
 * codes, invitations and deletion. Each call names a text key to fall back on when it fails. Where
 * a screen must react to the kind of refusal, CODED or a refusal function of its own turns the
 * error body into an error with a code. Replies are checked where a wrong shape would matter, so
 * callers get a real boolean or a list of strings whatever came back.
 */
import { text, type Language } from '../core/i18n.ts'
import type { TextKey } from '../core/texts.ts'
import { warnOnFailureReturn } from '../core/warnings.ts'
import { call, callJson, fetchFile, inTime, path, request, type CallOptions } from './client.ts'
import { fillParts } from './plain-parts.ts'
import { getUserPreferences, withPreferences, type SessionUser, type UserPreferences } from './session-user.ts'

export interface TwoFactorSetup {
  qrCodeDataUrl: string
  secret: string
}

export interface JoinedWorkspace {
  orgSlug: string
  slug: string
  name: string
  alreadyMember: boolean
}

interface Place {
  slug: string
  name: string
}
/** What has to find another owner before the account can go. */
export interface AccountDeletionBlockers {
  organizations?: Place[]
  workspaces?: (Place & { organizationSlug: string })[]
  projects?: { id: string; name: string; organizationSlug?: string; workspaceSlug?: string }[]
}

/**
 * The keys are the codes that deleteAccount recognises, and DeletionRefusal is derived from them.
 * A code added here is therefore accepted there and gets its message without another change.
 */
const DELETION_REFUSALS = {
  ACCOUNT_SHARED_DATA_OWNED: 'api.error.accountSharedDataOwned',
  ACCOUNT_DATA_UNDER_LEGAL_HOLD: 'api.error.accountDataUnderLegalHold',
} as const
type DeletionRefusal = keyof typeof DELETION_REFUSALS

export class AccountDeletionBlockedError extends Error {
  override readonly name = 'AccountDeletionBlockedError'
  readonly code: DeletionRefusal
  readonly blockers: AccountDeletionBlockers
  constructor(code: DeletionRefusal, blockers: AccountDeletionBlockers) {
    // The message is looked up when the error is made, so an error already held keeps its wording
    // if the language changes later.
    super(text(DELETION_REFUSALS[code]))
    this.code = code
    this.blockers = blockers
  }
}

/** A refusal whose code decides what the screen offers next. */
export interface CodedError extends Error {
  code?: string
  inviterName?: string
}

/**
 * Spread into the options of a call; whatever follows the spread wins, as acceptInvitation shows
 * with its own unreadable text.
 */
const CODED: CallOptions = {
  unreadable: '[Quillon] API error response failed',
  refusal(body, _status, message): CodedError {
    const error: CodedError = new Error(message)
    // Only text is copied from the body. A number or null leaves the property unset, so a screen
    // that compares codes meets a string or undefined.
    if (typeof body['code'] === 'string') error.code = body['code']
    if (typeof body['inviterName'] === 'string') error.inviterName = body['inviterName']
    return error
  },
}

export async function updateProfile(name?: string, jobTitle?: string, language?: Language, description?: string) {
  // A field that wasn't given stays undefined, while one of nothing but spaces becomes an empty
  // string; the two are not the same to whoever receives them. The language is passed on as it is.
  const json = { name: name?.trim(), jobTitle: jobTitle?.trim(), description: description?.trim(), language }
  const { user } = await callJson<{ user: SessionUser }>('PATCH', '/auth/me', 'api.auth.updateProfileFailed', { json })
  return withPreferences(user)
}

export async function updateUserPreferences(changes: Partial<UserPreferences>): Promise<UserPreferences> {
  const fallback = 'api.auth.updatePreferencesFailed'
  // The reply goes through getUserPreferences instead of being returned as it came, so the caller
  // gets preferences in the form the rest of the program reads.
  return getUserPreferences(await callJson('PATCH', '/auth/me/preferences', fallback, { json: changes }))
}

export const changePassword = (currentPassword: string, newPassword: string) =>
  call('POST', '/auth/change-password', 'api.auth.changePasswordFailed', { json: { currentPassword, newPassword } })

export const forgotPassword = (email: string, lang: Language) =>
  call('POST', '/auth/forgot-password', 'api.auth.forgotPasswordFailed', { json: { email, lang } })

export const resetPassword = (token: string, newPassword: string) =>
  call('POST', '/auth/reset-password', 'api.auth.resetPasswordFailed', {
    ...CODED,
    json: { token, newPassword },
  })

export async function verifyEmail(token: string): Promise<{ alreadyVerified: boolean }> {
  const fallback = 'api.auth.invalidOrExpiredLink'
  const response = await request('POST', '/auth/verify-email', fallback, { ...inTime(), json: { token } })
  // By this point the request itself has succeeded. A body that can't be read must not turn that
  // into a failure, so it is replaced by an empty object with a warning.
  const reply = (await response.json().catch(warnOnFailureReturn('email verification response', {}))) as Partial<{
    alreadyVerified: unknown
  }>
  // Only a real true counts: a missing field, 1 or "true" all give false.
  return { alreadyVerified: reply.alreadyVerified === true }
}

export const resendVerificationEmail = () =>
  call('POST', '/auth/resend-verification', 'api.auth.resendEmailFailed', {
    ...CODED,
    json: {},
  })

export const setup2fa = () => callJson<TwoFactorSetup>('POST', '/auth/2fa/setup', 'api.auth.setup2faFailed')

/**
 * Shared by enabling two-factor sign-in and by renewing its codes, which differ only in address
 * and fallback text.
 */
async function backupCodes(address: string, code: string, fallback: TextKey): Promise<{ backupCodes: string[] }> {
  const reply = await callJson<{ backupCodes?: unknown }>('POST', address, fallback, { json: { code } })
  const codes: unknown[] = Array.isArray(reply.backupCodes) ? reply.backupCodes : []
  // Entries that aren't text are dropped one by one, so ["a1", 7, null] gives ["a1"]. A reply
  // without a list gives an empty one.
  return { backupCodes: codes.filter((entry) => typeof entry === 'string') }
}

export const enable2fa = (code: string) => backupCodes('/auth/2fa/enable', code, 'api.auth.invalidCode')

export const regenerate2faBackupCodes = (code: string) =>
  backupCodes('/auth/2fa/backup-codes', code, 'api.auth.regenerateBackupCodesFailed')

export const disable2fa = (password: string, code: string) =>
  call('POST', '/auth/2fa/disable', 'api.auth.disable2faFailed', { json: { password, code } })

/**
 * typeof calls both null and a list an "object", so each has to be ruled out separately.
 */
const isRecord = (value: unknown) => value !== null && typeof value === 'object' && !Array.isArray(value)

export const deleteAccount = (password: string) =>
  call('DELETE', '/auth/me', 'api.auth.deleteAccountFailed', {
    json: { password },
    unreadable: '[auth] Account deletion error details could not be read',
    // Only a 409 with a known code becomes the special error; for anything else undefined leaves
    // the refusal to the general handling. Object.hasOwn looks at the table's own keys, so a code
    // such as "toString" doesn't match, and a missing one is compared as the text "undefined".
    refusal({ code, blockers }, status) {
      if (status !== 409 || !Object.hasOwn(DELETION_REFUSALS, String(code))) return undefined
      const known: AccountDeletionBlockers = isRecord(blockers) ? (blockers as object) : {}
      // An empty list for each kind of owner's duty, made anew for each refusal, so that no two
      // errors share the same lists.
      const none: AccountDeletionBlockers = { organizations: [], workspaces: [], projects: [] }
      return new AccountDeletionBlockedError(code as DeletionRefusal, fillParts(known, none))
    },
  })

export const acceptInvitation = (token: string) =>
  callJson<JoinedWorkspace>('POST', path`/invitations/${token}/accept`, 'api.auth.acceptInvitationFailed', {
    ...CODED,
    unreadable: '[auth] Invitation error response was not JSON',
  })

export const completeOnboarding = () => call('POST', '/auth/onboarding/complete', 'api.billing.completeOnboardingError')

/** Everything that the cloud keeps about the account. */
export const requestGdprExport = () => fetchFile('/auth/gdpr/export', 'api.auth.gdprExportFailed')
