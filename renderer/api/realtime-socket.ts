import { io, type Socket } from 'socket.io-client'
import { clearSocketTokenCache, getSocketToken } from './realtime.ts'

const FORCED_EVERY_MS = 60_000
const FIRST_PAUSE_MS = 1000
const LONGEST_PAUSE_MS = 30_000

/** Connects at once. `isClosed` says whether its owner has given the link up. */
export function createAuthenticatedSocket(url: string, isClosed: () => boolean): Socket {
  const socket = io(url, {
    withCredentials: true,
    transports: ['websocket'],
    reconnectionAttempts: 20,
    reconnectionDelay: FIRST_PAUSE_MS,
    reconnectionDelayMax: LONGEST_PAUSE_MS,
    randomizationFactor: 0.5,
    auth: (supply) => {
      getSocketToken().then(
        (token) => supply({ token }),
        () => supply({}),
      )
    },
  })
  let forcedAt = 0
  socket.on('disconnect', (reason) => {
    // The service dropped the link, for an expired token perhaps; one that keeps doing so is not asked in a loop.
    if (reason !== 'io server disconnect' || isClosed() || Date.now() - forcedAt < FORCED_EVERY_MS) return
    forcedAt = Date.now()
    getSocketToken(true).then(
      () => !isClosed() && socket.connect(),
      () => {},
    )
  })
  let refusals = 0
  socket.on('connect', () => {
    refusals = 0
  })
  socket.on('connect_error', () => {
    // The client goes on by itself when the service is out of reach, but not when it refuses the token.
    if (socket.active) return
    const pause = Math.min(FIRST_PAUSE_MS * 2 ** refusals++, LONGEST_PAUSE_MS)
    setTimeout(() => {
      if (isClosed() || socket.active) return
      clearSocketTokenCache()
      socket.connect()
    }, pause)
  })
  return socket
}
