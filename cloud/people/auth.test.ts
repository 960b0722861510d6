/*
 * Walks through registration, sign-in, the second factor, the handover to the desktop, deletion of
 * accounts and the way back from GitHub, all over HTTP. The tests share one cloud and change its
 * accounts, so a backup code used or a user deleted in one test is gone for those after it. Mail
 * is not sent but read back from a control address of the server.
 */
import { expect, it } from 'vitest'
import { SEED_PASSWORD, SEED_TOTP_SECRET } from '../seed/ids.ts'
import { totp } from './totp.ts'
import { testCloud } from '../../tests/support/test-cloud.ts'

const local = testCloud()

const mailTo = async (email: string) => {
  const mails = (await (await fetch(`${local.server.url}/__control/mails`)).json()) as { to: string; link: string }[]
  // The newest mail to the address counts: the new account gets one to confirm it and later one to
  // reset the password, and the first would give the wrong token.
  return mails.findLast(({ to }) => to === email)!.link.split('token=')[1]!
}

it('lets a new account in, confirms its e-mail, and replaces a forgotten password once', async () => {
  const send = local.as()
  const email = 'zoe@example.test'
  const account = { email, password: 'first-secret', name: 'Zoé Martin', lang: 'fr' }
  // The same request without accepted terms is refused, and it must not create the account, or the
  // next one would fail as a duplicate.
  expect((await send('POST', '/auth/register', account)).body.code).toBe('INVALID_REQUEST_BODY')
  const { body: session } = await send('POST', '/auth/register', { ...account, acceptTerms: true })
  expect(session.user).toMatchObject({ email, emailVerified: false, language: 'fr' })
  // The stored hash must not slip out with the user.
  expect(session.user.passwordHash).toBeUndefined()
  expect((await send('POST', '/auth/register', { ...account, acceptTerms: true })).status).toBe(409)

  const token = await mailTo(email)
  // The same token is sent twice. The second time it reports that the address was verified before
  // instead of failing, unlike the token for a password, which works once.
  for (const alreadyVerified of [false, true])
    expect((await send('POST', '/auth/verify-email', { token })).body).toEqual({ alreadyVerified })

  // An unknown address gets no error, so the status does not tell that it has no account.
  expect((await send('POST', '/auth/forgot-password', { email: 'nobody@example.test' })).status).toBe(204)
  await send('POST', '/auth/forgot-password', { email, lang: 'fr' })
  const reset = { token: await mailTo(email), newPassword: 'second-secret' }
  expect((await send('POST', '/auth/reset-password', reset)).status).toBe(204)
  expect((await send('POST', '/auth/reset-password', reset)).body.code).toBe('PASSWORD_RESET_TOKEN_INVALID')
  // Both passwords are tried, since a reset that merely added the new one would leave the
  // forgotten one working.
  expect((await send('POST', '/auth/login', { email, password: 'first-secret' })).status).toBe(401)
  expect((await send('POST', '/auth/login', { email, password: 'second-secret' })).status).toBe(200)
})

it('asks for the second factor where it is on; a backup code works once', async () => {
  const send = local.as()
  // Each sign-in gives a fresh token for the second step, so the backup code below is tried twice
  // with new tokens and only the code itself can be the reason for the refusal.
  const start = async () =>
    (await send('POST', '/auth/login', { email: 'iris@acme.test', password: SEED_PASSWORD })).body
  const first = await start()
  expect(first).toMatchObject({ requiresTwoFactor: true, user: { email: 'iris@acme.test' } })
  // The password alone must not yield an access token.
  expect(first.access_token).toBeUndefined()
  const pass = (twoFactorToken: string, code: string) =>
    send('POST', '/auth/2fa/authenticate', { twoFactorToken, code })
  expect((await pass(first.twoFactorToken, '000000')).body.code).toBe('TWO_FACTOR_AUTH_CODE_INVALID')
  // The token of the first step is still good after a wrong code, so a typing error does not force
  // a new sign-in.
  expect((await pass(first.twoFactorToken, totp(SEED_TOTP_SECRET))).body.access_token).toBeTruthy()
  expect((await pass((await start()).twoFactorToken, 'quill-on234')).status).toBe(200)
  expect((await pass((await start()).twoFactorToken, 'quill-on234')).status).toBe(400)
})

