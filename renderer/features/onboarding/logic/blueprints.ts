/*
 * Brings assistant blueprints into the shape in which they are sent, and picks the skills to offer
 * for a domain. Rules, skills and memories are each cleaned first, then filtered, and cut to their
 * limit last, so blank or unknown entries don't use up places. Defaults and the list of known
 * skills come from the catalogue.
 */
import type { AgentBlueprint, AgentBlueprintMemory } from '../../../api/setup-wizard.ts'
import { CONFIGURATION_MODES, DEFAULT_MEMORY, ONBOARDING_SKILLS } from './catalogue.ts'

const RULE_MAX_LENGTH = 240
export const MOST_RULES = 8
const MOST_SKILLS = 8
const MOST_MEMORIES = 5

export function normalizeRules(rules: readonly string[]): string[] {
  // Whitespace is collapsed before the cut, so the 240 characters count the cleaned text.
  const clean = rules.map((rule) => rule.replaceAll(/\s+/g, ' ').trim().slice(0, RULE_MAX_LENGTH))
  // Repetitions are sought after the cut: two rules that differ only beyond 240 characters become
  // one.
  return [...new Set(clean.filter(Boolean))].slice(0, MOST_RULES)
}

/** Every sentence becomes a rule. */
export const splitRuleSentences = (text: string) => normalizeRules(text.split(/(?<=[.!?])\s+/))

/**
 * Horizon and status are overwritten whatever came in. A confidence of 1.7 becomes 1, while NaN or
 * an infinity becomes the default 0.8.
 */
const normalizeMemory = (memory: AgentBlueprintMemory): AgentBlueprintMemory => ({
  ...memory,
  key: memory.key.trim() || DEFAULT_MEMORY.key,
  value: memory.value.trim(),
  category: memory.category.trim() || DEFAULT_MEMORY.category,
  horizon: 'long_term',
  status: 'confirmed',
  confidence: Number.isFinite(memory.confidence)
    ? Math.min(1, Math.max(0, memory.confidence))
    : DEFAULT_MEMORY.confidence,
})

/** The assistants as they are sent: nothing blank, nothing twice, nothing that the cloud doesn't know. */
export const normalizeAgentBlueprints = (blueprints: readonly AgentBlueprint[]): AgentBlueprint[] =>
  blueprints.map((blueprint) => {
    // Trimming before the Set makes ' risk-review ' and 'risk-review' one skill.
    const slugs = new Set(blueprint.skillSlugs.map((slug) => slug.trim()))
    return {
      ...blueprint,
      name: blueprint.name?.trim() || blueprint.templateId,
      description: blueprint.description?.trim() ?? '',
      configurationMode: CONFIGURATION_MODES.includes(blueprint.configurationMode)
        ? blueprint.configurationMode
        : 'simple',
      skillSlugs: [...slugs]
        .filter((slug) => ONBOARDING_SKILLS.some((skill) => skill.slug === slug))
        .slice(0, MOST_SKILLS),
      rules: normalizeRules(blueprint.rules),
      memories: blueprint.memories
        .map(normalizeMemory)
        .filter(({ value }) => value)
        .slice(0, MOST_MEMORIES),
    }
  })

const OUTSIDE_TECH = [
  'documentation-writer',
  'document-synthesis',
  'deadline-tracking',
  'risk-review',
  'client-communication',
  'compliance-check',
]
/**
 * The comparison is exact, so a joined text such as 'tech,legal' gets the shorter list, as does
 * undefined.
 */
export const offeredAssistantSkills = (domain: string | undefined) =>
  domain === 'tech' ? ONBOARDING_SKILLS : ONBOARDING_SKILLS.filter(({ slug }) => OUTSIDE_TECH.includes(slug))
