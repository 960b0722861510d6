import type { MissionMcpLease } from '../../../cloud/records.ts'

export interface SessionPolicyInput {
  nativeToolIds: string[]
  nativeDeniedToolIds: string[]
  gatewayToolIds: string[]
  gateway?: MissionMcpLease
  /** Private to this mission. */
  folder: string
}

export interface SessionPolicy {
  args: string[]
  env: Record<string, string>
  /** The files that were written. */
  sensitivePaths: string[]
}

export const authorization = (gateway: MissionMcpLease) => `Bearer ${gateway.token}`

/** The mission's tool server as Gemini and Qwen read it in their settings. */
export function httpMcpSettings(gateway: MissionMcpLease, gatewayToolIds: string[]) {
  return {
    httpUrl: gateway.url,
    headers: { Authorization: authorization(gateway) },
    includeTools: gatewayToolIds,
    excludeTools: [],
  }
}
