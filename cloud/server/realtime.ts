import { randomUUID } from 'node:crypto'
import type { Server as HttpServer } from 'node:http'
import { Server, type Socket } from 'socket.io'

export type RealtimeNamespace = 'scope' | 'chat'
type OnConnection = (socket: Socket, userId: string) => void

const TOKEN_LIFE_MS = 10 * 60_000
const linksOf = (userId: string) => `links:${userId}`

/** The realtime service: two namespaces behind short-lived tokens. Each family of routes adds its own rooms. */
export class Realtime {
  private readonly tokens = new Map<string, { userId: string; expiresAt: number }>()
  private readonly listeners: Record<RealtimeNamespace, OnConnection[]> = { scope: [], chat: [] }
  private server?: Server

  attach(http: HttpServer, origins: string[]) {
    this.server = new Server(http, { cors: { origin: origins, credentials: true } })
    for (const name of ['scope', 'chat'] as const) {
      this.server
        .of(`/${name}`)
        .use((socket, next) => {
          const token = this.tokens.get(String(socket.handshake.auth['token']))
          if (!token || token.expiresAt < Date.now()) return next(new Error('unauthorized'))
          socket.data = { userId: token.userId }
          next()
        })
        .on('connection', async (socket) => {
          const { userId } = socket.data as { userId: string }
          for (const listener of this.listeners[name]) listener(socket, userId)
          await socket.join(linksOf(userId))
        })
    }
  }

  issueToken(userId: string) {
    const token = randomUUID()
    const expiresAt = Date.now() + TOKEN_LIFE_MS
    this.tokens.set(token, { userId, expiresAt })
    return { token, expiresAt: new Date(expiresAt).toISOString() }
  }

  onConnection(namespace: RealtimeNamespace, listener: OnConnection) {
    this.listeners[namespace].push(listener)
  }
  /** Whoever is in several of the rooms hears it once. */
  emit(namespace: RealtimeNamespace, room: string | string[], event: string, payload: unknown) {
    this.server?.of(`/${namespace}`).to(room).emit(event, payload)
  }
  /** Whether anybody would hear what is said in a room. */
  hasListener(namespace: RealtimeNamespace, room: string) {
    return this.server?.of(`/${namespace}`).adapter.rooms.has(room) ?? false
  }
  /** Ends every link, as a restart of the service does, or those of one person, who has to ask for each room again. */
  drop(userId?: string) {
    for (const name of Object.keys(this.listeners)) {
      const links = this.server?.of(`/${name}`)
      if (userId) links?.in(linksOf(userId)).disconnectSockets(true)
      else links?.disconnectSockets(true)
    }
  }
  async close() {
    await this.server?.close()
  }
}
