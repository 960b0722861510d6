/*
 * Works out site statistics by fixed arithmetic from dates and heights, with nothing random and
 * nothing stored, so the same list of days gives the same figures. daysIn makes that list, and
 * siteStats turns it into four daily series through pulse. Totals, rates, breakdowns and
 * leaderboards are then derived from the sums of those series, while most web vitals are plain
 * constants. inBuckets takes a daily series and shortens it to weeks or months.
 */
import type { AdminSiteStats, DayCount } from '../../renderer/api/admin-records.ts'
import { DAY_MS, dayOf } from './measures.ts'

// Figures that only a busy platform would have: prepared, and the same for the same day.

/** The days of a report, at most a year of them. */
export function daysIn(from: string | undefined, to: string | undefined): string[] {
  const end = to ? Date.parse(to) : Date.now()
  // The later of two starts wins, so a `from` ten years back still gives 366 days.
  const start = Math.max(from ? Date.parse(from) : end - 30 * DAY_MS, end - 366 * DAY_MS)
  // Days are counted back from the end, so `to` is the last one: 1 March to 4 March gives 3 days,
  // the 2nd, 3rd and 4th. A start on or after the end gives one day, the end itself.
  const count = Math.max(1, Math.round((end - start) / DAY_MS))
  return Array.from({ length: count }, (_, at) => dayOf(end - (count - 1 - at) * DAY_MS))
}

/** A number around a height that looks alive: it changes from day to day and rests at the weekend. */
export function pulse(day: string, height: number, salt = 0) {
  // Days since 1970, moved on by 17 for each step of salt, so that the series of one report do not
  // rise and fall together.
  const number = Math.floor(Date.parse(day) / DAY_MS) + salt * 17
  // For a number of 0 or more, the first two terms swing slowly between 0.5 and 1, and the
  // remainder adds 0 to 0.3 in jumps from day to day. On 1970-01-01 with salt 0 the wave is 0.75,
  // so a height of 820 gives 615.
  const wave = 0.75 + 0.25 * Math.sin(number / 5) + ((number * 7919) % 13) / 40
  // getUTCDay gives 0 for Sunday and 6 for Saturday; both leave 0 after % 6 and so take the factor
  // 0.35.
  return Math.round(height * wave * (new Date(day).getUTCDay() % 6 ? 1 : 0.35))
}

export const series = (days: string[], height: number, salt = 0): DayCount[] =>
  days.map((date) => ({ date, count: pulse(date, height, salt) }))

/** Days summed up by week or month; each is named by its first day in the report. */
export function inBuckets(days: DayCount[], period: string | undefined): DayCount[] {
  // Day 0 was a Thursday, and the 3 makes weeks begin on Monday: 4 January 1970 gives 6 / 7, week
  // 0, and 5 January gives 7 / 7, week 1. Any other period leaves each date as its own bucket.
  const bucketOf = (date: string) =>
    period === 'month' ? date.slice(0, 7) : period === 'week' ? Math.floor((Date.parse(date) / DAY_MS + 3) / 7) : date
  // Each bucket starts as a new object, so adding to it does not change the caller's days. The map
  // keeps the order of insertion, so days in order give buckets in order.
  const buckets = new Map<string | number, DayCount>()
  for (const { date, count } of days) {
    const bucket = buckets.get(bucketOf(date))
    if (bucket) bucket.count += count
    else buckets.set(bucketOf(date), { date, count })
  }
  return [...buckets.values()]
}

const sum = (counts: DayCount[]) => counts.reduce((total, { count }) => total + count, 0)

/**
 * Each label gets the value divided by its place: 100 over three labels gives 100, 50 and 33.
 */
const board = (value: number, ...labels: string[]) =>
  labels.map((label, at) => ({ id: label, label, value: Math.round(value / (at + 1)) }))

export function siteStats(days: string[]): AdminSiteStats {
  const [views, visitors, clicks, accounts] = [
    series(days, 820),
    series(days, 310, 1),
    series(days, 46, 2),
    series(days, 9, 3),
  ]
  const [pageViews, uniqueVisitors, appClicks, completedRegistrations] = [views, visitors, clicks, accounts].map(
    sum,
  ) as [number, number, number, number]
  const sessions = Math.round(uniqueVisitors * 1.2)
  // Percent with one decimal: 1 of 3 gives 333, then 33.3. A whole of 0 counts as 1, which avoids
  // a division by zero.
  const percent = (part: number, whole: number) => Math.round((1000 * part) / Math.max(1, whole)) / 10
  // The parts in each list below add up to 1, but every value is rounded alone, so their sum may
  // miss the sessions by a little.
  const share = (...shares: [string, number][]) =>
    shares.map(([name, part]) => ({ name, value: Math.round(sessions * part) }))
  const arrivals = {
    sessions,
    arrivalSessions: appClicks,
    registeredUsers: completedRegistrations,
    activatedUsers: Math.round(completedRegistrations * 0.6),
  }
  const byPath = (
    [
      ['/', 'en', 1480],
      ['/fr/', 'fr', 1530],
      ['/pricing/', 'en', 1710],
    ] as const
  ).map(([path, locale, lcpP75]) => ({
    path,
    locale,
    deviceType: 'desktop',
    samples: Math.round(sessions / 8),
    lcpP75,
  }))
  return {
    summary: {
      pageViews,
      uniqueVisitors,
      sessions,
      appClicks,
      appClickRate: percent(appClicks, sessions),
      completedRegistrations,
      registerConversionRate: percent(completedRegistrations, appClicks),
    },
    series: {
      pageViewsByDay: views,
      uniqueVisitorsByDay: visitors,
      appClicksByDay: clicks,
      completedRegistrationsByDay: accounts,
    },
    webVitals: {
      summary: {
        samples: Math.round(sessions / 3),
        lcpP75: 1520,
        inpP75: 96,
        clsP75: 0.041,
        ttfbP75: 210,
        fcpP75: 890,
      },
      byPath,
    },
    breakdowns: {
      pageTypeBreakdown: share(['home', 0.5], ['pricing', 0.2], ['blog', 0.18], ['docs', 0.12]),
      localeBreakdown: share(['en', 0.58], ['fr', 0.42]),
      referrerBreakdown: share(['direct_or_unknown', 0.55], ['news.example', 0.25], ['forum.example', 0.2]),
      utmCampaignBreakdown: share(['direct_or_unknown', 0.8], ['spring', 0.2]),
    },
    leaderboards: {
      topPages: board(pageViews * 0.4, '/', '/pricing/', '/fr/', '/blog/agents/'),
      topCtas: board(appClicks / 2, 'hero-start', 'pricing-start', 'footer-start'),
      topLandingPagesToAppClicks: board(appClicks / 2, '/', '/pricing/', '/fr/'),
      topSourcesToRegistrations: board(completedRegistrations / 2, 'direct_or_unknown', 'news.example'),
    },
    acquisition: {
      windowDays: 30,
      summary: {
        ...arrivals,
        matureSessions: Math.round(sessions * 0.7),
        registrationViewSessions: Math.round(appClicks * 0.8),
      },
      byLandingPage: [{ ...arrivals, path: '/', locale: 'en', source: 'direct_or_unknown' }],
      accountsWithoutSiteAttribution: Math.round(completedRegistrations * 0.1),
      accountsCreatedInPeriod: completedRegistrations,
    },
  }
}
