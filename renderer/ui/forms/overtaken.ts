import { UserFacingError } from '../../core/errors.ts'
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
export function readableKey(key: string) {
  try {
    return readable(JSON.parse(key))
  } catch {
    return key
  }
}

export const overtakenBy = (mine: string, theirs: string) =>
  new OvertakenError([{ mine: readableKey(mine), theirs: readableKey(theirs), isPlain: true }])
