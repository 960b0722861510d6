import { useState } from 'react'
import {
  fetchCommsPlatformStatus,
  listCommsCampaigns,
  listCommsConnections,
  type CommsProvider,
  type CommunicationCampaign,
} from '../../../../api/admin-communications.ts'
import { useAdminLoad } from '../../data/use-admin-load.ts'

const FAILED = 'api.admin.communicationsRequestError'
const SOON_MS = 4_000
const LATER_MS = 30_000

export const newestCampaigns = async () => (await listCommsCampaigns({ limit: 50 })).items ?? []

/** Campaigns go on without anybody here: sooner asked again while one goes out than while one waits for its day. */
const pauseUntilNews = (campaigns: readonly CommunicationCampaign[] = []) =>
  campaigns.some(({ status }) => status === 'sending')
    ? SOON_MS
    : campaigns.some(({ status }) => status === 'scheduled')
      ? LATER_MS
      : undefined

/** What the tab shows; each part loads and fails by itself. */
export function useCommunications() {
  const [every, setEvery] = useState<number>()
  const campaigns = useAdminLoad(['communications', 'campaigns'], newestCampaigns, FAILED, every ? { every } : {})
  const wanted = pauseUntilNews(campaigns.data)
  if (wanted !== every) setEvery(wanted)
  const connections = useAdminLoad(['communications', 'connections'], listCommsConnections, FAILED)
  const platform = useAdminLoad(['communications', 'platform-status'], fetchCommsPlatformStatus, FAILED)
  return {
    campaigns,
    connections,
    platform,
    /** The one that the tab uses of a service. */
    connectionOf(wanted: CommsProvider) {
      const all = connections.data?.filter(({ provider }) => provider === wanted) ?? []
      return all.find(({ isDefault }) => isDefault) ?? all[0]
    },
    reload: () => Promise.all([campaigns.reload(), connections.reload(), platform.reload()]),
  }
}
export type Communications = ReturnType<typeof useCommunications>
