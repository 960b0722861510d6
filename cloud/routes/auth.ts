/*
 * Lets people sign in, register and sign out, and tells a client who is signed in. A first factor
 * that passes goes to `enter`, which opens the session or, for accounts with a second factor,
 * gives out a one-time token. The client returns that token with a code to
 * `/auth/2fa/authenticate`, and only then is the session opened.
 */
import { closeSession, hashPassword, openSession, publicAccount, sessionOf, type Account } from '../server/accounts.ts'
import { Refusal, type PublicCall, type Routes } from '../server/api.ts'
import { issueToken, oneTimeTokens, redeemToken } from '../server/one-time-tokens.ts'
import { accountByEmail, mailVerification, newPassword, openAccount, requiredEmail } from '../people/sign-up.ts'
import { passesSecondFactor } from '../people/two-factor.ts'

/** A passed first factor: the session itself, or the token that leads to the second factor. */
function enter({ cloud, response }: PublicCall, account: Account) {
  // No session exists before the second factor: the client gets a token that is issued for this
  // purpose and tied to the account.
  if (!account.twoFactorEnabled) return openSession(cloud, account, response)
  const twoFactorToken = issueToken(cloud, 'second-factor', account.id, 10)
  return { requiresTwoFactor: true, twoFactorToken, user: { email: account.email } }
}

const routes: Routes = (api) => {
  api.public.post('/auth/login', (call) => {
    const account = accountByEmail(call.cloud, requiredEmail(call.body))
    // An unknown e-mail and a wrong password share one refusal, so the answer doesn't tell which
    // of them was at fault.
    if (!account || account.passwordHash !== hashPassword(String(call.body['password'])))
      throw new Refusal(401, 'AUTH_INVALID_CREDENTIALS', 'E-mail or password is wrong.')
    return enter(call, account)
  })

  api.public.post('/auth/register', ({ cloud, body, response }) => {
    const email = requiredEmail(body)
    const { name, lang, acceptTerms, password } = body
    // Only the value true counts, so a text such as "true" is refused.
    if (acceptTerms !== true) throw new Refusal(400, 'INVALID_REQUEST_BODY', 'The terms must be accepted.')
    const passwordHash = newPassword(password)
    if (accountByEmail(cloud, email))
      throw new Refusal(409, 'AUTH_EMAIL_ALREADY_REGISTERED', 'This e-mail has an account.')
    // Without a usable name, the part of the e-mail before the @ is taken. Any language but `fr`
    // becomes English.
    const account = openAccount(cloud, {
      email,
      name: (typeof name === 'string' && name.trim()) || email.split('@')[0]!,
      language: lang === 'fr' ? 'fr' : 'en',
      passwordHash,
    })
    // The session opens right after this mail is asked for, so a new person can start before
    // confirming the address.
    mailVerification(cloud, account)
    return openSession(cloud, account, response)
  })

  api.public.post('/auth/2fa/authenticate', ({ cloud, body, response }) => {
    const code = 'TWO_FACTOR_AUTH_TOKEN_INVALID'
    // An invalid and an expired token get the same code; in either case the person has to sign in
    // again.
    const account = redeemToken(cloud, 'second-factor', body['twoFactorToken'], { invalid: code, expired: code })
    if (!passesSecondFactor(account, body['code']))
      throw new Refusal(400, 'TWO_FACTOR_AUTH_CODE_INVALID', 'The code is wrong.')
    // The token is spent only once the code has passed, so a mistyped code doesn't send the person
    // back to the password. Removing it before the session opens keeps it from opening a second
    // one.
    oneTimeTokens(cloud).remove(String(body['twoFactorToken']))
    return openSession(cloud, account, response)
  })

  // Google's own page is out of reach here: the credential is the e-mail that it would vouch for.
  api.public.post('/auth/google/verify', (call) => {
    const account = accountByEmail(call.cloud, String(call.body['credential']))
    if (!account) throw new Refusal(400, 'GOOGLE_CREDENTIAL_INVALID', 'Google does not know this credential.')
    if (!account.emailVerified) throw new Refusal(403, 'GOOGLE_EMAIL_NOT_VERIFIED', 'The e-mail is not confirmed.')
    return enter(call, account)
  })

  api.public.post('/auth/logout', ({ cloud, request, response }) => closeSession(cloud, request, response))

  // The client gets its CSRF token together with the account. If no session is found for the
  // request, the token is simply left undefined.
  api.account.get('/auth/me', ({ cloud, user, request }) => ({
    user: publicAccount(user),
    csrfToken: sessionOf(cloud, request)?.csrfToken,
  }))

  api.account.get('/auth/socket-token', ({ cloud, user }) => cloud.realtime.issueToken(user.id))
}
export default routes
