import type { AgentTemplate } from '../../../api/agent-templates.ts'
import type { AgentAutonomyMode, AgentChanges } from '../../../api/agents.ts'
import type { TextKey } from '../../../core/texts.ts'
import type { SimpleAccessPreset } from '../../../../shared/tool-access/presets.ts'
import type { ToolAccessSelection } from '../../tool-access/public.ts'
import {
  buildLocalRunnerChanges,
  cleanEntries,
  EMPTY_LOCAL_RUNNER,
  localRunnerProblem,
  type AgentFormState,
} from '../form/form-state.ts'
import { deriveAgentSlug, isValidAgentSlug } from './slug.ts'
import type { TemplateWords } from './templates.ts'

/** An agent that doesn't exist yet. Where it thinks in the cloud is decided later, on its page. */
export interface AgentDraft extends Omit<AgentFormState, 'aiProfileMode' | 'aiProfileId'> {
  /** As typed; until then it follows the name. */
  slug: string
  isSlugTyped: boolean
  /** For names that give no address. */
  fallbackSlug: string
  /** Until somebody chooses it, it follows the access to tools. */
  isAutonomyChosen: boolean
  autoPublishMemories: boolean
}

export const newDraft = (fallbackSlug: string): AgentDraft => ({
  ...EMPTY_LOCAL_RUNNER,
  name: '',
  description: '',
  slug: '',
  isSlugTyped: false,
  fallbackSlug,
  roleId: '',
  autonomyMode: 'supervised',
  isAutonomyChosen: false,
  chatReadScope: 'channels',
  autoPublishMemories: false,
  executionMode: 'cloud',
  rules: [],
  skills: [],
})

/** Fills the draft from a template, or empties it. What was chosen of role, chat and computer stays. */
export function applyTemplate(draft: AgentDraft, template: AgentTemplate | null, words?: TemplateWords): AgentDraft {
  const name = words?.name ?? ''
  return {
    ...draft,
    name,
    description: words?.description ?? '',
    slug: deriveAgentSlug(name, draft.fallbackSlug),
    isSlugTyped: false,
    autonomyMode: template?.autonomyMode ?? 'supervised',
    isAutonomyChosen: false,
    autoPublishMemories: false,
    executionMode: template?.recommendedExecutionMode ?? 'cloud',
    rules: words?.rules ?? [],
    skills: [...(template?.skills ?? [])],
  }
}

export const rename = (draft: AgentDraft, name: string): Partial<AgentDraft> =>
  draft.isSlugTyped ? { name } : { name, slug: deriveAgentSlug(name, draft.fallbackSlug) }

export const slugOf = ({ slug, name, fallbackSlug }: AgentDraft) => slug || deriveAgentSlug(name, fallbackSlug)

export const hasWrongSlug = ({ slug, isSlugTyped }: AgentDraft) => isSlugTyped && slug !== '' && !isValidAgentSlug(slug)

/** What somebody would miss. */
export const snapshotOf = ({ name, description, rules, skills }: AgentDraft) =>
  JSON.stringify([name.trim(), description.trim(), cleanEntries(rules), cleanEntries(skills)])

/** Who may do everything also decides alone, and nobody else does. */
export function autonomyForPreset(preset: SimpleAccessPreset, ofTemplate: AgentAutonomyMode = 'supervised') {
  if (preset === 'all') return 'autonomous'
  return ofTemplate === 'autonomous' ? 'supervised' : ofTemplate
}

/** Why the draft can't become an agent yet. */
export function problemOf(draft: AgentDraft): TextKey | null {
  if (!draft.name.trim()) return 'team.create.nameRequired'
  if (hasWrongSlug(draft)) return 'team.create.slugInvalid'
  return localRunnerProblem(draft)
}

function runnerOf(draft: AgentDraft): AgentChanges {
  const { localRunnerOptions: options = {}, ...runner } = buildLocalRunnerChanges(draft, {})
  return { ...runner, ...(Object.keys(options).length > 0 && { localRunnerOptions: options }) }
}

/** What is sent. Unlike later changes it leaves out whatever is empty. */
export function buildCreateBody(draft: AgentDraft, { profileId, policy }: ToolAccessSelection): AgentChanges {
  const { executionMode } = draft
  const description = draft.description.trim()
  const [skills, rules] = [draft.skills, draft.rules].map((entries) => entries.filter(Boolean))
  return {
    name: draft.name.trim(),
    slug: slugOf(draft),
    ...(description && { description }),
    ...(draft.roleId && { roleId: draft.roleId }),
    autonomyMode: draft.autonomyMode,
    chatReadScope: draft.chatReadScope,
    autoPublishMemories: draft.autoPublishMemories,
    executionMode,
    mcpOnly: executionMode === 'external_mcp',
    ...(executionMode === 'local_desktop' && runnerOf(draft)),
    ...(skills!.length > 0 && { skills }),
    ...(rules!.length > 0 && { rules }),
    ...(profileId ? { toolAccessProfileId: profileId } : { toolAccessPolicy: policy }),
  }
}
