import { currentLanguage } from '../../core/i18n.ts'
import { formatNumber } from './number-format.ts'

const KILO = 1024
const SIZE_UNITS = { en: ['B', 'KB', 'MB'], fr: ['o', 'Ko', 'Mo'] } as const
const oneDecimal = { minimumFractionDigits: 1, maximumFractionDigits: 1, useGrouping: false }

export function formatFileSize(bytes: number): string {
  const [byte, kilobyte, megabyte] = SIZE_UNITS[currentLanguage()]
  if (bytes < KILO) return `${bytes} ${byte}`
  const [size, unit] = bytes < KILO * KILO ? [bytes / KILO, kilobyte] : [bytes / KILO / KILO, megabyte]
  return `${formatNumber(size, oneDecimal)} ${unit}`
}
