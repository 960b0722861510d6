import type { AgentConfigItem, AgentConfigItemContent, AgentConfigSummary } from '../../../../shared/bridge/repos.ts'
import { slugifyCapped } from '../../../core/slug.ts'

/** What the makers call the coding agents whose files a folder may carry. */
const AGENT_TOOL_LABELS: Record<string, string> = {
  'claude-code': 'Claude Code',
  codex: 'Codex',
  cursor: 'Cursor',
  copilot: 'Copilot',
  gemini: 'Gemini',
  windsurf: 'Windsurf',
  cline: 'Cline',
  agents: 'Agents',
  quillon: 'Quillon',
}
export const toolLabel = (tool: string) => AGENT_TOOL_LABELS[tool] ?? tool

export const AGENT_CONFIG_GROUPS = [
  { kind: 'instructions', title: 'project.create.import.instructions', to: 'project.create.import.instructionsTarget' },
  { kind: 'skill', title: 'project.create.import.skills', to: 'project.create.import.skillsTarget' },
  { kind: 'memory', title: 'project.create.import.memory', to: 'project.create.import.memoryTarget' },
] as const
export type AgentConfigGroup = (typeof AGENT_CONFIG_GROUPS)[number]

/** Where the files lie: the page never names a folder. */
export type AgentConfigPlace = { selectionId: string } | { repositoryId: string }

export interface ImportSource {
  config: AgentConfigSummary
  place: AgentConfigPlace
}

/** What is chosen until the person decides. Memories are about people too: nobody brings them along unasked. */
export const defaultImportSelection = (config: AgentConfigSummary | undefined, canCreateSkills: boolean) =>
  new Set(
    config?.items
      .filter(({ kind }) => kind === 'instructions' || (kind === 'skill' && canCreateSkills))
      .map(({ id }) => id),
  )

export const stripFrontmatter = (text: string) =>
  text.replace(/^\uFEFF?---[ \t]*\r?\n(?:.*\r?\n)*?---[ \t]*(?:\r?\n|$)/, '').trim()

/** Skills are known by the folder that holds their file. */
export const importedSkillSlug = ({ path, name }: Pick<AgentConfigItem, 'path' | 'name'>) =>
  slugifyCapped(path.split('/').at(-2) || name)

/** A memory as the project's knowledge keeps it. */
export function toKnowledge({ name, description, content }: AgentConfigItemContent) {
  const text = stripFrontmatter(content)
  const insight = description && !text.startsWith(description) ? `${description}\n\n${text}` : text
  return { key: name.slice(0, 200), insight: insight.slice(0, 10_000), source: 'claude-code-memory' }
}
