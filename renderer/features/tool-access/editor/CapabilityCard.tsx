/*
 * Draws one group of tools as a card: its title and counts, a control for the access level of the
 * whole group, and a list of the single tools that can be folded out. The card keeps no state of
 * its own. The level and the number of sensitive tools are worked out from the group's verdicts on
 * each render, while opening the list and choosing a level are passed to the caller.
 */
import { ChevronDown, Eye, PencilLine } from 'lucide-react'
import type { CapabilityAccessLevel } from '../../../api/tool-access.ts'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import { capabilityGroupLevel } from '../../../../shared/tool-access/presets.ts'
import { capabilityLevelConsequence, type CapabilityGroup } from '../logic/capabilities.ts'
import { localizeOrchestrationTool } from '../logic/tool-words.ts'
import type { Verdict } from '../logic/verdicts.ts'
import { CapabilityLevelControl } from './ChoiceControl.tsx'

/**
 * Badge look for each configured decision. The effective one has no look here; it shows only
 * through the extra badge of a blocked tool.
 */
const LOOKS = { allow: 'success', ask: 'warning', deny: 'default' } as const

function IncludedTool({ verdict }: { verdict: Verdict }) {
  const t = useText()
  // What the policy says and what comes of it may differ. With `configured` 'allow' and
  // `effective` 'deny', the row shows the warning that the tool is unavailable and, next to it,
  // still the 'allow' badge. If both are 'deny', the warning is left out, since the policy itself
  // already refuses the tool.
  const { configured, effective } = verdict
  const tool = localizeOrchestrationTool(verdict.tool, t)
  // Two ways only: whatever is not 'read' gets the pencil and the label of an action.
  const isRead = tool.accessLevel === 'read'
  const Icon = isRead ? Eye : PencilLine
  return (
    <li className="flex flex-wrap items-center gap-x-3 gap-y-1 py-2">
      <Icon size={14} aria-hidden className="shrink-0 text-faint" />
      <div className="min-w-[min(100%,12rem)] flex-1">
        <p className="flex flex-wrap items-center gap-x-2 leading-5 font-medium">
          {tool.name}
          <span className="text-xs font-normal text-faint">
            {t(isRead ? 'agent.toolAccess.readOnly' : 'agent.toolAccess.actionTool')}
            {tool.riskLevel !== 'safe' && ` · ${t('agent.toolAccess.approvalMayApply')}`}
          </span>
        </p>
        <p className="truncate text-xs leading-4.5 text-muted">{tool.description}</p>
      </div>
      {configured !== 'deny' && effective === 'deny' && (
        <Tooltip text={t('agent.toolAccess.summaryRunnerBlockedHint', { name: tool.name })}>
          <Badge variant="warning">{t('agent.toolAccess.unavailableInContext')}</Badge>
        </Tooltip>
      )}
      <Badge variant={LOOKS[configured]}>{t(`agent.toolAccess.effectiveDecision.${configured}`)}</Badge>
    </li>
  )
}

/**
 * The caller owns both the level and the open state, so a click changes nothing on the card until
 * new props arrive.
 */
interface Props {
  group: CapabilityGroup
  /**
   * Locks the level control only. The list can still be opened, so somebody who may not edit can
   * see which tools are included.
   */
  disabled: boolean
  /**
   * The rows are mounted only while this is true, which spares closed cards the drawing of their
   * tools.
   */
  isOpen: boolean
  onToggle(): void
  /**
   * Gets the level alone; the caller has to know which group the card stands for.
   */
  onChange(level: CapabilityAccessLevel): void
}

export function CapabilityCard({ group, disabled, isOpen, onToggle, onChange }: Props) {
  const t = useText()
  const { icon: Icon, title, description, verdicts, readCount, actionCount } = group
  const tools = verdicts.map(({ tool }) => tool)
  // Built from the configured decisions, not the effective ones, so a tool blocked in this context
  // does not shift the level shown for the group.
  const level = capabilityGroupLevel(tools, new Map(verdicts.map(({ tool, configured }) => [tool.id, configured])))
  // Both conditions must hold. Of a safe action, a reading tool that is not safe, and an action
  // that is not safe, only the last counts, which gives 1.
  const sensitive = tools.filter(({ riskLevel, accessLevel }) => riskLevel !== 'safe' && accessLevel === 'act').length
  // At most three examples, in the order of the verdicts: a group of five names its first three.
  // An empty group gives an empty list, and the line of examples is then left out.
  const names = tools.slice(0, 3).map((tool) => localizeOrchestrationTool(tool, t).name)
  return (
    <li className="rounded-lg border border-line bg-surface">
      <div className="flex flex-wrap items-start gap-x-4 gap-y-3 p-3">
        <span className="grid size-8 shrink-0 place-items-center rounded-md bg-press text-muted">
          <Icon size={16} aria-hidden />
        </span>
        <div className="min-w-[min(100%,14rem)] flex-1">
          <h4 className="flex flex-wrap items-baseline gap-x-2 leading-5 font-semibold">
            {title}
            <span className="text-xs font-normal text-faint">
              {t('agent.toolAccess.toolBreakdown', { read: readCount, action: actionCount })}
            </span>
          </h4>
          <p className="text-xs leading-4.5 text-muted">{description}</p>
          {names.length > 0 && (
            <p className="text-xs leading-4.5 text-faint">
              {t('agent.toolAccess.examples', { names: names.join(' · ') })}
            </p>
          )}
        </div>
        <div className="grid max-w-56 justify-items-end gap-1.5 text-right">
          <CapabilityLevelControl value={level} label={title} disabled={disabled} onChange={onChange} />
          <p className="text-xs leading-4 text-muted">
            {capabilityLevelConsequence(t, level, readCount + actionCount, readCount, sensitive)}
          </p>
        </div>
      </div>
      <button
        type="button"
        aria-expanded={isOpen}
        onClick={onToggle}
        className="flex h-8 w-full items-center gap-1.5 border-t border-line px-3 text-xs font-medium text-muted transition hover:bg-hover hover:text-ink"
      >
        <ChevronDown size={14} aria-hidden className={`transition-transform ${isOpen ? 'rotate-180' : ''}`} />
        {t('agent.toolAccess.showIncludedTools', { count: tools.length })} <span className="sr-only">{title}</span>
      </button>
      {isOpen && (
        <ul className="max-h-96 divide-y divide-line overflow-y-auto border-t border-line px-3">
          {verdicts.map((verdict) => (
            <IncludedTool key={verdict.tool.id} verdict={verdict} />
          ))}
        </ul>
      )}
    </li>
  )
}
