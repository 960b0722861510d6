import type { Socket } from 'socket.io-client'

export interface WorkspaceLinkOptions {
  apiUrl: string
  workspaceId: string
  /** Tokens live for minutes: every connection asks for one of its own. */
  fetchToken(): Promise<{ token: string }>
  onJoined?(): void
  /** The cloud refused, or could not be reached; the link keeps trying. */
  onProblem(message: string): void
  onDropped(): void
  onMissionUpdated(payload: unknown): void
}

const FIRST_DELAY_MS = 1000
const MAX_DELAY_MS = 30_000
const ATTEMPTS = 20

interface JoinAnswer {
  ok?: boolean
  code?: string
}

/** Hears at once what changes in a workspace. */
export async function openWorkspaceLink(options: WorkspaceLinkOptions): Promise<{ close(): void }> {
  const { apiUrl, workspaceId, fetchToken, onJoined, onProblem, onDropped, onMissionUpdated } = options
  const { io } = await import('socket.io-client')
  let retry: NodeJS.Timeout | undefined
  const socket: Socket = io(`${apiUrl}/scope`, {
    transports: ['websocket'],
    reconnectionAttempts: ATTEMPTS,
    reconnectionDelay: FIRST_DELAY_MS,
    reconnectionDelayMax: MAX_DELAY_MS,
    forceNew: true,
    auth(give) {
      fetchToken().then(
        ({ token }) => give({ token }),
        () => give({}), // refused like a bad token, and tried again
      )
    },
  })
  const connectAgain = () => {
    clearTimeout(retry)
    retry = setTimeout(() => socket.connect(), MAX_DELAY_MS / 10)
  }
  // Refused or sent away by the cloud, the client does not come back by itself.
  const comeBack = () => {
    if (!socket.active) connectAgain()
  }
  // Nor does it after some minutes without a network, and then it does not even say that it has given up.
  socket.io.on('reconnect_failed', connectAgain)
  socket.on('connect', () =>
    socket.emit('join:workspace', workspaceId, ({ ok, code }: JoinAnswer = {}) =>
      ok ? onJoined?.() : onProblem(code ?? 'Join workspace denied.'),
    ),
  )
  socket.on('mission:updated', onMissionUpdated)
  socket.on('connect_error', ({ message }) => {
    onProblem(message || 'Realtime connection failed.')
    comeBack()
  })
  socket.on('disconnect', () => {
    onDropped()
    comeBack()
  })
  return {
    close() {
      clearTimeout(retry)
      socket.off()
      socket.disconnect()
    },
  }
}
