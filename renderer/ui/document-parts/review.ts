import type { Document, DocumentReviewStatus } from '../../api/documents.ts'

/** Whether somebody still has to say that a document is right. */
export const isDocumentReviewPending = (status: DocumentReviewStatus | null | undefined) =>
  status === 'pending_review' || status === 'changes_requested'

/** Whether the reader may say so. */
export const canReviewDocument = ({ effectiveRole }: Pick<Document, 'effectiveRole'>) =>
  effectiveRole === 'editor' || effectiveRole === 'manager'
