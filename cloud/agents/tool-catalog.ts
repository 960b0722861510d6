import { applySimpleAccessPreset, type SimpleAccessPreset } from '../../shared/tool-access/presets.ts'
import { createSafeToolAccessPolicy, materializeToolAccessPolicy } from '../../shared/tool-access/policy.ts'
import type {
  RunnerContext,
  ToolAccessPolicy,
  ToolCatalog,
  ToolCatalogCapability,
  ToolCatalogTool,
} from '../../shared/tool-access/records.ts'
import { isLocalNativeToolId, type LocalRunnerProvider, type ToolFidelity } from '../../shared/runners.ts'
import { CAPABILITIES, TOOLS, type Language, type ToolLine } from './tool-lines.ts'

export const CATALOG_REVISION = 'catalog-3'

/** By their present id: what policies may still call them. */
const ALIASES: Record<string, string[]> = { search_documents: ['find_documents'] }
/** Those that have changed since the seeded policies were written. */
const VERSIONS: Record<string, number> = { browser_navigate: 2 }
const UNSUPPORTED = new Set(['browser_record_video'])

const label = (id: string) => {
  const words = id.replace(/[._]/g, ' ')
  return words.charAt(0).toUpperCase() + words.slice(1)
}

/** Who asks for the catalogue: it says what this agent, on these runners, can be allowed. */
export interface Surroundings {
  runners?: RunnerContext[]
  provider?: LocalRunnerProvider | undefined
  /** False for an agent of the cloud. */
  hasComputer?: boolean
  /** False for a role that only reads. */
  mayAct?: boolean
  /** More tools than there are, for measuring. */
  more?: ToolLine[]
}

/** How far its own tools can be held to a policy, on whichever of the runners takes the work. */
function nativeFidelity(runners: RunnerContext[]): ToolFidelity {
  const able = runners.filter(({ fidelity }) => fidelity !== 'unsupported')
  if (runners.length > 0 && able.length === 0) return 'unsupported'
  return able.some(({ fidelity }) => fidelity === 'partial') ? 'partial' : 'exact'
}

function toTool(language: Language, line: ToolLine, around: Surroundings): ToolCatalogTool {
  const [id, capabilityId, kind, en, fr] = line
  const { runners = [], provider, hasComputer = true, mayAct = true } = around
  const isLocal = capabilityId.startsWith('local.')
  const isRead = kind === 'read'
  return {
    id,
    ...(ALIASES[id] && { aliases: ALIASES[id] }),
    name: label(id),
    description: language === 'fr' ? fr : en,
    capabilityId,
    category: kind,
    riskLevel: isRead && !id.startsWith('email_') ? 'safe' : 'sensitive',
    accessLevel: isRead ? 'read' : 'act',
    fidelity: UNSUPPORTED.has(id) ? 'unsupported' : isLocalNativeToolId(id) ? nativeFidelity(runners) : 'exact',
    availability: {
      role: isRead || mayAct,
      plugin: capabilityId !== 'plugin.email',
      provider: true,
      machine: !isLocal || (hasComputer && (!provider || runners.length > 0)),
    },
    securitySignature: `${id}@${VERSIONS[id] ?? 1}`,
    ...(capabilityId === 'plugin.email' && { pluginSlug: 'email' }),
    ...(capabilityId === 'github.code' && { pluginSlug: 'github' }),
    supportsApprovalReplay: !isLocal,
  }
}

export const catalogTools = (language: Language, around: Surroundings = {}) =>
  [...TOOLS, ...(around.more ?? [])].map((line) => toTool(language, line, around))

function catalogCapabilities(language: Language, tools: ToolCatalogTool[]): ToolCatalogCapability[] {
  return Object.entries(CAPABILITIES).map(([id, words]) => {
    const own = tools.filter(({ capabilityId }) => capabilityId === id)
    const readCount = own.filter(({ accessLevel }) => accessLevel === 'read').length
    const group = id.startsWith('local.') ? 'local' : 'workspace'
    return { id, group, name: words[language], readCount, actionCount: own.length - readCount }
  })
}

export function toolCatalog(language: Language, around: Surroundings = {}): ToolCatalog {
  const tools = catalogTools(language, around)
  return {
    baselineRevision: CATALOG_REVISION,
    tools,
    capabilities: catalogCapabilities(language, tools),
    runnerContexts: around.runners ?? [],
    reviewRequired: [{ toolId: 'create_skill' }],
    approvalChannel: 'inbox',
    context: around.provider ? { provider: around.provider } : {},
  }
}

/** A policy as the page would save it for one of its simple presets. */
export function presetPolicy(preset: SimpleAccessPreset): ToolAccessPolicy {
  const catalog = toolCatalog('en')
  const policy = applySimpleAccessPreset(createSafeToolAccessPolicy(catalog), catalog, preset)
  return materializeToolAccessPolicy(policy, catalog)
}
