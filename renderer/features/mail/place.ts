import { createContext, use } from 'react'

/** Whose mail it is, and what the person may do with it. */
export interface MailPlace {
  orgSlug: string
  wsSlug: string
  projectId: string
  projectName: string
  /** Of the project: they decide on a legal hold. */
  isOwner: boolean
  /** Write, file and sort mail, and change its settings. Everybody else reads. */
  mayWrite: boolean
  mayConnect: boolean
  mayAddCards: boolean
  mayImport: boolean
  openDocument(documentId: string): void
}

export const MailPlaceContext = createContext<MailPlace | null>(null)

export function useMailPlace(): MailPlace {
  const place = use(MailPlaceContext)
  if (!place) throw new Error('Only parts of the mail know whose it is.')
  return place
}
