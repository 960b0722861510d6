const DAY_MS = 86_400_000
const DAYS = 7

/**
 * How fresh what is written down was on each of the last seven days, the oldest first: 100 on the day of the last
 * change, ten less for each day since, and 0 on the days before it.
 */
export function contextFreshness(documentCount: number, lastUpdate: string | null, now: number) {
  const age = lastUpdate && documentCount > 0 ? Math.max(0, Math.floor((now - Date.parse(lastUpdate)) / DAY_MS)) : null
  const days = Array.from({ length: DAYS }, (_, slot) => {
    const daysBack = DAYS - 1 - slot
    const date = new Date(now)
    date.setDate(date.getDate() - daysBack)
    return { date, value: age === null || daysBack > age ? 0 : Math.max(50, 100 - 10 * (age - daysBack)) }
  })
  const known = days.filter(({ value }) => value > 0)
  const average = known.length ? Math.round(known.reduce((sum, { value }) => sum + value, 0) / known.length) : 0
  return { days, average }
}
