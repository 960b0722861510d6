/*
 * Notes when a person was last seen in a workspace and hands the workspace's desktop notices to a
 * client. A client lists what is pending, claims the notices it wants to show, and acknowledges
 * each one afterwards. Only the acknowledgement removes a row, so a claimed notice is still listed
 * until then.
 */
import type { PellDesktopPending } from '../../renderer/api/pell-follow-up.ts'
import type { Routes } from '../server/api.ts'
import { now, rowsOf, textOf } from '../server/input.ts'

/** A subject that the assistant wants to be read on the desktop. */
export interface DesktopNoticeRow {
  /**
   * Returned as initiativeId, and with the prefix `pell:` as the id of a pending item.
   */
  id: string
  workspaceId: string
  conversationId: string
  coveredItemIds: string[]
}

const routes: Routes = (api, cloud) => {
  const notices = () => cloud.table<DesktopNoticeRow>('desktopNotices')
  const presence = () => cloud.table<{ id: string; seenAt: string }>('presence')

  api.workspace.post('/pell-proactivity/presence', 'workspace.read', ({ user, workspace }) => {
    presence().add({ id: `${user.id}:${workspace.id}`, seenAt: now() })
  })
  // The covered ids of all notices become one flat list: [a, b] and [c] give [a, b, c], and
  // duplicates stay.
  api.workspace.get('/pell-proactivity/desktop/pending', 'workspace.read', (call): PellDesktopPending => {
    const rows = rowsOf(call, notices())
    return {
      workspaceId: call.workspace.id,
      items: rows.map(({ id }) => ({ id: `pell:${id}`, initiativeId: id })),
      coveredItemIds: rows.flatMap(({ coveredItemIds }) => coveredItemIds),
    }
  })
  api.workspace.post('/pell-proactivity/desktop/claim', 'workspace.read', (call) => {
    const wanted = Array.isArray(call.body['initiativeIds']) ? call.body['initiativeIds'] : []
    // Wanted ids without a matching notice are dropped silently, so there may be fewer claims than
    // ids.
    const claims = rowsOf(call, notices())
      .filter(({ id }) => wanted.includes(id))
      .map(({ id, conversationId }) => ({ initiativeId: id, revision: 1, leaseToken: `lease-${id}`, conversationId }))
    return { claims }
  })
  api.workspace.post('/pell-proactivity/desktop/acknowledge', 'workspace.read', (call) => {
    notices().remove(textOf(call.body['initiativeId']))
    return {}
  })
}
export default routes
