import { resolveApiBaseUrl } from '../core/bridge.ts'
import { CLOUD_API_BASE_URL } from '../core/cloud-address.ts'
import { loadOnce } from '../core/loaded.ts'
import { warnFailure } from '../core/warnings.ts'
import { fetchSocketToken } from './auth.ts'
import { isReadableEvent } from './live-events.ts'

const REUSED_WHILE_LEFT_MS = 60_000
/** Nobody may come back to a window that is in view all day. */
const TRIED_AGAIN_AFTER_MS = 30_000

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

const loadClient = loadOnce(() => import('./realtime-socket.ts'))
let baseUrl: Promise<string> | undefined
export const getSocketBaseUrl = () => (baseUrl ??= resolveApiBaseUrl(CLOUD_API_BASE_URL))

/** The id of each room to be in, or several, by the room's name, in the order of joining; without an id one is left out. */
export type Rooms = Readonly<Record<string, string | readonly string[] | null | undefined>>

/** `connecting` also after a loss. An `unreachable` service is tried again, a room that `refused` at the next connection. */
export type RoomsState = 'connecting' | 'joined' | 'refused' | 'unreachable'

export interface RoomsListener {
  /** What the service tells, by the event's name. */
  on?: Record<string, (payload: never) => void>
  /**
   * In all rooms, for the first time or again: whoever has read a list before reads it once more. So they do after an
   * event that can't be read: that one is named.
   */
  onMissed?(unreadEvent?: string): void
  onRefused?(room: string, code: string): void
  onState?(state: RoomsState): void
}

export interface RoomsLink {
  /** The rooms to be in from now on: those left out are left, new ones joined. */
  enter(rooms: Rooms): void
  isIn(room: string, id: string): boolean
  /** What is said without a connection is lost. */
  send(event: string, payload: unknown): void
  /** Nothing is heard after it. */
  close(): void
}

/**
 * Joins rooms of the realtime service at every connection, until it is closed. Each link has a socket of its own: events
 * do not say which room they are for, and those of a room just left may still be on their way.
 */
export function openRooms(namespace: 'scope' | 'chat', rooms: Rooms, listener: RoomsListener): RoomsLink {
  const open = new AbortController()
  const { signal } = open
  let wanted = rooms
  let state: RoomsState = 'connecting'
  let isStarting = false
  let link: ReturnType<typeof connect> | undefined
  let again: ReturnType<typeof setTimeout> | undefined

  const onState = (next: RoomsState) => {
    if (signal.aborted || next === state) return
    state = next
    listener.onState?.(next)
  }

  function connect({ createAuthenticatedSocket, keepRooms }: typeof import('./realtime-socket.ts'), base: string) {
    const socket = createAuthenticatedSocket(`${base}/${namespace}`, () => signal.aborted)
    const seats = keepRooms(socket, wanted, {
      onState,
      onMissed: () => !signal.aborted && listener.onMissed?.(),
      onRefused: (room, code) => !signal.aborted && listener.onRefused?.(room, code),
    })
    socket.onAny((event: string, payload: unknown) => {
      const hear = signal.aborted ? undefined : listener.on?.[event]
      if (!hear) return
      try {
        if (!isReadableEvent(event, payload)) throw new Error('Parts of it are missing.')
        hear(payload as never)
      } catch (error) {
        // What it tells is asked for, as after a loss.
        warnFailure(`reading the event ${event}`, error)
        listener.onMissed?.(event)
      }
    })
    // The client gives up after some minutes; whoever comes back to the window finds it alive.
    let gaveUp = false
    socket.io.on('reconnect_failed', () => {
      gaveUp = true
      tryAgain()
    })
    const revive = () => {
      if (socket.active && !gaveUp) return
      gaveUp = false
      socket.connect()
    }
    return { socket, seats, revive }
  }

  async function start() {
    if (isStarting) return
    isStarting = true
    try {
      // The first screen does not wait for the client's code.
      const [client, base] = await Promise.all([loadClient(), getSocketBaseUrl(), getSocketToken()])
      if (!signal.aborted) link = connect(client, base)
    } catch {
      onState('unreachable')
      tryAgain()
    }
    isStarting = false
  }
  const comeBack = () => (link ? link.revive() : void start())
  const tryAgain = () => {
    clearTimeout(again)
    if (!signal.aborted) again = setTimeout(comeBack, TRIED_AGAIN_AFTER_MS)
  }

  void start()
  for (const event of ['focus', 'online']) window.addEventListener(event, comeBack, { signal })

  return {
    enter(next) {
      wanted = next
      link?.seats.enter(next)
    },
    isIn: (room, id) => link?.seats.isIn(room, id) ?? false,
    send(event, payload) {
      if (link?.socket.connected) link.socket.emit(event, payload)
    },
    close() {
      if (signal.aborted) return
      open.abort()
      clearTimeout(again)
      link?.seats.enter({})
      link?.socket.disconnect()
    },
  }
}
