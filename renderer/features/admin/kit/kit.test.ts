/*
 * Checks the plain functions behind the admin screens with fixed input and expected results:
 * figures, activity, periods, chart geometry, funnel losses and support addresses. Nothing is
 * drawn. The first test sets the language that the formatters share and leaves it at French, so
 * another test of formatted text has to choose its own.
 */
import { expect, it } from 'vitest'
import { changeLanguage, i18nReady } from '../../../core/i18n.ts'
import { supportAddress } from './support-address.ts'
import { dropBetween } from './AdminFunnel.tsx'
import { joinByDate, labelledPlaces, monotonePath, ticksUpTo } from './chart-math.ts'
import { activityStatus, formatAdminCompact, formatAdminEur, formatAdminPercent, formatChartDay } from './format.ts'
import { adminPeriodRange } from './periods.ts'

/**
 * French figures carry no-break spaces before "€" and "%". `\s` matches them too, so the expected
 * texts can be typed with ordinary ones.
 */
const plain = (text: string) => text.replaceAll(/\s/g, ' ')

it('writes figures as the reader does', async () => {
  await i18nReady
  await changeLanguage('en')
  expect([999, 1500, 2_000_000, -1].map(formatAdminCompact)).toEqual(['999', '1.5K', '2M', '∞'])
  expect([0, 0.004, 12].map(formatAdminEur)).toEqual(['€0.00', '< €0.01', '€12.00'])
  expect([formatAdminPercent(3.456), formatChartDay('2024-12-31')]).toEqual(['3.5%', '12/31'])
  await changeLanguage('fr')
  expect([formatAdminCompact(1500), plain(formatAdminEur(0.004)), plain(formatAdminPercent(3.456))]).toEqual([
    '1,5K',
    '< 0,01 €',
    '3,5 %',
  ])
  expect(formatChartDay('2024-12-31')).toBe('31/12')
})

// Both limits belong to the later status: 6.9 days is still active, exactly 7 is inactive, exactly
// 30 is dormant. No date counts as an infinite age.
it.each([
  [6.9, 'active'],
  [7, 'inactive'],
  [30, 'dormant'],
  [null, 'dormant'],
])('calls somebody who was here %s days ago %s', (days, status) => {
  const now = Date.now()
  expect(activityStatus(days === null ? null : new Date(now - days * 86_400_000).toISOString(), now)).toBe(status)
})

it('reckons a year by the calendar, in months', () => {
  expect(adminPeriodRange('1y', new Date('2025-03-01T10:00:00Z'))).toEqual({
    period: 'month',
    from: '2024-03-01T10:00:00.000Z',
    to: '2025-03-01T10:00:00.000Z',
  })
})

it('joins two series by their days, not by their places', () => {
  const views = ['01', '02', '03'].map((date) => ({ date, count: 5 }))
  const clicks = [
    { date: '01', count: 1 },
    { date: '03', count: 3 },
  ]
  // The second day has no clicks and gets 0. Joined by place, the 3 of the third day would land on
  // it.
  expect(joinByDate(views, clicks).map(({ value2 }) => value2)).toEqual([1, 0, 3])
})

it('draws no value that nobody measured', () => {
  const path = monotonePath([
    { x: 0, y: 10 },
    { x: 10, y: 0 },
    { x: 20, y: 10 },
    { x: 30, y: 10 },
  ])
  const heights = [...path.matchAll(/[\d.-]+ ([\d.-]+)/g)].map(([, y]) => Number(y))
  // The points lie between 0 and 10. A curve that swings past them would give a height outside
  // that range.
  expect([Math.min(...heights), Math.max(...heights)]).toEqual([0, 10])
  expect([ticksUpTo(0), ticksUpTo(3), ticksUpTo(1030)]).toEqual([
    [0, 1],
    [0, 1, 2, 3],
    [0, 500, 1000, 1500],
  ])
  expect(labelledPlaces(30, 4)).toEqual([0, 8, 16, 24])
})

it('says how many are lost between two steps, where some are', () => {
  const steps = [100, 40, 40, 50].map((count) => ({ name: `${count}`, count, percentage: 0 }))
  // From 100 to 40 loses 60. The first step has none before it, 40 to 40 loses nobody, and 40 to
  // 50 gains: all three give null.
  expect(steps.map((step, at) => dropBetween(steps[at - 1], step))).toEqual([null, 60, null, null])
  expect(dropBetween({ name: '', count: 0, percentage: 0 }, steps[0]!)).toBeNull()
})

it.each([
  ['/o/a/w/b/cockpit', { projectId: 'p 1', cardId: 'c' }, 'https://app.test/o/a/w/b/projects/p%201?card=c'],
  ['/o/a/w/b', { projectId: 'p', conversationId: 't' }, 'https://app.test/o/a/w/b?chat=t'],
  ['https://else.test/x', undefined, 'https://else.test/x'],
])('leads a support window from %s', (url, target, address) => {
  expect(supportAddress(url, 'https://app.test', target)).toBe(address)
})

it.each(['javascript:alert(1)', 'data:text/html,x', 'file:///etc/passwd', 'blob:https://app.test/1'])(
  'sends no window to %s',
  (url) => {
    expect(() => supportAddress(url, 'https://app.test')).toThrow('no page of the web')
  },
)
