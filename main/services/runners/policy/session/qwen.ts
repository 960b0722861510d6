import { randomBytes } from 'node:crypto'
import { writeSecureJson } from '../../environment/temporary.ts'
import { nativeNames } from '../native-names.ts'
import { httpMcpSettings, type SessionPolicy, type SessionPolicyInput } from './policy.ts'

export async function qwenSessionPolicy(input: SessionPolicyInput): Promise<SessionPolicy> {
  const { nativeToolIds, nativeDeniedToolIds, gatewayToolIds, gateway, folder } = input
  const hasGateway = gatewayToolIds.length > 0
  const allowed = nativeNames('qwen', nativeToolIds)
  const denied = nativeNames('qwen', nativeDeniedToolIds)
  const file = await writeSecureJson(folder, 'qwen-system-settings.json', {
    tools: { core: allowed },
    permissions: { allow: hasGateway ? [...allowed, 'mcp__quillon'] : allowed, deny: denied },
    mcp: { allowed: hasGateway ? ['quillon'] : [] },
    mcpServers: gateway ? { quillon: httpMcpSettings(gateway, gatewayToolIds) } : {},
  })
  return {
    // The command line caps whatever the runner merges from its other settings.
    args: [
      ...['--allowed-mcp-server-names', gateway ? 'quillon' : qwenNoMcpServerSentinel()],
      ...(denied.length ? ['--exclude-tools', denied.join(',')] : []),
    ],
    env: { QWEN_CODE_SYSTEM_SETTINGS_PATH: file },
    sensitivePaths: [file],
  }
}

/** The list of allowed servers cannot be empty, so it names one that does not exist. */
const qwenNoMcpServerSentinel = () => `quillon_none_${randomBytes(18).toString('hex')}`
