import { useEffect, useState } from 'react'
import { fetchDelegationCount } from '../../api/delegation.ts'
import { useAuth } from '../../contexts/auth.tsx'
import { useOptionalOrgWorkspace } from '../../contexts/org-workspace.tsx'
import { getQuillonBridge } from '../../core/bridge.ts'
import { announceNewItems } from './announce.ts'

/** Something was decided: whoever shows what waits looks again. */
export const DELEGATION_REFRESH_EVENT = 'quillon:delegation-refresh'
const POLL_MS = 30_000

interface Watched {
  orgSlug: string
  wsSlug: string
  workspaceId: string
  userId: string | undefined
}

/** Counts what waits in a workspace again and again, until the returned function is called. */
function watch({ orgSlug, wsSlug, workspaceId, userId }: Watched, show: (count: number) => void) {
  const watching = new AbortController()
  const { signal } = watching
  let isBusy = false
  /** How often somebody said that it has changed. */
  let changes = 0
  const look = async () => {
    if (isBusy) return
    isBusy = true
    const known = changes
    try {
      const { count, items } = await fetchDelegationCount({ orgSlug, wsSlug }, signal)
      if (signal.aborted) return
      show(count)
      const desktop = getQuillonBridge()?.delegation
      const itemIds = items.map(({ id }) => id)
      if (desktop && userId) await announceNewItems(desktop, { userId, workspaceId, itemIds }, signal)
    } catch {
      // the last count stays until the next look
    } finally {
      isBusy = false
    }
    // The answer may have left the cloud before.
    if (known !== changes && !signal.aborted) void look()
  }
  const start = () => void look()
  start()
  const timer = setInterval(start, POLL_MS)
  const hear = () => {
    changes++
    start()
  }
  window.addEventListener(DELEGATION_REFRESH_EVENT, hear, { signal })
  window.addEventListener('ws:card:attention-updated', hear, { signal })
  return () => {
    watching.abort()
    clearInterval(timer)
  }
}

/** How many items wait in the current workspace; null for people who may not see them. */
export function useDelegationCount(): number | null {
  const { currentOrg, currentWorkspace } = useOptionalOrgWorkspace() ?? {}
  const userId = useAuth().user?.id
  const orgSlug = currentOrg?.slug
  const { slug: wsSlug, id: workspaceId, myPermissions } = currentWorkspace ?? {}
  const maySee = myPermissions?.includes('task.read') ?? false
  const [count, setCount] = useState(0)
  useEffect(() => {
    if (!maySee || !orgSlug || !wsSlug || !workspaceId) return
    const end = watch({ orgSlug, wsSlug, workspaceId, userId }, setCount)
    return () => {
      end()
      setCount(0)
    }
  }, [maySee, orgSlug, wsSlug, workspaceId, userId])
  return maySee ? count : null
}
