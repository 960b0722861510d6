/*
 * Small pieces that the event blocks share: a duration, a disclosure of the raw payload and a
 * reader of step numbers.
 */
import { Timer } from 'lucide-react'
import { useText } from '../../../../core/i18n.ts'
import { formatSeconds } from '../../runs/formats.ts'
import type { Fields } from '../../test-run/events.ts'
import { JsonDisclosure } from '../JsonDisclosure.tsx'
import { listOf, numberOf } from '../../test-run/payload.ts'

/**
 * Compares with undefined, so a duration of 0 is shown and an unreadable one draws nothing.
 */
export function Seconds({ milliseconds }: { milliseconds: unknown }) {
  const known = numberOf(milliseconds)
  return (
    known !== undefined && (
      <span className="inline-flex items-center gap-1">
        <Timer size={12} aria-hidden />
        {formatSeconds(known, 2)}
      </span>
    )
  )
}

/** The rest of what was said, where there is more than what is shown already. */
export function Rest({ payload, known }: { payload: Fields; known: string }) {
  const t = useText()
  const hasMore = Object.keys(payload).some((name) => name !== known)
  return hasMore && <JsonDisclosure label={t('pipelines.testRun.rawResponse')} data={payload} />
}

/**
 * Entries that are no numbers are dropped, while step 0 stays because the filter tests for
 * undefined only.
 */
export const stepIndicesOf = (value: unknown): number[] =>
  listOf(value)
    .map(numberOf)
    .filter((step) => step !== undefined)
