/*
 * Runs the preload bridge against a fake electron whose requests and listeners the tests control.
 * Loading bridge.ts fills `quillon` with the exposed API; the tests call it, look at what reaches
 * `invoke`, and use `push` to play the main process. The bridge is loaded once, so its listeners
 * carry over from test to test, while `invoke` starts afresh before each.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import type { ApiStreamMessage } from '../shared/bridge/api.ts'
import type { QuillonBridge } from '../shared/bridge/contract.ts'

const listeners = new Map<string, Set<(event: object, value: unknown) => void>>()
const invoke = vi.fn<(channel: string, ...input: unknown[]) => Promise<unknown>>()
let quillon!: QuillonBridge
vi.mock('electron', () => ({
  contextBridge: { exposeInMainWorld: (_name: string, api: QuillonBridge) => void (quillon = api) },
  ipcRenderer: {
    invoke,
    on: (channel: string, listener: never) =>
      listeners.set(channel, (listeners.get(channel) ?? new Set()).add(listener)),
    removeListener: (channel: string, listener: never) => listeners.get(channel)?.delete(listener),
  },
}))
await import('./bridge.ts')

const push = (channel: string, value: unknown) => listeners.get(channel)?.forEach((listener) => listener({}, value))
beforeEach(() => void invoke.mockReset().mockResolvedValue(undefined))

it('passes requests on unchanged, and hands back the bare words of a refusal', async () => {
  await quillon.repos.linkProject('repo', { workspaceId: 'w', projectId: 'p', projectName: 'P' })
  expect(invoke).toHaveBeenCalledWith('repos.linkProject', 'repo', {
    workspaceId: 'w',
    projectId: 'p',
    projectName: 'P',
  })
  invoke.mockRejectedValue(new Error("Error invoking remote method 'session.get': CloudHttpError: Maintenance: soon"))
  // Anchored at both ends, because a plain string would also match with the host's prefix still in
  // front.
  await expect(quillon.session.get()).rejects.toThrow(/^Maintenance: soon$/)
})

it('removes only the listener that asks to go', () => {
  const heard: string[] = []
  const leave = quillon.delegation.onOpen(({ path }) => heard.push(`first ${path}`))
  quillon.delegation.onOpen(({ path }) => heard.push(`second ${path}`))
  leave()
  push('delegation.open', { path: '/o' })
  expect(heard).toEqual(['second /o'])
})

it('hands each stream its own messages, until its end', async () => {
  const seen: unknown[] = []
  const open = (name: string) =>
    quillon.api.stream(
      { path: '/ai' },
      {
        onHead: ({ status }) => seen.push([name, status]),
        onChunk: (chunk) => seen.push([name, chunk.length]),
        onEnd(error) {
          seen.push([name, error])
          throw new Error('a reader that fails')
        },
      },
    )
  open('a')
  const { abort } = open('b')
  // Both ids can be read at once, since `request` calls `invoke` before it first waits.
  const [a, b] = invoke.mock.calls.map(([, input]) => (input as { requestId: string }).requestId)
  const send = (message: ApiStreamMessage) => push('api.stream.event', message)
  send({ type: 'head', requestId: a!, head: { status: 200, statusText: '', headers: {} } })
  send({ type: 'chunk', requestId: b!, chunk: new Uint8Array(3) })
  // The bridge forgets the stream before it calls `onEnd`, so the second end below reaches nobody
  // although the reader threw.
  expect(() => send({ type: 'end', requestId: a! })).toThrow('a reader that fails')
  send({ type: 'end', requestId: a! })
  abort()
  expect(invoke).toHaveBeenLastCalledWith('api.stream.abort', b)
  expect(seen).toEqual([
    ['a', 200],
    ['b', 3],
    ['a', undefined],
  ])
})

it('ends a stream that the main process refuses', async () => {
  invoke.mockRejectedValue(new Error("Error invoking remote method 'api.stream.start': Error: Invalid API path."))
  const error = await new Promise((done) => {
    quillon.api.stream({ path: 'x' }, { onHead() {}, onChunk() {}, onEnd: done })
  })
  // No end message was pushed: the rejected start alone ends the stream.
  expect(error).toBe('Invalid API path.')
})
