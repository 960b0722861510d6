import type { Listen } from './contract.ts'

export interface DelegationNotifyInput {
  workspaceId: string
  /** What the page shows, such as `question:<uuid>`. */
  itemIds: string[]
}

export interface DelegationNotifyResult {
  /** `deferred` items may be asked about again; the others are settled. */
  status: 'deferred' | 'suppressed' | 'shown'
  acknowledgedIds: string[]
}

export interface DelegationBridge {
  notify(input: DelegationNotifyInput): Promise<DelegationNotifyResult>
  /** The user clicked a notification: the page goes to that path. */
  onOpen: Listen<{ path: string }>
}
