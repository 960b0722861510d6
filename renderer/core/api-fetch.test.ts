/*
 * Drives `apiFetch` through a played desktop bridge and checks what goes out, what comes back and
 * when the page hears that its session is gone. Each call lands in `sent`, and the current
 * `answer` then plays the reply through the handlers of that call. Both are reset before each
 * test, so the lengths of `sent` count real calls, and early answers show up as calls that are
 * missing there.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import type { ApiStreamHandlers, DesktopApiRequest } from '../../shared/bridge/api.ts'
import { apiFetch, readJsonOrNull } from './api-fetch.ts'
import { storeCsrfToken } from './csrf.ts'
import { toDesktopRequest } from './desktop-request.ts'
import { askEarly } from './early-calls.ts'
import { createRefresher } from './refresher.ts'
import { UNAUTHORIZED_EVENT } from './session-probe.ts'

interface Sent extends DesktopApiRequest {
  handlers: ApiStreamHandlers
  aborted: boolean
}

/** The main process, whose answers the test plays. */
let sent: Sent[]
/**
 * Read only when a call is answered, so a test may swap it between calls.
 */
let answer: ((request: Sent) => void) | undefined
const head = (status: number) => ({ status, statusText: '', headers: {} })
/**
 * Ends without a chunk, so the body is empty whatever the status.
 */
const reply = (status: number) => (request: Sent) => {
  request.handlers.onHead(head(status))
  request.handlers.onEnd()
}

beforeEach(() => {
  sent = []
  answer = undefined
  const api = {
    fetch: () => {},
    getBaseUrl: async () => 'https://cloud.test',
    stream(request: DesktopApiRequest, handlers: ApiStreamHandlers) {
      const call: Sent = { ...request, handlers, aborted: false }
      sent.push(call)
      // The microtask lets `stream` return its abort handle before a handler runs.
      queueMicrotask(() => answer?.(call))
      return { abort: () => void (call.aborted = true) }
    },
  }
  window.quillon = { api } as unknown as NonNullable<Window['quillon']>
})
afterEach(() => {
  delete window.quillon
  localStorage.clear()
  // An expired cookie is deleted, else its token would turn up in the headers of a later test.
  document.cookie = 'quillon_csrf=; Max-Age=0'
})

describe('a refused call', () => {
  const eventsOf = async (calls: () => Promise<unknown>) => {
    const heard = vi.fn()
    window.addEventListener(UNAUTHORIZED_EVENT, heard)
    await calls()
    window.removeEventListener(UNAUTHORIZED_EVENT, heard)
    return heard.mock.calls.length
  }

  // The columns are the status of `/auth/me` and the events expected. Only a 401 there proves the
  // session gone, and then each of the three refused calls raises its own event; a 503 proves
  // nothing.
  it.each([
    ['the session is gone', 401, 3],
    ['the session holds', 200, 0],
    ['the cloud is silent', 503, 0],
  ])('asks once for all who were refused: %s', async (_, me, events) => {
    answer = (request) => reply(request.path === '/auth/me' ? me : 401)(request)
    const paths = ['/cards/1', '/cards/2', '/cards/3']
    expect(await eventsOf(() => Promise.all(paths.map((path) => apiFetch(path))))).toBe(events)
    // Three refusals share a single probe, hence one `/auth/me` after the three paths.
    expect(sent.map(({ path }) => path)).toEqual([...paths, '/auth/me'])
  })

  it('says nothing of the session when it is outside of it', async () => {
    answer = reply(401)
    expect(await eventsOf(() => apiFetch('/auth/login', { method: 'POST' }))).toBe(0)
    expect(await eventsOf(() => apiFetch('/auth/me'))).toBe(0)
    // Only the GET of `/auth/me` is exempt; a refused PATCH to the same path counts like other
    // calls.
    expect(await eventsOf(() => apiFetch('/auth/me', { method: 'PATCH' }))).toBe(1)
  })

  it('reads the same when the main process has no session any more', async () => {
    // No head comes before this end, so the 401 is made from the message alone.
    answer = ({ handlers }) => handlers.onEnd('Quillon session required.')
    expect(await eventsOf(async () => expect((await apiFetch('/cards/1')).status).toBe(401))).toBe(1)
  })
})

describe('an answer', () => {
  it('is there from its head on, and its body fails when the call is aborted', async () => {
    const controller = new AbortController()
    const { signal } = controller
    // `onEnd` is never called, which keeps the body open until the abort makes the reading fail.
    answer = ({ handlers }) => {
      handlers.onHead(head(200))
      handlers.onChunk(new TextEncoder().encode('half'))
    }
    const response = await apiFetch('/documents/1', { signal })
    const reading = response.text()
    controller.abort()
    await expect(reading).rejects.toMatchObject({ name: 'AbortError' })
    expect(sent[0]!.aborted).toBe(true)
    // The signal is already aborted here, so the call must fail before it reaches the bridge.
    await expect(apiFetch('/documents/1', { signal })).rejects.toMatchObject({ name: 'AbortError' })
    expect(sent).toHaveLength(1)
  })

  it('that never comes is a network error in our own words', async () => {
    answer = ({ handlers }) => handlers.onEnd('getaddrinfo ENOTFOUND api.quillon.example')
    await expect(apiFetch('/cards')).rejects.toThrow('The cloud can’t be reached. Check your connection and try again.')
  })

  it('may have no body', async () => {
    answer = reply(204)
    expect(await readJsonOrNull(await apiFetch('/cards'))).toBeNull()
    expect(await readJsonOrNull(new Response('  '))).toBeNull()
    expect(await readJsonOrNull(new Response('{"a":1}'))).toEqual({ a: 1 })
  })
})

