/*
 * Renders each drawable widget of one category in four fixed boxes, all with the same data and
 * actions and with no config. The boxes are larger than the density limits because the frame's
 * padding comes off first: 216×160 leaves at most 184×128, which counts as xs, and 720×420 leaves
 * at most 688×388, which counts as lg.
 */
import { COCKPIT_WIDGET_REGISTRY, type WidgetCategory } from '../registry.ts'
import type { CockpitWidgetActions, CockpitWidgetData } from '../widget-data.ts'
import { FixedWidget } from './FixedWidget.tsx'

/** One for each density. */
const SIZES = [
  { width: 216, height: 160 },
  { width: 350, height: 250 },
  { width: 520, height: 350 },
  { width: 720, height: 420 },
]

interface Props {
  category: WidgetCategory
  data: CockpitWidgetData
  actions: CockpitWidgetActions
}

/** Every widget of a kind at its four densities, for whoever works on them. */
export const WidgetSizes = ({ category, data, actions }: Props) =>
  [...COCKPIT_WIDGET_REGISTRY.values()]
    .filter((definition) => definition.category === category && definition.Component)
    .map(({ type }) => (
      <section key={type} id={type} className="grid gap-2">
        <h2 className="font-mono text-xs text-muted">{type}</h2>
        <div className="flex flex-wrap items-start gap-3">
          {SIZES.map((size) => (
            <div key={size.width} style={size} className="max-w-full">
              <FixedWidget widgetType={type} data={data} actions={actions} config={undefined} />
            </div>
          ))}
        </div>
      </section>
    ))
