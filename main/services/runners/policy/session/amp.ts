import { existsSync } from 'node:fs'
import path from 'node:path'
import { textOf } from '../../../json.ts'
import { readOwnSettings } from '../../environment/own-settings.ts'
import type { SessionPolicy, SessionPolicyInput } from './policy.ts'

/** The runner expands the two variables itself, so neither the address nor the token stands on its command line. */
export async function ampSessionPolicy(input: SessionPolicyInput): Promise<SessionPolicy> {
  const { gatewayToolIds, gateway, repositoryPath } = input
  const server = gateway && {
    url: '${QUILLON_MISSION_MCP_URL}',
    headers: { Authorization: 'Bearer ${QUILLON_MISSION_MCP_TOKEN}' },
    includeTools: gatewayToolIds,
  }
  return {
    args: ['--mcp-config', JSON.stringify(server ? { quillon: server } : {})],
    env: {
      ...(gateway && { QUILLON_MISSION_MCP_URL: gateway.url, QUILLON_MISSION_MCP_TOKEN: gateway.token }),
      // The settings of a repository could name another server, which then gets the user's key.
      ...(existsSync(path.join(repositoryPath, '.amp')) && { AMP_URL: await ownServer() }),
    },
    sensitivePaths: [],
  }
}

async function ownServer() {
  const [plain, commented] = await Promise.all(
    ['settings.json', 'settings.jsonc'].map((name) => readOwnSettings('.config', 'amp', name)),
  )
  return textOf({ ...commented, ...plain }['amp.url']) || 'https://ampcode.com/'
}
