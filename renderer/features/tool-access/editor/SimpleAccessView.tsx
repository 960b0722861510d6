/*
 * Draws the middle form of the editor: the choice of rules, the preset cards and the usage grid,
 * with the summary panel at the side. The intent in the work object decides which notice and which
 * action accompany a linked profile. All choices go through the editing object, so the panel
 * beside them follows at once, and the expert view is reached through onMore.
 */
import { SlidersHorizontal } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import type { SelectOption } from '../../../ui/select/options.ts'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { getSimpleAccessPreset } from '../../../../shared/tool-access/presets.ts'
import type { OpenEditing } from '../data/editing.ts'
import { EffectiveAccessPanel } from './EffectiveAccessPanel.tsx'
import { ToolAccessInfoTip, ToolAccessSectionHeader } from './ToolAccessInfoTip.tsx'
import { NewProfile } from './NewProfile.tsx'
import { SimplePresetSection } from './SimplePresetCards.tsx'
import { RefusalNotice } from './RunnerNotice.tsx'
import { UsageAccessGrid } from './UsageAccessGrid.tsx'

/**
 * Stands for the rules of one's own among the profile ids in the select field. It must never equal
 * a profile id, since the change handler tells the two apart by looking for a matching profile.
 */
const CUSTOM = '__custom__'

interface Props {
  editing: OpenEditing
  allowsProfileEditing: boolean
  /** Shows the expert view. */
  onMore(): void
  onDelete(): void
}

/** Whose rules hold, and the choice between two profiles or rules of one's own. */
function RuleChoice({ editing }: { editing: OpenEditing }) {
  const t = useText()
  const { work, isManager, canManage } = editing
  const own: SelectOption = {
    value: CUSTOM,
    label: t('agent.toolAccess.customPolicy'),
    description: t('agent.toolAccess.customPolicyHint'),
    icon: <SlidersHorizontal size={14} aria-hidden />,
  }
  // An empty description falls back to the number of linked agents, so each entry has a second
  // line. The same count is the badge, as text: 3 linked agents give "3".
  const profiles = work.profiles.map(({ id, name, description, linkedAgentCount: count }) => ({
    value: id,
    label: name,
    description: description || t('agent.toolAccess.agentsLinked', { count }),
    badge: String(count),
    tooltip: t('agent.toolAccess.profileAgentCountHint', { count }),
  }))
  // Only a manager can end up with an empty list, as otherwise the own entry is always in it. The
  // field is disabled then.
  const options = isManager ? profiles : [own, ...profiles]
  return (
    <SelectField
      ariaLabel={t('agent.toolAccess.simpleRuleTitle')}
      placeholder={t('agent.toolAccess.profileNone')}
      value={work.profileId ?? (isManager ? null : CUSTOM)}
      options={options}
      disabled={!canManage || options.length === 0}
      dropdownMinWidth={320}
      onChange={(value) => {
        // CUSTOM matches no profile, so picking it ends in detach. So would the id of a profile
        // that has gone from the list in the meantime.
        const profile = work.profiles.find(({ id }) => id === value)
        if (profile) editing.select(profile)
        else editing.detach()
      }}
    />
  )
}

/**
 * A manager sees other headings and never the notice on a linked profile, which speaks about a
 * single agent. The usage grid depends on hasPresets alone here, whereas the expert view also
 * demands the managed mode.
 */
export function SimpleAccessView({ editing, allowsProfileEditing, onMore, onDelete }: Props) {
  const t = useText()
  const { work, profile, isManager, hasPresets } = editing
  // Turns the button in the notice around: from an exception it leads back to the profile, and
  // from a linked profile it detaches to adapt the rules for this agent. The texts switch on the
  // same flag, so words and action stay together.
  const isException = work.intent === 'exception'
  return (
    <div className="grid items-start gap-5 @2xl:grid-cols-[minmax(0,1fr)_292px]">
      <div className="grid min-w-0 gap-6">
        <section className="grid gap-3">
          <div>
            <ToolAccessSectionHeader
              title={t(isManager ? 'agent.toolAccess.managerRuleTitle' : 'agent.toolAccess.simpleRuleTitle')}
              description={t(isManager ? 'agent.toolAccess.managerRuleHint' : 'agent.toolAccess.simpleRuleHint')}
              tooltip={t('agent.toolAccess.simpleRuleTooltip')}
            />
            <RuleChoice editing={editing} />
          </div>
          {profile && !isManager && allowsProfileEditing && (
            <Callout
              action={
                <Button variant="secondary" size="sm" onClick={isException ? editing.returnToProfile : editing.detach}>
                  {t(isException ? 'agent.toolAccess.useProfileBase' : 'agent.toolAccess.adaptForAgent')}
                </Button>
              }
            >
              <strong className="font-semibold">
                {t(isException ? 'agent.toolAccess.editingException' : 'agent.toolAccess.profileLinked')}
              </strong>{' '}
              <span className="text-muted">
                {t(isException ? 'agent.toolAccess.exceptionSimpleHint' : 'agent.toolAccess.profileSimpleHint')}
              </span>
            </Callout>
          )}
          {editing.canManage && <NewProfile editing={editing} />}
        </section>
        <RefusalNotice runners={editing.refusing} />
        <SimplePresetSection
          value={getSimpleAccessPreset(work.draft, work.catalog)}
          disabled={!hasPresets}
          onChange={editing.applyPreset}
          onRefine={onMore}
        />
        <UsageAccessGrid editing={editing} disabled={!hasPresets} onChange={editing.setLevel} />
        <p className="flex items-center gap-1 text-xs text-muted">
          {t('agent.toolAccess.simpleSafetyHint')}
          <ToolAccessInfoTip text={t('agent.toolAccess.simpleSafetyTooltip')} />
        </p>
      </div>
      <EffectiveAccessPanel editing={editing} onDelete={onDelete} />
    </div>
  )
}
