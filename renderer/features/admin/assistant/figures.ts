import type { PellAnalytics } from '../../../api/admin-pell.ts'
import { formatNumber } from '../../../ui/format/number-format.ts'

const MICRO = 1_000_000
const LEAST_BUDGET = 0.01

/** Of millionths, which may come as text. */
export const eurosOf = (micro: number | string) => Number(micro) / MICRO

const days = new Intl.DateTimeFormat('en-CA', { timeZone: 'Europe/Paris', dateStyle: 'short' })
/** The assistant's day begins at midnight in Paris, wherever its administrator is. */
export const parisDay = (now: number) => days.format(now)

export const spentOn = (day: string, daily: PellAnalytics['daily']) =>
  eurosOf(daily.find(({ dayKey }) => dayKey === day)?.costMicroEur ?? 0)

/** How much of the day's budget is spent, in percent and never above 100. */
export const gaugeOf = (spent: number, budget: number) => Math.min(100, (spent / Math.max(budget, LEAST_BUDGET)) * 100)

/** In whole percent. */
export function positiveRate(totals: PellAnalytics['totals']) {
  const all = totals?.positiveFeedback + totals?.negativeFeedback
  return all ? Math.round((totals.positiveFeedback / all) * 100) : 0
}

/** What is less than a cent keeps a digit more. */
export function formatCost(amount: number) {
  const digits = amount > 0 && amount < 0.01 ? 4 : 3
  return formatNumber(amount, {
    style: 'currency',
    currency: 'EUR',
    minimumFractionDigits: digits,
    maximumFractionDigits: digits,
  })
}
