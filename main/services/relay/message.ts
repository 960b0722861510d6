import type { DesktopApiBody, DesktopApiHead, DesktopApiResponse } from '../../../shared/bridge/api.ts'

const PASSED_ON: Record<string, string> = {
  accept: 'Accept',
  'content-type': 'Content-Type',
  'if-match': 'If-Match',
  'if-none-match': 'If-None-Match',
  range: 'Range',
  // Which window changed a dashboard: it ignores the news of its own change.
  'x-cockpit-client': 'X-Cockpit-Client',
}

const canonicalApiHeaderName = (name: string) => (name.startsWith('x-quillon-') ? name : PASSED_ON[name])

/** Of the page's headers, those that say something about the call; who calls is the main process's to say. */
export function sanitizeApiHeaders(given: Record<string, string>, body: DesktopApiBody): Record<string, string> {
  const headers: Record<string, string> = {}
  for (const [name, value] of Object.entries(given)) {
    const known = canonicalApiHeaderName(name.trim().toLowerCase())
    if (known) headers[known] = value
  }
  if (body.kind === 'text') headers['Content-Type'] ??= 'application/json'
  if (body.kind === 'base64' && body.contentType) headers['Content-Type'] = body.contentType
  // The HTTP client names the type itself, with the boundary that it draws.
  if (body.kind === 'formData') delete headers['Content-Type']
  return headers
}

const bytesOf = (base64: string) => Buffer.from(base64, 'base64') as Uint8Array<ArrayBuffer>

/** `take` gives the bytes of a file that was sent ahead. */
export function toRequestBody(
  body: DesktopApiBody,
  take: (id: string) => Uint8Array<ArrayBuffer>,
): string | Uint8Array<ArrayBuffer> | FormData | undefined {
  switch (body.kind) {
    case 'empty':
      return undefined
    case 'text':
      return body.text
    case 'base64':
      return bytesOf(body.base64)
    case 'formData': {
      const form = new FormData()
      for (const entry of body.entries) {
        if (entry.kind === 'field') form.append(entry.name, entry.value)
        else {
          const type = entry.contentType ?? 'application/octet-stream'
          const bytes = entry.kind === 'kept' ? take(entry.id) : bytesOf(entry.base64)
          form.append(entry.name, new Blob([bytes], { type }), entry.filename)
        }
      }
      return form
    }
  }
}

/** Answers without a body, for which a response object may not even have an empty one. */
export const isNullBodyStatus = (status: number) => [101, 204, 205, 304].includes(status)

export const toDesktopApiHead = ({ status, statusText, headers }: Response): DesktopApiHead => ({
  status,
  statusText,
  headers: Object.fromEntries([...headers].filter(([name]) => name !== 'set-cookie')),
})

export async function toDesktopApiResponse(response: Response): Promise<DesktopApiResponse> {
  const head = toDesktopApiHead(response)
  if (isNullBodyStatus(response.status)) return head
  const bytes = Buffer.from(await response.arrayBuffer())
  return bytes.length > 0 ? { ...head, bodyBase64: bytes.toString('base64') } : head
}

/** Routes that open a session answer with its token, which the page never gets to hold. */
export async function withoutAccessToken(path: string, response: Response): Promise<Response> {
  const opensSessions = path.startsWith('/auth/') || path.startsWith('/invitations/')
  if (!opensSessions || !response.headers.get('content-type')?.includes('json')) return response
  const text = await response.text()
  if (!text.includes('access_token')) return sameAnswer(response, text)
  const { access_token: _token, ...rest } = JSON.parse(text) as Record<string, unknown>
  return sameAnswer(response, JSON.stringify(rest))
}

function sameAnswer({ status, statusText, headers }: Response, text: string) {
  const kept = new Headers(headers)
  kept.delete('content-length')
  return new Response(isNullBodyStatus(status) ? null : text, { status, statusText, headers: kept })
}

/** A path for the log: neither its query nor the secret of an invitation. */
export const loggedPath = (path: string) => path.replace(/\?.*/s, '').replace(/(\/invitations\/+)[^/]+/, '$1***')
