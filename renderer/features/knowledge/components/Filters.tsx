/*
 * Offers the filter of the document list in two forms: a panel with all the choices, and a strip
 * with only those in force. Neither holds state. Both read the filter they are given and hand a
 * whole new one to onChange, copying the current filter and replacing one half, so a choice of
 * context keeps the type and the other way round.
 */
import type { ReactNode } from 'react'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { DOC_TYPE_DISPLAY, docTypeLook } from '../../../ui/document-parts/types.ts'
import { FilterChip } from '../../../ui/layout/FilterChip.tsx'
import { isFiltering, NO_FILTER, type DocumentFilter } from '../logic/listed.ts'
import { CONTEXTS } from './contexts.ts'

interface Props {
  filter: DocumentFilter
  onChange(filter: DocumentFilter): void
}

/**
 * The visible heading is hidden from screen readers because the group already carries the same
 * text as its name; otherwise it would be read twice.
 */
const Group = ({ label, children }: { label: string; children: ReactNode }) => (
  <div role="group" aria-label={label} className="grid gap-1.5">
    <span aria-hidden className="text-xs font-semibold text-muted">
      {label}
    </span>
    <div className="flex flex-wrap gap-1">{children}</div>
  </div>
)

/**
 * Object.entries widens the keys to string. The cast brings back the exact contexts, which the
 * filter needs for its context field.
 */
const places = Object.entries(CONTEXTS) as [keyof typeof CONTEXTS, { filter: TextKey }][]
/**
 * Spreadsheets get no chip in the panel.
 */
const types = Object.entries(DOC_TYPE_DISPLAY).filter(([type]) => type !== 'spreadsheet')

/** Everything by which the list can be narrowed down. */
export function FilterPanel({ filter, onChange }: Props) {
  // The two groups answer a second press differently. A chosen type that is pressed again falls
  // back to 'all', while a context chip ignores the new state and sets its own context again, so
  // only the chip for all contexts, or another context, leads away from it.
  const t = useText()
  const { context, docType } = filter
  const all = t('knowledge.filter.all')
  return (
    <div className="grid shrink-0 gap-3 border-b border-line bg-surface px-4 py-3">
      <Group label={t('knowledge.contextLabel')}>
        <FilterChip isOn={context === 'all'} onChange={() => onChange({ ...filter, context: 'all' })}>
          {all}
        </FilterChip>
        {places.map(([place, { filter: label }]) => (
          <FilterChip key={place} isOn={context === place} onChange={() => onChange({ ...filter, context: place })}>
            {t(label)}
          </FilterChip>
        ))}
      </Group>
      <Group label={t('knowledge.typeLabel')}>
        <FilterChip isOn={docType === 'all'} onChange={() => onChange({ ...filter, docType: 'all' })}>
          {all}
        </FilterChip>
        {types.map(([type, { label, Icon }]) => (
          <FilterChip
            key={type}
            isOn={docType === type}
            icon={<Icon aria-hidden />}
            onChange={(isOn) => onChange({ ...filter, docType: isOn ? type : 'all' })}
          >
            {t(label)}
          </FilterChip>
        ))}
      </Group>
    </div>
  )
}

/** What narrows the list down while the panel is shut. */
export function ActiveFilters({ filter, onChange }: Props) {
  const t = useText()
  const { context, docType } = filter
  // Comes after the hook, which has to run on every render whether or not anything is shown.
  if (!isFiltering(filter)) return null
  // Looked up even when the type is 'all', but used only inside the chip that needs a real type.
  // With context 'all' and one type chosen, the strip holds that type's chip and the button that
  // clears everything.
  const { label, Icon } = docTypeLook(docType)
  return (
    <div className="flex shrink-0 flex-wrap items-center gap-1 border-b border-line px-4 py-2">
      {context !== 'all' && (
        <FilterChip isOn onChange={() => onChange({ ...filter, context: 'all' })}>
          {t(CONTEXTS[context].filter)}
        </FilterChip>
      )}
      {docType !== 'all' && (
        <FilterChip isOn icon={<Icon aria-hidden />} onChange={() => onChange({ ...filter, docType: 'all' })}>
          {t(label)}
        </FilterChip>
      )}
      <button
        type="button"
        className="h-7 rounded-xs px-1.5 text-xs font-medium text-accent-text hover:underline"
        onClick={() => onChange(NO_FILTER)}
      >
        {t('knowledge.clearFilters')}
      </button>
    </div>
  )
}
