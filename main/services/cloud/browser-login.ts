/*
 * Fetches a one-time sign-in code by way of the system browser. Each attempt opens its own server
 * on a free loopback port, sends the browser to the cloud's start page with that callback address
 * and a random state, and then waits for the first of three things: a deciding callback, a browser
 * that cannot be opened, or the end of patience. Server and timer belong to one attempt and are
 * ended however it turns out, so attempts share nothing but the constructor's settings.
 */
import { randomBytes } from 'node:crypto'
import { createServer, type Server, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { setTimeout } from 'node:timers/promises'
import { LOCAL_DEV_WEB_ORIGIN, WEB_APP_ORIGIN } from '../../../shared/addresses.ts'
import { isLoopbackHost, normalizeApiUrl } from '../settings/api-url.ts'

/**
 * Three minutes, counted from the moment at which the browser is asked to open.
 */
const PATIENCE_MS = 180_000

const ESCAPES: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&#39;' }
/**
 * One pass over the text, so the ampersand of an inserted entity is not escaped again: a < b
 * becomes a &lt; b.
 */
const escapeHtml = (text: string) => text.replace(/[&<>"']/g, (char) => ESCAPES[char]!)

const document = (title: string, text: string) => `<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<title>${escapeHtml(title)}</title>
<style>
  body { display: grid; place-items: center; min-height: 100vh; margin: 0; background: #0a0e14; color: #e6eaf2; font: 16px/1.5 system-ui, sans-serif }
  main { max-width: 24rem; margin: 1rem; padding: 2rem; border: 1px solid #232a36; border-radius: 12px; text-align: center }
  h1 { margin: 0 0 .5rem; font-size: 1.25rem }
  p { margin: 0; color: #a3adbf }
</style>
<main><h1>${escapeHtml(title)}</h1><p>${escapeHtml(text)}</p></main>
</html>
`

function answer(response: ServerResponse, status: number, title: string, text: string) {
  response.writeHead(status, { 'Content-Type': 'text/html; charset=utf-8' }).end(document(title, text))
}

/** Where the browser ends up after a good sign-in. */
export function resolveDesktopAuthCompletionUrl(apiUrl: string): string {
  // A variable that holds nothing but spaces counts as unset.
  const local = process.env['QUILLON_DEV_SERVER_URL']?.trim() || LOCAL_DEV_WEB_ORIGIN
  const origin = isLoopbackHost(new URL(apiUrl).hostname) ? local : WEB_APP_ORIGIN
  return new URL('/desktop-connected', origin).href
}

const listen = (server: Server) =>
  new Promise<number>((done, fail) => {
    // An error event without a listener would be thrown as an uncaught exception instead of
    // failing the attempt.
    server.once('error', fail)
    // Port 0 lets the system pick a free port, which can be read once the server listens.
    server.listen(0, '127.0.0.1', () => {
      const address = server.address() as AddressInfo | null
      if (address) done(address.port)
      else fail(new Error('Unable to start the local browser sign-in callback.'))
    })
  })

/** Answers the browser and waits for the one callback that decides, a good or a bad one. */
const receiveCode = (server: Server, state: string, completionUrl: string) =>
  new Promise<string>((done, fail) => {
    server.on('request', (request, response) => {
      // Any page in the browser can ask here, and not all that it may ask for is an address.
      const [path, query] = (request.url ?? '').split('?', 2)
      // An address without a question mark leaves query undefined, which gives an empty set of
      // fields and so ends in the 400 below.
      const fields = new URLSearchParams(query)
      response.setHeader('Connection', 'close')
      if (path !== '/callback')
        return answer(response, 404, 'Quillon', 'This local endpoint is only used to finish sign-in.')
      const code = fields.get('code')
      // Each outcome waits until the browser has its answer: the server closes right after.
      if (!code || fields.get('state') !== state) {
        response.once('close', () => fail(new Error('Desktop sign-in could not be verified.')))
        return answer(response, 400, 'Sign-in failed', 'The desktop sign-in request could not be verified.')
      }
      // The close event also comes when the browser hangs up early, so the attempt does not hang
      // on a reply that nobody reads to the end.
      response.once('close', () => done(code))
      // The callback address contains the code: no-store keeps the reply out of caches, and
      // no-referrer keeps the address from the page that follows.
      response
        .writeHead(302, { Location: completionUrl, 'Cache-Control': 'no-store', 'Referrer-Policy': 'no-referrer' })
        .end()
    })
  })

/** Signs in through the system browser, which comes back with a one-time code to an address on this computer. */
export class BrowserLoginService {
  private readonly openExternal: (url: string) => Promise<void>
  private readonly patienceMs: number

  constructor(openExternal: (url: string) => Promise<void>, patienceMs = PATIENCE_MS) {
    this.openExternal = openExternal
    this.patienceMs = patienceMs
  }

  async requestDesktopAuthCode(apiUrl: string, entry?: 'login' | 'register'): Promise<string> {
    const base = normalizeApiUrl(apiUrl)
    const state = randomBytes(32).toString('base64url')
    const server = createServer()
    const patience = new AbortController()
    try {
      // The handler is in place before the server listens, so no request can arrive unheard.
      const code = receiveCode(server, state, resolveDesktopAuthCompletionUrl(base))
      // The leading slash replaces the path of the base: an API at /api still gets its start page
      // at /auth/desktop/start.
      const start = new URL('/auth/desktop/start', base)
      start.searchParams.set('callbackUrl', `http://127.0.0.1:${await listen(server)}/callback`)
      start.searchParams.set('state', state)
      if (entry === 'register') start.searchParams.set('entry', 'register')
      // Opening the browser is no success yet, so this goes on to wait for the code. It matters to
      // the race when opening fails, since that ends the attempt at once.
      const opened = this.openExternal(start.href).then(() => code)
      return await Promise.race([code, opened, this.runOut(patience.signal)])
    } finally {
      // Stops the timer, which could otherwise keep the process alive for the rest of the three
      // minutes. The rejection that follows is already handled by the race.
      patience.abort()
      server.close()
      // Closing the server refuses new connections but lets busy ones go on; this cuts those too.
      server.closeAllConnections()
    }
  }

  private async runOut(signal: AbortSignal): Promise<never> {
    // An abort rejects here, so the line below is reached when the time has really run out.
    await setTimeout(this.patienceMs, undefined, { signal })
    throw new Error('Browser sign-in timed out. Try again once Quillon is open in your browser.')
  }
}
