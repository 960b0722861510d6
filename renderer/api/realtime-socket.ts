import { io, type Socket } from 'socket.io-client'
import { clearSocketTokenCache, getSocketToken } from './realtime.ts'

export { keepRooms } from './realtime-rooms.ts'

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
    if (reason !== 'io server disconnect') return
    // The service dropped the link, for an expired token perhaps; one that keeps doing so is not asked in a loop.
    const pause = Math.max(0, forcedAt + FORCED_EVERY_MS - Date.now())
    setTimeout(() => {
      if (isClosed() || socket.active) return
      forcedAt = Date.now()
      // Without a token the service refuses the link, which then tries again by itself.
      const comeBack = () => void (isClosed() || socket.active || socket.connect())
      getSocketToken(true).then(comeBack, comeBack)
    }, pause)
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
