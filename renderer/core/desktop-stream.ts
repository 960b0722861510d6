import type { ApiBridge, DesktopApiRequest } from '../../shared/bridge/api.ts'

const WITHOUT_BODY = new Set([101, 204, 205, 304])

/** Turns the pushed pieces of an answer into an ordinary response, whose body arrives as the cloud sends it. */
export function streamedFetch(api: ApiBridge, request: DesktopApiRequest, signal: AbortSignal | null | undefined) {
  return new Promise<Response>((resolve, reject) => {
    if (signal?.aborted) return reject(signal.reason)
    let body: ReadableStreamDefaultController<Uint8Array> | undefined
    let headReceived = false
    let finished = false

    const finish = (error?: unknown) => {
      if (finished) return
      finished = true
      signal?.removeEventListener('abort', onAbort)
      if (!headReceived) return reject(error ?? new Error('The response ended before its headers.'))
      try {
        if (error === undefined) body?.close()
        else body?.error(error)
      } catch {
        // its reader has left
      }
    }
    const onAbort = () => {
      stream.abort()
      finish(signal?.reason)
    }

    const stream = api.stream(request, {
      onHead({ status, statusText, headers }) {
        if (finished) return
        headReceived = true
        const content = WITHOUT_BODY.has(status)
          ? null
          : new ReadableStream<Uint8Array>({
              start: (controller) => void (body = controller),
              cancel: () => stream.abort(),
            })
        resolve(new Response(content as BodyInit | null, { status, statusText, headers }))
      },
      onChunk(chunk) {
        try {
          body?.enqueue(chunk)
        } catch {
          // its reader has left
        }
      },
      onEnd(error) {
        if (error === undefined) finish()
        else if (signal?.aborted) finish(signal.reason)
        // The main process ends what is on its way when the person signs out.
        else finish(error === 'aborted' ? new DOMException(error, 'AbortError') : new Error(error))
      },
    })
    signal?.addEventListener('abort', onAbort, { once: true })
  })
}
