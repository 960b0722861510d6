/*
 * Defines how a document list is filtered and sorted. Both functions return a new array and leave
 * the given one alone, so the result of one can be passed to the other.
 */
import type { Document, DocumentContextType } from '../../../api/documents.ts'
import { includesWords } from '../../../core/names.ts'

export interface DocumentFilter {
  search: string
  context: DocumentContextType | 'all'
  docType: string
}
export type DocumentSort = 'updated' | 'title' | 'type'

export const NO_FILTER: DocumentFilter = { search: '', context: 'all', docType: 'all' }

export const isFiltering = ({ search, context, docType }: DocumentFilter) =>
  context !== 'all' || docType !== 'all' || search.trim() !== ''

/** What compares equal keeps the cloud's order. */
export function sortDocuments(documents: readonly Document[], sort: DocumentSort, locale: string, untitled: string) {
  // `compare` comes bound to its collator, so it can be taken off and called alone.
  const { compare } = new Intl.Collator(locale)
  const orders: Record<DocumentSort, (a: Document, b: Document) => number> = {
    // Newest first. The dates are compared as text, which is right only while they share one
    // sortable format.
    updated: (a, b) => (a.updatedAt < b.updatedAt ? 1 : a.updatedAt > b.updatedAt ? -1 : 0),
    title: (a, b) => compare(a.title || untitled, b.title || untitled),
    type: (a, b) => (a.docType < b.docType ? -1 : a.docType > b.docType ? 1 : 0),
  }
  return documents.toSorted(orders[sort])
}

export function filterDocuments(documents: readonly Document[], { search, context, docType }: DocumentFilter) {
  // A blank search becomes '' and skips the text test. Otherwise only the case changes: 'ÉTÉ'
  // becomes 'été', and 'a ' keeps its space.
  const words = search.trim() && search.toLowerCase()
  const hasWords = (text: string) => includesWords(text, words)
  return documents.filter(
    (document) =>
      (context === 'all' || document.contextType === context) &&
      (docType === 'all' || document.docType === docType) &&
      (!words || hasWords(document.title) || document.tags.some(hasWords)),
  )
}
