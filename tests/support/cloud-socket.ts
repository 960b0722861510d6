/*
 * Opens a socket to one namespace with a token fetched over HTTP, then records what arrives, in
 * order, until the test finishes.
 */
import { io } from 'socket.io-client'
import { onTestFinished } from 'vitest'
import type { visit } from './cloud-visitor.ts'

type Visitor = Awaited<ReturnType<typeof visit>>

/** What somebody's window is told while a test runs, in all rooms that it joins. */
export async function listen(url: string, who: Visitor, namespace: 'chat' | 'scope') {
  const { token } = (await who('GET', '/auth/socket-token')).body
  // Without `forceNew`, sockets to the same address may share one connection, and two people in a
  // test would not be separate.
  const socket = io(`${url}/${namespace}`, { auth: { token }, transports: ['websocket'], forceNew: true })
  onTestFinished(() => void socket.disconnect())
  await new Promise((done) => void socket.once('connect', done as () => void))
  const heard: { event: string; payload: unknown }[] = []
  socket.onAny((event: string, payload: unknown) => heard.push({ event, payload }))
  return { socket, heard, events: () => heard.map(({ event }) => event) }
}
