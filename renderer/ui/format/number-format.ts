import { currentLocale } from './date-format.ts'

const formatters = new Map<string, Intl.NumberFormat>()

/** A number as the reader's language writes it. */
export function formatNumber(value: number, options: Intl.NumberFormatOptions = {}): string {
  if (value == null || Number.isNaN(value)) return '—'
  const locale = currentLocale()
  const key = locale + JSON.stringify(options)
  const formatter = formatters.get(key) ?? new Intl.NumberFormat(locale, options)
  formatters.set(key, formatter)
  return formatter.format(value)
}

/** From a whole number of percent: 42 reads "42 %" in French. */
export const formatPercent = (percent: number) => formatNumber(percent / 100, { style: 'percent' })

export const formatDollars = (amount: number) =>
  formatNumber(amount, { style: 'currency', currency: 'USD', currencyDisplay: 'narrowSymbol' })
