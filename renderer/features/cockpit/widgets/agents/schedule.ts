/*
 * Turns a cron expression into a sentence, using the translator and locale it is given. It tries
 * the simple shapes one after another and hands the expression back unchanged as soon as a field
 * rules out those that are left.
 */
import type { Translate } from '../../../../core/i18n.ts'

/**
 * Any Sunday would do as day 0; adding 3 days gives a Wednesday. Counting and formatting both in
 * UTC keeps the local time zone from shifting the name.
 */
const SUNDAY = Date.UTC(2024, 0, 7)
const DAY_MS = 24 * 3600_000

/** Its long name; 0 and 7 are both Sunday. */
export const weekdayName = (day: number, locale: string) =>
  new Intl.DateTimeFormat(locale, { weekday: 'long', timeZone: 'UTC' }).format(SUNDAY + (day % 7) * DAY_MS)

const plainNumber = (field: string, least: number, most: number) => {
  // Stars, lists and ranges become NaN, which fails both comparisons and so gives null. Null and
  // not 0, because 0 is a valid minute and hour.
  const value = /^\d+$/.test(field) ? Number(field) : Number.NaN
  return value >= least && value <= most ? value : null
}
/**
 * 0 stands for no step, so a step of zero is treated like none.
 */
const stepOf = (field: string) => Number(/^\*\/(\d+)$/.exec(field)?.[1] ?? 0)
const twoDigits = (part: number) => String(part).padStart(2, '0')

/** A schedule of five cron fields as a sentence; one that is too special for that stays as it is written. */
export function describeCronSchedule(expression: string, t: Translate, locale: string): string {
  if (expression == null) return '—'
  const fields = expression.trim().split(/\s+/)
  if (fields.length !== 5) return expression
  const [minuteField, hourField, dayField, month, weekdays] = fields as [string, string, string, string, string]
  const isEveryDay = dayField === '*' && weekdays === '*'
  if (month !== '*') return expression
  const [minutes, hours] = [stepOf(minuteField), stepOf(hourField)]
  if (minutes && hourField === '*' && isEveryDay)
    return t('cockpit.widgets.agentObs.schedule.everyMinutes', { count: minutes })
  const minute = plainNumber(minuteField, 0, 59)
  if (minute === null) return expression
  if (hours && isEveryDay) return t('cockpit.widgets.agentObs.schedule.everyHours', { count: hours })
  if (hourField === '*' && minute === 0 && isEveryDay) return t('cockpit.widgets.agentObs.schedule.hourly')
  const hour = plainNumber(hourField, 0, 23)
  if (hour === null) return expression

  const time = `${twoDigits(hour)}:${twoDigits(minute)}`
  if (isEveryDay) return t('cockpit.widgets.agentObs.schedule.daily', { time })
  if (dayField === '*') {
    if (weekdays === '1-5') return t('cockpit.widgets.agentObs.schedule.weekdays', { time })
    if (!/^[0-7](,[0-7])*$/.test(weekdays)) return expression
    // 1,3,7 gives Monday, Wednesday, Sunday in English, in the order written.
    const days = weekdays.split(',').map((one) => weekdayName(Number(one), locale))
    return t('cockpit.widgets.agentObs.schedule.weekly', { days: days.join(', '), time })
  }
  const day = plainNumber(dayField, 1, 31)
  if (day === null || weekdays !== '*') return expression
  return t('cockpit.widgets.agentObs.schedule.monthly', { day, time })
}
