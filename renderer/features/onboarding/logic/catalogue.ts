/*
 * Holds the fixed vocabulary of the onboarding: slides, question ids, modes, skills and defaults.
 * The other logic reads these lists to decide how a question is answered, what a domain decides
 * and which values may be sent, so a change here alters behaviour without a change there. The
 * slides are split into five basic steps, three about workflow and three that require a draft,
 * eleven in all.
 */
import type {
  AgentBlueprint,
  AgentBlueprintMemory,
  SetupWizardAnswer,
  SetupWizardOptimization,
} from '../../../api/setup-wizard.ts'
import type { TextKey } from '../../../core/texts.ts'

/** By question. */
export type Answers = Readonly<Record<string, SetupWizardAnswer>>

/**
 * Some steps bear the id of a question, which questionForStep uses to find it; others, such as
 * 'routing', have none.
 */
export type OnboardingStep =
  | 'brief'
  | 'business_domain'
  | 'work_intake'
  | 'nav_modules'
  | 'autonomy_scope'
  | 'routing'
  | 'review'
  | 'handoff'
  | 'assistants_review'
  | 'preview'
  | 'connection_queue'

type Label =
  | 'brief'
  | 'domain'
  | 'work'
  | 'modules'
  | 'autonomy'
  | 'routing'
  | 'review'
  | 'handoff'
  | 'assistants'
  | 'preview'
  | 'connections'

/** One place in the sequence. The label and the impact key end the keys of its texts. */
export interface OnboardingSlide {
  /**
   * Differs from the step where a slide covers more than one question, as 'work_and_sources' does
   * for 'work_intake'.
   */
  key: string
  step: OnboardingStep
  label: Label
  impactKey: string
  requiresDraft: boolean
}

/**
 * The key falls back to the step and the impact key repeats the label. A key of its own comes
 * after requiresDraft, which then has to be passed too.
 */
const slide = (step: OnboardingStep, label: Label, requiresDraft = false, key: string = step): OnboardingSlide => ({
  key,
  step,
  label,
  requiresDraft,
  impactKey: label,
})

export const ONBOARDING_STEPS: readonly OnboardingSlide[] = [
  slide('brief', 'brief'),
  slide('business_domain', 'domain'),
  slide('work_intake', 'work', false, 'work_and_sources'),
  slide('nav_modules', 'modules'),
  slide('autonomy_scope', 'autonomy'),
]
export const WORKFLOW_SLIDES = [slide('routing', 'routing'), slide('review', 'review'), slide('handoff', 'handoff')]
export const ASSISTANTS_SLIDE = slide('assistants_review', 'assistants', true)
export const PREVIEW_SLIDE = slide('preview', 'preview', true)
export const CONNECTIONS_SLIDE = slide('connection_queue', 'connections', true)

/**
 * These ids count as multiple choice even when the question itself says 'single'; see
 * isMultipleChoice.
 */
export const MULTIPLE_CHOICE_QUESTION_IDS: readonly string[] = [
  'business_domain',
  'work_intake',
  'primary_sources',
  'setup_pipelines',
  'nav_modules',
]
/** What a business domain answers by itself. */
export const DOMAIN_DEPENDENT_QUESTION_IDS: readonly string[] = [
  'business_subdomain',
  'setup_goal',
  'work_intake',
  'primary_sources',
  'primary_tool',
  'setup_pipelines',
]

/**
 * The same modes that deriveOptimization gives for the domain 'tech' alone. With no answers at all
 * it differs in the routing, which is then 'balanced'.
 */
export const DEFAULT_SETUP_OPTIMIZATION: SetupWizardOptimization = {
  workflowPreset: 'agentic_sprint',
  agentRoutingMode: 'specialized',
  reviewGateMode: 'standard',
  handoffMode: 'suggested',
}

export const AGENT_ROUTING_MODES = ['specialized', 'balanced', 'cost_guarded'] as const
export const REVIEW_GATE_MODES = ['standard', 'strict', 'minimal'] as const
export const HANDOFF_MODES = ['suggested', 'manual', 'automatic_low_risk'] as const
/**
 * The satisfies clause rejects a mode that the blueprint type doesn't know, but doesn't notice one
 * left out of the list. normalizeAgentBlueprints replaces modes that aren't listed with 'simple'.
 */
export const CONFIGURATION_MODES = [
  'simple',
  'mcp',
  'external_app',
] as const satisfies AgentBlueprint['configurationMode'][]
export const ASSISTANT_AUTONOMY_MODES = ['supervised', 'approval', 'autonomous'] as const

/**
 * Also the list of permitted slugs: normalizeAgentBlueprints drops a skill that isn't here. A new
 * one that should be offered outside 'tech' has to join OUTSIDE_TECH as well.
 */
export const ONBOARDING_SKILLS: readonly { slug: string; label: TextKey }[] = [
  { slug: 'clean-code', label: 'workspaceSetup.agentStudio.skill.cleanCode' },
  { slug: 'test-driven', label: 'workspaceSetup.agentStudio.skill.tdd' },
  { slug: 'documentation-writer', label: 'workspaceSetup.agentStudio.skill.documentation' },
  { slug: 'security-auditor', label: 'workspaceSetup.agentStudio.skill.security' },
  { slug: 'document-synthesis', label: 'workspaceSetup.agentStudio.skill.documentSynthesis' },
  { slug: 'deadline-tracking', label: 'workspaceSetup.agentStudio.skill.deadlineTracking' },
  { slug: 'risk-review', label: 'workspaceSetup.agentStudio.skill.riskReview' },
  { slug: 'client-communication', label: 'workspaceSetup.agentStudio.skill.clientCommunication' },
  { slug: 'compliance-check', label: 'workspaceSetup.agentStudio.skill.complianceCheck' },
]

/** The cloud files memories under this name, in every language. */
export const DEFAULT_MEMORY: AgentBlueprintMemory = {
  key: 'Contexte',
  value: '',
  category: 'workflow',
  kind: 'workflow',
  horizon: 'long_term',
  status: 'confirmed',
  confidence: 0.8,
}
