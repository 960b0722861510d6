import { currentLanguage, text } from '../../core/i18n.ts'

type Timestamp = Date | string
type Options = Intl.DateTimeFormatOptions

const DAY_ALONE = /^(\d{4})-(\d{2})-(\d{2})$/

/** A text without a time names a day here, not midnight in Greenwich, which is the day before in the Americas. */
function toDate(time: Timestamp): Date {
  const day = typeof time === 'string' && DAY_ALONE.exec(time)
  return day ? new Date(Number(day[1]), Number(day[2]) - 1, Number(day[3])) : new Date(time ?? NaN)
}

export const currentLocale = () => (currentLanguage() === 'fr' ? 'fr-FR' : 'en-US')

/** Making one takes far longer than using it, and a list needs the same for every row. */
const formatters = new Map<string, Intl.DateTimeFormat>()

/** One form a language, whatever a screen asks for: "Dec 2, 9:05 AM" and "2 déc., 09:05". */
const inOneForm = (options: Options): Options => ({
  ...options,
  ...(options.day && ['short', 'long'].includes(options.month ?? '') && { day: 'numeric' }),
  ...(options.hour && !options.hourCycle && { hour: currentLanguage() === 'fr' ? '2-digit' : 'numeric' }),
})

/** In French the first of a month is said as "1er janv.": no form of the platform knows it. */
const FIRST_OF_MONTH = /(?<!\d)1(?= \p{L})/u

function format(time: Timestamp, options: Options): string {
  const date = toDate(time)
  if (Number.isNaN(date.getTime())) return '—'
  const locale = currentLocale()
  const key = locale + JSON.stringify(options)
  const formatter = formatters.get(key) ?? new Intl.DateTimeFormat(locale, inOneForm(options))
  formatters.set(key, formatter)
  const said = formatter.format(date)
  return (options.month || options.dateStyle) && currentLanguage() === 'fr' ? said.replace(FIRST_OF_MONTH, '1er') : said
}

const DAY: Options = { year: 'numeric', month: 'short', day: 'numeric' }
const CLOCK: Options = { hour: 'numeric', minute: '2-digit' }

export const formatDate = (time: Timestamp, options = DAY) => format(time, options)
export const formatTime = (time: Timestamp, options = CLOCK) => format(time, options)
export const formatDateTime = (time: Timestamp, options: Options = { ...DAY, ...CLOCK }) => format(time, options)

/** What a day of a calendar is called for who hears the page: it begins with the very number that stands there. */
export const formatCalendarDay = (day: Timestamp, options: Options = {}) =>
  formatDate(day, { day: 'numeric', month: 'long', ...options }).replace(/^1er/, '1')

export const formatShortDate = (time: Timestamp) => formatDate(time, { day: 'numeric', month: 'short' })

/** The time of what was today, else the day. */
export function formatShortTimestamp(time: Timestamp): string {
  const isToday = toDate(time).toDateString() === new Date().toDateString()
  return isToday ? formatTime(time, { hour: '2-digit', minute: '2-digit' }) : formatShortDate(time)
}

/** What stays on the screen gets the present from `useNow`. */
export function formatTimeAgo(time: Timestamp, now = Date.now()): string {
  const minutes = Math.floor((now - toDate(time).getTime()) / 60_000)
  const hours = Math.floor(minutes / 60)
  const days = Math.floor(hours / 24)
  if (minutes < 1) return text('common.timeAgo.justNow')
  if (hours < 1) return text('common.timeAgo.minutesAgo', { count: minutes })
  if (days < 1) return text('common.timeAgo.hoursAgo', { count: hours })
  if (days < 30) return text('common.timeAgo.daysAgo', { count: days })
  return formatShortDate(time)
}
