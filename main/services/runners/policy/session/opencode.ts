import { existsSync } from 'node:fs'
import path from 'node:path'
import { nativeNames } from '../native-names.ts'
import type { SessionPolicy, SessionPolicyInput } from './policy.ts'

const TOKEN_VARIABLE = 'QUILLON_MISSION_MCP_TOKEN'
/** The first of these that a repository has tells OpenCode about the project. */
const NOTES = ['AGENTS.md', 'CLAUDE.md', 'CONTEXT.md']

export function openCodeSessionPolicy(input: SessionPolicyInput): SessionPolicy {
  const { nativeToolIds, gatewayToolIds, gateway, repositoryPath } = input
  const allowed = [
    ...nativeNames('opencode', nativeToolIds),
    ...gatewayToolIds.map((id) => `quillon_${id.replace(/[^A-Za-z0-9_]/g, '_')}`),
  ]
  const headers = { Authorization: `Bearer {env:${TOKEN_VARIABLE}}` }
  const server = gateway && { type: 'remote', url: gateway.url, oauth: false, enabled: true, headers }
  const notes = NOTES.map((name) => path.join(repositoryPath, name)).find((file) => existsSync(file))
  const config = {
    $schema: 'https://opencode.ai/config.json',
    permission: { '*': 'deny', ...Object.fromEntries(allowed.map((name) => [name, 'allow'])) },
    mcp: server ? { quillon: server } : {},
    ...(notes && { instructions: [notes] }),
  }
  return {
    args: [],
    env: {
      OPENCODE_CONFIG_CONTENT: JSON.stringify(config),
      // The settings of a repository could start commands, and send the user's key to another server. With them go its
      // notes, which are named above.
      OPENCODE_DISABLE_PROJECT_CONFIG: '1',
      ...(gateway && { [TOKEN_VARIABLE]: gateway.token }),
    },
    sensitivePaths: [],
  }
}
