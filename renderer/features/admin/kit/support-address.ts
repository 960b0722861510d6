import { webAddress } from '../../../core/outside-links.ts'

/** Where the new window lands inside the workspace. */
export interface SupportAccessTarget {
  projectId?: string
  cardId?: string
  conversationId?: string
}

/** The address of the workspace, or of something in it. */
export function supportAddress(url: string, origin: string, target?: SupportAccessTarget): string {
  const address = webAddress(url, origin)
  if (!target) return address.href
  const { projectId, cardId, conversationId } = target
  if (projectId)
    address.pathname = address.pathname.replace(/\/cockpit\/?$/, () => `/projects/${encodeURIComponent(projectId)}`)
  if (cardId) address.searchParams.set('card', cardId)
  if (conversationId) address.searchParams.set('chat', conversationId)
  return address.href
}
