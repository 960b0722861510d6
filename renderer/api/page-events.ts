import type { CardComment } from './card-comments.ts'
import type { Card } from './cards.ts'
import type { Document, DocumentReviewAction } from './documents.ts'

/** What the parts of the page tell each other through the window, and what they hear there of the open project. */
interface Told {
  'quillon:document-reviewed': { document: Document; action: DocumentReviewAction }
  'quillon:pell-follow-up-changed': { orgSlug: string; wsSlug: string; initiativeIds?: string[] }
  'quillon:workspace-roster-updated': { orgSlug: string; wsSlug: string }
  'quillon-card-dependencies-changed': { projectId: string }
  'quillon-open-file': { path: string }
  /** By the card on which it was written or deleted: it counts without a link, too. */
  'quillon-own-comment': { projectId: string; taskId: string; commentId: string; by: 1 | -1 }
  'quillon-projects-changed': { type: 'deleted'; projectId: string }
  'quillon-sidebar-collapse': boolean
  'quillon-sidebar-hidden': boolean
  'scope-views-changed': { projectId: string }
  'ws:card:attention-updated': { cardId: string }
  'ws:card:created': { card: Card }
  'ws:card:deleted': { cardId: string }
  'ws:card:media-updated': { projectId: string; cardId: string }
  'ws:card:updated': { card: Card }
  'ws:comment:created': { taskId: string; comment: CardComment }
  'ws:comment:deleted': { taskId: string; commentId: string }
  'ws:comment:reaction.updated': { taskId: string }
}
type PageEvents = { [Name in keyof Told]: CustomEvent<Told[Name]> }

declare global {
  interface WindowEventMap extends PageEvents {
    /** Something has happened in the project that nobody heard of: what is shown is read again. */
    'ws:missed': Event
  }
}

export const tellPage = <Name extends keyof Told>(name: Name, detail: Told[Name]) =>
  window.dispatchEvent(new CustomEvent(name, { detail }))
