import type { QuillonBridge } from '../../../shared/bridge/contract.ts'

const MOST_KEPT = 2000
/** The main process takes no longer list. */
const MOST_AT_ONCE = 100

function readSeen(key: string): string[] | null {
  const stored = localStorage.getItem(key)
  if (stored === null) return null
  const ids: unknown = JSON.parse(stored)
  return Array.isArray(ids) ? ids.filter((id) => typeof id === 'string') : []
}

export interface WaitingItems {
  userId: string
  workspaceId: string
  itemIds: string[]
}

/**
 * Has the desktop tell of items that it has not told of. What waited before the first look is no news, and what the
 * desktop puts off is offered again.
 */
export async function announceNewItems(
  { notify }: QuillonBridge['delegation'],
  { userId, workspaceId, itemIds }: WaitingItems,
  signal: AbortSignal,
) {
  const key = `quillon:delegation:seen:${userId}:${workspaceId}`
  const seen = readSeen(key)
  const fresh = seen ? itemIds.filter((id) => !seen.includes(id)).slice(0, MOST_AT_ONCE) : itemIds
  if (seen && !fresh.length) return
  const told = seen ? await notify({ workspaceId, itemIds: fresh }) : { status: 'suppressed', acknowledgedIds: itemIds }
  if (signal.aborted || told.status === 'deferred') return
  const acknowledged = fresh.filter((id) => told.acknowledgedIds.includes(id))
  localStorage.setItem(key, JSON.stringify([...(seen ?? []), ...acknowledged].slice(-MOST_KEPT)))
}
