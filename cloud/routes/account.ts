/*
 * Serves what people do with their own account: profile, preferences, password, e-mail
 * confirmation, two-factor sign-in, deletion and data export. Routes on api.account work on the
 * signed-in user, while those on api.public find the account through an e-mail address or a
 * one-time token. Two-factor sign-in goes in steps: setup stores a secret, enable proves it with a
 * code and switches it on, and the later routes ask for a code again.
 */
import { renderSVG } from 'uqr'
import { isWorkspaceSlug } from '../../renderer/core/slug.ts'
import { deleteAccount } from '../work/account-deletion.ts'
import { accounts, hashPassword, publicAccount, sessionOf, sessions, type Account } from '../server/accounts.ts'
import { answered, Refusal, requiredText, type Routes } from '../server/api.ts'
import type { Cloud } from '../server/cloud.ts'
import { memberships, organizations, workspaces } from '../server/directory.ts'
import { sendMail } from '../server/sent-mails.ts'
import { issueToken, oneTimeTokens, redeemToken } from '../server/one-time-tokens.ts'
import { accountByEmail, mailVerification, newPassword, requiredEmail } from '../people/sign-up.ts'
import { newSecret } from '../people/totp.ts'
import { newBackupCodes, passesSecondFactor } from '../people/two-factor.ts'
import { now } from '../server/input.ts'

const FLAGS = ['autoMarkNotificationsReadOnOpen', 'autoMarkAiTasksReadOnOpen', 'productUpdatesEmailEnabled']
const SLUGS = ['lastOrgSlug', 'lastWsSlug']

/**
 * Judges one entry of the body by name and value. A flag must be a real boolean, so 'true' as text
 * fails; a slug may also be null, which clears it.
 */
const knownPreference = ([name, value]: [string, unknown]) =>
  FLAGS.includes(name) ? typeof value === 'boolean' : SLUGS.includes(name) && (value === null || isWorkspaceSlug(value))

/**
 * Returns nothing on success and throws otherwise. An account without a password gets its own
 * code, so the caller can tell that from a wrong entry. The code for a wrong one can be replaced
 * by the caller.
 */
function checkPassword({ hasPassword, passwordHash }: Account, password: unknown, code = 'AUTH_PASSWORD_INCORRECT') {
  if (!hasPassword) throw new Refusal(400, 'AUTH_PASSWORD_NOT_SET', 'This account has no password.')
  if (passwordHash !== hashPassword(String(password))) throw new Refusal(400, code, 'The password is wrong.')
}

/** A new password ends the sessions of whoever knew the old one. */
function changePassword(cloud: Cloud, account: Account, password: unknown, keep?: string) {
  // The password is changed before any session ends, so if newPassword throws, everybody stays
  // signed in. Without keep, no session of the account is spared.
  accounts(cloud).change(account.id, { passwordHash: newPassword(password), hasPassword: true })
  for (const { id } of sessions(cloud).filter(({ userId }) => userId === account.id))
    if (id !== keep) sessions(cloud).remove(id)
}

