import { ArrowLeft, Check, Plus, Search } from 'lucide-react'
import { useRef, useState } from 'react'
import type { ChartSpec, MetricSpec } from '../../../api/cockpit-figures.ts'
import type { WidgetConfig } from '../../../api/cockpit-views.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { FilterChip } from '../../../ui/layout/FilterChip.tsx'
import { PaneEmpty } from '../../../ui/layout/PaneState.tsx'
import { SearchField } from '../../../ui/layout/SearchField.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { Modal } from '../../../ui/Modal.tsx'
import { ChartBuilder } from '../charts/ChartBuilder.tsx'
import type { CockpitPlace } from '../data/views.ts'
import { WidgetBody } from '../grid/WidgetBody.tsx'
import { WidgetDensityProvider } from '../kit/density.tsx'
import type { PresetMode } from '../logic/edits.ts'
import { MetricBuilder } from '../metrics/MetricBuilder.tsx'
import { COCKPIT_PRESETS } from '../presets.ts'
import type { WidgetCategory } from '../registry.ts'
import type { CockpitWidgetData } from '../widget-data.ts'
import { catalogEntries, findEntries, type CatalogEntry } from './entries.ts'
import { PresetCard } from './PresetCard.tsx'

const MARKED_MS = 2_000
/** Not as in the code: what most people look for comes first. */
const CATEGORIES = ['metric', 'dashboard', 'action', 'pilotage', 'agents'] as const
const CATEGORY_TEXTS = {
  metric: 'cockpit.widgets.catMetric',
  dashboard: 'cockpit.widgets.catDashboard',
  action: 'cockpit.widgets.catAction',
  pilotage: 'cockpit.widgets.catPilotage',
  agents: 'cockpit.widgets.catAgents',
} as const

interface Props {
  isOpen: boolean
  onClose(): void
  place: CockpitPlace
  lockProjectId: string | undefined
  hasWidgets: boolean
  /** Widgets are shown as they will look here. */
  data: CockpitWidgetData
  /** It stays open: several widgets are often added at once. */
  onAdd(widgetType: string, config?: WidgetConfig): void
  onApplyPreset: ((presetId: string, mode: PresetMode) => void) | undefined
}

interface CardProps {
  entry: CatalogEntry
  isAdded: boolean
  isShown: boolean
  onShow(): void
  onAdd(): void
}

function EntryCard({ entry, isAdded, isShown, onShow, onAdd }: CardProps) {
  const t = useText()
  const { icon: Icon, title, description } = entry
  const word = t(isAdded ? 'cockpit.widgets.addedShort' : 'cockpit.widgets.addShort')
  return (
    <li
      className={`relative flex gap-3 rounded-lg border p-3 transition ${isShown ? 'border-line-strong bg-hover' : 'border-line hover:border-line-strong'}`}
    >
      <Icon size={16} className="mt-0.5 shrink-0 text-muted" aria-hidden />
      <span className="grid min-w-0 flex-1 content-start">
        <button
          type="button"
          aria-pressed={isShown}
          onClick={onShow}
          onFocus={onShow}
          onPointerEnter={onShow}
          className="text-left font-medium before:absolute before:inset-0 before:rounded-lg"
        >
          {title}
        </button>
        <span className="line-clamp-2 text-xs text-muted">{description}</span>
      </span>
      <Button
        size="sm"
        variant="secondary"
        aria-label={`${word} ${title}`}
        onClick={onAdd}
        className="relative z-1 self-center"
      >
        {isAdded ? <Check size={14} aria-hidden /> : <Plus size={14} aria-hidden />}
      </Button>
    </li>
  )
}

/** The widget as it will look, with the figures of this workspace. */
function Preview({
  entry,
  data,
  isAdded,
  onAdd,
}: {
  entry: CatalogEntry
  data: CockpitWidgetData
  isAdded: boolean
  onAdd(): void
}) {
  const t = useText()
  const { title, widgetType, config, size, isBuilt } = entry
  return (
    <div className="sticky top-0 hidden h-fit w-100 shrink-0 gap-3 lg:grid">
      <div inert className="flex h-80 flex-col overflow-hidden rounded-lg border border-line bg-surface p-4">
        <WidgetDensityProvider key={entry.id}>
          <WidgetBody widgetType={widgetType} config={config} data={data} actions={{}} />
        </WidgetDensityProvider>
      </div>
      <p className="text-xs text-muted">{t('cockpit.widgets.previewSize', { w: size.w, h: size.h })}</p>
      <Button
        onClick={onAdd}
        aria-label={`${t(isBuilt ? 'cockpit.widgets.build' : 'cockpit.widgets.addShort')} ${title}`}
      >
        {isAdded ? <Check size={14} aria-hidden /> : <Plus size={14} aria-hidden />}
        {t(isAdded ? 'cockpit.widgets.addedShort' : isBuilt ? 'cockpit.widgets.build' : 'cockpit.widgets.addShort')}
      </Button>
    </div>
  )
}

type Draft = { kind: 'metric'; spec: MetricSpec } | { kind: 'chart'; spec: ChartSpec }

