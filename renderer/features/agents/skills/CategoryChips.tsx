/*
 * Offers the entries of `SKILL_CATEGORIES` as chips and reports the choice through `onChange`. The
 * choice itself is kept by the parent: each chip compares itself with the one `category`, so
 * choosing another switches the former off.
 */
import { useId } from 'react'
import { useText } from '../../../core/i18n.ts'
import { FilterChip } from '../../../ui/layout/FilterChip.tsx'
import { categoryName, hueOfCategory, SKILL_CATEGORIES } from './draft.ts'

interface Props {
  category: string | null
  onChange(category: string | null): void
}

/** One category or none: the chosen one pressed again clears it. */
export function CategoryChips({ category, onChange }: Props) {
  const t = useText()
  // Ties the visible caption to the group as its name, with an id that stays unique if several
  // groups are mounted.
  const labelId = useId()
  return (
    <div role="group" aria-labelledby={labelId} className="grid gap-1.5">
      <span id={labelId} className="text-xs leading-4 font-semibold text-muted">
        {t('skills.form.category')}
      </span>
      <div className="flex flex-wrap gap-1.5">
        {SKILL_CATEGORIES.map((one) => (
          <FilterChip
            key={one}
            isOn={one === category}
            hue={hueOfCategory(one)}
            onChange={(isOn) => onChange(isOn ? one : null)}
          >
            {categoryName(one)}
          </FilterChip>
        ))}
      </div>
    </div>
  )
}