describe('a request', () => {
  it('names its type and, when it changes something, the CSRF token', async () => {
    answer = reply(200)
    document.cookie = `quillon_csrf=${encodeURIComponent('from cookie')}`
    await apiFetch('/cards', { method: 'post', body: '{}' })
    await apiFetch('/cards')
    // The cookie is still set, so the last request shows that a stored token wins over it.
    storeCsrfToken('stored')
    await apiFetch('/cards', { method: 'PATCH', body: new FormData() })
    expect(sent.map(({ method, headers }) => [method, headers])).toEqual([
      ['POST', { 'content-type': 'application/json', 'x-csrf-token': 'from cookie' }],
      ['GET', {}],
      ['PATCH', { 'x-csrf-token': 'stored' }],
    ])
  })

  it('carries every kind of body', async () => {
    const form = new FormData()
    form.append('file', new File(['hi'], '', { type: 'text/plain' }))
    form.append('title', '')
    const keepFile = vi.fn(async () => {})
    const bodyOf = async (body: BodyInit) => (await toDesktopRequest('/x', { method: 'POST', body }, keepFile)).body
    // The file was appended first, yet fields are expected before files, and an empty file name
    // becomes `upload`.
    expect(await bodyOf(form)).toEqual({
      kind: 'formData',
      entries: [
        { kind: 'field', name: 'title', value: '' },
        { kind: 'file', name: 'file', filename: 'upload', contentType: 'text/plain', base64: 'aGk=' },
      ],
    })
    // The view covers the two middle bytes of four; encoding its whole buffer would add the zeros
    // around `hi`.
    expect(await bodyOf(new Uint8Array([0, 104, 105, 0]).subarray(1, 3))).toEqual({ kind: 'base64', base64: 'aGk=' })
    expect(await bodyOf(new URLSearchParams({ a: 'b c' }))).toEqual({ kind: 'text', text: 'a=b+c' })
    // If bytes are encoded in pieces, each piece but the last needs a multiple of three bytes, or
    // padding lands in the middle.
    const large = new Uint8Array(100_000).fill(7)
    expect(await bodyOf(large)).toEqual({ kind: 'base64', base64: Buffer.from(large).toString('base64') })
    expect(keepFile).not.toHaveBeenCalled()
    // Many megabytes at once would keep the page from drawing.
    form.append('film', new File([new Uint8Array(9 * 1024 * 1024)], 'film.mp4'))
    const id = expect.any(String)
    // With the film in the form, the small file is kept aside as well. `id` matches any string, so
    // this doesn't check that the two ids differ.
    expect(await bodyOf(form)).toMatchObject({
      entries: [{ name: 'title' }, { kind: 'kept', id }, { kind: 'kept', id }],
    })
    expect(keepFile).toHaveBeenCalledWith(id, 'aGk=')
  })

  it('with a file that the main process would not take is refused with the reason', async () => {
    const file = new File([], 'film.mp4')
    // Overriding `size` on an empty file reaches the limit without allocating 50 MiB.
    Object.defineProperty(file, 'size', { value: 50 * 1024 * 1024 })
    const response = await apiFetch('/media', { method: 'POST', body: file })
    expect([response.status, await response.json()]).toEqual([413, { code: 'UPLOAD_FILE_TOO_LARGE' }])
    expect(sent).toEqual([])
  })
})

it('an answer that was asked for early serves those who need it, and nobody after', async () => {
  answer = reply(200)
  askEarly(['/early', '/early', '/other'], apiFetch)
  const twice = await Promise.all([apiFetch('/early'), apiFetch('/early')])
  // A body can be read only once, so both readers need a response of their own, though `/early`
  // went out once: the two calls in `sent` are `/early` and `/other`.
  expect(await Promise.all(twice.map((one) => one.text()))).toEqual(['', ''])
  expect(sent).toHaveLength(2)
  await apiFetch('/early')
  expect(sent).toHaveLength(3)
  // A changing call drops the early answers left over, so `/other` is asked again: the POST is the
  // fourth call, `/other` the fifth.
  await apiFetch('/early', { method: 'POST' })
  await apiFetch('/other')
  expect(sent).toHaveLength(5)
})

it('an early answer serves nobody who asks again after a failure, or reads again', async () => {
  answer = reply(503)
  askEarly(['/early', '/early'], apiFetch)
  expect((await apiFetch('/early')).status).toBe(503)
  answer = reply(200)
  expect((await apiFetch('/early')).status).toBe(200)
  askEarly(['/early'], apiFetch)
  await createRefresher(() => apiFetch('/early')).reload()
  // The four are the early 503, the retry after it, the second early call, and the reload, which
  // must not settle for that early answer.
  expect(sent).toHaveLength(4)
})
