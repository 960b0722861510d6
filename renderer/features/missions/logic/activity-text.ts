/** Makes readable what runners and agents wrote about their work. Whatever is no text counts as empty. */

const LOG_PREFIX = /^\d{4}-\d{2}-\d{2}T\S+\s+(?:WARN|INFO|ERROR)\s+/
const MAX_LENGTH = 260

export type EventData = Record<string, unknown>

const shorten = (text: string, max: number | null) =>
  max !== null && text.length > max ? `${text.slice(0, max - 3).trim()}...` : text

/** One line, without the stamp that logs begin with. */
export const normalizeActivityText = (value: unknown, max: number | null = MAX_LENGTH): string =>
  typeof value === 'string' ? shorten(value.replace(LOG_PREFIX, '').replace(/\s+/g, ' ').trim(), max) : ''

/** Keeps its lines, and one empty line between them at most. */
export const normalizeActivityBlock = (value: unknown): string =>
  typeof value === 'string'
    ? value
        .replaceAll('\r\n', '\n')
        .replace(/[^\S\n]+/g, ' ')
        .replace(/\n{3,}/g, '\n\n')
        .trim()
    : ''

/** The first of the fields that says something. */
export function firstActivityText(data: EventData, fields: readonly string[], max: number | null = MAX_LENGTH): string {
  for (const field of fields) {
    const text = normalizeActivityText(data[field], max)
    if (text) return text
  }
  return ''
}

export function firstActivityBlock(data: EventData, fields: readonly string[]): string {
  for (const field of fields) {
    const text = normalizeActivityBlock(data[field])
    if (text) return text
  }
  return ''
}

/** Where events say in words what happened. */
export const MESSAGE_FIELDS = ['message', 'summary', 'text', 'reason'] as const

const normalizeForComparison = (text: string) => text.trim().toLowerCase().replace(/\s+/g, ' ')
const LEAST_SHARED = 24

/** Finds the texts that say what a given one says. */
export function similarTo(a: string) {
  const one = normalizeForComparison(a)
  return (b: string): boolean => {
    const other = one && normalizeForComparison(b)
    if (!other) return false
    if (one === other) return true
    const [short, long] = one.length <= other.length ? [one, other] : [other, one]
    return short.length >= LEAST_SHARED && long.includes(short)
  }
}
export const isSimilarActivityText = (a: string, b: string) => similarTo(a)(b)

/** What a comment answers, in a line or two. */
export const shortQuote = (text: string) => {
  const line = text.slice(0, 2000).replace(/\s+/g, ' ').trim()
  return line.length > 120 ? `${line.slice(0, 117)}...` : line
}
