import { UserFacingError } from '../../core/errors.ts'
import { isSame } from '../../core/is-same.ts'
import { text } from '../../core/i18n.ts'
import type { ComparedText } from '../compare/types.ts'

/**
 * What a save ends with when somebody else has changed the same meanwhile: nothing was sent. Tried once more, it stores
 * over their words.
 */
export class OvertakenError extends UserFacingError {
  readonly status = 409
  /** What was written here and there, where it can be shown. */
  readonly texts: readonly ComparedText[]
  constructor(texts: readonly ComparedText[] = []) {
    super(text('forms.changedElsewhere'))
    this.texts = texts
  }
}

/** The content of a field or of a whole form, for people to compare. */
export function readable(value: unknown): string {
  if (Array.isArray(value)) return value.map(readable).join('\n')
  if (value === null || value === undefined) return ''
  if (typeof value === 'string') return value
  if (typeof value !== 'object') return JSON.stringify(value)
  const parts = Object.entries(value).flatMap(([name, part]) => (/^id$|Id$/.test(name) ? [] : readable(part)))
  return parts.filter(Boolean).join(' · ')
}

/** A content as `useFormAutosave` knows it: the text itself, or JSON. */
function parse(key: string): unknown {
  try {
    return JSON.parse(key)
  } catch {
    return key
  }
}

export const overtakenBy = (mine: string, theirs: string) =>
  new OvertakenError([{ mine: readable(parse(mine)), theirs: readable(parse(theirs)), isPlain: true }])

/** What somebody has written into such a content, without what stood there before. */
export function ownWords(mine: string, before: string) {
  const [now, then] = [parse(mine), parse(before)]
  if (now === null || typeof now !== 'object') return readable(now)
  const known = Object.entries(then ?? {})
  return readable(Object.entries(now).flatMap((part) => (known.some((one) => isSame(one, part)) ? [] : [part[1]])))
}
