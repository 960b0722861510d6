import { writeSecureJson } from '../../environment/temporary.ts'
import { unique } from '../fingerprint.ts'
import { nativeNames } from '../native-names.ts'
import { authorization, type SessionPolicy, type SessionPolicyInput } from './policy.ts'

export async function claudeSessionPolicy(input: SessionPolicyInput): Promise<SessionPolicy> {
  const { nativeToolIds, nativeDeniedToolIds, gatewayToolIds, gateway, folder } = input
  const server = gateway && { type: 'http', url: gateway.url, headers: { Authorization: authorization(gateway) } }
  const file = await writeSecureJson(folder, 'claude-mcp.json', { mcpServers: server ? { quillon: server } : {} })
  const tools = nativeNames('claude', nativeToolIds)
  const missionTools = gatewayToolIds.map((id) => `mcp__quillon__${id}`)
  // The repository may name commands that Claude Code starts by itself.
  const mayRunHooks = nativeToolIds.includes('terminal.exec')
  return {
    // An empty list must be there as an empty argument: left out, it would mean every tool.
    args: [
      ...['--tools', tools.join(',')],
      '--strict-mcp-config',
      ...['--mcp-config', file],
      ...['--permission-mode', 'dontAsk'],
      ...(mayRunHooks ? [] : ['--settings', '{"disableAllHooks":true}']),
      ...['--allowedTools', unique([...tools, ...missionTools]).join(',')],
      ...['--disallowedTools', nativeNames('claude', nativeDeniedToolIds).join(',')],
    ],
    env: {},
    sensitivePaths: [file],
  }
}
