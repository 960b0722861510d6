/** Checks of what the page sends; a refusal is a short English message that the page gets to see. */

export function assertRecord(input: unknown): Record<string, unknown> {
  if (typeof input !== 'object' || input === null) throw new Error('Invalid IPC input.')
  return input as Record<string, unknown>
}

export function assertString(value: unknown, field: string): string {
  if (typeof value !== 'string' || !value.trim()) throw new Error(`Invalid ${field}.`)
  return value.trim()
}

export const assertStringField = (record: Record<string, unknown>, field: string) => assertString(record[field], field)

/** Nothing, null and the empty text count as left out; a blank text does not. */
export function optionalStringField(record: Record<string, unknown>, field: string): string | undefined {
  const value = record[field]
  return value === undefined || value === null || value === '' ? undefined : assertString(value, field)
}
