import type { DocumentSummary } from '../../../api/documents.ts'

const RANKS: Partial<Record<string, number>> = { pending_review: 0, changes_requested: 1 }
const rankOf = ({ reviewStatus }: DocumentSummary) => RANKS[reviewStatus ?? ''] ?? 2

/** What waits for somebody first, and of the same kind the latest. */
export const byReview = (documents: readonly DocumentSummary[]): DocumentSummary[] =>
  documents.toSorted((one, other) => {
    const ranks = rankOf(one) - rankOf(other)
    return ranks || (one.updatedAt < other.updatedAt ? 1 : one.updatedAt > other.updatedAt ? -1 : 0)
  })
