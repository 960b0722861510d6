/*
 * Shows what a tool-access draft grants: three counts, notices where they apply, and one card per
 * capability group. Groups and counts are worked out from the draft's catalogue and verdicts on
 * each render, so the only state kept here is which card is open. A level picked on a card goes up
 * through onChange with the ids of the whole group; the draft itself is changed outside this
 * component.
 */
import { Eye, Hand, PencilLine } from 'lucide-react'
import { useState } from 'react'
import type { CapabilityAccessLevel } from '../../../api/tool-access.ts'
import { useText } from '../../../core/i18n.ts'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { FigureTile } from '../../../ui/layout/FigureTile.tsx'
import type { OpenEditing } from '../data/editing.ts'
import { groupCapabilities } from '../logic/capabilities.ts'
import { CapabilityCard } from './CapabilityCard.tsx'
import { ToolAccessSectionHeader } from './ToolAccessInfoTip.tsx'

interface Props {
  editing: OpenEditing
  disabled: boolean
  /**
   * Takes several ids because one card can stand for several capabilities, which then all get the
   * same level.
   */
  onChange(capabilityIds: string[], level: CapabilityAccessLevel): void
}

/** What the policy grants, by what people would use it for. */
export function UsageAccessGrid({ editing: { work, verdicts }, disabled, onChange }: Props) {
  const t = useText()
  // One key for the whole list, so opening a card closes the one before it. Undefined means that
  // all are closed.
  const [openKey, setOpenKey] = useState<string>()
  const groups = groupCapabilities(work.catalog, verdicts, t)
  // A tool that asks first counts as granted. With three read tools set to allow, ask and deny,
  // configured has 2, canRead is 2 and approval is 1, so the approval tile overlaps with the other
  // two.
  const configured = verdicts.filter((verdict) => verdict.configured !== 'deny')
  const canRead = configured.filter(({ tool }) => tool.accessLevel === 'read').length
  const approval = configured.filter((verdict) => verdict.configured === 'ask').length
  // Counted by the effective decision, which may differ from the configured one; the warning below
  // appears only when fewer tools are left than were configured.
  const effective = verdicts.filter((verdict) => verdict.effective !== 'deny').length
  return (
    <section>
      <ToolAccessSectionHeader
        title={t('agent.toolAccess.usageAccessTitle')}
        description={t('agent.toolAccess.usageAccessHint')}
        tooltip={t('agent.toolAccess.capabilitiesTooltip')}
      />
      <div className="@container grid gap-3">
        <div className="grid gap-2 @md:grid-cols-3">
          <FigureTile
            icon={<Eye />}
            hue="cyan"
            label={t('agent.toolAccess.canRead')}
            value={canRead}
            detail={t('agent.toolAccess.canReadHint')}
          />
          <FigureTile
            icon={<PencilLine />}
            hue="emerald"
            label={t('agent.toolAccess.canAct')}
            value={configured.length - canRead}
            detail={t('agent.toolAccess.canActHint')}
          />
          <FigureTile
            icon={<Hand />}
            hue="amber"
            label={t('agent.toolAccess.needsApproval')}
            value={approval}
            detail={t('agent.toolAccess.needsApprovalHint')}
          />
        </div>
        <p className="text-xs leading-4.5 text-muted">{t('agent.toolAccess.levelsExplained')}</p>
        {effective < configured.length && (
          <Callout tone="warning">
            {t('agent.toolAccess.summaryEffectiveRunner', {
              effective,
              configured: configured.length,
              count: configured.length,
            })}
          </Callout>
        )}
        {work.draft.mode === 'custom' && <Callout>{t('agent.toolAccess.customLevelsOverrideHint')}</Callout>}
        {groups.length === 0 && <p className="text-muted">{t('agent.toolAccess.emptyCapabilities')}</p>}
        <ul className="grid gap-2">
          {groups.map((group) => (
            <CapabilityCard
              key={group.key}
              group={group}
              disabled={disabled}
              isOpen={group.key === openKey}
              onToggle={() => setOpenKey(group.key === openKey ? undefined : group.key)}
              onChange={(level) => onChange(group.ids, level)}
            />
          ))}
        </ul>
      </div>
    </section>
  )
}
