import type { DesktopApiBody, DesktopApiFormEntry, DesktopApiRequest } from '../../../shared/bridge/api.ts'
import { assertRecord, assertString, assertStringField, optionalStringField } from '../input.ts'

/**
 * The first segment of every call that the page may make. What the cloud offers to others stays out: `/.well-known`,
 * `/health`, `/integrations`, `/mcp`, `/public` and `/webhooks`.
 */
const ALLOWED_API_PREFIXES = [
  '/admin',
  '/agent-runtime',
  '/ai',
  '/ai-config',
  '/ai-reviews',
  '/api-tokens',
  '/auth',
  '/automations',
  '/cards',
  '/comments',
  '/communications',
  '/documents',
  '/errors',
  '/feedback',
  '/github',
  '/invitations',
  '/labels',
  '/media-assets',
  '/memory',
  '/notifications',
  '/organizations',
  '/orgs',
  '/pipeline-runs',
  '/pipelines',
  '/plugins',
  '/project-drafts',
  '/roles',
  '/skills',
  '/teams',
  '/telemetry',
  '/workspaces',
]

/** Opens a session for a program on this computer: whoever asks with a session at hand is given another one's token. */
const DESKTOP_SIGN_IN = /^\/auth\/+desktop(?:\/|$)/i

const METHODS = ['GET', 'POST', 'PUT', 'PATCH', 'DELETE', 'HEAD', 'OPTIONS']
const NOWHERE = 'https://relay.invalid'
const MAX_PART_BYTES = 50 * 1024 * 1024

/** The parser leaves these steps up alone, but a server before the cloud may read an escaped slash as a slash. */
const ESCAPED_CLIMB = /(?:\/|%2f|%5c)(?:\.|%2e){2}(?:\/|%2f|%5c|$)/i

export interface CheckedApiRequest {
  path: string
  method: string
  headers: Record<string, string>
  body: DesktopApiBody
}

function isAllowedApiPath({ pathname }: URL) {
  if (!ALLOWED_API_PREFIXES.some((prefix) => pathname === prefix || pathname.startsWith(`${prefix}/`))) return false
  // A server may read an escaped letter as the letter, and then leave out `/./`.
  const spelledOut = pathname.replace(/%([2-7][0-9a-f])/gi, (_escape, code: string) =>
    String.fromCharCode(Number.parseInt(code, 16)),
  )
  return !DESKTOP_SIGN_IN.test(new URL(spelledOut, NOWHERE).pathname)
}

/** Returns the path as the address parser reads it: that is what is judged, and what is called. */
export function assertApiPath(path: string): string {
  if (!path.startsWith('/') || path.startsWith('//') || path.includes('\\')) throw new Error('Invalid API path.')
  const url = new URL(path, NOWHERE)
  // The parser drops tabs and line breaks, which can hide a second leading slash.
  if (url.origin !== NOWHERE) throw new Error('External API URLs are not allowed.')
  if (ESCAPED_CLIMB.test(url.pathname)) throw new Error('Invalid API path.')
  const normalized = url.pathname + url.search
  if (!isAllowedApiPath(url)) throw new Error(`API route is not allowed: ${normalized}`)
  return normalized
}

function assertHeaders(value: unknown): Record<string, string> {
  if (value === undefined || value === null) return {}
  if (typeof value !== 'object' || Array.isArray(value)) throw new Error('Invalid headers.')
  for (const [name, text] of Object.entries(value))
    if (typeof text !== 'string') throw new Error(`Invalid headers.${name}.`)
  return value as Record<string, string>
}

export function assertBase64(value: unknown): string {
  if (typeof value !== 'string' || Math.floor((value.length * 3) / 4) > MAX_PART_BYTES)
    throw new Error('Invalid API payload.')
  const digits = value.endsWith('==') ? value.slice(0, -2) : value.endsWith('=') ? value.slice(0, -1) : value
  if (/[^A-Za-z0-9+/]/.test(digits)) throw new Error('Invalid API payload.')
  return value
}

const contentTypeOf = (record: Record<string, unknown>) => {
  const contentType = optionalStringField(record, 'contentType')
  return contentType ? { contentType } : {}
}

function assertFormEntry(value: unknown): DesktopApiFormEntry {
  const entry = assertRecord(value)
  if (entry['kind'] === 'field') {
    // Whatever a person wrote or left out arrives as it is.
    if (typeof entry['value'] !== 'string') throw new Error('Invalid value.')
    return { kind: 'field', name: assertStringField(entry, 'name'), value: entry['value'] }
  }
  if (entry['kind'] !== 'file' && entry['kind'] !== 'kept') throw new Error('Invalid formData entry kind.')
  const file = {
    name: assertStringField(entry, 'name'),
    filename: assertStringField(entry, 'filename'),
    ...contentTypeOf(entry),
  }
  return entry['kind'] === 'kept'
    ? { kind: 'kept', ...file, id: assertApiStreamId(entry['id']) }
    : { kind: 'file', ...file, base64: assertBase64(entry['base64']) }
}

function assertBody(value: unknown): DesktopApiBody {
  if (value === undefined || value === null) return { kind: 'empty' }
  const body = assertRecord(value)
  switch (assertStringField(body, 'kind')) {
    case 'empty':
      return { kind: 'empty' }
    case 'text':
      return { kind: 'text', text: assertStringField(body, 'text') }
    case 'base64':
      return { kind: 'base64', base64: assertBase64(body['base64']), ...contentTypeOf(body) }
    case 'formData': {
      const { entries } = body
      if (!Array.isArray(entries)) throw new Error('Invalid formData entries.')
      return { kind: 'formData', entries: entries.map(assertFormEntry) }
    }
    default:
      throw new Error('Invalid API body kind.')
  }
}

export function assertApiFetchRequest(input: unknown): CheckedApiRequest {
  const record = assertRecord(input) as unknown as DesktopApiRequest
  const path = assertApiPath(assertString(record.path, 'path'))
  const method = record.method ? String(record.method).toUpperCase() : 'GET'
  if (!METHODS.includes(method)) throw new Error('Invalid API method.')
  const headers = assertHeaders(record.headers)
  const body = assertBody(record.body)
  if (body.kind !== 'empty' && (method === 'GET' || method === 'HEAD'))
    throw new Error('GET and HEAD API requests cannot include a body.')
  return { path, method, headers, body }
}

/**
 * Whether a person has changed something with it. An upload is none: it takes its time, and whoever leaves has given it
 * up. Nobody waits for reports about the program either.
 */
export const isChange = ({ method, path, body }: CheckedApiRequest) =>
  !['GET', 'HEAD', 'OPTIONS'].includes(method) &&
  (body.kind === 'text' || body.kind === 'empty') &&
  !/^\/(?:errors|telemetry)\b/.test(path)

export function assertApiStreamId(value: unknown): string {
  const id = assertString(value, 'requestId')
  if (!/^[0-9a-f-]{36}$/i.test(id)) throw new Error('Invalid API stream id.')
  return id
}
