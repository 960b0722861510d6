import { textFor, useText } from '../../core/i18n.ts'
import { Badge, type BadgeVariant } from '../Badge.tsx'

const LOOKS: Partial<Record<string, BadgeVariant>> = {
  pending_review: 'warning',
  approved: 'accent',
  changes_requested: 'error',
}

export const getReviewStatusLabel = (status: string | null | undefined) =>
  textFor(`docProperties.reviewStatus.${status || 'none'}`, (status ?? '').replaceAll('_', ' '))

/** How the review of a document stands. */
export function ReviewStatusBadge({ status }: { status: string | null | undefined }) {
  // Draws it anew in another language.
  useText()
  const label = getReviewStatusLabel(status)
  return status ? (
    <Badge variant={LOOKS[status] ?? 'default'}>{label}</Badge>
  ) : (
    <span className="text-muted">{label}</span>
  )
}
