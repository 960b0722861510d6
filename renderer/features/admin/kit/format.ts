import { text } from '../../../core/i18n.ts'
import { formatDate, formatDateTime } from '../../../ui/format/date-format.ts'
import { formatNumber } from '../../../ui/format/number-format.ts'

type Time = string | null | undefined

const UNLIMITED = -1

export const formatAdminCount = (count: number) => (count === UNLIMITED ? '∞' : formatNumber(count))

/** 1500 reads "1.5K". */
export function formatAdminCompact(count: number): string {
  const tenths = (value: number) => formatNumber(value, { maximumFractionDigits: 1 })
  if (count >= 1_000_000) return `${tenths(count / 1_000_000)}M`
  return count >= 1000 ? `${tenths(count / 1000)}K` : formatAdminCount(count)
}

const formatEur = (amount: number) => formatNumber(amount, { style: 'currency', currency: 'EUR' })

/** What is less than a cent doesn't read as nothing. */
export const formatAdminEur = (amount: number) =>
  amount > 0 && amount < 0.01 ? `< ${formatEur(0.01)}` : formatEur(amount)

/** From percent, with one decimal: 3.456 reads "3.5%". */
export const formatAdminPercent = (percent: number) =>
  formatNumber(percent / 100, { style: 'percent', minimumFractionDigits: 1, maximumFractionDigits: 1 })

const DAY = { day: '2-digit', month: '2-digit', year: 'numeric' } as const

export const formatAdminDate = (time: Time) => (time ? formatDate(time, DAY) : '—')
export const formatAdminDateTime = (time: Time) =>
  time ? formatDateTime(time, { ...DAY, hour: '2-digit', minute: '2-digit' }) : '—'

/** Day and month, for the axis of a chart. A day alone is that day in every time zone. */
export const formatChartDay = (time: string) => formatDate(time, { day: '2-digit', month: '2-digit' })

const DAY_MS = 86_400_000

/** How long ago somebody signed up. What stays on the screen gets the present from `useNow`. */
export function formatRelativeDay(time: string, now = Date.now()): string {
  const days = Math.max(0, Math.floor((now - Date.parse(time)) / DAY_MS))
  if (days === 0) return text('admin.dashboard.today')
  if (days === 1) return text('admin.dashboard.yesterday')
  if (days < 7) return text('admin.dashboard.daysAgo', { count: days })
  if (days < 30) return text('admin.dashboard.weeksAgo', { count: Math.floor(days / 7) })
  return formatAdminDate(time)
}

export function activityStatus(lastActiveAt: Time, now = Date.now()): 'active' | 'inactive' | 'dormant' {
  const age = lastActiveAt ? now - Date.parse(lastActiveAt) : Infinity
  if (age < 7 * DAY_MS) return 'active'
  return age < 30 * DAY_MS ? 'inactive' : 'dormant'
}

/** Personal organizations are all called alike: their owner tells them apart. */
export const adminOrgLabel = (name: string, isPersonal: boolean, ownerDisplay: string) =>
  isPersonal && ownerDisplay && ownerDisplay !== name
    ? text('admin.dashboard.orgLabelWithOwner', { org: name, owner: ownerDisplay })
    : name
