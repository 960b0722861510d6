import { call, callJson, callJsonOrNull, path } from './client.ts'

/** An administrator's time-boxed access to somebody else's workspace. */
export interface SupportAccess {
  active: boolean
  organization: { slug: string; name: string }
  workspace: { id: string; slug: string; name: string }
  expiresAt: string
}

export const getCurrentSupportAccess = () =>
  callJsonOrNull<SupportAccess>('GET', '/admin/support-access/current', 'api.admin.fetchSupportAccessCurrentError')

/** Answers with the address at which the workspace opens. */
export const beginSupportAccess = (workspaceId: string, reason?: string) =>
  callJson<{ url: string }>(
    'POST',
    path`/admin/support-access/workspaces/${workspaceId}`,
    'api.admin.beginSupportAccessError',
    { json: { reason } },
  )

export const endSupportAccess = () =>
  call('POST', '/admin/support-access/end', 'api.admin.endSupportAccessError', { json: {} })
