import type { Document, DocumentReviewAction, updateDocument } from '../../../api/documents.ts'
import type { MentionSource } from '../../../contexts/mention-data.ts'

export type DocumentPatch = Parameters<typeof updateDocument>[3]

/** Names and links of the place in which a document stands. */
export interface DocumentContextInfo {
  projectName?: string | undefined
  projectHref?: string | undefined
  scopeName?: string | undefined
  scopeHref?: string | undefined
}

export interface DocumentViewProps {
  document: Document
  /** Sends a change and hands on the answer; a conflict is passed through as it is. */
  onUpdate(documentId: string, patch: DocumentPatch): Promise<Document>
  /** Without it nobody sees or says how the review stands. */
  onReview?: (documentId: string, action: DocumentReviewAction, note?: string) => Promise<unknown>
  /** Given to whoever may use AI. */
  onGenerateSummary?: ((documentId: string) => Promise<{ summary: string }>) | undefined
  /** The view has read a newer record by itself. */
  onDocumentUpdated(document: Document): void
  onOpenProperties?: () => void
  mentions?: MentionSource
  contextInfo?: DocumentContextInfo
  /** The project to which pictures of the text belong. */
  mediaProjectId?: string
}
