import { readNumber } from '../../../ui/fields/number.ts'
import type { Language } from '../../../core/i18n.ts'

const MOST = 999
const LEAST_FIRST = 3

export const asLimit = (value: number) => Math.min(MOST, Math.max(1, Math.round(value)))

/** Null where the limit was taken away, undefined where it can't be read. */
export function readLimit(typed: string, language: Language): number | null | undefined {
  if (!typed.trim()) return null
  const value = readNumber(typed, language)
  return value === undefined ? undefined : asLimit(value)
}

/** What is proposed first: one more card than there are. */
export const firstLimit = (count: number) => Math.max(LEAST_FIRST, count + 1)

export function roomOf(count: number, limit: number | null) {
  if (limit === null) return { isFull: false, left: 0, fill: 0 }
  return {
    isFull: count >= limit,
    left: Math.max(0, limit - count),
    fill: Math.min(100, Math.round((count / limit) * 100)),
  }
}
