/*
 * Lays out the full editor in three areas: the profile list, the parts of the policy, and the
 * summary of what they come to. All of them get the same editing object, so a change in one, such
 * as a new mode or level, shows in the others after the next render. No state is kept here.
 */
import type { OpenEditing } from '../data/editing.ts'
import { EffectiveAccessPanel } from './EffectiveAccessPanel.tsx'
import { InheritanceRulesSection } from './InheritanceRulesSection.tsx'
import { ToolAccessModeChoice } from './ToolAccessModeChoice.tsx'
import { ToolAccessProfileList } from './ToolAccessProfileList.tsx'
import { RefusalNotice } from './RunnerNotice.tsx'
import { ToolExceptionsList } from './ToolExceptionsList.tsx'
import { UsageAccessGrid } from './UsageAccessGrid.tsx'

interface Props {
  editing: OpenEditing
  /**
   * Not optional but possibly undefined, so a caller has to pass it on knowingly.
   */
  targetLabel: string | undefined
  allowsProfileEditing: boolean
  onDelete(): void
}

/** Everything that a policy holds, down to the single tool. */
export function ExpertView({ editing, targetLabel, allowsProfileEditing, onDelete }: Props) {
  const { work, isEditable, hasPresets } = editing
  // The mode also gates the usage grid, which can be changed only under 'managed'. The inheritance
  // rules do not look at the mode, just at hasPresets.
  const { mode, inheritance } = work.draft
  return (
    <div className="grid items-start gap-5 @2xl:grid-cols-[minmax(0,1fr)_292px] @5xl:grid-cols-[220px_minmax(0,1fr)_292px]">
      <div className="@max-5xl:@2xl:col-span-2">
        <ToolAccessProfileList
          editing={editing}
          targetLabel={targetLabel}
          allowsProfileEditing={allowsProfileEditing}
        />
      </div>
      <div className="grid min-w-0 gap-6">
        <RefusalNotice runners={editing.refusing} />
        <ToolAccessModeChoice
          mode={mode}
          disabled={!isEditable}
          allowedModes={editing.allowedModes}
          onChange={editing.setMode}
        />
        <UsageAccessGrid editing={editing} disabled={!hasPresets || mode !== 'managed'} onChange={editing.setLevel} />
        <InheritanceRulesSection inheritance={inheritance} disabled={!hasPresets} onChange={editing.setInheritance} />
        <ToolExceptionsList editing={editing} />
      </div>
      <EffectiveAccessPanel editing={editing} onDelete={onDelete} />
    </div>
  )
}
