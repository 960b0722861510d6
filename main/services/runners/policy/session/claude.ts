import { writeSecureJson } from '../../environment/temporary.ts'
import { unique } from '../fingerprint.ts'
import { nativeNames } from '../native-names.ts'
import { authorization, type SessionPolicy, type SessionPolicyInput } from './policy.ts'

/**
 * Without a person at it, Claude Code trusts every repository, whose settings may start commands and send the user's
 * sign-in to another server. They are left out; what `CLAUDE.md` tells about the project is still read.
 */
const REPOSITORY_NOTES_ONLY = [
  '--setting-sources',
  'user',
  '--settings',
  '{"env":{"CLAUDE_CODE_ADDITIONAL_DIRECTORIES_CLAUDE_MD":"1"}}',
  '--add-dir',
  '.',
]

export async function claudeSessionPolicy(input: SessionPolicyInput): Promise<SessionPolicy> {
  const { nativeToolIds, nativeDeniedToolIds, gatewayToolIds, gateway, folder } = input
  const server = gateway && { type: 'http', url: gateway.url, headers: { Authorization: authorization(gateway) } }
  const file = await writeSecureJson(folder, 'claude-mcp.json', { mcpServers: server ? { quillon: server } : {} })
  const tools = nativeNames('claude', nativeToolIds)
  const missionTools = gatewayToolIds.map((id) => `mcp__quillon__${id}`)
  return {
    // An empty list must be there as an empty argument: left out, it would mean every tool.
    args: [
      '--tools',
      tools.join(','),
      '--strict-mcp-config',
      '--mcp-config',
      file,
      '--permission-mode',
      'dontAsk',
      ...REPOSITORY_NOTES_ONLY,
      '--allowedTools',
      unique([...tools, ...missionTools]).join(','),
      '--disallowedTools',
      nativeNames('claude', nativeDeniedToolIds).join(','),
    ],
    env: {},
    sensitivePaths: [file],
  }
}
