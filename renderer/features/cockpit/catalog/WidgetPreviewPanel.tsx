/*
 * Shows the chosen catalog entry in a column beside the list: its category, a live rendering of
 * the widget, its size and source, and a button to add it. The widget is drawn by the same
 * WidgetBody with the data passed in, but inside an inert box and with no actions, so it can be
 * neither clicked nor focused.
 */
import { Check, Plus, Search } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { PaneEmpty } from '../../../ui/layout/PaneState.tsx'
import { Tag } from '../../../ui/layout/Tag.tsx'
import { WidgetBody } from '../grid/WidgetBody.tsx'
import { WidgetDensityProvider } from '../kit/density.tsx'
import type { CockpitWidgetData } from '../widget-data.ts'
import { CATALOG_CATEGORIES } from './categories.ts'
import type { WidgetCatalogItem } from './entries.ts'

interface Props {
  /**
   * Undefined when the search finds nothing; the column then says so.
   */
  entry: WidgetCatalogItem | undefined
  data: CockpitWidgetData
  isAdded: boolean
  /**
   * For an entry that is built first, the catalog dialog answers this by opening the builder.
   */
  onAdd(entry: WidgetCatalogItem): void
}

/**
 * Shared by the empty and the filled panel, so the column keeps its width when the search runs
 * dry. Below the lg breakpoint it is hidden, and entries are added from their cards.
 */
const PLACE = 'sticky top-0 hidden h-fit w-88 shrink-0 lg:grid'

/** The widget as it will look, with the figures of this workspace. */
export function WidgetPreviewPanel({ entry, data, isAdded, onAdd }: Props) {
  const t = useText()
  if (!entry)
    return (
      <div className={PLACE}>
        <PaneEmpty icon={<Search />} title={t('cockpit.widgets.previewNoSelection')} />
      </div>
    )
  // The id, not the widget type, keys the preview below: metric-donut and metric-bars are both of
  // type metric, and without the key React would carry state over from one to the other.
  const { title, description, widgetType, config, size, source, isBuilt } = entry
  const category = CATALOG_CATEGORIES[entry.category]
  const word = t(isBuilt ? 'cockpit.widgets.build' : 'cockpit.widgets.previewAction')
  // Pairs of label and value. The label is the key as well, so no two may be the same.
  const facts = [
    [t('cockpit.widgets.previewLayout'), t('cockpit.widgets.previewSize', { w: size.w, h: size.h })],
    [t('cockpit.widgets.previewSource'), source],
  ]
  return (
    <section aria-label={t('cockpit.widgets.previewTitle')} className={`${PLACE} gap-3`}>
      <div className="grid gap-1">
        <Tag hue={category.hue} className="justify-self-start">
          {t(category.name)}
        </Tag>
        <h3 className="font-semibold">{title}</h3>
        <p className="text-xs text-muted">{description}</p>
      </div>
      <div inert className="flex h-64 flex-col overflow-hidden rounded-lg border border-line bg-surface p-4">
        <WidgetDensityProvider key={entry.id}>
          <WidgetBody widgetType={widgetType} config={config} data={data} actions={{}} />
        </WidgetDensityProvider>
      </div>
      <dl className="grid gap-1 text-xs">
        {facts.map(([name, value]) => (
          <div key={name} className="flex gap-3">
            <dt className="w-16 shrink-0 text-muted">{name}</dt>
            <dd className="min-w-0 flex-1">{value}</dd>
          </div>
        ))}
      </dl>
      <p className="text-xs text-muted">{t('cockpit.widgets.previewFit')}</p>
      <Button onClick={() => onAdd(entry)} aria-label={`${word} ${title}`}>
        {isAdded ? <Check size={14} aria-hidden /> : <Plus size={14} aria-hidden />}
        {isAdded ? t('cockpit.widgets.addedShort') : word}
      </Button>
    </section>
  )
}
