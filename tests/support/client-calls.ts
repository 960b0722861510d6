// @ts-expect-error -- it brings no types, and needs none here
import { JSDOM } from 'jsdom'
import { beforeAll, vi } from 'vitest'
import type { ApiBridge, ApiStreamMessage, DesktopApiRequest } from '../../shared/bridge/api.ts'
import type { RunningCloud } from '../../cloud/server/server.ts'
import type { Page } from '../../main/handlers.ts'
import { relayHandlers } from '../../main/services/relay/handlers.ts'
import { connectTo } from './cloud-connection.ts'

export interface Answered {
  request: string
  status: number
  text: string
}

/** Lets the page's client functions call the cloud from a test, through the relay that the program has. */
export async function connectClient(server: RunningCloud) {
  const { cloud, signIn } = connectTo(server.url)
  const relay = relayHandlers(cloud)
  const answers: Answered[] = []

  const stream: ApiBridge['stream'] = (request: DesktopApiRequest, { onHead, onChunk, onEnd }) => {
    const answer: Answered = { request: `${request.method} ${request.path}`, status: 0, text: '' }
    answers.push(answer)
    const requestId = crypto.randomUUID()
    const push = (_channel: string, message: ApiStreamMessage) => {
      if (message.type === 'head') {
        answer.status = message.head.status
        onHead(message.head)
      } else if (message.type === 'chunk') {
        if (answer.status >= 400) answer.text += Buffer.from(message.chunk).toString()
        onChunk(message.chunk)
      } else {
        answer.text ||= message.error ?? ''
        onEnd(message.error)
      }
    }
    const page = { push, onGone: () => () => {}, caughtUp: async () => {} } as unknown as Page
    try {
      relay['api.stream.start']([{ ...request, requestId }], page)
    } catch (error) {
      answer.text = String(error)
      onEnd(answer.text)
    }
    return { abort: () => relay['api.stream.abort']([requestId]) }
  }

  const { window } = new JSDOM('', { url: 'http://localhost' })
  Object.assign(window, { quillon: { api: { stream, fetch() {} } } })
  Object.assign(globalThis, {
    window,
    document: window.document,
    localStorage: window.localStorage,
    Event: window.Event,
  })
  return { answers, signIn }
}

/** Client functions for the tests of one file, which call its cloud as whoever signed in last. */
export function testClient<Functions>(local: { readonly server: RunningCloud }, load: () => Promise<Functions>) {
  let client!: Awaited<ReturnType<typeof connectClient>>
  let functions!: Functions
  beforeAll(async () => {
    vi.spyOn(console, 'warn').mockImplementation(() => {})
    client = await connectClient(local.server)
    // They look at the window as soon as they are loaded.
    functions = await load()
  })
  return {
    get of() {
      return functions
    },
    signIn: (name?: string) => client.signIn(name),
  }
}
