import { isRecord, type Fields } from '../test-run/events.ts'

export type JsonValue = Fields | readonly unknown[]

/** A value that stands in a text, and the words around it. */
export interface FoundJson {
  value: JsonValue
  before: string
  after: string
}

const FENCE = '```'

/** Undefined for what is no JSON. */
export function parseJson(text: string): unknown {
  try {
    return JSON.parse(text) as unknown
  } catch {
    return undefined
  }
}

const parseValue = (text: string): JsonValue | undefined => {
  const value = parseJson(text)
  return typeof value === 'object' && value !== null ? (value as JsonValue) : undefined
}

const opensValue = (text: string) => text.startsWith('{') || text.startsWith('[')

/** From an opening bracket to the one that closes it, or null. Looks at each character once. */
export function leadingJsonSlice(text: string): string | null {
  const closers: string[] = []
  let isQuoted = false
  for (let at = 0; at < text.length; at++) {
    const character = text[at]!
    if (isQuoted) {
      if (character === '\\') at++
      else if (character === '"') isQuoted = false
    } else if (character === '"') isQuoted = true
    else if (character === '{') closers.push('}')
    else if (character === '[') closers.push(']')
    else if ((character === '}' || character === ']') && closers.pop() !== character) return null
    if (!closers.length) return at ? text.slice(0, at + 1) : null
  }
  return null
}

/** `[1]` and `- [ ]` are written by people, and `{}` says nothing. */
const isNoProse = (value: JsonValue | undefined): value is JsonValue =>
  isRecord(value) ? Object.keys(value).length > 0 : isRecord(value?.[0])

function findFrom(text: string, start: number): FoundJson | null {
  const slice = leadingJsonSlice(text.slice(start))
  const value = slice === null ? undefined : parseValue(slice)
  return slice !== null && isNoProse(value)
    ? { value, before: text.slice(0, start), after: text.slice(start + slice.length) }
    : null
}

function findFenced(text: string, start: number): FoundJson | null {
  const end = text.indexOf(FENCE, start + FENCE.length)
  if (end < 0) return null
  const value = parseValue(text.slice(start + FENCE.length, end).replace(/^json/i, ''))
  return value ? { value, before: text.slice(0, start), after: text.slice(end + FENCE.length) } : null
}

/**
 * The object or list that a machine has written into a text: the whole text, the first fence, or the first object.
 * Every other bracket belongs to the prose.
 */
export function findJson(given: string): FoundJson | null {
  const text = given.replace(/^\uFEFF/, '').trim()
  if (opensValue(text)) {
    const value = parseValue(text)
    return value ? { value, before: '', after: '' } : findFrom(text, 0)
  }
  if (text.length > 1 && text.startsWith('"') && text.endsWith('"')) {
    const inner = parseJson(text)
    if (typeof inner === 'string' && opensValue(inner.trim())) return findJson(inner)
  }
  const fence = text.indexOf(FENCE)
  const fenced = fence < 0 ? null : findFenced(text, fence)
  if (fenced) return fenced
  // What stands in a fence of another kind is code.
  const brace = text.slice(0, fence < 0 ? undefined : fence).indexOf('{')
  return brace < 0 || text[brace - 1] === '`' ? null : findFrom(text, brace)
}

/** Written for people to read, or null for what is no JSON. */
export function prettyJsonText(text: string): string | null {
  const trimmed = text.trim()
  const isWhole =
    (trimmed.startsWith('{') && trimmed.endsWith('}')) || (trimmed.startsWith('[') && trimmed.endsWith(']'))
  const value = isWhole ? parseValue(trimmed) : undefined
  return value ? toJson(value) : null
}

export const toJson = (value: unknown) => JSON.stringify(value, null, 2) ?? String(value)
