import type { DelegationDelivery, DeliveryFile, DeliveryVersion } from '../../../api/delegation.ts'
import { currentLocale } from '../../../ui/date-format.ts'

export const stateOf = ({ feedback }: DelegationDelivery) => feedback[0]?.outcome ?? 'pending'

/** The newest version of the same card that is known here. */
export function newestVersion(delivery: DelegationDelivery, listed: readonly DelegationDelivery[]): DeliveryVersion {
  const others = listed.filter(({ cardId }) => cardId === delivery.cardId)
  return [delivery.latestDelivery, ...others].reduce<DeliveryVersion>(
    (newest, other) => (other && other.version > newest.version ? other : newest),
    delivery,
  )
}

type Preview = 'image' | 'pdf' | 'text'
const PREVIEWS: Record<string, Preview> = {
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
const MOST_BYTES: Record<Preview, number> = { text: 262_144, image: 16_777_216, pdf: 16_777_216 }

/** How a file can be shown here, if at all. */
export const previewOf = ({ mimeType }: Pick<DeliveryFile, 'mimeType'>): Preview | undefined => PREVIEWS[mimeType]
export const isTooLarge = (preview: Preview, size: number) => size > MOST_BYTES[preview]

const MB = 1_048_576
export function formatSize(bytes: number) {
  const [size, unit] = bytes >= MB ? [bytes / MB, 'MB'] : [bytes / 1024, 'KB']
  return `${size.toLocaleString(currentLocale(), { maximumFractionDigits: 1 })} ${unit}`
}

const VERIFIED = ['passed', 'failed', 'not_run', 'not_required'] as const
export const verificationOf = ({ snapshot: { verification } }: DelegationDelivery) =>
  VERIFIED.find((status) => status === verification.status) ?? 'not_run'