const routes: Routes = (api) => {
  api.account.patch('/auth/me', ({ cloud, user, body }) => {
    const { name, jobTitle, description, language } = body
    // Only fields that are sent and fit are changed. A name that is present has to pass
    // requiredText, while another field of the wrong type is passed over without an error.
    const changed = accounts(cloud).change(user.id, {
      ...(name === undefined ? {} : { name: requiredText(body, 'name', 'PROFILE_NAME_REQUIRED') }),
      ...(typeof jobTitle === 'string' ? { jobTitle } : {}),
      ...(typeof description === 'string' ? { description } : {}),
      ...(language === 'fr' || language === 'en' ? { language } : {}),
    })
    return { user: publicAccount(changed) }
  })

  api.account.patch('/auth/me/preferences', ({ cloud, user, body }) => {
    // Unknown names and unfit values are dropped silently, and the rest of the request still
    // counts.
    const changes = Object.fromEntries(Object.entries(body).filter(knownPreference))
    // The stored preferences are spread first, so a request with one flag leaves the others as
    // they were.
    return accounts(cloud).change(user.id, { preferences: { ...user.preferences, ...changes } })
  })

  api.account.post('/auth/change-password', ({ cloud, user, body, request }) => {
    checkPassword(user, body['currentPassword'], 'CURRENT_PASSWORD_INCORRECT')
    // The session that makes the request is kept, so only the other devices have to sign in again.
    changePassword(cloud, user, body['newPassword'], sessionOf(cloud, request)?.id)
  })

  api.public.post('/auth/forgot-password', ({ cloud, body }) => {
    const account = accountByEmail(cloud, requiredEmail(body))
    // The answer is the same for an unknown address: nobody learns who has an account.
    if (!account) return
    const subject = body['lang'] === 'fr' ? 'Choisis un nouveau mot de passe' : 'Choose a new password'
    const token = issueToken(cloud, 'password-reset', account.id, 60)
    sendMail(cloud, account.email, subject, `/reset-password?token=${token}`)
  })

  api.public.post('/auth/reset-password', ({ cloud, body }) => {
    const account = redeemToken(cloud, 'password-reset', body['token'], {
      invalid: 'PASSWORD_RESET_TOKEN_INVALID',
      expired: 'PASSWORD_RESET_TOKEN_EXPIRED',
    })
    // No session is kept here: whoever resets the password signs in anew. The token is removed
    // only after the change, so a refused password leaves the link usable for another try.
    changePassword(cloud, account, body['newPassword'])
    oneTimeTokens(cloud).remove(String(body['token']))
  })

  // A link that is opened twice answers twice, so its token stays.
  api.public.post('/auth/verify-email', ({ cloud, body }) => {
    // emailVerified is read before the change below, so the answer tells the earlier state: false
    // on the first opening, true on the second.
    const { id, emailVerified } = redeemToken(cloud, 'email-verification', body['token'], {
      invalid: 'EMAIL_VERIFICATION_TOKEN_INVALID',
      expired: 'EMAIL_VERIFICATION_TOKEN_EXPIRED',
    })
    accounts(cloud).change(id, { emailVerified: true })
    return { alreadyVerified: emailVerified }
  })

  api.account.post('/auth/resend-verification', ({ cloud, user }) => {
    if (user.emailVerified) throw new Refusal(409, 'EMAIL_ALREADY_VERIFIED', 'This e-mail is confirmed.')
    mailVerification(cloud, user)
  })

  api.account.post('/auth/2fa/setup', ({ cloud, user }) => {
    if (user.twoFactorEnabled) throw new Refusal(409, 'TWO_FACTOR_ALREADY_ENABLED', 'It is on already.')
    if (!user.emailVerified) throw new Refusal(403, 'TWO_FACTOR_EMAIL_NOT_VERIFIED', 'Confirm the e-mail first.')
    const secret = newSecret()
    // The secret is only stored here; twoFactorEnabled stays off until enable receives a valid
    // code. Calling setup again before that replaces the secret, and a QR code scanned earlier no
    // longer fits.
    accounts(cloud).change(user.id, { twoFactor: { secret, backupCodes: [] } })
    // The address is encoded because characters such as @ or + could otherwise be misread in the
    // URI.
    const image = renderSVG(`otpauth://totp/Quillon:${encodeURIComponent(user.email)}?secret=${secret}&issuer=Quillon`)
    return { secret, qrCodeDataUrl: `data:image/svg+xml;base64,${Buffer.from(image).toString('base64')}` }
  })

  // Shared by enable and backup-codes. It needs the secret that setup stored, so callers check a
  // code against it first. The whole twoFactor object is replaced, so earlier backup codes stop
  // counting.
  const renewBackupCodes = (cloud: Cloud, { id, twoFactor }: Account) => {
    const backupCodes = newBackupCodes()
    accounts(cloud).change(id, { twoFactorEnabled: true, twoFactor: { secret: twoFactor!.secret, backupCodes } })
    // A copy goes out, so the answer doesn't share its array with the stored account.
    return { backupCodes: [...backupCodes] }
  }
  const requireCode = (user: Account, code: unknown) => {
    if (!passesSecondFactor(user, code)) throw new Refusal(400, 'TWO_FACTOR_CODE_INVALID', 'The code is wrong.')
  }

  api.account.post('/auth/2fa/enable', ({ cloud, user, body }) => {
    // Proves that the authenticator holds the secret before sign-in starts to depend on it. After
    // a fresh setup the list of backup codes is empty, so none of those can stand in.
    requireCode(user, body['code'])
    return renewBackupCodes(cloud, user)
  })

  api.account.post('/auth/2fa/backup-codes', ({ cloud, user, body }) => {
    if (!user.twoFactorEnabled) throw new Refusal(409, 'TWO_FACTOR_NOT_ENABLED', 'It is off.')
    requireCode(user, body['code'])
    return renewBackupCodes(cloud, user)
  })

  api.account.post('/auth/2fa/disable', ({ cloud, user, body }) => {
    if (!user.twoFactorEnabled) throw new Refusal(409, 'TWO_FACTOR_NOT_ENABLED', 'It is off.')
    // Switching it off takes both proofs. The password comes first, so a wrong one ends the call
    // before the code is looked at.
    checkPassword(user, body['password'])
    requireCode(user, body['code'])
    const changed = accounts(cloud).change(user.id, { twoFactorEnabled: false })
    delete changed.twoFactor
  })

  api.account.delete('/auth/me', ({ cloud, user, body }) => {
    checkPassword(user, body['password'])
    deleteAccount(cloud, user)
  })

  api.account.post('/auth/onboarding/complete', ({ cloud, user }) => {
    accounts(cloud).change(user.id, { onboardingCompletedAt: now() })
  })

  api.account.get('/auth/gdpr/export', ({ cloud, user, response }) => {
    const places = memberships(cloud).filter(({ userId }) => userId === user.id)
    // Organizations are listed only where the person owns them, workspaces wherever they are a
    // member, each with their role there.
    response.attachment('quillon-data-export.json').json({
      exportedAt: now(),
      account: publicAccount(user),
      organizations: organizations(cloud).filter(({ ownerId }) => ownerId === user.id),
      workspaces: places.map(({ workspaceId, roleSlug }) => ({ ...workspaces(cloud).get(workspaceId), roleSlug })),
    })
    // The response has been written above, as a download; returning answered stands in for a value
    // to send.
    return answered
  })
}
export default routes
