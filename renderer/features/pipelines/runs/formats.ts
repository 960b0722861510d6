import { formatTime } from '../../../ui/format/date-format.ts'
import { formatNumber } from '../../../ui/format/number-format.ts'

const exactly = (digits: number) => ({ minimumFractionDigits: digits, maximumFractionDigits: digits })

/** `12.3s` */
export const formatSeconds = (ms: number, digits = 1) => `${formatNumber(ms / 1000, exactly(digits))}s`

/** Calls of a model cost fractions of a cent. */
export const formatCost = (dollars: number) =>
  formatNumber(dollars, { style: 'currency', currency: 'USD', ...exactly(4) })

const CLOCK = { hour: '2-digit', minute: '2-digit', second: '2-digit', hourCycle: 'h23' } as const
export const formatEventTime = (timestamp: string) =>
  Number.isNaN(Date.parse(timestamp)) ? timestamp : formatTime(timestamp, CLOCK)
