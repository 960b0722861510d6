import type { Socket } from 'socket.io-client'
import { resolveApiBaseUrl } from '../core/bridge.ts'
import { CLOUD_API_BASE_URL } from '../core/cloud-address.ts'
import { fetchSocketToken } from './auth.ts'

const REUSED_WHILE_LEFT_MS = 60_000

let cached: { token: string; expiresAt: number } | undefined
let pending: Promise<string> | undefined

function requestToken(): Promise<string> {
  const request = fetchSocketToken()
    .then(({ token, expiresAt }) => {
      if (pending === request) cached = { token, expiresAt: Date.parse(expiresAt) }
      return token
    })
    .finally(() => {
      if (pending === request) pending = undefined
    })
  pending = request
  return request
}

/** The short-lived token of the realtime service: one request serves every link of the page. */
export async function getSocketToken(forceRefresh = false): Promise<string> {
  if (forceRefresh) return requestToken()
  if (cached && cached.expiresAt - Date.now() > REUSED_WHILE_LEFT_MS) return cached.token
  return pending ?? requestToken()
}

/** Forgets the token, and the one on its way, when the account changes. */
export function clearSocketTokenCache() {
  cached = undefined
  pending = undefined
}

let baseUrl: Promise<string> | undefined
export const getSocketBaseUrl = () => (baseUrl ??= resolveApiBaseUrl(CLOUD_API_BASE_URL))

/** After these the client does not come back by itself. */
export const isTerminalDisconnectReason = (reason: string) =>
  reason === 'io client disconnect' || reason === 'io server disconnect'

/**
 * Holds a link to a namespace until the returned function is called. `begin` adds the listeners, joins the rooms on
 * every `connect`, and may return what to do before the link ends. Without a token there is no link.
 */
export function openRealtimeLink(
  namespace: 'scope' | 'chat',
  begin: (socket: Socket) => (() => void) | void,
  onNoToken = () => {},
) {
  const open = new AbortController()
  const { signal } = open
  // The first screen does not wait for the client's code.
  Promise.all([import('./realtime-socket.ts'), getSocketBaseUrl(), getSocketToken()]).then(
    ([{ createAuthenticatedSocket }, base]) => {
      if (signal.aborted) return
      const socket = createAuthenticatedSocket(`${base}/${namespace}`, () => signal.aborted)
      const leave = begin(socket)
      signal.addEventListener('abort', () => {
        leave?.()
        socket.disconnect()
      })
      // The client gives up after some minutes; whoever comes back to the window finds it alive.
      let gaveUp = false
      socket.io.on('reconnect_failed', () => {
        gaveUp = true
      })
      const revive = () => {
        if (socket.active && !gaveUp) return
        gaveUp = false
        socket.connect()
      }
      for (const event of ['focus', 'online']) window.addEventListener(event, revive, { signal })
    },
    () => !signal.aborted && onNoToken(),
  )
  return () => open.abort()
}
