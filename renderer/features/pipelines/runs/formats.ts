import { currentLanguage } from '../../../core/i18n.ts'
import { formatTime } from '../../../ui/format/date-format.ts'
import { formatNumber } from '../../../ui/format/number-format.ts'
import { formatDuration } from './run-status.ts'

const exactly = (digits: number) => ({ minimumFractionDigits: digits, maximumFractionDigits: digits })

/** `12.3s`, in French `12,3 s`. Nobody reads tenths behind minutes. */
export const formatSeconds = (ms: number, digits = 1) =>
  ms >= 60_000
    ? formatDuration(ms)
    : `${formatNumber(ms / 1000, exactly(digits))}${currentLanguage() === 'fr' ? '\u00a0s' : 's'}`

/** Calls of a model cost fractions of a cent. */
export const formatCost = (dollars: number) =>
  formatNumber(dollars, { style: 'currency', currency: 'USD', currencyDisplay: 'narrowSymbol', ...exactly(4) })

const SIZE_UNITS = { en: ['B', 'KB', 'MB', 'GB'], fr: ['o', 'Ko', 'Mo', 'Go'] } as const

/** `1.5 KB`, `184 KB`: what a run takes up, as far as it is known. */
export function formatRetentionBytes(bytes: number | null | undefined): string {
  if (!bytes || !(bytes > 0)) return '-'
  const units = SIZE_UNITS[currentLanguage()]
  const unit = Math.min(units.length - 1, Math.floor(Math.log2(bytes) / 10))
  const size = bytes / 1024 ** unit
  return `${formatNumber(size, exactly(unit === 0 || size >= 10 ? 0 : 1))} ${units[unit]}`
}

const CLOCK = { hour: '2-digit', minute: '2-digit', second: '2-digit', hourCycle: 'h23' } as const
export const formatEventTime = (timestamp: string) =>
  Number.isNaN(Date.parse(timestamp)) ? timestamp : formatTime(timestamp, CLOCK)
