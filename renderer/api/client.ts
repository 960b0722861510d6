import { apiFetch } from '../core/api-fetch.ts'
import { errorMessageFromBody } from '../core/errors.ts'
import { parseSseResponse } from '../core/event-streams.ts'
import { text } from '../core/i18n.ts'
import type { TextKey } from '../core/texts.ts'
import { RefusedError } from './errors.ts'
import { isWholeFor, parseReply, soundRows, unexpected, withoutHoles, type Needs } from './sound-replies.ts'

export type Method = 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE'

export interface CallOptions extends Needs {
  json?: unknown
  form?: FormData
  headers?: Record<string, string>
  signal?: AbortSignal | undefined
  /** A model writes the answer, or another machine does the work: it may take longer than an ordinary answer. */
  isLong?: boolean
  /** Turns a refusal that the caller can act on into an error of its own. `message` is what people would read anyway. */
  refusal?: (body: Record<string, unknown>, status: number, message: string) => Error | undefined
  /** An older cloud answers with the bare list. */
  mayBeList?: boolean
  /** What the console says when a refusal can't be read. */
  unreadable?: string
}

/** An address whose inserted values are encoded, each of them one segment. */
export const path = (parts: TemplateStringsArray, ...segments: string[]) =>
  String.raw({ raw: parts }, ...segments.map(encodeURIComponent))

/** An address below a workspace. */
export const workspaceApiPath =
  (orgSlug: string, wsSlug: string) =>
  (parts: TemplateStringsArray, ...segments: string[]) =>
    path`/orgs/${orgSlug}/workspaces/${wsSlug}` + path(parts, ...segments)

/** The fields that say something: absent ones, empty texts, 0 and false are left out. */
export const given = <Fields extends object>(fields: Fields) =>
  Object.fromEntries(Object.entries(fields).filter(([, value]) => value)) as Partial<Fields>

/** The query of the given filters, or nothing. What must be sent even when it is 0 or false is passed as text. */
export function query(filters: Record<string, string | number | boolean | null | undefined>): string {
  const parameters = new URLSearchParams()
  for (const [name, value] of Object.entries(given(filters))) parameters.set(name, String(value))
  return parameters.size ? `?${parameters}` : ''
}

type Part = string | number | Blob | readonly File[] | Record<string, unknown> | null | undefined

/** Form data of the given parts: a list of files repeats its part, a record travels as JSON. */
export function form(parts: Record<string, Part>): FormData {
  const data = new FormData()
  for (const [name, value] of Object.entries(parts)) {
    if (value == null) continue
    if (Array.isArray(value)) for (const file of value as File[]) data.append(name, file)
    else if (value instanceof Blob) data.append(name, value)
    else data.append(name, typeof value === 'object' ? JSON.stringify(value) : String(value))
  }
  return data
}

/**
 * Sends one request and answers its successful reply. A refusal becomes an error whose message can be shown: `fallback`
 * is for those whose code and status say nothing to people.
 */
export async function request(method: Method, address: string, fallback: TextKey, options: CallOptions = {}) {
  // Encoding keeps dots, and an address with such a segment leads to another one.
  if (/\/\.\.?(?=[/?]|$)/.test(address)) throw new Error(`${address} leads elsewhere.`)
  const { json, form: data, headers, signal, refusal, unreadable } = options
  const body = json === undefined ? data : JSON.stringify(json)
  const response = await apiFetch(address, {
    method,
    ...(body && { body }),
    ...(headers && { headers }),
    ...(signal && { signal }),
  })
  if (response.ok) return response
  const reply: unknown = await response.json().catch(() => {
    if (unreadable) console.warn(unreadable, response.status)
    return null
  })
  const refused = reply !== null && typeof reply === 'object' ? (reply as Record<string, unknown>) : {}
  const message = errorMessageFromBody(response.status, reply, text(fallback))
  const error = refusal?.(refused, response.status, message) ?? new RefusedError(message, response.status)
  throw Object.assign(error, { status: response.status, ...(method !== 'GET' && { undone: text(fallback) }) })
}

const ORDINARY_MS = 60_000
/** What an upload may take beside its way there, where the cloud reads or hears the file before it answers. */
const WORK_MS = 15 * 60_000
/** Bytes in a millisecond, on a line that is slow but alive. */
const SLOWEST_LINE = 20

const sizeOf = (data: FormData) =>
  [...data.values()].reduce((sum, value) => sum + (typeof value === 'string' ? value.length : value.size), 0)

/**
 * A request whose whole reply comes within a minute, or counts as lost: whoever waits for it goes on. Files have the
 * time that their way takes on top.
 */
