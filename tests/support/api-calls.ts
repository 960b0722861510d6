import { afterEach, beforeEach, expect, it } from 'vitest'
import type { ApiStreamHandlers, DesktopApiRequest } from '../../shared/bridge/api.ts'
import { text } from '../../renderer/core/i18n.ts'
import type { TextKey } from '../../renderer/core/texts.ts'

/** The workspace of every case; `{ws}` in a row stands for its address. */
export const AT = ['acme', 'studio'] as const

interface Expected {
  /** The JSON that travels, or the parts of a form; nothing when left out. */
  body?: unknown
  /** What the cloud answers; a small record, or a list of one, when left out. */
  reply?: unknown
  /** What the function gives; the reply itself when left out, and `undefined` when it gives nothing. */
  gives?: unknown
}
/** What goes over the line, the call, the text of its failure, and what else there is to say. */
export type RouteRow = readonly [sends: string, run: () => unknown, fallback: TextKey, expected?: Expected]

export const sent: DesktopApiRequest[] = []
interface Reply {
  status: number
  /** For reads, where they get another answer than what changes something. */
  read?: (path: string) => unknown
  body?: unknown
  /** JSON when left out. */
  type?: string
}
let answers: Reply[] = []
/** The next replies of the cloud, in order; the last one stays. */
export const answer = (...replies: Partial<Reply>[]) => {
  answers = replies.map((reply) => ({ status: 200, ...reply }))
}
export const jsonOf = ({ body }: DesktopApiRequest): unknown =>
  body?.kind === 'text' ? JSON.parse(body.text) : undefined

/** Puts the cloud behind a bridge that only remembers what it was asked. */
export function fakeCloud() {
  beforeEach(() => {
    sent.length = 0
    answer({ body: { id: 'reply' } })
    const stream = (request: DesktopApiRequest, { onHead, onChunk, onEnd }: ApiStreamHandlers) => {
      sent.push(request)
      const [next] = answers
      const read = request.method === 'GET' ? next!.read : undefined
      if (!read && answers.length > 1) answers.shift()
      const { status, type = 'application/json' } = read ? { status: 200 } : next!
      const body = read ? read(request.path) : next!.body
      onHead({ status, statusText: '', headers: { 'content-type': type } })
      if (body !== undefined) onChunk(new TextEncoder().encode(typeof body === 'string' ? body : JSON.stringify(body)))
      onEnd()
      return { abort() {} }
    }
    window.quillon = { api: { stream, fetch() {} } } as unknown as typeof window.quillon
  })
  afterEach(() => {
    delete window.quillon
  })
}

const travelled = (request: DesktopApiRequest) =>
  request.body?.kind === 'formData'
    ? request.body.entries.map((entry) =>
        entry.kind === 'field' ? [entry.name, entry.value] : [entry.name, entry.filename],
      )
    : jsonOf(request)

/** Any record, with all the parts that some call doesn't do without. */
const PARTS =
  'attachments attachmentScans agents backfills bcc capabilities categories cc conversations data documents exclusions folders items ' +
  'messages newOrgs outbox participants permissions projects reactions references reviewRequired runners scopes signups steps to tools topActiveProjects topActiveUsers ' +
  'topGaps topOrgsByCards workspaces'
const WHOLE = { id: 'reply', revision: 1, ...Object.fromEntries(PARTS.split(' ').map((name) => [name, []])) }

/** A file counts by what stands in it, a stream by its events. */
async function readable(given: unknown): Promise<unknown> {
  if (Object.prototype.toString.call(given) === '[object Blob]') return JSON.parse(await (given as Blob).text())
  if (given === null || typeof given !== 'object' || !(Symbol.asyncIterator in given)) return given
  const events: unknown[] = []
  for await (const event of given as AsyncIterable<unknown>) events.push(event)
  return events
}

/**
 * Proves what functions do beyond a plain call: what they put into address and body, what they make of the answer, and
 * what they say when the cloud refuses. That each address exists is proved for all of them at once, by the local cloud.
 */
export function proveRoutes(rows: readonly RouteRow[]) {
  fakeCloud()
  it.each(rows.map((row) => [row[0], row] as const))('%s', async (sends, [, run, fallback, expected = {}]) => {
    let reply = expected.reply ?? WHOLE
    const ask = async () => {
      sent.length = 0
      answer({ body: reply })
      return readable(await run())
    }
    const given = await ask().catch((error: unknown) => {
      if (expected.reply !== undefined) throw error
      reply = [reply]
      return ask()
    })
    const [request] = sent
    expect(`${request!.method} ${request!.path}`).toBe(sends.replace('{ws}', '/orgs/acme/workspaces/studio'))
    expect(travelled(request!)).toEqual(expected.body)
    // What a reply lacks may have been filled.
    if ('gives' in expected || typeof reply !== 'object')
      expect(given).toEqual('gives' in expected ? expected.gives : reply)
    else expect(given).toMatchObject(reply as object)

    answer({ status: 418, body: {} })
    await expect((async () => readable(await run()))()).rejects.toThrow(text(fallback))
  })
}
