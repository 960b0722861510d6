/*
 * Builds the API that the page sees as `quillon` and carries its traffic over Electron's IPC.
 * Plain requests go through `request` and subscriptions through `listen`. A stream uses both
 * directions: it starts with a request under a fresh id, and one shared listener hands each pushed
 * message to the handlers kept under that id.
 */
import { contextBridge, ipcRenderer } from 'electron'
import type { ApiStreamHandlers, ApiStreamMessage, DesktopApiRequest } from '../shared/bridge/api.ts'
import { BRIDGE_REQUESTS, IPC_CHANNELS, type Channel } from '../shared/bridge/channels.ts'
import type { QuillonBridge } from '../shared/bridge/contract.ts'

/** The host puts its own words before a refusal; the page gets the refusal alone. */
const HOST_PREFIX = /^Error invoking remote method '[^']*': (?:\w*Error: )?/

const messageOf = (error: unknown) => (error instanceof Error ? error.message : String(error))

async function request(channel: Channel, ...input: unknown[]): Promise<unknown> {
  try {
    return await ipcRenderer.invoke(channel, ...input)
  } catch (error) {
    throw new Error(messageOf(error).replace(HOST_PREFIX, ''))
  }
}

const listen = (channel: Channel) => (listener: (value: unknown) => void) => {
  // Removal needs this very function, so each subscription gets its own wrapper, which also keeps
  // the IPC event from the page.
  const onPush = (_event: unknown, value: unknown) => listener(value)
  ipcRenderer.on(channel, onPush)
  return () => {
    ipcRenderer.removeListener(channel, onPush)
  }
}

const streams = new Map<string, ApiStreamHandlers>()

ipcRenderer.on(IPC_CHANNELS.apiStreamEvent, (_event: unknown, message: ApiStreamMessage) => {
  const handlers = streams.get(message.requestId)
  if (!handlers) return
  if (message.type === 'head') return handlers.onHead(message.head)
  if (message.type === 'chunk') return handlers.onChunk(message.chunk)
  // Comes before `onEnd`, so that a reader that throws is not ended twice.
  streams.delete(message.requestId)
  handlers.onEnd(message.error)
})

function stream(input: DesktopApiRequest, handlers: ApiStreamHandlers) {
  const requestId = crypto.randomUUID()
  // Stored before the start is sent, so that even the first message finds its handlers.
  streams.set(requestId, handlers)
  request(IPC_CHANNELS.apiStreamStart, { ...input, requestId }).catch((error: unknown) => {
    // False once an end message has come: a late refusal is then dropped.
    if (streams.delete(requestId)) handlers.onEnd(messageOf(error))
  })
  return { abort: () => void request(IPC_CHANNELS.apiStreamAbort, requestId).catch(() => {}) }
}

const bridge: Record<string, Record<string, unknown>> = {}
const add = (member: string, operation: unknown) => {
  const [group = '', name = ''] = member.split('.')
  bridge[group] = { ...bridge[group], [name]: operation }
}

for (const [member, key] of Object.entries(BRIDGE_REQUESTS))
  add(member, (...input: unknown[]) => request(IPC_CHANNELS[key], ...input))
add('api.stream', stream)
add('delegation.onOpen', listen(IPC_CHANNELS.delegationOpen))
add('updates.onSnapshot', listen(IPC_CHANNELS.updatesChanged))
add('processes.onChange', listen(IPC_CHANNELS.processesChanged))

// Has to come last, since the page gets a copy and would miss members added afterwards.
contextBridge.exposeInMainWorld('quillon', bridge as unknown as QuillonBridge)
