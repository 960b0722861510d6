/*
 * Reads the agent templates of a workspace and brings each entry to one complete shape, whatever
 * the reply left out. The entries arrive as unknown values: normalizeAgentTemplate rejects those
 * without the four basic texts and replaces missing or unknown choices with defaults from the
 * tables here. listAgentTemplates passes each entry's position along, because it helps decide
 * which templates are featured.
 */
import type { AgentAutonomyMode, AgentExecutionMode } from './agents.ts'
import { callJson, workspaceApiPath } from './client.ts'

export const AGENT_TEMPLATE_CATEGORIES = ['build', 'operate', 'analyze', 'communicate'] as const
export type AgentTemplateCategory = (typeof AGENT_TEMPLATE_CATEGORIES)[number]

/**
 * Also the list that a template's recommended mode is checked against; a mode missing here would
 * be replaced by 'cloud'.
 */
export const AGENT_EXECUTION_MODES: readonly AgentExecutionMode[] = ['cloud', 'external_mcp', 'local_desktop']

/**
 * Consulted only when an entry doesn't say itself whether it is featured.
 */
export const FEATURED_AGENT_TEMPLATE_IDS: readonly string[] = [
  'debug-bot',
  'code-reviewer',
  'research-agent',
  'email-assistant',
  'project-manager',
]

/** Tools that only read: a template that names no decisions allows them without asking. */
export const AUTO_ALLOWED_TEMPLATE_TOOL_IDS: readonly string[] = [
  'browser_navigate',
  'browser_screenshot',
  'browser_extract',
  'browser_search_web',
  'github_get_pr',
  'github_list_prs',
  'github_read_file',
  'email_list_accounts',
  'email_list_inbox',
  'email_read_email',
  'email_search',
]

/**
 * Holds only the exceptions to 'analyze', so 'research-agent' gets its category by being absent.
 */
const CATEGORY_OF_TEMPLATE: Record<string, AgentTemplateCategory> = {
  'automation-designer': 'operate',
  'case-manager': 'operate',
  'code-reviewer': 'build',
  'communication-assistant': 'communicate',
  'debug-bot': 'build',
  developer: 'build',
  'email-assistant': 'communicate',
  'project-manager': 'operate',
  'qa-product': 'build',
}

/**
 * Looks at own keys only, because an id such as 'constructor' would otherwise find a member
 * inherited from Object instead of a category.
 */
export const agentTemplateCategory = (id: string): AgentTemplateCategory =>
  Object.hasOwn(CATEGORY_OF_TEMPLATE, id) ? CATEGORY_OF_TEMPLATE[id]! : 'analyze'

export interface ToolRecommendation {
  toolId: string
  decision: 'allow' | 'ask'
  required: boolean
}

export interface AgentTemplate {
  id: string
  name: string
  description: string
  icon: string
  category: AgentTemplateCategory
  featured: boolean
  skills: string[]
  rules: string[]
  tools: string[]
  toolRecommendations: ToolRecommendation[]
  autonomyMode: AgentAutonomyMode
  recommendedExecutionMode: AgentExecutionMode
  requiresLocalRepository: boolean
  suggestedPlugins: string[]
}

/**
 * Arrays are ruled out by hand, since typeof calls them objects too.
 */
const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)
const isText = (value: unknown): value is string => typeof value === 'string'
/**
 * Drops what isn't text instead of refusing the whole list: ['a', 3] becomes ['a'], and anything
 * but an array becomes [].
 */
const texts = (value: unknown) => (Array.isArray(value) ? value.filter(isText) : [])
/**
 * Returns the known value and not the given one, so the result has the narrow type without a cast;
 * undefined means no match.
 */
const oneOf = <Value>(values: readonly Value[], value: unknown) => values.find((known) => known === value)

/**
 * A given list stands even when it is empty. Only when there is none are the decisions derived
 * from the tools, one for each.
 */
function recommendations(given: unknown, tools: string[]): ToolRecommendation[] {
  if (!Array.isArray(given))
    return tools.map((toolId) => ({
      toolId,
      decision: AUTO_ALLOWED_TEMPLATE_TOOL_IDS.includes(toolId) ? 'allow' : 'ask',
      required: true,
    }))
  // An entry with an unknown decision is dropped, not guessed at, so nothing becomes allowed by
  // mistake. A tool counts as required unless the entry says exactly false.
  return given.filter(isRecord).flatMap(({ toolId, decision, required }) => {
    const known = oneOf(['allow', 'ask'] as const, decision)
    return isText(toolId) && known ? [{ toolId, decision: known, required: required !== false }] : []
  })
}

/** Completes what older clouds leave out; nothing when the entry is no template. */
export function normalizeAgentTemplate(entry: unknown, position = 0): AgentTemplate | undefined {
  if (!isRecord(entry)) return undefined
  const { id, name, description, icon, featured } = entry
  if (!isText(id) || !isText(name) || !isText(description) || !isText(icon)) return undefined
  const tools = texts(entry['tools'])
  // An explicit featured flag wins, even false; otherwise listed ids and positions 0 to 4 are
  // featured. As position defaults to 0, an entry normalized on its own without a flag comes out
  // featured.
  return {
    id,
    name,
    description,
    icon,
    category: oneOf(AGENT_TEMPLATE_CATEGORIES, entry['category']) ?? agentTemplateCategory(id),
    featured: typeof featured === 'boolean' ? featured : FEATURED_AGENT_TEMPLATE_IDS.includes(id) || position < 5,
    skills: texts(entry['skills']),
    rules: texts(entry['rules']),
    tools,
    toolRecommendations: recommendations(entry['toolRecommendations'], tools),
    autonomyMode: oneOf(['autonomous', 'approval'] as const, entry['autonomyMode']) ?? 'supervised',
    recommendedExecutionMode: oneOf(AGENT_EXECUTION_MODES, entry['recommendedExecutionMode']) ?? 'cloud',
    requiresLocalRepository: entry['requiresLocalRepository'] === true,
    suggestedPlugins: texts(entry['suggestedPlugins']),
  }
}

export async function listAgentTemplates(org: string, ws: string): Promise<AgentTemplate[]> {
  const reply = await callJson<unknown>(
    'GET',
    workspaceApiPath(org, ws)`/agents/templates`,
    'api.agents.fetchTemplatesError',
    { mayBeList: true },
  )
  // Positions are those in the reply, so a rejected entry among the first five still uses up its
  // place. The empty list makes flatMap leave it out, and a reply that is no list gives no
  // templates.
  return Array.isArray(reply) ? reply.flatMap((entry, position) => normalizeAgentTemplate(entry, position) ?? []) : []
}
