import type { OpenEditing } from '../data/editing.ts'
import { EffectivePanel } from './EffectivePanel.tsx'
import { InheritanceRules } from './InheritanceRules.tsx'
import { ModeChoice } from './ModeChoice.tsx'
import { ProfileList } from './ProfileList.tsx'
import { RefusalNotice } from './RunnerNotice.tsx'
import { ToolList } from './ToolList.tsx'
import { UsageGrid } from './UsageGrid.tsx'

interface Props {
  editing: OpenEditing
  targetLabel: string | undefined
  allowsProfileEditing: boolean
  onDelete(): void
}

/** Everything that a policy holds, down to the single tool. */
export function ExpertView({ editing, targetLabel, allowsProfileEditing, onDelete }: Props) {
  const { work, isEditable, hasPresets } = editing
  const { mode, inheritance } = work.draft
  return (
    <div className="grid items-start gap-5 @2xl:grid-cols-[minmax(0,1fr)_292px] @5xl:grid-cols-[220px_minmax(0,1fr)_292px]">
      <div className="@max-5xl:@2xl:col-span-2">
        <ProfileList editing={editing} targetLabel={targetLabel} allowsProfileEditing={allowsProfileEditing} />
      </div>
      <div className="grid min-w-0 gap-6">
        <RefusalNotice runners={editing.refusing} />
        <ModeChoice mode={mode} disabled={!isEditable} allowedModes={editing.allowedModes} onChange={editing.setMode} />
        <UsageGrid editing={editing} disabled={!hasPresets || mode !== 'managed'} onChange={editing.setLevel} />
        <InheritanceRules inheritance={inheritance} disabled={!hasPresets} onChange={editing.setInheritance} />
        <ToolList editing={editing} />
      </div>
      <EffectivePanel editing={editing} onDelete={onDelete} />
    </div>
  )
}
