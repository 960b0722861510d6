/*
 * Draws the expanded settings of one assistant as labelled groups of chips and text areas. It
 * holds no state: what is on or filled in is read from the blueprint, and each change goes to the
 * handlers under the blueprint's templateId, to come back as new props. Rules are edited in two
 * places, the guardrail chips and the main rule's text area, and both work on the same array.
 */
import { AppWindow, MessageSquare, Plug } from 'lucide-react'
import type { ReactNode } from 'react'
import type { AgentBlueprint } from '../../../api/setup-wizard.ts'
import { useText } from '../../../core/i18n.ts'
import { Textarea } from '../../../ui/Textarea.tsx'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import { FilterChip } from '../../../ui/layout/FilterChip.tsx'
import type { OnboardingHandlers } from '../data/answers.ts'
import { OnboardingInfoTip } from '../frame/OnboardingInfoTip.tsx'
import { MOST_RULES } from '../logic/blueprints.ts'
import { ASSISTANT_AUTONOMY_MODES, CONFIGURATION_MODES, type ONBOARDING_SKILLS } from '../logic/catalogue.ts'

/**
 * Each name picks two texts: a short chip label and the full rule sentence that gets stored.
 */
const ASSISTANT_GUARDRAILS = ['neverSend', 'citeSources', 'flagIrreversible'] as const
const MODE_ICONS = { simple: MessageSquare, mcp: Plug, external_app: AppWindow }
/**
 * A mode without a tip still needs its entry, because the table is indexed by mode; undefined
 * simply leaves the info button out.
 */
const MODE_TIPS = {
  simple: undefined,
  mcp: 'onboarding.tunnel.tooltip.externalClient',
  external_app: 'onboarding.tunnel.tooltip.localApp',
} as const

/**
 * The label is both visible text and the accessible name of the group. Children wrap in a row, but
 * switch to a grid as soon as one of them contains a textarea, so that the field is not laid out
 * like a chip.
 */
function Group({ label, tip, children }: { label: string; tip?: string; children: ReactNode }) {
  return (
    <div role="group" aria-label={label}>
      <p className="mb-1 flex min-h-6 items-center gap-1 text-xs font-medium text-muted">
        {label}
        {tip && <OnboardingInfoTip text={tip} />}
      </p>
      <div className="flex flex-wrap items-center gap-1.5 has-[textarea]:grid">{children}</div>
    </div>
  )
}

interface Props {
  blueprint: AgentBlueprint
  /**
   * Only skills in this list get a chip. A slug the blueprint holds but this list lacks is not
   * shown here.
   */
  offered: typeof ONBOARDING_SKILLS
  handlers: OnboardingHandlers
}

export function AssistantDetails({ blueprint, offered, handlers }: Props) {
  const t = useText()
  const { templateId, autonomyMode, configurationMode, skillSlugs, rules, memories } = blueprint
  const toggleRule = (rule: string) => {
    // Matching is by exact text, and removal drops every equal entry. With rules A and B, toggling
    // A leaves B alone, which then becomes rules[0] and so the text in the main rule's field;
    // toggling C instead gives A, B, C.
    const next = rules.includes(rule) ? rules.filter((other) => other !== rule) : [...rules, rule]
    // New rules go at the end, so when the list is already full the cut removes the new one: the
    // earlier rules stay and the chip remains off.
    handlers.onAgentChange(templateId, { rules: next.slice(0, MOST_RULES) })
  }
  return (
    <div className="onboarding-soft mt-3 grid gap-3 border-t border-line pt-3">
      <Group label={t('onboarding.tunnel.agentValidationLabel')}>
        {ASSISTANT_AUTONOMY_MODES.map((mode) => (
          <FilterChip
            key={mode}
            isOn={mode === autonomyMode}
            onChange={() => handlers.onAgentChange(templateId, { autonomyMode: mode })}
          >
            {t(`workspaceSetup.agentStudio.autonomy.${mode}`)}
          </FilterChip>
        ))}
      </Group>
      <Group label={t('onboarding.tunnel.agentCapabilitiesLabel')} tip={t('onboarding.tunnel.tooltip.capabilities')}>
        {offered.map(({ slug, label }) => (
          <FilterChip
            key={slug}
            isOn={skillSlugs.includes(slug)}
            onChange={() => handlers.onToggleSkill(templateId, slug)}
          >
            {t(label)}
          </FilterChip>
        ))}
      </Group>
      <Group label={t('onboarding.tunnel.guardrails.label')}>
        {ASSISTANT_GUARDRAILS.map((guardrail) => {
          // The translated sentence itself is stored and compared, not the guardrail's name. The
          // chip is on only while rules contains this very text, so a change to the translation
          // also changes what counts as a match.
          const rule = t(`onboarding.tunnel.guardrailRules.${guardrail}`)
          return (
            <Tooltip key={guardrail} text={rule} delay={150}>
              <FilterChip isOn={rules.includes(rule)} onChange={() => toggleRule(rule)}>
                {t(`onboarding.tunnel.guardrails.${guardrail}`)}
              </FilterChip>
            </Tooltip>
          )
        })}
      </Group>
      <Group label={t('onboarding.tunnel.agentRuleLabel')} tip={t('onboarding.tunnel.tooltip.mainRule')}>
        <Textarea
          rows={3}
          aria-label={t('workspaceSetup.agentStudio.ruleLabel', { index: 1 })}
          placeholder={t('onboarding.tunnel.agentRulesPlaceholder')}
          value={rules[0] ?? ''}
          onChange={({ target }) => handlers.onPrimaryRuleChange(templateId, target.value)}
        />
      </Group>
      <Group label={t('onboarding.tunnel.agentMemoryLabel')}>
        <Textarea
          rows={2}
          aria-label={t('workspaceSetup.agentStudio.memoryValue')}
          placeholder={t('onboarding.tunnel.agentMemoriesPlaceholder')}
          value={memories[0]?.value ?? ''}
          onChange={({ target }) => handlers.onPrimaryMemoryChange(templateId, target.value)}
        />
      </Group>
      <Group label={t('onboarding.tunnel.agentAdvancedOptions')}>
        {CONFIGURATION_MODES.map((mode) => {
          // Both tables are indexed by the mode, so a mode added to the catalogue needs an entry
          // in each, plus a compact label among the translations.
          const Icon = MODE_ICONS[mode]
          const tip = MODE_TIPS[mode]
          return (
            <span key={mode} className="inline-flex items-center gap-0.5">
              <FilterChip
                icon={<Icon />}
                isOn={mode === configurationMode}
                onChange={() => handlers.onAgentChange(templateId, { configurationMode: mode })}
              >
                {t(`onboarding.tunnel.agentMode.${mode}.compact`)}
              </FilterChip>
              {tip && <OnboardingInfoTip text={t(tip)} />}
            </span>
          )
        })}
      </Group>
    </div>
  )
}
