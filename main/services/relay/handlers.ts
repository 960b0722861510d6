import type { ApiStreamMessage } from '../../../shared/bridge/api.ts'
import type { Handlers, Page } from '../../handlers.ts'
import type { CloudConnectionService } from '../cloud/connection-service.ts'
import { CloudHttpError } from '../cloud/http.ts'
import { createKeptFiles } from './kept-files.ts'
import {
  isNullBodyStatus,
  loggedPath,
  sanitizeApiHeaders,
  toDesktopApiHead,
  toDesktopApiResponse,
  toRequestBody,
  withoutAccessToken,
} from './message.ts'
import { assertApiFetchRequest, assertApiStreamId, assertBase64, isChange, type CheckedApiRequest } from './request.ts'

/** How many bytes of a stream may be on their way to the page. */
const MAX_AHEAD = 4 * 1024 * 1024
/** A cloud that cannot be reached says nothing for ten seconds: nobody waits for that twice. */
const ASK_AGAIN_MS = 5_000

/** Asks what would be, with more than an address can say. */
const QUESTION = /(?:preview|impact)$/

const aborted = (signal: AbortSignal) =>
  new Promise<void>((done) => signal.addEventListener('abort', () => done(), { once: true }))

const messageOf = (error: unknown) => (error instanceof Error ? error.message : String(error))

/** The page's way to the cloud: allowed routes only, with the session's token. */
export function relayHandlers(cloud: CloudConnectionService) {
  const { account } = cloud
  const streams = new Map<string, AbortController>()
  const kept = createKeptFiles()

  function relay(request: CheckedApiRequest, signal: AbortSignal) {
    const answer = ask(request, signal)
    if (isChange(request)) account.awaitChange(answer)
    return answer
  }

  async function ask({ path, method, headers, body }: CheckedApiRequest, signal: AbortSignal) {
    const content = toRequestBody(body, kept.take)
    const send = () =>
      cloud.proxyFetch(path, {
        method,
        headers: sanitizeApiHeaders(headers, body),
        ...(content === undefined ? {} : { body: content }),
        signal,
      })
    const askedAt = performance.now()
    const response = await send().catch((error: unknown) => {
      // Reading changes nothing: a lost answer is asked for once more before anybody hears of it.
      const isQuestion = method === 'GET' || (method === 'POST' && QUESTION.test(path))
      const isLost = isQuestion && error instanceof CloudHttpError && error.status === 0
      if (!isLost || signal.aborted || performance.now() - askedAt > ASK_AGAIN_MS) throw error
      return send()
    })
    return withoutAccessToken(path, response)
  }

  async function stream({ status, body }: Response, signal: AbortSignal, page: Page, send: Send) {
    if (!body || isNullBodyStatus(status)) return
    const gone = aborted(signal)
    let ahead = 0
    for await (const chunk of body as unknown as AsyncIterable<Uint8Array>) {
      if (chunk.length === 0) continue
      send({ type: 'chunk', chunk })
      ahead += chunk.length
      if (ahead < MAX_AHEAD) continue
      // The cloud is faster than the page: without a pause the rest would pile up in this process.
      await Promise.race([page.caughtUp(), gone])
      ahead = 0
    }
  }

  async function runStream(requestId: string, request: CheckedApiRequest, page: Page) {
    const controller = account.beginCall()
    streams.set(requestId, controller)
    const abort = () => controller.abort()
    const answer = relay(request, controller.signal)
    // Somebody who changes something and closes the window at once has changed it: the page is owed the answer alone.
    const forget = page.onGone(() => void (account.isAwaited(answer) ? answer.then(abort, abort) : abort()))
    const send: Send = (message) => page.push('api.stream.event', { ...message, requestId })
    try {
      const response = await answer
      if (response.status >= 400)
        console.warn(`[desktop api] ${request.method} ${loggedPath(request.path)} -> ${response.status} (stream)`)
      send({ type: 'head', head: toDesktopApiHead(response) })
      await stream(response, controller.signal, page, send)
      send({ type: 'end' })
    } catch (error) {
      send({ type: 'end', error: controller.signal.aborted ? 'aborted' : messageOf(error) })
    } finally {
      streams.delete(requestId)
      account.endCall(controller)
      forget()
    }
  }

  return {
    async 'api.fetch'([input]) {
      const request = assertApiFetchRequest(input)
      const name = `${request.method} ${loggedPath(request.path)}`
      const controller = account.beginCall()
      try {
        const response = await toDesktopApiResponse(await relay(request, controller.signal))
        if (response.status >= 400)
          console.warn(`[desktop api] ${name} -> ${response.status} body=${request.body.kind}`)
        return response
      } catch (error) {
        console.error(`[desktop api] ${name} failed: ${messageOf(error)}`)
        throw error
      } finally {
        account.endCall(controller)
      }
    },
    'api.stream.start'([input], page) {
      const request = assertApiFetchRequest(input)
      const requestId = assertApiStreamId((input as { requestId: unknown }).requestId)
      if (streams.has(requestId)) throw new Error('Duplicate API stream id.')
      // The id is known before anything waits: the page may change its mind at once.
      void runStream(requestId, request, page)
    },
    'api.stream.abort'([requestId]) {
      streams.get(assertApiStreamId(requestId))?.abort()
    },
    'api.keepFile': ([id, base64], page) => kept.keep(assertApiStreamId(id), assertBase64(base64), page),
    'api.getBaseUrl': () => cloud.getBaseUrl(),
  } satisfies Handlers
}

type Send = (message: Unaddressed) => void

type Unaddressed =
  | Omit<Extract<ApiStreamMessage, { type: 'head' }>, 'requestId'>
  | Omit<Extract<ApiStreamMessage, { type: 'chunk' }>, 'requestId'>
  | Omit<Extract<ApiStreamMessage, { type: 'end' }>, 'requestId'>
