/*
 * Builds the command line that keeps one Copilot process to the mission's tools. The gateway's
 * address and token go into a private file, and the arguments carry only its path. Tools are named
 * twice, once as the model sees them and once as permissions, and the two spellings differ.
 */
import type { LocalNativeToolId } from '../../../../../shared/runners.ts'
import { writeSecureJson } from '../../environment/temporary.ts'
import { unique } from '../fingerprint.ts'
import { nativeNames } from '../native-names.ts'
import { authorization, type SessionPolicy, type SessionPolicyInput } from './policy.ts'

const MAX_NAME_CHARS = 64

/**
 * One permission covers several tools: `shell` stands for all five terminal names. `web.search`
 * has no entry, but the plan refuses it earlier for want of a native name.
 */
const copilotPermissionNames: Partial<Record<LocalNativeToolId, string>> = {
  'repo.read': 'read',
  'repo.write': 'write',
  'terminal.exec': 'shell',
  'web.fetch': 'url',
}

export async function copilotSessionPolicy(input: SessionPolicyInput): Promise<SessionPolicy> {
  const { nativeToolIds, gatewayToolIds, gateway, folder } = input
  const server = gateway && {
    type: 'http',
    url: gateway.url,
    headers: { Authorization: authorization(gateway) },
    tools: gatewayToolIds,
  }
  // Written without a gateway too, then with no servers.
  const file = await writeSecureJson(folder, 'copilot-mcp.json', { mcpServers: server ? { Quillon: server } : {} })
  const available = unique([...nativeNames('copilot', nativeToolIds), ...copilotVisibleMcpToolNames(gatewayToolIds)])
  const permitted = unique([
    ...nativeToolIds.map((id) => copilotPermissionNames[id as LocalNativeToolId] ?? ''),
    ...gatewayToolIds.map((id) => `Quillon(${id})`),
  ])
  return {
    args: [
      '--disable-builtin-mcps',
      '--no-ask-user',
      '--no-custom-instructions',
      `--available-tools=${available.join(',')}`,
      `--allow-tool=${permitted.join(',')}`,
      `--additional-mcp-config=@${file}`,
    ],
    env: {},
    sensitivePaths: [file],
  }
}

/** The names that the runner shows its model: short enough for it, and each only once. */
export function copilotVisibleMcpToolNames(gatewayToolIds: string[]): string[] {
  const uses = new Map<string, number>()
  const names = unique(gatewayToolIds).map((id) => {
    const segment = id
      .replace(/[^A-Za-z0-9_-]+/g, '-')
      .replace(/^-+|-+$/g, '')
      .slice(0, 55)
    const base = `Quillon-${segment || 'tool'}`
    const use = (uses.get(base) ?? 0) + 1
    uses.set(base, use)
    const suffix = use > 1 ? `-${use}` : ''
    // The number must survive the cut: a base of 63 characters loses one, and `-2` makes it 64.
    return base.slice(0, MAX_NAME_CHARS - suffix.length) + suffix
  })
  return names.sort()
}
