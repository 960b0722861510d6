import { call, callJson, inWorkspace } from './client.ts'

/** What the assistant would like to say on the desktop. */
export interface PellDesktopPending {
  workspaceId: string
  /** Each id is `pell:` and a UUID. */
  items: { id: string; initiativeId: string }[]
  coveredItemIds?: string[]
}

/** Tells the assistant that the person is here and at work. */
export const postPellPresence = (orgSlug: string, wsSlug: string) =>
  call('POST', inWorkspace(orgSlug, wsSlug)`/pell-proactivity/presence`, 'pellFollowUp.requestError')

export const fetchPellDesktopPending = (orgSlug: string, wsSlug: string) =>
  callJson<PellDesktopPending>(
    'GET',
    inWorkspace(orgSlug, wsSlug)`/pell-proactivity/desktop/pending`,
    'pellFollowUp.requestError',
  )