it('turns the second factor on with a real code, and off with password and code', async () => {
  const marc = local.as('marc')
  const { secret, qrCodeDataUrl } = (await marc('POST', '/auth/2fa/setup')).body
  expect(qrCodeDataUrl).toMatch(/^data:image\/svg/)
  // A code that does not fit the secret must not turn the factor on, or the user could be locked
  // out by an app that was set up wrongly.
  expect((await marc('POST', '/auth/2fa/enable', { code: '12' })).body.code).toBe('TWO_FACTOR_CODE_INVALID')
  expect((await marc('POST', '/auth/2fa/enable', { code: totp(secret) })).body.backupCodes).toHaveLength(10)
  const off = { password: SEED_PASSWORD, code: totp(secret) }
  // The code is right here and only the password is wrong, which shows that the code alone does
  // not suffice.
  expect((await marc('POST', '/auth/2fa/disable', { ...off, password: 'x' })).body.code).toBe('AUTH_PASSWORD_INCORRECT')
  expect((await marc('POST', '/auth/2fa/disable', off)).status).toBe(204)
})

it('hands a browser session to the desktop by a code that works once, and to nobody else', async () => {
  const ada = local.as('ada')
  const start = (callbackUrl: string) =>
    ada('GET', `/auth/desktop/start?${new URLSearchParams({ callbackUrl, state: 'drawn' })}`)
  // An address on a foreign host is refused, as the code for the session would be sent there.
  expect((await start('https://evil.test/callback')).status).toBe(400)
  const callback = 'http://127.0.0.1:4711/callback'
  // The first start leads to a page of the program, the second straight back to the callback with
  // a code. The order matters: the first address is relative, and new URL would throw on it.
  expect((await start(callback)).headers.get('location')).toMatch(/^\/desktop-auth\?callbackUrl=/)
  const back = new URL((await start(callback)).headers.get('location')!)
  // The state comes back unchanged, so the desktop can tell that the answer belongs to its own
  // request.
  expect([back.port, back.searchParams.get('state')]).toEqual(['4711', 'drawn'])
  const desktop = local.as()
  const exchange = () => desktop('POST', '/auth/desktop/exchange', { code: back.searchParams.get('code') })
  expect((await exchange()).body.user.email).toBe('ada@acme.test')
  // The second exchange sends the very same code and has to fail.
  expect((await exchange()).status).toBe(400)
})

it('deletes an account only when nobody else depends on it', async () => {
  const ada = local.as('ada')
  // Ada still owns an organization that others use, so the refusal names it as a blocker.
  expect((await ada('DELETE', '/auth/me', { password: SEED_PASSWORD })).body).toMatchObject({
    code: 'ACCOUNT_SHARED_DATA_OWNED',
    blockers: { organizations: [{ slug: 'acme' }] },
  })
  const tom = local.as('tom')
  expect((await tom('DELETE', '/auth/me', { password: SEED_PASSWORD })).status).toBe(204)
  // The session from before the deletion has to end with the account.
  expect((await tom('GET', '/auth/me')).status).toBe(401)
})

it('brings a browser back from GitHub signed in, or at the second factor', async () => {
  const send = local.as()
  const page = (await send('GET', '/auth/github/start?source=login&redirect=/o/acme')).body as string
  const comeBack = async (name: string) => {
    // Picks the link of one person out of the page by name. Inside HTML its ampersands are written
    // as entities, so they are turned back before the link is followed.
    const [, link] = new RegExp(`<a href="([^"]*${name}[^"]*)"`).exec(page)!
    const reply = await send('GET', link!.replaceAll('&#38;', '&'))
    // The outcome stands behind the "#" of the address, a part that browsers do not send to
    // servers.
    const outcome = new URLSearchParams(reply.headers.get('location')!.split('#')[1])
    return [outcome.get('status'), outcome.get('redirect'), Boolean(reply.headers.get('set-cookie'))]
  }
  expect(await comeBack('nora')).toEqual(['success', '/o/acme', true])
  // Iris has a second factor, so no cookie is set yet, while the page to return to is kept.
  expect(await comeBack('iris')).toEqual(['2fa', '/o/acme', false])
})
