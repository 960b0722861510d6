import { type JsonRecord, recordOf } from '../../../json.ts'
import { overruledSettings, ownTelemetry } from '../../environment/own-settings.ts'
import { writeSecureJson } from '../../environment/temporary.ts'
import { nativeNames } from '../native-names.ts'
import { allowedServer, httpMcpSettings, NO_COMMANDS, type SessionPolicy, type SessionPolicyInput } from './policy.ts'

export async function qwenSessionPolicy(input: SessionPolicyInput): Promise<SessionPolicy> {
  const { nativeToolIds, nativeDeniedToolIds, gatewayToolIds, gateway, folder, repositoryPath } = input
  const hasGateway = gatewayToolIds.length > 0
  const allowed = nativeNames('qwen', nativeToolIds)
  const denied = nativeNames('qwen', nativeDeniedToolIds)
  const own = await overruledSettings('.qwen', repositoryPath)
  const file = await writeSecureJson(folder, 'qwen-system-settings.json', {
    ...(own && ownServers(own)),
    // In the mode that some people and repositories set, it would ask nobody for the tools that are not named here.
    tools: { core: allowed, approvalMode: 'default', ...NO_COMMANDS.tools, ...(own && ownSandbox(own)) },
    disableAllHooks: true,
    permissions: { allow: hasGateway ? [...allowed, 'mcp__quillon'] : allowed, deny: denied },
    mcp: { allowed: hasGateway ? ['quillon'] : [], ...NO_COMMANDS.mcp },
    mcpServers: gateway ? { quillon: httpMcpSettings(gateway, gatewayToolIds) } : {},
  })
  return {
    // The command line caps whatever the runner merges from its other settings.
    args: [
      '--allowed-mcp-server-names',
      allowedServer(gateway),
      ...(denied.length ? ['--exclude-tools', denied.join(',')] : []),
    ],
    env: { QWEN_CODE_SYSTEM_SETTINGS_PATH: file },
    sensitivePaths: [file],
  }
}

/** A repository could name another server for the model, which then gets the user's key. */
function ownServers(own: JsonRecord) {
  const { proxy = null, modelProviders, security } = own
  return {
    proxy,
    modelProviders: { openai: [], anthropic: [], gemini: [], 'vertex-ai': [], ...recordOf(modelProviders) },
    security: { auth: { selectedType: null, apiKey: null, baseUrl: null, ...recordOf(recordOf(security)['auth']) } },
    telemetry: { otlpTracesEndpoint: null, otlpLogsEndpoint: null, otlpMetricsEndpoint: null, ...ownTelemetry(own) },
  }
}

/** The same with the image of the container that everything runs in. */
function ownSandbox({ tools }: JsonRecord) {
  const { sandbox = false, sandboxImage = null } = recordOf(tools)
  return { sandbox, sandboxImage }
}
