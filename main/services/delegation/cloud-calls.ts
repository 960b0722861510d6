/*
 * Binds the delegation routes of one workspace to a set of ready calls. They all go through one
 * helper, which puts the path behind the workspace's base, posts JSON when there is a body, and
 * turns a refused answer into a `CloudHttpError` with the call's own words. The claims that
 * `claim` returns are handed back to `acknowledge`, lease token included.
 */
import type { DesktopWorkspace } from '../../../shared/records.ts'
import type { CloudConnectionService } from '../cloud/connection-service.ts'
import { CloudHttpError, route } from '../cloud/http.ts'

const PATIENCE_MS = 30_000

/** A follow-up of the assistant that this computer alone announces now. */
export interface Claim {
  initiativeId: string
  revision: number
  leaseToken: string
  conversationId: string
}

interface Call<Reply> {
  path: string
  /** What a failure says. */
  refusal: string
  body?: object
  /** Stands in for a route that this cloud does not have. */
  absent?: Reply | undefined
}

const post = (body: object): RequestInit => ({
  method: 'POST',
  headers: { 'Content-Type': 'application/json' },
  body: JSON.stringify(body),
})

/** The delegation routes of a workspace. */
export function delegationCalls(
  cloud: Pick<CloudConnectionService, 'proxyFetch'>,
  { orgSlug, slug }: DesktopWorkspace,
) {
  const base = route`/orgs/${orgSlug}/workspaces/${slug}`
  const call = async <Reply>({ path, refusal, body, absent }: Call<Reply>): Promise<Reply> => {
    // Made anew for each call, so a sequence of calls gets 30 seconds apiece, not 30 in all.
    const signal = AbortSignal.timeout(PATIENCE_MS)
    const response = await cloud.proxyFetch(base + path, { ...(body ? post(body) : {}), signal })
    if (response.status === 404 && absent) return absent
    if (!response.ok) throw new CloudHttpError(refusal, response.status)
    const text = await response.text()
    // An empty answer reads as an empty object, since `JSON.parse('')` would throw.
    return (text ? JSON.parse(text) : {}) as Reply
  }
  return {
    preferences: () =>
      call<{ desktop?: boolean }>({
        path: '/delegation/preferences',
        refusal: 'Delegation notification preferences could not be checked',
      }),
    count: () =>
      call<{ items: { id: string }[] }>({
        path: '/delegation/count',
        refusal: 'Delegation notification items could not be checked',
      }),
    // When the caller holds Pell items, a missing route is an error; otherwise it reads as nothing
    // pending and nothing covered.
    pending: (isNeeded: boolean) =>
      call<{ items: { id: string; initiativeId: string }[]; coveredItemIds: string[] }>({
        path: '/pell-proactivity/desktop/pending',
        refusal: 'Pell notification items could not be checked',
        absent: isNeeded ? undefined : { items: [], coveredItemIds: [] },
      }),
    claim: (initiativeIds: string[]) =>
      call<{ claims: Claim[] }>({
        path: '/pell-proactivity/desktop/claim',
        refusal: 'Pell notifications could not be reserved',
        body: { initiativeIds },
      }),
    acknowledge: ({ initiativeId, revision, leaseToken }: Claim) =>
      call({
        path: '/pell-proactivity/desktop/acknowledge',
        refusal: 'Pell notification delivery could not be confirmed',
        body: { initiativeId, revision, leaseToken },
      }),
  }
}

export type DelegationCalls = ReturnType<typeof delegationCalls>
