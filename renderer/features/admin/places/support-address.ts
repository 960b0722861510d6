/** Where the new window lands inside the workspace. */
export interface SupportAccessTarget {
  projectId?: string
  cardId?: string
  conversationId?: string
}

/**
 * The address of the workspace, or of something in it. The window has the rights of this page until it gets there, so it
 * goes nowhere but to a page of the web: any other address is refused.
 */
export function supportAddress(url: string, origin: string, target?: SupportAccessTarget): string {
  const address = URL.parse(url, origin)
  if (!address || !/^https?:$/.test(address.protocol)) throw new Error(`This is no page of the web: ${url}`)
  if (!target) return address.href
  const { projectId, cardId, conversationId } = target
  if (projectId)
    address.pathname = address.pathname.replace(/\/cockpit\/?$/, () => `/projects/${encodeURIComponent(projectId)}`)
  if (cardId) address.searchParams.set('card', cardId)
  if (conversationId) address.searchParams.set('chat', conversationId)
  return address.href
}
