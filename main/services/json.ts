/** Reading records whose shape somebody else decides. */
export type JsonRecord = Record<string, unknown>

export const isRecord = (value: unknown): value is JsonRecord =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

export const recordOf = (value: unknown): JsonRecord => (isRecord(value) ? value : {})
export const textOf = (value: unknown): string => (typeof value === 'string' ? value : '')

/** What an error says that arrived as a value: a record with a message, or the words alone. */
export const errorTextOf = (error: unknown): string => textOf(recordOf(error)['message']) || textOf(error)

/** A line of a tool's output, when it is an object. */
export function parseJsonLine(line: string): JsonRecord | undefined {
  // A refusal of the parser costs a hundred times the look, and a tool may print megabytes of plain text.
  if (!/^\s*\{/.test(line)) return undefined
  try {
    const value: unknown = JSON.parse(line)
    return isRecord(value) ? value : undefined
  } catch {
    return undefined
  }
}

/** The kind of a record, in either of its usual places. */
export const rawTypeOf = (record: JsonRecord | undefined) => textOf(record?.['type']) || textOf(record?.['event'])
