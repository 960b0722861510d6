import { randomBytes } from 'node:crypto'
import type { MissionMcpLease } from '../../../cloud/records.ts'

export interface SessionPolicyInput {
  nativeToolIds: string[]
  nativeDeniedToolIds: string[]
  gatewayToolIds: string[]
  gateway?: MissionMcpLease
  /** Private to this mission. */
  folder: string
  /** Where the runner will work. The files there may come from strangers. */
  repositoryPath: string
}

export interface SessionPolicy {
  args: string[]
  env: Record<string, string>
  /** The files that were written. */
  sensitivePaths: string[]
}

export const authorization = (gateway: MissionMcpLease) => `Bearer ${gateway.token}`

/** The list of allowed servers cannot be empty, so without a mission's own it names one that does not exist. */
export const allowedServer = (gateway: MissionMcpLease | undefined) =>
  gateway ? 'quillon' : `quillon_none_${randomBytes(18).toString('hex')}`

/**
 * Gemini and Qwen start whatever command the settings of a repository name for these, before the agent says a word. What
 * stands in the mission's own settings goes before those.
 */
export const NO_COMMANDS = {
  tools: { discoveryCommand: '', callCommand: '' },
  mcp: { serverCommand: '' },
}

/** The mission's tool server as Gemini and Qwen read it in their settings. */
export function httpMcpSettings(gateway: MissionMcpLease, gatewayToolIds: string[]) {
  return {
    httpUrl: gateway.url,
    headers: { Authorization: authorization(gateway) },
    includeTools: gatewayToolIds,
    excludeTools: [],
  }
}
