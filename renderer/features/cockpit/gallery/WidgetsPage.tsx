/*
 * Draws registered widgets in boxes of four fixed sizes, so that their densities can be compared.
 * The chosen state decides both the data passed down as props and the query client that the
 * widgets find above them. `full` uses the surrounding client and real figures, while `empty` and
 * `failed` share bare data and differ in their client, slug and unavailable flag.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { useState } from 'react'
import type { WidgetConfig } from '../../../api/cockpit-views.ts'
import { EMPTY_REPORTS } from '../../../api/empty-cockpit-reports.ts'
import { useWorkspaceSlugs } from '../../../contexts/org-workspace.tsx'
import { useText } from '../../../core/i18n.ts'
import { PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { Segments } from '../../../ui/layout/Segments.tsx'
import { useDashboardActions, useDashboardData, widgetDataOf } from '../../dashboard/public.ts'
import { EMPTY_PILOTAGE_DASHBOARD } from '../empty-dashboard.ts'
import { WidgetBody } from '../grid/WidgetBody.tsx'
import { WidgetDensityProvider } from '../kit/density.tsx'
import { COCKPIT_WIDGET_REGISTRY } from '../registry.ts'
import type { CockpitWidgetActions, CockpitWidgetData } from '../widget-data.ts'

/**
 * Width and height in pixels of the room inside the padding. The box adds 32 to each, so `xs` is
 * drawn at 252 by 172.
 */
const SIZES = { xs: [220, 140], sm: [360, 220], md: [520, 330], lg: [760, 420] } as const
const STATES = ['full', 'empty', 'failed'] as const
type State = (typeof STATES)[number]
/** What people choose before these show anything. */
const configsOf = ({ dashboard }: CockpitWidgetData): Record<string, WidgetConfig> => ({
  agentObservability: { agentId: dashboard.agents.find(({ stats }) => stats.totalExecutions > 0)?.agentId ?? '' },
  metric: { source: 'missions', measure: 'count', viz: 'donut', groupBy: 'status' },
})
/**
 * Definitions without a `Component` are left out, as there is nothing to draw for them.
 */
const SHOWN = [...COCKPIT_WIDGET_REGISTRY.values()].filter(({ Component }) => Component)

/** Answers every question of a widget before it is asked: nothing has happened here. */
function emptyAnswers() {
  // An infinite `staleTime` keeps the initial data fresh, so mounting a widget sends no request.
  const queries = new QueryClient({ defaultOptions: { queries: { retry: false, staleTime: Infinity } } })
  // Defaults apply to every key that begins with these parts, so a report's further parameters
  // need no entry of their own. The first part must match the prefix that `useFigure` puts before
  // its keys.
  for (const [name, report] of Object.entries(EMPTY_REPORTS))
    queries.setQueryDefaults(['cockpit-figure', 'report', name], { initialData: report })
  // Null counts as an answer in the query cache, whereas undefined would leave the query pending
  // and have it fetched.
  for (const kind of ['chart', 'metric']) queries.setQueryDefaults(['cockpit-figure', kind], { initialData: null })
  return queries
}
/**
 * Created once for the module, so each cache outlives a change of state. Every state but `full`
 * needs an entry here. Without retries a failure shows at the first refusal.
 */
const clients = {
  empty: emptyAnswers(),
  failed: new QueryClient({ defaultOptions: { queries: { retry: false } } }),
}

function Widgets({ data, actions }: { data: CockpitWidgetData; actions: CockpitWidgetActions }) {
  const t = useText()
  // An empty string stands for all widgets; it is the value of the first option.
  const [type, setType] = useState(SHOWN[0]!.type)
  const configs = configsOf(data)
  const chosen = type ? SHOWN.filter((definition) => definition.type === type) : SHOWN
  return (
    <>
      <select
        aria-label="Widget"
        value={type}
        onChange={({ target }) => setType(target.value)}
        className="w-60 rounded-md border border-line bg-elevated px-2 py-1.5"
      >
        <option value="">All</option>
        {SHOWN.map((definition) => (
          <option key={definition.type} value={definition.type}>
            {t(definition.titleKey)}
          </option>
        ))}
      </select>
      {chosen.map((definition) => (
        <section key={definition.type} aria-label={t(definition.titleKey)} className="flex flex-wrap items-start gap-4">
          {Object.entries(SIZES).map(([density, [width, height]]) => (
            <div
              key={density}
              style={{ width: width + 32, height: height + 32 }}
              className="flex max-w-full flex-col rounded-lg border border-line bg-surface p-4"
            >
              <WidgetDensityProvider>
                <WidgetBody
                  widgetType={definition.type}
                  data={data}
                  actions={actions}
                  config={configs[definition.type]}
                />
              </WidgetDensityProvider>
            </div>
          ))}
        </section>
      ))}
    </>
  )
}

/** Every widget at its four densities, with the workspace's figures, without any, and when the cloud refuses them. */
export default function WidgetsPage() {
  const place = useWorkspaceSlugs()
  const { orgSlug, wsSlug } = place
  const [state, setState] = useState<State>('full')
  const home = useDashboardData(orgSlug, wsSlug)
  const actions = useDashboardActions(place, home, () => {})
  if (home.tier2Loading) return <PaneLoading />
  const full = widgetDataOf(place, home, home.cockpit?.recentEvents ?? [])
  const bare: CockpitWidgetData = {
    dashboard: EMPTY_PILOTAGE_DASHBOARD,
    events: [],
    orgSlug,
    // A workspace that isn't there: every question about it fails.
    wsSlug: state === 'failed' ? 'nowhere' : wsSlug,
    wsBase: full.wsBase,
    dashboardUnavailable: state === 'failed',
  }
  // Going between `empty` and `failed` keeps the chosen widget, since only the provider's client
  // changes. Going to or from `full` changes the tree, so `Widgets` mounts anew and starts at its
  // first one.
  const widgets = <Widgets data={state === 'full' ? full : bare} actions={actions} />
  return (
    <main className="grid h-full content-start gap-4 overflow-y-auto p-6">
      <h1 className="text-xl font-semibold">Widgets</h1>
      <Segments<State>
        label="State"
        current={state}
        onChange={setState}
        tabs={STATES.map((id) => ({ id, label: id }))}
      />
      {state === 'full' ? widgets : <QueryClientProvider client={clients[state]}>{widgets}</QueryClientProvider>}
    </main>
  )
}
