/*
 * Offers the search and the filters for a list of memories. The filter state belongs to the host:
 * each control sends up a full copy with its own field changed, and the host's answer decides
 * which chips are on. The three rows of chips share one generic group, which keeps the values of
 * each filter typed.
 */
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { FilterChip } from '../../../ui/layout/FilterChip.tsx'
import { SearchField } from '../../../ui/layout/SearchField.tsx'
import type { MemoryFilterState } from './memories.ts'
import { HORIZON_HUES, MEMORY_HORIZONS, ORIGIN_FILTERS, REVIEW_FILTERS } from './vocabulary.ts'

interface GroupProps<Value extends string> {
  label: string
  values: readonly Value[]
  current: Value
  /**
   * Turns a value into the key of its text, not into the text itself. The group does the
   * translating.
   */
  nameOf(value: Value): TextKey
  onChange(value: Value): void
}

/** One of them is always on. */
function Group<Value extends string>({ label, values, current, nameOf, onChange }: GroupProps<Value>) {
  const t = useText()
  return (
    <div role="group" aria-label={label} className="flex flex-wrap gap-1">
      {values.map((value) => (
        <FilterChip
          key={value}
          isOn={value === current}
          onChange={() => onChange(value)}
          {...(value in HORIZON_HUES && { hue: HORIZON_HUES[value as keyof typeof HORIZON_HUES] })}
        >
          {t(nameOf(value))}
        </FilterChip>
      ))}
    </div>
  )
}

interface Props {
  filters: MemoryFilterState
  onChange(filters: MemoryFilterState): void
}

export function MemoryFilters({ filters, onChange }: Props) {
  const t = useText()
  // Changes one field and keeps the rest, so the filters add up: typing a search leaves the chosen
  // status, origin and horizon as they were.
  const set = (changes: Partial<MemoryFilterState>) => onChange({ ...filters, ...changes })
  // The horizon row puts `all` in front of the known horizons, as a choice that is no horizon
  // itself.
  return (
    <div className="grid gap-2">
      <SearchField
        className="w-full"
        label={t('memory.review.searchPlaceholder')}
        value={filters.search}
        onChange={(search) => set({ search })}
      />
      <Group
        label={t('team.detail.memoryStatusLabel')}
        values={REVIEW_FILTERS}
        current={filters.review}
        nameOf={(value) => `memory.review.filters.${value}`}
        onChange={(review) => set({ review })}
      />
      <div className="flex flex-wrap gap-x-4 gap-y-2">
        <Group
          label={t('memory.review.originLabel')}
          values={ORIGIN_FILTERS}
          current={filters.origin}
          nameOf={(value) => `memory.review.origin.${value}`}
          onChange={(origin) => set({ origin })}
        />
        <Group
          label={t('team.detail.memoryHorizonLabel')}
          values={['all', ...MEMORY_HORIZONS]}
          current={filters.horizon}
          nameOf={(value) => `team.detail.memoryHorizon.${value}`}
          onChange={(horizon) => set({ horizon })}
        />
      </div>
    </div>
  )
}
