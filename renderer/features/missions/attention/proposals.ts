/*
 * Narrows tool proposals to those that still need a decision, by looking up the document that each
 * document update would change.
 */
import type { CardDocumentsByLevel } from '../../../api/documents.ts'
import type { ToolProposal } from '../../../api/missions.ts'
import { isDocumentReviewPending } from '../../../ui/document-parts/review.ts'

/** Leaves out changes to a document that somebody has accepted in the meantime. */
export function filterCardProposals(
  proposals: readonly ToolProposal[],
  documents: Partial<CardDocumentsByLevel> | null,
): readonly ToolProposal[] {
  const known = Object.values(documents ?? {}).flat()
  return proposals.filter(({ toolId, input }) => {
    if (toolId !== 'update_mission_document') return true
    const document = known.find(({ id }) => id === input?.['documentId'])
    // An update whose document isn't found stays in, which also holds while documents is null.
    return !document || isDocumentReviewPending(document.reviewStatus)
  })
}
