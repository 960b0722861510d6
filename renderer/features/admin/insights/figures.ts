import { formatNumber } from '../../../ui/format/number-format.ts'

const NONE = '—'

/** 999.6 reads "1000 ms", 1000 reads "1.0 s". */
export const formatDurationMs = (ms: number) =>
  ms >= 1000
    ? `${formatNumber(ms / 1000, { minimumFractionDigits: 1, maximumFractionDigits: 1 })} s`
    : `${formatNumber(Math.round(ms), { useGrouping: false })} ms`

/** How long a page of the website takes; absent where nothing was measured. */
export const formatVital = (ms: number | null) =>
  ms === null ? NONE : `${formatNumber(ms, { maximumFractionDigits: 0 })} ms`

/** How much a page moves while it loads has no unit. */
export const formatShift = (shift: number | null) =>
  shift === null ? NONE : formatNumber(shift, { minimumFractionDigits: 3, maximumFractionDigits: 3 })
