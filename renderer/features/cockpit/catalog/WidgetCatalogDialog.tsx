/*
 * Lets somebody add widgets, build a metric or chart of their own, or apply a preset. An ordinary
 * entry goes straight to onAdd, while a built one opens a draft that the builder edits until it is
 * added or left. The list stays mounted but hidden behind the builder, which keeps its search and
 * pin, and focus and scroll position are put back on return.
 */
import { ArrowLeft, Plus } from 'lucide-react'
import { useLayoutEffect, useRef, useState } from 'react'
import type { ChartSpec, MetricSpec } from '../../../api/cockpit-figures.ts'
import type { WidgetConfig } from '../../../api/cockpit-views.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Modal } from '../../../ui/Modal.tsx'
import { ChartBuilder } from '../charts/ChartBuilder.tsx'
import type { CockpitPlace } from '../data/views.ts'
import type { PresetMode } from '../logic/edits.ts'
import { MetricBuilder } from '../metrics/MetricBuilder.tsx'
import type { CockpitWidgetData } from '../widget-data.ts'
import { CatalogList } from './CatalogList.tsx'
import type { WidgetCatalogItem } from './entries.ts'

/**
 * In milliseconds: an added entry wears its mark for two seconds.
 */
const MARKED_MS = 2_000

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

/**
 * The kind ties the draft to its sort of spec, so that each builder gets the one it can edit.
 */
type Draft = { kind: 'metric'; spec: MetricSpec } | { kind: 'chart'; spec: ChartSpec }

function Catalog({ place, lockProjectId, onAdd, onApplyPreset, onClose, ...list }: Omit<Props, 'isOpen'>) {
  const t = useText()
  const [added, setAdded] = useState<ReadonlySet<string>>(new Set())
  const [draft, setDraft] = useState<Draft | null>(null)
  const box = useRef<HTMLDivElement>(null)
  /** Where somebody was in the list. */
  const left = useRef<{ top: number; control: HTMLElement | null }>(null)
  // The effect depends on this flag and not on the draft. Each change in a builder makes a new
  // draft, and the focus would jump to the first button every time.
  const isBuilding = draft !== null
  useLayoutEffect(() => {
    // Nothing was left yet on the first render, so opening the dialog moves no focus from here.
    if (!left.current) return
    const { top, control } = left.current
    // The builder comes before the list in the box, so the first button is the one that leads
    // back.
    const next = isBuilding ? box.current?.querySelector<HTMLElement>('button') : control
    next?.focus({ preventScroll: true })
    // The parent of the box is taken to be what scrolls, both here and where the position is read.
    // An element put between them would break the return.
    box.current?.parentElement?.scrollTo({ top: isBuilding ? 0 : top })
  }, [isBuilding])

  const mark = (id: string) => {
    // Adding again within the two seconds starts no second timer, so the mark goes two seconds
    // after the first click.
    if (added.has(id)) return
    setAdded((before) => new Set(before).add(id))
    // Takes out just its own id from the latest set, so that entries added shortly after one
    // another keep their marks for their own time.
    setTimeout(() => setAdded((before) => new Set([...before].filter((one) => one !== id))), MARKED_MS)
  }
  const add = ({ id, widgetType, config, isBuilt }: WidgetCatalogItem) => {
    if (!isBuilt) {
      onAdd(widgetType, config)
      return mark(id)
    }
    // Read before the draft hides the list, since a hidden control cannot keep the focus.
    left.current = {
      top: box.current?.parentElement?.scrollTop ?? 0,
      control: document.activeElement as HTMLElement | null,
    }
    // The casts rely on catalogEntries, which gives its built entries a chart spec for the type
    // chart and a metric spec otherwise.
    setDraft(
      widgetType === 'chart'
        ? { kind: 'chart', spec: config as unknown as ChartSpec }
        : { kind: 'metric', spec: config as unknown as MetricSpec },
    )
  }
  const builder = { place, lockProjectId }
  // The kind serves as the widget type, and with "-custom" it gives the id of the entry in
  // catalogEntries. If those ids change, the mark no longer finds its card.
  const finish = ({ kind, spec }: Draft) => {
    onAdd(kind, { ...spec })
    mark(`${kind}-custom`)
    setDraft(null)
  }
  return (
    <div ref={box}>
      {draft && (
        <div className="grid gap-4">
          <div className="flex items-center gap-2">
            <Button variant="ghost" size="sm" onClick={() => setDraft(null)}>
              <ArrowLeft size={14} aria-hidden />
              {t('common.back')}
            </Button>
            <h3 className="font-semibold">
              {t(draft.kind === 'metric' ? 'cockpit.widgets.customMetric' : 'cockpit.widgets.customChart')}
            </h3>
          </div>
          {draft.kind === 'metric' ? (
            <MetricBuilder {...builder} value={draft.spec} onChange={(spec) => setDraft({ kind: 'metric', spec })} />
          ) : (
            <ChartBuilder {...builder} value={draft.spec} onChange={(spec) => setDraft({ kind: 'chart', spec })} />
          )}
          <Button className="justify-self-end" onClick={() => finish(draft)}>
            <Plus size={14} aria-hidden />
            {t(draft.kind === 'metric' ? 'cockpit.widgets.add' : 'cockpit.widgets.addChart')}
          </Button>
        </div>
      )}
      {/* Whoever comes back finds what they had looked for. */}
      <div hidden={draft !== null}>
        <CatalogList
          {...list}
          lockProjectId={lockProjectId}
          added={added}
          onAdd={add}
          onApplyPreset={
            onApplyPreset &&
            ((id, mode) => {
              // Unlike adding a widget, applying a preset closes the dialog.
              onApplyPreset(id, mode)
              onClose()
            })
          }
        />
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
