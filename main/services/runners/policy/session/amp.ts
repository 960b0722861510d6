import type { SessionPolicy, SessionPolicyInput } from './policy.ts'

/** The runner expands the two variables itself, so neither the address nor the token stands on its command line. */
export function ampSessionPolicy({ gatewayToolIds, gateway }: SessionPolicyInput): SessionPolicy {
  const server = gateway && {
    url: '${QUILLON_MISSION_MCP_URL}',
    headers: { Authorization: 'Bearer ${QUILLON_MISSION_MCP_TOKEN}' },
    includeTools: gatewayToolIds,
  }
  return {
    args: ['--mcp-config', JSON.stringify(server ? { quillon: server } : {})],
    env: gateway ? { QUILLON_MISSION_MCP_URL: gateway.url, QUILLON_MISSION_MCP_TOKEN: gateway.token } : {},
    sensitivePaths: [],
  }
}
