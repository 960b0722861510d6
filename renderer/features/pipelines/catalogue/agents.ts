/*
 * Holds the choices for an agent step: who runs it, and ready-made texts for its objective and for
 * when it is done. Labels and prompts are kept as text keys, so they follow the language. A step's
 * text is traced back to its preset by `presetOf`, which translates each prompt and compares it
 * whole.
 */
import type { AgentExecutionStep } from '../../../api/pipeline-steps.ts'
import type { Translate } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'

/** Who can run a step. */
export const AGENT_MODES = {
  context_input: 'pipelines.stepLabels.agentModeContextInput',
  assigned_agent: 'pipelines.stepLabels.agentModeAssignedAgent',
  trigger_actor: 'pipelines.stepLabels.agentModeTriggerActor',
  explicit: 'pipelines.stepLabels.agentModeExplicit',
} as const satisfies Partial<Record<NonNullable<AgentExecutionStep['agentMode']>, TextKey>>
/**
 * Taken from the table's keys, so a mode added there joins the type by itself. The `satisfies`
 * check refuses keys that the step's own type doesn't know.
 */
export type AgentMode = keyof typeof AGENT_MODES

interface PromptPreset {
  id: string
  /**
   * What people read in the choice; it plays no part in recognising a text.
   */
  label: TextKey
  /** The text that it writes. */
  prompt?: TextKey
}

/**
 * `custom` has no prompt, so `presetOf` never matches it but falls back to it when no prompt
 * equals the text. Changing one character of a preset's text is enough for that. An entry with a
 * prompt needs one that differs from the others, since the first match wins.
 */
export const OBJECTIVE_PRESETS: readonly PromptPreset[] = [
  {
    id: 'implement_card',
    label: 'pipelines.objectives.implementCard',
    prompt: 'pipelines.objectives.implementCardPrompt',
  },
  { id: 'review_code', label: 'pipelines.objectives.reviewCode', prompt: 'pipelines.objectives.reviewCodePrompt' },
  {
    id: 'research_topic',
    label: 'pipelines.objectives.researchTopic',
    prompt: 'pipelines.objectives.researchTopicPrompt',
  },
  {
    id: 'write_summary',
    label: 'pipelines.objectives.writeSummary',
    prompt: 'pipelines.objectives.writeSummaryPrompt',
  },
  { id: 'analyze_bug', label: 'pipelines.objectives.analyzeBug', prompt: 'pipelines.objectives.analyzeBugPrompt' },
  { id: 'propose_fix', label: 'pipelines.objectives.proposeFix', prompt: 'pipelines.objectives.proposeFixPrompt' },
  { id: 'custom', label: 'pipelines.objectives.custom' },
]

/** When a step counts as done. */
export const DOD_PRESETS: readonly PromptPreset[] = [
  { id: 'none', label: 'pipelines.dod.none' },
  { id: 'task_complete', label: 'pipelines.dod.taskComplete', prompt: 'pipelines.dod.taskCompletePrompt' },
  { id: 'tests_pass', label: 'pipelines.dod.testsPass', prompt: 'pipelines.dod.testsPassPrompt' },
  { id: 'review_approved', label: 'pipelines.dod.reviewApproved', prompt: 'pipelines.dod.reviewApprovedPrompt' },
  { id: 'custom', label: 'pipelines.dod.custom' },
]

/** The preset that wrote a text, in the language of the moment. */
export const presetOf = (presets: readonly PromptPreset[], written: string, t: Translate) =>
  presets.find(({ prompt }) => prompt && t(prompt) === written)?.id ?? 'custom'
