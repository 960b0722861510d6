/*
 * Offers two selects side by side, one for the horizon of a memory and one for its kind. The
 * chosen values live with the caller, which has to pass the changed `sort` back in before a select
 * shows it.
 */
import { MEMORY_KINDS, type AgentMemory } from '../../../api/memory.ts'
import { useText } from '../../../core/i18n.ts'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { MEMORY_HORIZONS } from './vocabulary.ts'

type Sort = Pick<AgentMemory, 'horizon' | 'kind'>

interface Props {
  sort: Sort
  /**
   * Gets just the field that changed, such as `{ horizon: 'long_term' }`, so it has to be merged
   * into the rest.
   */
  onChange(changes: Partial<Sort>): void
}

/** How long a memory is meant to last, and what sort of knowledge it is. */
export function MemorySort({ sort: { horizon, kind }, onChange }: Props) {
  const t = useText()
  return (
    <div className="grid grid-cols-2 gap-3">
      <SelectField
        label={t('team.detail.memoryHorizonLabel')}
        value={horizon}
        options={MEMORY_HORIZONS.map((value) => ({ value, label: t(`team.detail.memoryHorizon.${value}`) }))}
        onChange={(next) => onChange({ horizon: next })}
      />
      <SelectField
        label={t('team.detail.memoryType')}
        value={kind}
        options={MEMORY_KINDS.map((value) => ({ value, label: t(`team.detail.memoryKind.${value}`) }))}
        searchable
        onChange={(next) => onChange({ kind: next })}
      />
    </div>
  )
}
