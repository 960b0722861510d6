/**
 * What crosses between page and main process is JSON here, while Electron clones values. Byte arrays and absent
 * values are the two kinds that the program sends and that JSON would change.
 */
type Json = unknown

export function encode(value: unknown): Json {
  if (value === undefined) return { $: 'undefined' }
  if (value instanceof Uint8Array) return { $: 'bytes', base64: Buffer.from(value).toString('base64') }
  if (Array.isArray(value)) return value.map(encode)
  if (value === null || typeof value !== 'object') return value
  return Object.fromEntries(
    Object.entries(value)
      .filter(([, field]) => field !== undefined && typeof field !== 'function')
      .map(([name, field]) => [name, encode(field)]),
  )
}

export function decode(value: Json): unknown {
  if (Array.isArray(value)) return value.map(decode)
  if (value === null || typeof value !== 'object') return value
  const record = value as Record<string, unknown>
  if (record['$'] === 'undefined') return undefined
  if (record['$'] === 'bytes') return new Uint8Array(Buffer.from(String(record['base64']), 'base64'))
  return Object.fromEntries(Object.entries(record).map(([name, field]) => [name, decode(field)]))
}
