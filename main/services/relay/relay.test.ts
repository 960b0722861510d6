/*
 * Checks what the relay lets through and what it refuses, and runs its handlers against a small
 * HTTP server on this computer. The tables for paths, input and log need no server. Below them, a
 * test sets `answer` to decide how the server replies, calls a handler with a made-up page, and
 * looks at what came back, what the server saw, or what was pushed to the page. The saved session
 * carries the address of the server, so the server has to listen before a session is saved.
 */
import { once } from 'node:events'
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { setTimeout as delay } from 'node:timers/promises'
import { afterAll, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest'
import type { ApiStreamMessage, DesktopApiBody, DesktopApiResponse } from '../../../shared/bridge/api.ts'
import { connectTo } from '../../../tests/support/cloud-connection.ts'
import type { Handlers, Page } from '../../handlers.ts'
import { relayHandlers } from './handlers.ts'
import { loggedPath } from './message.ts'
import { assertApiFetchRequest, assertApiPath, assertBase64 } from './request.ts'

// The right column is the path as it is called: the fragment is gone, the query stays, and `..` is
// resolved before the prefix is judged. In `/documents/a%2Fb..%2Fc` the dots follow a letter and
// not a slash, so they are part of a name and climb nowhere.
describe('the allowed routes', () => {
  it.each([
    ['/orgs', '/orgs'],
    ['/orgs?a=1#b', '/orgs?a=1'],
    ['/ai/text', '/ai/text'],
    ['/documents/a%2Fb..%2Fc', '/documents/a%2Fb..%2Fc'],
    ['/cards/../admin/users', '/admin/users'],
  ])('%s is relayed as %s', (path, relayed) => expect(assertApiPath(path)).toBe(relayed))

  // Judged after parsing, so `/cards/%2e%2e/mcp` counts as `/mcp`. The row with the tab passes the
  // first check, but the parser drops the tab, two slashes remain and the origin changes.
  // `/auth/.%2fdesktop/start` spells out to `/auth/./desktop/start`, which resolves to the desktop
  // sign-in; the message still shows the path unresolved.
  it.each([
    ['orgs', 'Invalid API path.'],
    ['//evil.example/orgs', 'Invalid API path.'],
    ['/\\evil.example/orgs', 'Invalid API path.'],
    ['/\t/evil.example/orgs', 'External API URLs are not allowed.'],
    ['/cards/../health', 'API route is not allowed: /health'],
    ['/cards/%2e%2e/mcp', 'API route is not allowed: /mcp'],
    ['/cards/..%2Fhealth', 'Invalid API path.'],
    ['/cards/a%5c%2e%2E%5Cmcp', 'Invalid API path.'],
    ['/orgsx', 'API route is not allowed: /orgsx'],
    ['/auth/desktop/start?state=1', 'API route is not allowed: /auth/desktop/start?state=1'],
    ['/auth/%44esk%74op', 'API route is not allowed: /auth/%44esk%74op'],
    ['/auth/.%2fdesktop/start', 'API route is not allowed: /auth/.%2fdesktop/start'],
  ])('%j is refused: %s', (path, message) => expect(() => assertApiPath(path)).toThrow(message))
})

// The checks run in the order path, method, headers, body, so a row must pass all that come before
// the one it names. `post` in small letters is accepted, which is how those rows get as far as the
// body. `YQ==` with a line break no longer ends in `=`, so its padding is not cut off and fails as
// a foreign character.
it.each([
  [null, 'Invalid IPC input.'],
  [{ path: ' ' }, 'Invalid path.'],
  [{ path: '/orgs', method: 'TRACE' }, 'Invalid API method.'],
  [{ path: '/orgs', headers: [] }, 'Invalid headers.'],
  [{ path: '/orgs', headers: { Accept: 1 } }, 'Invalid headers.Accept.'],
  [{ path: '/orgs', body: { kind: 'text', text: 'x' } }, 'GET and HEAD API requests cannot include a body.'],
  [{ path: '/orgs', method: 'post', body: { kind: 'text', text: ' ' } }, 'Invalid text.'],
  [{ path: '/orgs', method: 'post', body: { kind: 'base64', base64: 'YQ==\n' } }, 'Invalid API payload.'],
  [{ path: '/orgs', method: 'post', body: { kind: 'formData' } }, 'Invalid formData entries.'],
  [
    { path: '/orgs', method: 'post', body: { kind: 'formData', entries: [{ kind: 'x' }] } },
    'Invalid formData entry kind.',
  ],
  [{ path: '/orgs', method: 'post', body: { kind: 'stream' } }, 'Invalid API body kind.'],
])('refuses %j: %s', (input, message) => expect(() => assertApiFetchRequest(input)).toThrow(message))

// The size is worked out from the length of the text, without decoding: 69,905,067 × 3 / 4,
// rounded down, is 52,428,800 bytes, exactly 50 MiB. One more character makes it 52,428,801.
it('takes files of 50 MiB and no larger ones', () => {
  expect(assertBase64('A'.repeat(69_905_067))).toHaveLength(69_905_067)
  expect(() => assertBase64('A'.repeat(69_905_068))).toThrow('Invalid API payload.')
})

it('keeps secrets out of the log', () => {
  expect(loggedPath('/invitations/secret/accept?token=secret')).toBe('/invitations/***/accept')
  expect(loggedPath('/invitations//secret')).toBe('/invitations//***')
})

describe('the relay', () => {
  // Looked up anew at each request, so a test can replace it between two calls.
  let answer: (request: IncomingMessage, response: ServerResponse) => unknown
  const server = createServer((request, response) => answer(request, response))
  let handlers: Handlers
  let pushed: ApiStreamMessage[]
  let leave: (() => void)[]
  const page = {
    push: (_channel: string, message: unknown) => pushed.push(message as ApiStreamMessage),
    // Taking a listener off builds a new array. A loop over the old one thus still reaches every
    // listener, even when a listener takes itself off while it runs.
    onGone(listener: () => void) {
      leave.push(listener)
      return () => void (leave = leave.filter((other) => other !== listener))
    },
  } as unknown as Page
  const call = async (request: object) => (await handlers['api.fetch']!([request], page)) as DesktopApiResponse

  const { cloud, sessions } = connectTo('http://localhost:1')

  beforeAll(async () => {
    // Port 0 lets the system choose a free port, which can be read only once the server listens.
    await new Promise<void>((done) => server.listen(0, '127.0.0.1', done))
    handlers = relayHandlers(cloud)
    vi.spyOn(console, 'warn').mockImplementation(() => {})
  })
  beforeEach(async () => {
    pushed = []
    leave = []
    const apiUrl = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
    // Saved again before each test, because one of them logs out.
    await sessions.save({ apiUrl, accessToken: 'the-token', user: { id: 'u', email: 'e', name: 'n' } })
  })
  afterAll(() => {
    // `close` by itself waits for open connections, and some tests leave requests that are never
    // answered.
    server.closeAllConnections()
    server.close()
  })

  it('speaks for the session, never for the page', async () => {
    let seen: IncomingMessage['headers'] = {}
    answer = ({ headers }, response) => {
      seen = headers
      response.end()
    }
    // Names arrive in mixed case and are compared in small letters. Only the trace header and
    // `if-none-match` are on the list of what is passed on; the authorization that the server sees
    // comes from the saved session.
    const headers = {
      AUTHORIZATION: 'Bearer forged',
      cookie: 'forged',
      'User-Agent': 'forged',
      'X-CSRF-Token': 'forged',
      'X-Quillon-Trace': 'trace',
      'if-none-match': '"etag"',
    }
    // The status is 200 here, yet an empty body is left out of the answer just as for a 204.
    expect(await call({ path: '/orgs', headers })).not.toHaveProperty('bodyBase64')
    expect(seen).toMatchObject({
      authorization: 'Bearer the-token',
      'x-quillon-trace': 'trace',
      'if-none-match': '"etag"',
    })
    expect(JSON.stringify(seen)).not.toContain('forged')
  })

  it('answers a 204 without a body, and a new session without its token', async () => {
    answer = (_request, response) => response.writeHead(204).end()
    expect(await call({ path: '/orgs', method: 'delete' })).not.toHaveProperty('bodyBase64')
    answer = (_request, response) =>
      response.writeHead(200, { 'content-type': 'application/json' }).end('{"access_token":"secret","user":{"id":"u"}}')
    // The token is taken out because the path starts with `/auth/` and the answer is JSON; the
    // other fields stay.
    const { bodyBase64 } = await call({ path: '/auth/register', method: 'POST', body: { kind: 'text', text: '{}' } })
    expect(JSON.parse(atob(bodyBase64!))).toEqual({ user: { id: 'u' } })
  })

  it('asks once more for an answer that got lost, but changes nothing twice', async () => {
    vi.spyOn(console, 'error').mockImplementation(() => {})
    const asked: (string | undefined)[] = []
    answer = ({ method }, response) => {
      asked.push(method)
      // Only the second request gets an answer, so the first call succeeds on its second try and
      // every later one loses its connection.
      if (asked.length === 2) response.end('here')
      else response.destroy()
    }
    expect(atob((await call({ path: '/orgs' })).bodyBase64!)).toBe('here')
    await expect(call({ path: '/orgs', method: 'POST' })).rejects.toThrow()
    await expect(call({ path: '/orgs' })).rejects.toThrow()
    await expect(call({ path: '/orgs/acme/pipelines/resolve-preview', method: 'POST' })).rejects.toThrow()
    // A workspace may be called so, too.
    await expect(call({ path: '/orgs/acme/workspaces/preview', method: 'DELETE' })).rejects.toThrow()
    // By call: GET twice, POST once, GET twice, the POST to `resolve-preview` twice, DELETE once.
    // That POST is repeated like a read, while a workspace named `preview` must not make its
    // DELETE repeatable. `splice` also empties the list for the next part.
    expect(asked.splice(0)).toEqual(['GET', 'GET', 'POST', 'GET', 'GET', 'POST', 'POST', 'DELETE'])
    // Only `performance` is faked, so real timers and the network go on. The server moves that
    // clock by ten seconds before it drops the connection, and after so long a wait no second try
    // follows.
    vi.useFakeTimers({ toFake: ['performance'] })
    answer = (_request, response) => {
      asked.push('late')
      vi.advanceTimersByTime(10_000)
      response.destroy()
    }
    await expect(call({ path: '/orgs' })).rejects.toThrow()
    vi.useRealTimers()
    expect(asked).toEqual(['late'])
  })

  it('passes form fields and files on as they are, empty ones too', async () => {
    let form = new FormData()
    answer = async (request, response) => {
      const body = Buffer.concat((await request.toArray()) as Buffer[])
      // The boundary between the parts stands only in the content type of the request, so the body
      // is parsed with that header.
      form = await new Response(body, { headers: { 'content-type': request.headers['content-type']! } }).formData()
      response.end()
    }
    const body: DesktopApiBody = {
      kind: 'formData',
      entries: [
        { kind: 'field', name: 'title', value: '  ' },
        { kind: 'field', name: 'note', value: '' },
        { kind: 'file', name: 'file', filename: 'é.txt', base64: '' },
      ],
    }
    // The content type given here has no boundary. It must be dropped in favour of the client's
    // own, or the server could not take the form apart.
    await call({ path: '/media-assets', method: 'POST', body, headers: { 'content-type': 'multipart/form-data' } })
    const file = form.get('file') as File
    expect([form.get('title'), form.get('note'), file.name, file.size, file.type]).toEqual([
      '  ',
      '',
      'é.txt',
      0,
      'application/octet-stream',
    ])

    // A file that was sent ahead is for one call.
    const id = '00000000-0000-4000-8000-000000000009'
    await handlers['api.keepFile']!([id, 'aGk='], page)
    const entries = [{ kind: 'kept' as const, name: 'file', filename: 'part.webm', id }]
    const upload = () => call({ path: '/media-assets', method: 'POST', body: { kind: 'formData', entries } })
    await upload()
    expect(await (form.get('file') as File).text()).toBe('hi')
    // Nothing waits any longer that would keep it in memory.
    expect(leave).toEqual([])
    vi.spyOn(console, 'error').mockImplementationOnce(() => {})
    // The first upload took the file, so its id is unknown now, although the entry itself is still
    // well formed.
    await expect(upload()).rejects.toThrow('Invalid API payload.')
  })

  const start = (requestId: string, request: object = { path: '/ai/stream' }) =>
    handlers['api.stream.start']!([{ ...request, requestId }], page)
  const ID = '00000000-0000-4000-8000-000000000001'
  const OTHER_ID = ID.replace(/1$/, '2')
  const ended = () => vi.waitFor(() => expect(pushed.at(-1)?.type).toBe('end'), 3000)

  it('streams each piece as it comes', async () => {
    answer = async (_request, response) => {
      for (const text of ['one', 'two', 'three']) {
        response.write(text)
        // The pause keeps the pieces apart; written at once, they could arrive as one chunk.
        await delay(50)
      }
      response.end()
    }
    start(ID)
    // Thrown by the call itself, while the first stream with this id still runs.
    expect(() => start(ID)).toThrow('Duplicate API stream id.')
    await ended()
    const chunks = pushed.flatMap((message) => (message.type === 'chunk' ? Buffer.from(message.chunk).toString() : []))
    expect(chunks).toEqual(['one', 'two', 'three'])
    expect([pushed[0]?.type, pushed.at(-1)]).toEqual(['head', { type: 'end', requestId: ID }])
  })

  it.each([
    ['is aborted', () => handlers['api.stream.abort']!([ID], page)],
    ['loses its page', () => leave.forEach((listener) => listener())],
    ['loses its account', () => cloud.logout()],
  ])('closes the connection of a stream that %s', async (_how, end) => {
    let closed = false
    answer = (request, response) => {
      request.once('close', () => (closed = true))
      response.write('first')
    }
    start(ID)
    // Waits for the first piece, so that the stream is under way when it is ended.
    await vi.waitFor(() => expect(pushed.at(-1)?.type).toBe('chunk'), 3000)
    await end()
    await vi.waitFor(() => expect(closed).toBe(true), 3000)
    await ended()
    // The page gets the same closing message in all three cases.
    expect(pushed.at(-1)).toEqual({ type: 'end', requestId: ID, error: 'aborted' })
  })

  it('lets a change through whose window is closed at once, and waits for it, but not for ever', async () => {
    const answered: string[] = []
    const hold = new AbortController()
    answer = async (request, response) => {
      const [text] = (await request.toArray()) as Buffer[]
      // The event fires only once, so a request that comes after it must not wait for it.
      if (!hold.signal.aborted) await once(hold.signal, 'abort')
      answered.push(String(text))
      response.end()
    }
    const move = { path: '/cards/7', method: 'PATCH', body: { kind: 'text', text: '{"column":"done"}' } }
    start(ID, move)
    // A PATCH with text counts as a change, but not under `/telemetry`. When the page goes, this
    // one is given up and the card's is carried through, so only one body is answered below.
    start(OTHER_ID, { ...move, path: '/telemetry' })
    for (const listener of leave) listener()
    const finished = cloud.account.finishChanges()
    await delay(200)
    hold.abort()
    await finished
    expect(answered).toEqual(['{"column":"done"}'])
    const ends = () => pushed.filter(({ type }) => type === 'end')
    await vi.waitFor(() => expect(ends()).toHaveLength(2), 3000)

    // Now no answer ever comes, and `finishChanges` must return all the same. The abort then ends
    // the stream that is still open, which makes three ends in all.
    answer = () => {}
    start(ID, move)
    await cloud.account.finishChanges()
    await handlers['api.stream.abort']!([ID], page)
    await vi.waitFor(() => expect(ends()).toHaveLength(3), 3000)
  })

  it('can be aborted at once, before anything was sent', async () => {
    answer = (_request, response) => response.write('first')
    start(ID)
    await handlers['api.stream.abort']!([ID], page)
    await ended()
    // No `head` comes first: whoever reads the stream must cope with an end as the only message.
    expect(pushed).toEqual([{ type: 'end', requestId: ID, error: 'aborted' }])
  })

  it('waits for an answer and for its next words longer than the HTTP client would', async () => {
    await fetch('data:,') // loads the client
    // Node's `fetch` keeps its shared agent on the global object under a symbol, and this finds it
    // without the full name.
    const place = Object.getOwnPropertySymbols(globalThis).find((symbol) => symbol.description?.startsWith('undici.'))!
    const scope = globalThis as unknown as Record<symbol, object>
    const usual = scope[place]!
    const Agent = usual.constructor as new (options: object) => object
    // An agent that gives up after 300 ms, while the server stays silent for 2.5 seconds before
    // the first word and again before the last. The stream can end without an error only if these
    // limits do not apply to it.
    scope[place] = new Agent({ bodyTimeout: 300, headersTimeout: 300 })
    try {
      answer = async (_request, response) => {
        await delay(2500)
        response.write('first')
        await delay(2500)
        response.end('last')
      }
      start(ID)
      await vi.waitFor(() => expect(pushed.at(-1)).toEqual({ type: 'end', requestId: ID }), 10_000)
    } finally {
      // The agent is shared by the whole process, so the usual one has to return even if the test
      // fails.
      scope[place] = usual
    }
  })
})
