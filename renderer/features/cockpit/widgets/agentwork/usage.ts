/*
 * Prepares raw AI usage for display: daily credits become a cumulative curve with a projection,
 * and purposes become a ranked list that can be cut short. The inputs are copied before sorting
 * and stay unchanged.
 */
import type { OrganizationAiUsage } from '../../../../api/organizations.ts'
import { compareNames } from '../../../../core/names.ts'
import { formatNumber } from '../../../../ui/format/number-format.ts'

type Days = OrganizationAiUsage['byDay']
type Purposes = OrganizationAiUsage['byPurpose']

const RATE_DAYS = 7
/**
 * Keeps a negative day from making the cumulative curve fall.
 */
const positive = (credits: number) => Math.max(0, credits)

/** The credits of a period day by day, and where they lead at the present pace. */
export function burnOf(byDay: Days) {
  const days = byDay.toSorted((one, other) => compareNames(one.date, other.date))
  let total = 0
  const points = days.map(({ date, credits }) => ({ date, credits, sum: (total += positive(credits)) }))
  const last = days.slice(-RATE_DAYS)
  // Averages the last seven entries, or however many there are; none gives 0.
  const rate = last.length ? last.reduce((sum, { credits }) => sum + positive(credits), 0) / last.length : 0
  const ahead = Math.max(4, Math.round(days.length * 0.25))
  const projected = total + rate * ahead
  // Leaves room on the right for the projection: 30 days look 8 ahead, so the last point lies at
  // 29 / 37, about 78%.
  const width = Math.max(1, points.length - 1 + ahead)
  const height = Math.max(1, projected) * 1.08
  return {
    points: points.map((point, at) => ({ ...point, x: (at / width) * 100, y: 100 - (point.sum / height) * 100 })),
    total,
    rate,
    projectedY: 100 - (projected / height) * 100,
  }
}

/** What credits went to, most first; more than `most` purposes share a last entry. */
export function purposesOf(byPurpose: Purposes, most = Infinity): { purpose: string; credits: number }[] {
  const used = byPurpose
    .filter(({ credits }) => credits > 0)
    .toSorted((one, other) => other.credits - one.credits)
    .map(({ purpose, credits }) => ({ purpose, credits }))
  if (used.length <= most) return used
  // With `most` 3, credits of 50, 30, 15 and 5 become 50, 30 and a shared 20.
  const others = used.slice(most - 1).reduce((sum, { credits }) => sum + credits, 0)
  return [...used.slice(0, most - 1), { purpose: OTHERS, credits: others }]
}
export const OTHERS = '__other__'

/**
 * Rounds small counts to whole credits; from 1000 on one decimal is kept.
 */
export const compactCount = (credits: number) =>
  formatNumber(credits >= 1000 ? credits : Math.round(credits), {
    notation: 'compact',
    maximumFractionDigits: credits >= 1000 ? 1 : 0,
  })
