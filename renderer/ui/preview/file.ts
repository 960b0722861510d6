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

const KB = 1024
const MB = 1_048_576

/** As the reader's language writes it, without a larger unit than megabytes. */
export function formatByteSize(bytes: number) {
  if (bytes < KB) return formatNumber(bytes, { style: 'unit', unit: 'byte', unitDisplay: 'long' })
  const unit = { style: 'unit', unitDisplay: 'short' } as const
  return bytes < MB
    ? formatNumber(bytes / KB, { ...unit, unit: 'kilobyte', maximumFractionDigits: 0 })
    : formatNumber(bytes / MB, { ...unit, unit: 'megabyte', maximumFractionDigits: 1 })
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
