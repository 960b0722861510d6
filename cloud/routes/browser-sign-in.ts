/*
 * Signs people in by way of the browser, for a desktop program and for a local page that plays
 * GitHub. The desktop path visits the start route twice with one state: first to be sent to a
 * confirmation page, then to receive a one-time code, which the exchange route turns into a
 * session. The GitHub path offers the verified accounts as links, and its finish route opens a
 * session, asks for a second factor or reports an error. States that wait for confirmation are
 * held in memory only.
 */
import { accountOf, accounts, openSession } from '../server/accounts.ts'
import { answered, Refusal, type PublicCall, type Routes } from '../server/api.ts'
import { issueToken, oneTimeTokens, redeemToken } from '../server/one-time-tokens.ts'
import { accountByEmail } from '../people/sign-up.ts'

/** The desktop listens on its own computer only: a code is sent nowhere else. */
function desktopAddress(callbackUrl: string | undefined) {
  const url = URL.canParse(callbackUrl ?? '') ? new URL(callbackUrl!) : undefined
  if (url?.protocol === 'http:' && url.hostname === '127.0.0.1' && url.pathname === '/callback') return url
  throw new Refusal(400, 'INVALID_REQUEST_BODY', 'This is no address of a desktop.')
}

const redirect = ({ response }: PublicCall, address: string) => {
  response.redirect(302, address)
  return answered
}

/**
 * One pass over the text, so the ampersands it writes aren't escaped again. A double quote, code
 * 34, becomes &#34; and can't close the href it stands in.
 */
const escapeHtml = (text: string) => text.replace(/[&<>"']/g, (char) => `&#${char.charCodeAt(0)};`)

const routes: Routes = (api, cloud) => {
  /** Sign-ins that were sent to the page where the person confirms the account. */
  const asked = new Set<string>()

  api.public.get('/auth/desktop/start', (call) => {
    const { callbackUrl, state, entry } = call.query
    const address = desktopAddress(callbackUrl)
    if (!state) throw new Refusal(400, 'INVALID_REQUEST_BODY', 'A state is required.')
    const account = accountOf(cloud, call.request)
    // The delete is test and use in one: it is true only for a waiting state, which is then spent.
    // The account is tested first, so a visit without a session leaves the state waiting.
    if (account && asked.delete(state)) {
      address.searchParams.set('code', issueToken(cloud, 'desktop-code', account.id, 2))
      address.searchParams.set('state', state)
      return redirect(call, address.href)
    }
    asked.add(state)
    const confirm = `/desktop-auth?${new URLSearchParams({ callbackUrl: address.href, state })}`
    const page = entry === 'register' && !account ? `/register?redirect=${encodeURIComponent(confirm)}` : confirm
    return redirect(call, cloud.webUrl + page)
  })

  api.public.post('/auth/desktop/exchange', ({ body, response }) => {
    const code = 'AUTH_DESKTOP_CODE_INVALID'
    const account = redeemToken(cloud, 'desktop-code', body['code'], { invalid: code, expired: code })
    oneTimeTokens(cloud).remove(String(body['code']))
    return openSession(cloud, account, response)
  })

  // GitHub's own page is out of reach here: this one asks which account it would vouch for.
  api.public.get('/auth/github/start', ({ query, response }) => {
    const { source = 'login', redirect: target = '/' } = query
    const link = (text: string, more: Record<string, string>) =>
      `<li><a href="/auth/github/finish?${escapeHtml(String(new URLSearchParams({ source, redirect: target, ...more })))}">${escapeHtml(text)}</a></li>`
    const people = accounts(cloud).filter(({ emailVerified }) => emailVerified)
    response.type('html').send(`<!doctype html><title>GitHub (local stand-in)</title>
<style>body{font:16px/1.6 system-ui;max-width:30rem;margin:10vh auto}</style>
<h1>Continue to Quillon as</h1>
<ul>${people.map(({ name, email }) => link(`${name} (${email})`, { email })).join('')}${link('Nobody: refuse', {})}</ul>`)
    return answered
  })

  api.public.get('/auth/github/finish', (call) => {
    const { source = 'login', redirect: target = '/', email } = call.query
    const account = email === undefined ? undefined : accountByEmail(cloud, email)
    const outcome = new URLSearchParams({ source, redirect: target })
    if (!account) {
      outcome.set('status', 'error')
      outcome.set('errorCode', 'github_auth_failed')
    } else if (account.twoFactorEnabled) {
      outcome.set('status', '2fa')
      outcome.set('twoFactorToken', issueToken(cloud, 'second-factor', account.id, 10))
      outcome.set('email', account.email)
    } else {
      outcome.set('status', 'success')
      // The session is opened on the response before a redirect sends it.
      openSession(cloud, account, call.response)
      // Back to the address of this cloud that asked who is there.
      if (source === 'visit' && target.startsWith('/orgs/')) return redirect(call, target)
    }
    // The outcome stands behind the #, which browsers don't send to a server, so the page itself
    // has to read it.
    return redirect(call, `${cloud.webUrl}/auth/github/complete#${outcome}`)
  })
}
export default routes
