import type { ApiBridge, DesktopApiBody, DesktopApiFormEntry, DesktopApiRequest } from '../../shared/bridge/api.ts'

const SLICE = 32_768

/** The browser does it itself, many times faster; the language's types do not know yet. */
type Bytes = Uint8Array & { toBase64?(): string }

function toBase64(bytes: Bytes): string {
  if (bytes.toBase64) return bytes.toBase64()
  let text = ''
  for (let at = 0; at < bytes.length; at += SLICE) text += String.fromCharCode(...bytes.subarray(at, at + SLICE))
  return btoa(text)
}

/** The main process takes no larger file, whose size it reckons from the base64 text. */
const PART_LIMIT = 50 * 1024 * 1024
const isOversized = (part: unknown) => part instanceof Blob && Math.ceil(part.size / 3) * 3 > PART_LIMIT

export const hasOversizedPart = (body: unknown) =>
  body instanceof FormData ? [...body.values()].some(isOversized) : isOversized(body)

const bytesOf = async (blob: Blob) => toBase64(new Uint8Array(await blob.arrayBuffer()))
const typeOf = ({ type }: Blob) => (type ? { contentType: type } : {})

/** From this size on, files travel one by one before their call. */
const AT_ONCE = 8 * 1024 * 1024

type KeepFile = ApiBridge['keepFile']

async function formEntries(form: FormData, keepFile: KeepFile): Promise<DesktopApiFormEntry[]> {
  const fields: DesktopApiFormEntry[] = []
  const files: DesktopApiFormEntry[] = []
  const sizes = [...form.values()].map((value) => (typeof value === 'string' ? 0 : value.size))
  const isLarge = sizes.reduce((sum, size) => sum + size, 0) > AT_ONCE
  for (const [name, value] of form) {
    if (typeof value === 'string') {
      fields.push({ kind: 'field', name, value })
      continue
    }
    const file = { name, filename: value.name || 'upload', ...typeOf(value) }
    const base64 = await bytesOf(value)
    if (!isLarge) files.push({ kind: 'file', ...file, base64 })
    else {
      const id = crypto.randomUUID()
      await keepFile(id, base64)
      files.push({ kind: 'kept', ...file, id })
    }
  }
  return [...fields, ...files]
}

async function toDesktopBody(body: BodyInit | null | undefined, keepFile: KeepFile): Promise<DesktopApiBody> {
  if (body == null) return { kind: 'empty' }
  if (typeof body === 'string') return { kind: 'text', text: body }
  if (body instanceof URLSearchParams) return { kind: 'text', text: body.toString() }
  if (body instanceof FormData) return { kind: 'formData', entries: await formEntries(body, keepFile) }
  if (body instanceof Blob) return { kind: 'base64', ...typeOf(body), base64: await bytesOf(body) }
  if (body instanceof ArrayBuffer) return { kind: 'base64', base64: toBase64(new Uint8Array(body)) }
  if (ArrayBuffer.isView(body))
    return { kind: 'base64', base64: toBase64(new Uint8Array(body.buffer, body.byteOffset, body.byteLength)) }
  throw new Error('This request body is not supported by Quillon transport.')
}

/** A fetch call as the main process takes it. */
export const toDesktopRequest = async (
  path: string,
  init: RequestInit,
  keepFile: KeepFile,
): Promise<DesktopApiRequest> => ({
  path,
  method: init.method?.toUpperCase() ?? 'GET',
  headers: Object.fromEntries(new Headers(init.headers)),
  body: await toDesktopBody(init.body, keepFile),
})
