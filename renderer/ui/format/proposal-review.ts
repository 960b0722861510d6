import type { ToolProposal } from '../../api/missions.ts'
import { text } from '../../core/i18n.ts'

/** Why the person may not decide about a proposal; null when they may. */
export function getProposalReviewDeniedMessage({
  canReview,
  reviewRequirement,
}: Partial<Pick<ToolProposal, 'canReview' | 'reviewRequirement'>>): string | null {
  if (canReview !== false) return null
  return text(
    reviewRequirement === 'machine_owner' ? 'proposals.review.machineOwnerOnly' : 'proposals.review.permissionRequired',
  )
}
