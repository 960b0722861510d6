import { text } from '../core/i18n.ts'
import type { TextKey } from '../core/texts.ts'
import { fillParts } from './plain-parts.ts'

/** What a caller needs of a reply, and what becomes of it. */
export interface Needs {
  /**
   * Parts of the reply, or of each row, that are lists: without them it counts as none. One whose name ends with `?` may
   * be missing.
   */
  lists?: readonly string[]
  /** Parts that are records, without which the rest says nothing. */
  records?: readonly string[]
  /**
   * Parts that people edit: a form without the stored words would be saved over them. One whose name ends with `?` may
   * be missing, where nothing has been written yet.
   */
  texts?: readonly string[]
  /** What is read in the place of a part that is missing, or of another kind: the rest still shows. */
  plain?: Readonly<Record<string, unknown>>
  /** It is saved as a whole: a row that is missing here would be deleted, and a text that is cut here stored cut. */
  isSavedWhole?: boolean
}

/** A reply that is no JSON, or of another kind than the caller reads: like any that could not be loaded. */
export const unexpected = (fallback: TextKey, cause?: unknown) => new Error(text(fallback), { cause })

type Check = (part: unknown) => boolean
const isRecord: Check = (part) => typeof part === 'object' && part !== null && !Array.isArray(part)
const isText: Check = (part) => typeof part === 'string'
const isListWithoutHoles: Check = (part) => Array.isArray(part) && !part.includes(null)

/** A dot leads into a part, and into each row of a list. */
const checkOf = (name: string, isIt: Check) =>
  name.split('.').reduceRight<Check>((isNextIt, step) => {
    const isRowIt = (row: unknown) => isNextIt((row as Record<string, unknown> | null | undefined)?.[step])
    return (part) => (Array.isArray(part) ? part.every(isRowIt) : isRowIt(part))
  }, isIt)

/** Whether a record has all that is needed. Made once for all rows of a list, which may be thousands. */
export function isWholeFor({ lists = [], records = [], texts = [], isSavedWhole }: Needs = {}): Check {
  const checksOf = (names: readonly string[], isIt: Check) =>
    names.map((name) =>
      name.endsWith('?') ? checkOf(name.slice(0, -1), (part) => part == null || isIt(part)) : checkOf(name, isIt),
    )
  const isList = isSavedWhole ? isListWithoutHoles : Array.isArray
  const checks = [...checksOf(lists, isList), ...checksOf(records, isRecord), ...checksOf(texts, isText)]
  return (record) => checks.every((isMet) => isMet(record))
}

const shortened = new WeakMap<object, Set<string>>()
const noteShortened = (record: object, list: string) =>
  shortened.set(record, (shortened.get(record) ?? new Set()).add(list))
/** Whether rows of this list of a record could not be read: saved as it is here, it would lose them. */
export const isShortened = (record: object, list: string) => shortened.get(record)?.has(list) ?? false

/**
 * What is no row in a part that is a list doesn't hide the others, whatever stands there: `mend` knows only records.
 * Steps stay: others name them by their places.
 */
export function withoutHoles<Whole>(record: Whole, { lists = [], plain = {} }: Needs = {}): Whole {
  const parts = record as Record<string, unknown[] | undefined>
  for (const given of lists) {
    const name = given.replace('?', '')
    // What may be missing is read with a default, which `null` would get past.
    if (name !== given && parts[name] === null) delete parts[name]
    const rows = name === 'steps' || !parts[name]?.includes(null) ? [] : parts[name].filter((row) => row !== null)
    if (!rows.length) continue
    parts[name] = rows
    noteShortened(parts, name)
  }
  return fillParts(record, plain as Partial<Whole>)
}

/**
 * What is no row, or none that can be read, doesn't hide the others, but a list whose records all can't be read is no
 * empty one.
 */
export function soundRows<Row>(rows: readonly (Row | null)[], fallback: TextKey, needs?: Needs): Row[] {
  const isWhole = isWholeFor(needs)
  const sound = rows.filter((row) => row !== null && isWhole(row)) as Row[]
  const isEnough = needs?.isSavedWhole
    ? sound.length === rows.length
    : sound.length > 0 || rows.every((row) => row === null)
  if (!isEnough) throw unexpected(fallback)
  return sound.map((row) => withoutHoles(row, needs))
}

/** What is saved as a whole and came without some of its rows, by the names that its readers give it. */
const readInPart = new Set<string>()
export function noteReading(name: string, isInPart: boolean) {
  if (isInPart) readInPart.add(name)
  else readInPart.delete(name)
}
export const wasReadInPart = (name: string) => readInPart.has(name)
/** Whoever reads thousands of sound records has no names to make for them while there is nothing to forget. */
export const isAnythingInPart = () => readInPart.size > 0
/** Saved as it is here, it would lose what could not be read. Like a cloud that refuses it: nobody tries again. */
export function refuseReadInPart(name: string, fallback: TextKey) {
  if (wasReadInPart(name)) throw Object.assign(unexpected(fallback), { status: 422 })
}

/** Longer than any that people write, which may be saved again with the rest of their record. */
const LONGEST_NAME = 100_000
/** A window stands still for as long as it takes to lay out a title of megabytes. */
const ENDLESS_NAME = /"(?:name|title|label|subject|objective)":"[^"]{100000}/
function cutNames(key: string, value: unknown) {
  if (typeof value !== 'string' || !/^(?:name|title|label|subject|objective)$/.test(key)) return value
  return value.length > LONGEST_NAME ? `${value.slice(0, LONGEST_NAME)}…` : value
}

/** Only in a list does a record stand beside `null`, or `null` alone. */
const HOLE = /null,\{|\},null|:\[null\]/
/** What is no row in a list of records, however deep, doesn't hide the others. A step keeps its place, as above. */
function mend(this: object, key: string, value: unknown): unknown {
  if (!Array.isArray(value)) return cutNames(key, value)
  const rows: unknown[] = value
  const isEmpty = key !== '' && rows.length === 1
  if (!rows.includes(null) || !(isEmpty || rows.some(isRecord))) return rows
  if (key === 'steps') return rows.map((row) => row ?? {})
  noteShortened(this, key)
  return rows.filter((row) => row !== null)
}

/** A reply that isn't empty. One in which nothing needs mending is read several times as fast. */
export function parseReply(reply: string, { isSavedWhole = false }: Needs = {}): unknown {
  const needsMending = !isSavedWhole && (ENDLESS_NAME.test(reply) || HOLE.test(reply))
  return JSON.parse(reply, needsMending ? mend : undefined)
}
