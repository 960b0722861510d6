import type { DesktopWorkspace } from '../../../shared/records.ts'
import type { CloudConnectionService } from '../cloud/connection-service.ts'
import { route } from '../cloud/http.ts'

/** A follow-up of the assistant that this computer alone announces now. */
export interface Claim {
  initiativeId: string
  revision: number
  leaseToken: string
  conversationId: string
}

/** The delegation routes of a workspace. */
export function delegationCalls(
  cloud: Pick<CloudConnectionService, 'proxyFetch'>,
  { orgSlug, slug }: DesktopWorkspace,
) {
  const base = route`/orgs/${orgSlug}/workspaces/${slug}`
  const call = async <Reply>(path: string, refusal: string, body?: unknown, absent?: Reply): Promise<Reply> => {
    const init = body && {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify(body),
    }
    const response = await cloud.proxyFetch(base + path, init || {})
    if (response.status === 404 && absent) return absent
    if (!response.ok) throw new Error(refusal)
    const text = await response.text()
    return (text ? JSON.parse(text) : {}) as Reply
  }
  return {
    preferences: () =>
      call<{ desktop?: boolean }>(
        '/delegation/preferences',
        'Delegation notification preferences could not be checked',
      ),
    count: () =>
      call<{ items: { id: string }[] }>('/delegation/count', 'Delegation notification items could not be checked'),
    pending: (isNeeded: boolean) =>
      call<{ items: { id: string; initiativeId: string }[]; coveredItemIds: string[] }>(
        '/pell-proactivity/desktop/pending',
        'Pell notification items could not be checked',
        undefined,
        isNeeded ? undefined : { items: [], coveredItemIds: [] },
      ),
    claim: async (initiativeIds: string[]) => {
      const refusal = 'Pell notifications could not be reserved'
      return (await call<{ claims: Claim[] }>('/pell-proactivity/desktop/claim', refusal, { initiativeIds })).claims
    },
    acknowledge: ({ initiativeId, revision, leaseToken }: Claim) =>
      call('/pell-proactivity/desktop/acknowledge', 'Pell notification delivery could not be confirmed', {
        initiativeId,
        revision,
        leaseToken,
      }),
  }
}

export type DelegationCalls = ReturnType<typeof delegationCalls>
