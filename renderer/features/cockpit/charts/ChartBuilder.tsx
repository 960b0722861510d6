/*
 * Lays out the chart editor: a live preview beside a title field, a row of tabs and the panel of
 * the current tab. The spec belongs to the parent; an edit in the title or in a panel goes up
 * through onChange and comes back as value, which feeds the preview and the panel alike. The
 * current tab is the only state held here, while the preview gets its figures from useChart.
 */
import { ChartLine, Database, List, Palette, Ruler, Shapes } from 'lucide-react'
import { useState } from 'react'
import type { ChartSpec } from '../../../api/cockpit-figures.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { formatNumber } from '../../../ui/format/number-format.ts'
import { Input } from '../../../ui/Input.tsx'
import { Segments } from '../../../ui/layout/Segments.tsx'
import type { CockpitPlace } from '../data/views.ts'
import { WidgetErrorState } from '../kit/states.tsx'
import { AxesTab, DataTab, LegendTab, StyleTab, TypeTab, type BuilderTabProps } from './BuilderTabs.tsx'
import { chartTypeLabelKey } from '../logic/chart-spec.ts'
import { ChartLoadingSkeleton } from './ChartLoadingSkeleton.tsx'
import { ChartPicture } from './ChartPicture.tsx'
import { useChart } from './useChart.ts'

interface Props extends BuilderTabProps {
  place: CockpitPlace
}

/**
 * The order of the entries is the order of the tabs, and each name also picks the tab's text under
 * builder. A panel added here must work with BuilderTabProps alone.
 */
const TABS = {
  type: { Icon: Shapes, Content: TypeTab },
  data: { Icon: Database, Content: DataTab },
  style: { Icon: Palette, Content: StyleTab },
  axes: { Icon: Ruler, Content: AxesTab },
  legend: { Icon: List, Content: LegendTab },
}
type Tab = keyof typeof TABS
/**
 * Fixed instead of measured, so resizing the window leaves the preview's options as they are. The
 * width equals the 380px column of the wide layout.
 */
const ROOM = { isCompact: false, isTiny: false, width: 380, height: 360 }
const key = (name: string) => `cockpit.chart.${name}` as TextKey

/** The chart as it is now, with the workspace's own figures. */
function Preview({ value, place }: { value: ChartSpec; place: CockpitPlace }) {
  const t = useText()
  // Figures come first in the choice below: if data is present it is drawn even when isError is
  // set, and the skeleton shows while there is neither data nor an error.
  const { data, isError, refetch } = useChart(place, value)
  const { chartType, dataMode, series, label } = value
  // The first item of a pair is the end of a text key under builder, and as const keeps it a
  // literal.
  const facts = [
    ['previewType', t(chartTypeLabelKey(chartType))],
    ['previewSeries', formatNumber(series.length)],
    ['previewMode', t(key(`modes.${dataMode}`))],
  ] as const
  // The picture gets the kind's name in place of the chart's own label, so typing a title doesn't
  // alter what is passed to it as spec. The heading above it does follow the title and falls back
  // to the kind when that is empty.
  return (
    <section
      aria-label={t(key('builder.preview'))}
      className="grid gap-3 self-start @min-[820px]:sticky @min-[820px]:top-0 @min-[820px]:order-2"
    >
      <div className="flex items-center gap-2.5">
        <ChartLine size={16} className="shrink-0 text-muted" aria-hidden />
        <div className="min-w-0">
          <h3 className="text-xs font-semibold text-muted">{t(key('builder.preview'))}</h3>
          <p className="truncate font-medium">{label || t(chartTypeLabelKey(chartType))}</p>
        </div>
      </div>
      <div className="flex h-60 flex-col rounded-lg border border-line bg-surface p-3 @min-[820px]:h-85">
        {data ? (
          <ChartPicture spec={{ ...value, label: t(chartTypeLabelKey(chartType)) }} result={data} room={ROOM} />
        ) : isError ? (
          <WidgetErrorState onRetry={() => void refetch()} />
        ) : (
          <ChartLoadingSkeleton type={chartType} />
        )}
      </div>
      <dl className="grid grid-cols-3 gap-2">
        {facts.map(([name, fact]) => (
          <div key={name} className="min-w-0 rounded-lg border border-line px-2.5 py-1.5">
            <dt className="truncate text-2xs text-muted">{t(key(`builder.${name}`))}</dt>
            <dd className="truncate font-medium">{fact}</dd>
          </div>
        ))}
      </dl>
    </section>
  )
}

/** Puts a chart together, beside a picture of it. */
export function ChartBuilder({ place, ...props }: Props) {
  // Taking place out of the props leaves exactly what a panel needs in the rest, which is spread
  // onto it below.
  const t = useText()
  const [tab, setTab] = useState<Tab>('type')
  const { value: spec, onChange } = props
  // Another tab means another component, so React unmounts the old panel. The id that DataTab
  // remembers goes with it, and a return to that tab doesn't select a series name again.
  const { Content } = TABS[tab]
  return (
    <div className="@container">
      <div className="grid gap-5 @min-[820px]:grid-cols-[minmax(0,1fr)_380px]">
        <Preview value={spec} place={place} />
        <div className="@container grid content-start gap-4">
          <Input
            label={t(key('builder.label'))}
            value={spec.label}
            maxLength={120}
            onChange={({ target }) => onChange({ ...spec, label: target.value })}
          />
          <Segments
            label={t(key('builder.tabs'))}
            size="sm"
            isWide
            tabs={(Object.keys(TABS) as Tab[]).map((id) => {
              const { Icon } = TABS[id]
              return {
                id,
                label: t(key(`builder.${id}`)),
                icon: <Icon aria-hidden className="hidden @min-[440px]:block" />,
              }
            })}
            current={tab}
            onChange={setTab}
          />
          <Content {...props} />
        </div>
      </div>
    </div>
  )
}
