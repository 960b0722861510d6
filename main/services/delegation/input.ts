/*
 * Checks what a page sends about delegation items and picks those that are still to be announced.
 * The service stores its memory under the same `seenKey` that the selection looks up, so both must
 * build keys through it.
 */
import type { DelegationNotifyInput } from '../../../shared/bridge/delegation.ts'

const UUID = '[0-9a-f]{8}-(?:[0-9a-f]{4}-){3}[0-9a-f]{12}'
const KINDS = 'attention|question|milestone|contribution|pipeline|proposal|document|correction|pell'
const WORKSPACE_ID = new RegExp(`^${UUID}$`, 'i')
const ITEM_ID = new RegExp(`^(?:${KINDS}):${UUID}$`, 'i')
const MAX_ITEMS = 100

export function assertDelegationNotificationInput(value: unknown): DelegationNotifyInput {
  const { workspaceId, itemIds } = (value ?? {}) as Record<keyof DelegationNotifyInput, unknown>
  const isValid =
    typeof workspaceId === 'string' &&
    WORKSPACE_ID.test(workspaceId) &&
    Array.isArray(itemIds) &&
    itemIds.length <= MAX_ITEMS &&
    itemIds.every((id) => typeof id === 'string' && ITEM_ID.test(id))
  if (!isValid) throw new Error('Invalid delegation notification')
  // Duplicates go only after the limit was checked: 100 copies of one id pass and become one, 101
  // are refused.
  return { workspaceId, itemIds: [...new Set(itemIds as string[])] }
}

export const seenKey = (workspaceId: string, itemId: string) => `${workspaceId}:${itemId}`

/** Of what the page shows, the items that the cloud confirms and that were not announced yet. */
export function selectNewDelegationItems(
  { workspaceId, itemIds }: DelegationNotifyInput,
  authenticatedWorkspaceId: string,
  availableIds: ReadonlySet<string>,
  seen: ReadonlySet<string>,
): string[] {
  if (workspaceId !== authenticatedWorkspaceId) throw new Error('Workspace changed')
  // Keeps the page's order, on which the service relies when it takes the first item for the link.
  return itemIds.filter((id) => availableIds.has(id) && !seen.has(seenKey(workspaceId, id)))
}
