/*
 * Lists the widgets that can be added, with search, category chips and a preview beside the list.
 * Each render builds the entries, narrows them by query and category, and picks the one to preview
 * from what is left. Cards report pointing and clicking back as ids, which feed that choice.
 * Presets and recommendations appear only while nothing is filtered. Adding itself is left to the
 * caller, through the cards as well as the preview panel.
 */
import { Search } from 'lucide-react'
import { useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { FilterChip } from '../../../ui/layout/FilterChip.tsx'
import { PaneEmpty } from '../../../ui/layout/PaneState.tsx'
import { oneStopBox } from '../../../ui/behaviour/roving.ts'
import { SearchField } from '../../../ui/layout/SearchField.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import type { PresetMode } from '../logic/edits.ts'
import { COCKPIT_PRESETS } from '../presets.ts'
import type { WidgetCategory } from '../registry.ts'
import type { CockpitWidgetData } from '../widget-data.ts'
import { CATALOG_CATEGORIES, FILTERS, SECTIONS } from './categories.ts'
import { catalogEntries, findEntries, previewed, recommendedOf, type WidgetCatalogItem } from './entries.ts'
import { EntryCard } from './EntryCard.tsx'
import { WidgetPreviewPanel } from './WidgetPreviewPanel.tsx'
import { WidgetPresetCard } from './WidgetPresetCard.tsx'

interface Props {
  lockProjectId: string | undefined
  hasWidgets: boolean
  data: CockpitWidgetData
  /** Those that have just been added. */
  added: ReadonlySet<string>
  onAdd(entry: WidgetCatalogItem): void
  /**
   * Undefined leaves the presets out altogether.
   */
  onApplyPreset: ((presetId: string, mode: PresetMode) => void) | undefined
}

interface SectionProps {
  title: string
  hint?: string
  count: number
  children: React.ReactNode
}

const Section = ({ title, hint, count, children }: SectionProps) => (
  <section className="grid gap-2">
    <div>
      <SectionHeading title={title} count={count} level={3} />
      {hint && <p className="text-xs text-muted">{hint}</p>}
    </div>
    <ul {...oneStopBox} className="grid gap-2 sm:grid-cols-2">
      {children}
    </ul>
  </section>
)

/** All that can be added, with a look at one of it. */
export function CatalogList({ lockProjectId, hasWidgets, data, added, onAdd, onApplyPreset }: Props) {
  const t = useText()
  const [query, setQuery] = useState('')
  const [category, setCategory] = useState<WidgetCategory | 'all'>('all')
  // catalogEntries puts this id first, so the panel has something to show before anybody has
  // pointed at a card.
  const [pointedId, setPointedId] = useState('metric-custom')
  // A pin wins over pointing for as long as its entry is among those found.
  const [pinnedId, setPinnedId] = useState<string | null>(null)

  // These are new objects on each render. Within one render entries may be compared by identity,
  // as the shown and recommended ones are; whatever lasts longer has to hold an id.
  const all = catalogEntries(lockProjectId)
  const found = findEntries(all, query, category)
  // Setting state while rendering makes React render again at once, and the null then fails this
  // test, so it does not loop. A pin that the filter removed is gone for good: clearing the search
  // does not bring it back.
  if (pinnedId && !found.some(({ id }) => id === pinnedId)) setPinnedId(null)
  const shown = previewed(found, pinnedId, pointedId)
  // Counts over all entries rather than the found ones, so the numbers on the chips stay put while
  // somebody types. It also serves as the filter for FILTERS, where a count of 0 drops the chip.
  const countOf = (one: WidgetCategory) => all.filter((entry) => entry.category === one).length
  // A query of nothing but spaces counts as none, in line with findEntries, which trims it too.
  const isPlain = category === 'all' && !query.trim()
  const recommended = isPlain ? recommendedOf(all, lockProjectId) : []

  // Used for the recommended entries and for the sections alike, so pinning and marking work the
  // same in both. Clicking the pinned card again lets it go.
  const cards = (entries: readonly WidgetCatalogItem[]) =>
    entries.map((entry) => (
      <EntryCard
        key={entry.id}
        entry={entry}
        isAdded={added.has(entry.id)}
        isShown={entry === shown}
        isPinned={entry.id === pinnedId}
        onPoint={() => setPointedId(entry.id)}
        onPin={() => setPinnedId(entry.id === pinnedId ? null : entry.id)}
        onAdd={() => onAdd(entry)}
      />
    ))
  return (
    <div className="grid gap-4">
      <div className="grid gap-2">
        <div className="flex flex-wrap items-center gap-2">
          <SearchField
            value={query}
            onChange={setQuery}
            label={t('cockpit.widgets.searchPlaceholder')}
            autoFocus
            className="w-56"
          />
          <FilterChip isOn={category === 'all'} onChange={() => setCategory('all')}>
            {t('cockpit.widgets.catAll')} <span className="text-muted tabular-nums">{all.length}</span>
          </FilterChip>
          {FILTERS.filter(countOf).map((one) => (
            <FilterChip key={one} isOn={category === one} onChange={() => setCategory(one)}>
              {t(CATALOG_CATEGORIES[one].name)} <span className="text-muted tabular-nums">{countOf(one)}</span>
            </FilterChip>
          ))}
          <span role="status" className="ml-auto text-xs text-muted">
            {t('cockpit.widgets.resultCount', { count: found.length })}
          </span>
        </div>
        <p className="text-xs text-muted">
          {t(category === 'all' ? 'cockpit.widgets.galleryHint' : CATALOG_CATEGORIES[category].hint)}
        </p>
      </div>
      <div className="flex gap-6">
        <div className="grid min-w-0 flex-1 content-start gap-5">
          {isPlain && onApplyPreset && COCKPIT_PRESETS.length > 0 && (
            <Section title={t('cockpit.presets.title')} hint={t('cockpit.presets.hint')} count={COCKPIT_PRESETS.length}>
              {COCKPIT_PRESETS.map((preset) => (
                <WidgetPresetCard
                  key={preset.id}
                  preset={preset}
                  hasWidgets={hasWidgets}
                  onApply={(mode) => onApplyPreset(preset.id, mode)}
                />
              ))}
            </Section>
          )}
          {recommended.length > 0 && (
            <Section
              title={t('cockpit.widgets.recommended')}
              hint={t('cockpit.widgets.recommendedHint')}
              count={recommended.length}
            >
              {cards(recommended)}
            </Section>
          )}
          {SECTIONS.map((one) => {
            // A recommended entry is left out of its own section so that it appears once. The
            // section can therefore count fewer than its chip: metric-custom is missing from the
            // metrics while it is recommended. As soon as a search or category is set, recommended
            // is empty and the entry moves back into its section.
            const own = found.filter((entry) => entry.category === one && !recommended.includes(entry))
            return (
              own.length > 0 && (
                <Section key={one} title={t(CATALOG_CATEGORIES[one].name)} count={own.length}>
                  {cards(own)}
                </Section>
              )
            )
          })}
          {found.length === 0 && (
            <PaneEmpty
              icon={<Search />}
              title={t('cockpit.widgets.noResult')}
              description={t('cockpit.widgets.noResultHint')}
            />
          )}
        </div>
        <WidgetPreviewPanel entry={shown} data={data} isAdded={Boolean(shown && added.has(shown.id))} onAdd={onAdd} />
      </div>
    </div>
  )
}