function Catalog({ place, lockProjectId, hasWidgets, data, onAdd, onApplyPreset, onClose }: Omit<Props, 'isOpen'>) {
  const t = useText()
  const [query, setQuery] = useState('')
  const [category, setCategory] = useState<WidgetCategory | 'all'>('all')
  const [shownId, setShownId] = useState('metric-custom')
  const [added, setAdded] = useState<ReadonlySet<string>>(new Set())
  const [draft, setDraft] = useState<Draft | null>(null)
  const top = useRef<HTMLDivElement>(null)

  const all = catalogEntries(lockProjectId)
  const found = findEntries(all, query, category)
  const shown = found.find(({ id }) => id === shownId) ?? found[0]
  const mark = (id: string) => {
    setAdded((before) => new Set(before).add(id))
    setTimeout(() => setAdded((before) => new Set([...before].filter((one) => one !== id))), MARKED_MS)
  }
  const add = ({ id, widgetType, config, isBuilt }: CatalogEntry) => {
    if (!isBuilt) {
      onAdd(widgetType, config)
      return mark(id)
    }
    setDraft(
      widgetType === 'chart'
        ? { kind: 'chart', spec: config as unknown as ChartSpec }
        : { kind: 'metric', spec: config as unknown as MetricSpec },
    )
  }
  if (draft) {
    const builder = { place, lockProjectId }
    const finish = () => {
      onAdd(draft.kind, { ...draft.spec })
      mark(`${draft.kind}-custom`)
      setDraft(null)
    }
    return (
      <div className="mx-auto grid w-full max-w-140 gap-4">
        <Button variant="ghost" size="sm" className="justify-self-start" onClick={() => setDraft(null)}>
          <ArrowLeft size={14} aria-hidden />
          {t('common.back')}
        </Button>
        {draft.kind === 'metric' ? (
          <MetricBuilder {...builder} value={draft.spec} onChange={(spec) => setDraft({ kind: 'metric', spec })} />
        ) : (
          <ChartBuilder {...builder} value={draft.spec} onChange={(spec) => setDraft({ kind: 'chart', spec })} />
        )}
        <Button onClick={finish}>
          <Plus size={14} aria-hidden />
          {t(draft.kind === 'metric' ? 'cockpit.widgets.add' : 'cockpit.widgets.addChart')}
        </Button>
      </div>
    )
  }
  const isPlain = category === 'all' && !query.trim()
  return (
    <div ref={top} className="grid gap-4">
      <div className="flex flex-wrap items-center gap-2">
        <SearchField
          value={query}
          onChange={setQuery}
          label={t('cockpit.widgets.searchPlaceholder')}
          className="w-64"
        />
        {(['all', ...CATEGORIES] as const)
          .filter((one) => one === 'all' || all.some((entry) => entry.category === one))
          .map((one) => (
            <FilterChip key={one} isOn={category === one} onChange={() => setCategory(one)}>
              {one === 'all' ? t('cockpit.widgets.catAll') : t(CATEGORY_TEXTS[one])}
            </FilterChip>
          ))}
        <span role="status" className="ml-auto text-xs text-muted">
          {t('cockpit.widgets.resultCount', { count: found.length })}
        </span>
      </div>
      <div className="flex gap-6">
        <div className="grid min-w-0 flex-1 content-start gap-5">
          {isPlain && onApplyPreset && COCKPIT_PRESETS.length > 0 && (
            <section className="grid gap-2">
              <SectionHeading title={t('cockpit.presets.title')} level={3} />
              <ul className="grid gap-2 sm:grid-cols-2">
                {COCKPIT_PRESETS.map((preset) => (
                  <PresetCard
                    key={preset.id}
                    preset={preset}
                    hasWidgets={hasWidgets}
                    onApply={(mode) => {
                      onApplyPreset(preset.id, mode)
                      onClose()
                    }}
                  />
                ))}
              </ul>
            </section>
          )}
          {CATEGORIES.map((one) => {
            const own = found.filter((entry) => entry.category === one)
            return (
              own.length > 0 && (
                <section key={one} className="grid gap-2">
                  <SectionHeading title={t(CATEGORY_TEXTS[one])} count={own.length} level={3} />
                  <ul className="grid gap-2 sm:grid-cols-2">
                    {own.map((entry) => (
                      <EntryCard
                        key={entry.id}
                        entry={entry}
                        isAdded={added.has(entry.id)}
                        isShown={entry === shown}
                        onShow={() => setShownId(entry.id)}
                        onAdd={() => add(entry)}
                      />
                    ))}
                  </ul>
                </section>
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
        {shown && <Preview entry={shown} data={data} isAdded={added.has(shown.id)} onAdd={() => add(shown)} />}
      </div>
    </div>
  )
}

/** Everything that can be placed on a view. It begins anew each time it opens. */
export default function WidgetCatalogDialog({ isOpen, ...props }: Props) {
  const t = useText()
  return (
    <Modal isOpen={isOpen} onClose={props.onClose} title={t('cockpit.widgets.addTitle')} size="3xl">
      <Catalog {...props} />
    </Modal>
  )
}
