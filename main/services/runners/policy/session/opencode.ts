import { nativeNames } from '../native-names.ts'
import type { SessionPolicy, SessionPolicyInput } from './policy.ts'

const TOKEN_VARIABLE = 'QUILLON_MISSION_MCP_TOKEN'

export function openCodeSessionPolicy({ nativeToolIds, gatewayToolIds, gateway }: SessionPolicyInput): SessionPolicy {
  const allowed = [
    ...nativeNames('opencode', nativeToolIds),
    ...gatewayToolIds.map((id) => `quillon_${id.replace(/[^A-Za-z0-9_]/g, '_')}`),
  ]
  const headers = { Authorization: `Bearer {env:${TOKEN_VARIABLE}}` }
  const server = gateway && { type: 'remote', url: gateway.url, oauth: false, enabled: true, headers }
  const config = {
    $schema: 'https://opencode.ai/config.json',
    permission: { '*': 'deny', ...Object.fromEntries(allowed.map((name) => [name, 'allow'])) },
    mcp: server ? { quillon: server } : {},
  }
  return {
    args: [],
    env: { OPENCODE_CONFIG_CONTENT: JSON.stringify(config), ...(gateway && { [TOKEN_VARIABLE]: gateway.token }) },
    sensitivePaths: [],
  }
}
