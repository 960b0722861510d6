import type {
  CommsChannel,
  CommsConnection,
  CommsProvider,
  CommunicationCampaign,
} from '../../renderer/api/admin-communications.ts'
import type { Cloud } from '../server/cloud.ts'

export interface CampaignRow extends CommunicationCampaign {
  /** Who has it already, by channel: nobody gets it twice, however often it is tried. */
  reached: Partial<Record<CommsChannel, string[]>>
}

export const campaigns = (cloud: Cloud) => cloud.table<CampaignRow>('communicationCampaigns')

export interface CommsConnectionRow extends CommsConnection {
  /** The local cloud keeps no password, only whether it knows one. */
  hasPassword?: boolean
}

export const commsConnections = (cloud: Cloud) => cloud.table<CommsConnectionRow>('communicationConnections')

/** Whether the platform itself is set up for a service. */
export const commsPlatform = (cloud: Cloud) =>
  cloud.table<{ id: 'x' | 'discord'; configured: boolean }>('communicationPlatform')

/** The account that a campaign goes out through. */
export function connectionOf(cloud: Cloud, wanted: CommsProvider) {
  const all = commsConnections(cloud).filter(({ provider }) => provider === wanted)
  return all.find(({ isDefault }) => isDefault) ?? all[0]
}
