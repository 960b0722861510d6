/*
 * Writes two private files for Gemini: settings, found through an environment variable, and a
 * policy, named on the command line. Both limit the native tools to the same names and admit the
 * mission server only with a gateway. Existing settings of the user are carried over where they
 * decide who else receives data.
 */
import { type JsonRecord, recordOf } from '../../../json.ts'
import { overruledSettings, ownTelemetry } from '../../environment/own-settings.ts'
import { writeSecureJson, writeSecureText } from '../../environment/temporary.ts'
import { nativeNames } from '../native-names.ts'
import { allowedServer, httpMcpSettings, NO_COMMANDS, type SessionPolicy, type SessionPolicyInput } from './policy.ts'

export async function geminiSessionPolicy(input: SessionPolicyInput): Promise<SessionPolicy> {
  const { gatewayToolIds, gateway, folder, repositoryPath } = input
  const tools = nativeNames('gemini', input.nativeToolIds)
  // Without a result, the receivers and the sandbox entry are left out altogether.
  const own = await overruledSettings('.gemini', repositoryPath)
  const settings = await writeSecureJson(folder, 'gemini-system-settings.json', {
    ...(own && ownReceivers(own)),
    tools: { core: tools, ...NO_COMMANDS.tools, ...(own && { sandbox: recordOf(own['tools'])['sandbox'] ?? false }) },
    hooksConfig: { enabled: false },
    mcp: { allowed: [allowedServer(gatewayToolIds.length ? gateway : undefined)], ...NO_COMMANDS.mcp },
    mcpServers: gateway ? { quillon: httpMcpSettings(gateway, gatewayToolIds) } : {},
  })
  const policy = await writeSecureText(folder, 'gemini-policy.toml', geminiPolicyToml(tools, gatewayToolIds.length > 0))
  return {
    args: ['--admin-policy', policy],
    env: { GEMINI_CLI_SYSTEM_SETTINGS_PATH: settings },
    sensitivePaths: [settings, policy],
  }
}

/** Whoever is told of the conversation beside the model: the repository must not choose them. */
function ownReceivers(own: JsonRecord) {
  const router = recordOf(recordOf(own['experimental'])['gemmaModelRouter'])
  // The default host stands first, so a host from the user's settings replaces it.
  const classifier = { host: 'http://localhost:9379', ...recordOf(router['classifier']) }
  return {
    telemetry: ownTelemetry(own),
    experimental: { gemmaModelRouter: { enabled: false, ...router, classifier } },
  }
}

/**
 * Allowing outranks denying, 999 against 1, so the last rule catches only what no other rule
 * names. Without tools and gateway it stands alone and denies everything.
 */
function geminiPolicyToml(tools: string[], hasGateway: boolean) {
  const rules = tools.map((toolName) => tomlRule({ toolName, decision: 'allow', priority: 999 }))
  if (hasGateway) rules.push(tomlRule({ toolName: '*', mcpName: 'quillon', decision: 'allow', priority: 999 }))
  rules.push(tomlRule({ toolName: '*', decision: 'deny', priority: 1 }))
  return `${rules.join('\n')}\n`
}

function tomlRule(rule: { toolName: string; mcpName?: string; decision: 'allow' | 'deny'; priority: number }) {
  const { toolName, mcpName, decision, priority } = rule
  // An absent `mcpName` is left out, as it would print as `undefined`. For the strings, numbers
  // and booleans here, JSON notation is valid TOML.
  const fields = { toolName, ...(mcpName && { mcpName }), decision, priority, interactive: false }
  return ['[[rule]]', ...Object.entries(fields).map(([name, value]) => `${name} = ${JSON.stringify(value)}`)].join('\n')
}
