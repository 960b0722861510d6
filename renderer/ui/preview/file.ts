import { currentLanguage } from '../../core/i18n.ts'
import { SIZE_UNITS } from '../format/file-size.ts'
import { formatNumber } from '../format/number-format.ts'

type Kind = 'image' | 'pdf' | 'text'

const KINDS: Record<string, Kind> = {
  'image/png': 'image',
  'image/jpeg': 'image',
  'image/webp': 'image',
  'image/gif': 'image',
  'application/pdf': 'pdf',
  'text/plain': 'text',
  'text/markdown': 'text',
  'text/csv': 'text',
  'application/json': 'text',
}
const MOST_BYTES: Record<Kind, number> = { text: 262_144, image: 16_777_216, pdf: 16_777_216 }

/** How a file of a type can be shown here, if at all. */
export const kindOf = (type: string | undefined): Kind | undefined => KINDS[type ?? '']
export const isTooLarge = (kind: Kind, size: number) => size > MOST_BYTES[kind]

const MB = 1_048_576
export function formatSize(bytes: number) {
  const [, kilobyte, megabyte] = SIZE_UNITS[currentLanguage()]
  const [size, unit] = bytes >= MB ? [bytes / MB, megabyte] : [bytes / 1024, kilobyte]
  return `${formatNumber(size, { maximumFractionDigits: 1 })} ${unit}`
}

const KEPT_FOR_SAVING_MS = 30_000

/** Has the browser save bytes that are here already. */
export function saveFile(bytes: Blob, name: string) {
  const link = document.createElement('a')
  link.href = URL.createObjectURL(bytes)
  link.download = name
  link.click()
  setTimeout(() => URL.revokeObjectURL(link.href), KEPT_FOR_SAVING_MS)
}