async function requestInTime(method: Method, address: string, fallback: TextKey, options: CallOptions = {}) {
  const { isLong = false, form: data, signal } = options
  if (isLong && !data) return request(method, address, fallback, options)
  const way = data ? Math.ceil(sizeOf(data) / SLOWEST_LINE) : 0
  const limit = AbortSignal.timeout((isLong ? WORK_MS : ORDINARY_MS) + way)
  return request(method, address, fallback, { ...options, signal: signal ? AbortSignal.any([signal, limit]) : limit })
}

/** A reply that may go on for as long as the work behind it, but begins within a minute, or counts as lost. */
export async function requestBegun(method: Method, address: string, fallback: TextKey, options: CallOptions = {}) {
  const late = new AbortController()
  const timer = setTimeout(() => late.abort(new DOMException('No answer.', 'TimeoutError')), ORDINARY_MS)
  try {
    return await request(method, address, fallback, { ...options, signal: late.signal })
  } finally {
    clearTimeout(timer)
  }
}

/** A call whose reply nobody reads. */
export async function call(method: Method, address: string, fallback: TextKey, options?: CallOptions): Promise<void> {
  await requestInTime(method, address, fallback, options)
}

/** One record, or a reply with several parts. */
export async function callJson<Reply>(
  method: Method,
  address: string,
  fallback: TextKey,
  options?: CallOptions,
): Promise<Reply> {
  const reply = await callJsonOrNull<Reply>(method, address, fallback, options)
  if (reply === null) throw unexpected(fallback)
  return withoutHoles(reply, options)
}

/** A list, with its sound rows. */
export async function callList<Row>(
  method: Method,
  address: string,
  fallback: TextKey,
  options?: CallOptions,
): Promise<Row[]> {
  const reply = await read<(Row | null)[]>(method, address, fallback, options)
  if (!Array.isArray(reply)) throw unexpected(fallback)
  return soundRows(reply, fallback, options)
}

/**
 * For calls that hold up others, or the first screen: a cloud that accepts them and never answers counts as out of reach.
 */
export const inTime = (): CallOptions => ({ signal: AbortSignal.timeout(30_000) })

/**
 * For calls that wait for a tool, a mail server or another service: those give up by themselves, and their reason says
 * more than ours. Beyond this nobody is kept waiting.
 */
export const inMinutes = (): CallOptions => ({ isLong: true, signal: AbortSignal.timeout(5 * 60_000) })

/** The text of a reply. `Response.text()` takes several times as long for one of megabytes, and the page stands still. */
async function readText({ body }: Response) {
  const decoder = new TextDecoder()
  let whole = ''
  if (body) for await (const piece of body) whole += decoder.decode(piece, { stream: true })
  return whole + decoder.decode()
}

async function read<Reply>(
  method: Method,
  address: string,
  fallback: TextKey,
  options?: CallOptions,
): Promise<Reply | null> {
  const reply = await readText(await requestInTime(method, address, fallback, options))
  if (!reply.trim()) return null
  try {
    return parseReply(reply, options) as Reply
  } catch (error) {
    throw unexpected(fallback, error)
  }
}

/** For a route that may answer without a body. */
export async function callJsonOrNull<Reply>(
  method: Method,
  address: string,
  fallback: TextKey,
  options?: CallOptions,
): Promise<Reply | null> {
  const reply = await read<Reply>(method, address, fallback, options)
  const isSound = Array.isArray(reply) ? options?.mayBeList : reply === null || isWholeFor(options)(reply)
  if (!isSound) throw unexpected(fallback)
  return reply
}

/** For a read whose 404 says that there is nothing. */
export async function readIfAny<Reply>(
  address: string,
  fallback: TextKey,
  options?: CallOptions,
): Promise<Reply | null> {
  const missing = new Error('Nothing there.')
  const refusal = (_: unknown, status: number) => (status === 404 ? missing : undefined)
  try {
    return await callJsonOrNull<Reply>('GET', address, fallback, { ...options, refusal })
  } catch (error) {
    if (error === missing) return null
    throw error
  }
}

/** The events of a reply, in order, until the stream ends or the signal aborts it. */
export async function* streamEvents(method: Method, address: string, fallback: TextKey, options?: CallOptions) {
  yield* parseSseResponse(await request(method, address, fallback, options))
}

/** The bytes behind an address, with their type. */
export async function fetchFile(address: string, fallback: TextKey, signal?: AbortSignal): Promise<Blob> {
  return (await request('GET', address, fallback, { signal })).blob()
}

/** Has the browser save the file behind an address. */
export async function download(address: string, fallback: TextKey, filename: string): Promise<void> {
  const link = document.createElement('a')
  link.href = URL.createObjectURL(await fetchFile(address, fallback))
  link.download = filename
  link.click()
  URL.revokeObjectURL(link.href)
}
