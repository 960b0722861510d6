import type { TextKey } from '../../../core/texts.ts'

/** For how long back a tab reckons its figures. */
export const ADMIN_PERIODS = ['7d', '30d', '90d', '1y'] as const
export type AdminPeriod = (typeof ADMIN_PERIODS)[number]

export const periodLabel = (period: AdminPeriod): TextKey => `admin.period.${period}`

const DAYS = { '7d': 7, '30d': 30, '90d': 90 }
const BUCKETS = { '7d': 'day', '30d': 'day', '90d': 'week', '1y': 'month' } as const

/**
 * From when to when a period reaches now, and into what its figures are summed. Reckon it inside a load, never while
 * drawing: it is another one at each moment.
 */
export function adminPeriodRange(period: AdminPeriod, now = new Date()) {
  const from = new Date(now)
  if (period === '1y') from.setFullYear(from.getFullYear() - 1)
  else from.setTime(from.getTime() - DAYS[period] * 86_400_000)
  return { period: BUCKETS[period], from: from.toISOString(), to: now.toISOString() }
}
