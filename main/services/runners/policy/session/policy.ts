import { chmod, writeFile } from 'node:fs/promises'
import path from 'node:path'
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

export async function writeSecureText(folder: string, name: string, text: string): Promise<string> {
  const file = path.join(folder, name)
  await writeFile(file, text, { mode: 0o600 })
  // The mode of the first write passes through the process's own mask.
  await chmod(file, 0o600)
  return file
}

export const writeSecureJson = (folder: string, name: string, value: unknown) =>
  writeSecureText(folder, name, JSON.stringify(value))
