/*
 * Shows one assistant as a card with its on/off switch, a summary in badges and, when expanded,
 * its full settings. The skills offered for the domain are worked out once and serve both the
 * summary and the details. Enabling, expanding and editing all go through the handlers, so the
 * card keeps no state of its own.
 */
import type { AgentBlueprint } from '../../../api/setup-wizard.ts'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { Toggle } from '../../../ui/Toggle.tsx'
import { Tag } from '../../../ui/layout/Tag.tsx'
import type { OnboardingHandlers } from '../data/answers.ts'
import { offeredAssistantSkills } from '../logic/blueprints.ts'
import { AssistantDetails } from './AssistantDetails.tsx'
import { enterAfter } from './tile-look.ts'

const SCOPE_HUES = { own: 'slate', team: 'emerald', workspace: 'cyan' } as const

interface Props {
  blueprint: AgentBlueprint
  /**
   * Decides which skills are offered, and thereby which can appear on the card at all.
   */
  domain: string | undefined
  isExpanded: boolean
  /**
   * Index in the list, used only for the entrance style.
   */
  position: number
  handlers: OnboardingHandlers
}

export function OnboardingAssistantCard({ blueprint, domain, isExpanded, position, handlers }: Props) {
  const t = useText()
  // A blueprint without a dataScope is shown as workspace; the default also keeps the hue and
  // label lookups below from receiving undefined.
  const { templateId, enabled, name, autonomyMode, dataScope = 'workspace', skillSlugs } = blueprint
  const offered = offeredAssistantSkills(domain)
  // Follows the order of the offered list, not that of the blueprint. With a, b, c offered and b,
  // a, x held, this gives a and b: the card shows the label of a and "+1", and x is not counted.
  const held = offered.filter(({ slug }) => skillSlugs.includes(slug))
  // Falls back to the first offered skill when none is held, and is undefined when none is
  // offered, which leaves the badge out.
  const shown = held[0] ?? offered[0]
  return (
    <li
      style={enterAfter(position)}
      className={`onboarding-tile rounded-lg border px-3.5 py-3 transition ${enabled ? 'border-accent/45 bg-accent/8' : 'border-line'}`}
    >
      <div className="flex items-center gap-3">
        <h3 className={`min-w-0 flex-1 text-md leading-5 font-semibold ${enabled ? '' : 'text-muted'}`}>{name}</h3>
        <Toggle
          checked={enabled}
          label={t(enabled ? 'workspaceSetup.agentStudio.enabled' : 'workspaceSetup.agentStudio.disabled')}
          ariaLabel={t('workspaceSetup.agentStudio.toggleAssistant', { name })}
          onChange={(next) => handlers.onAgentChange(templateId, { enabled: next })}
        />
      </div>
      <div className="mt-2 flex items-center gap-1.5">
        <div className="flex min-w-0 flex-1 flex-wrap items-center gap-1.5">
          <Badge>{t(`workspaceSetup.agentStudio.autonomy.${autonomyMode}`)}</Badge>
          <Tag hue={SCOPE_HUES[dataScope]}>{t(`onboarding.tunnel.dataScope.${dataScope}`)}</Tag>
          {shown && <Badge>{t(shown.label)}</Badge>}
          {held.length > 1 && <Badge>+{held.length - 1}</Badge>}
          <Badge>{t('onboarding.tunnel.agentRuleIncluded')}</Badge>
        </div>
        <Button
          variant="ghost"
          size="sm"
          className="shrink-0"
          aria-expanded={isExpanded}
          onClick={() => handlers.onToggleAssistantDetails(templateId)}
        >
          {t(isExpanded ? 'onboarding.tunnel.agentHideDetails' : 'onboarding.tunnel.agentAdjust')}
        </Button>
      </div>
      {isExpanded && <AssistantDetails blueprint={blueprint} offered={offered} handlers={handlers} />}
    </li>
  )
}
