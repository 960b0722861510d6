/*
 * Gives the places in PLACES a short history for a view they already have, and a set of further
 * cockpit views. The tables at the top hold what is the same everywhere; seed turns them into
 * layout items per place, because labels depend on the language and one widget needs that place's
 * agent id. The existing view is looked up with viewsOf and must be there with a layout, since the
 * snapshots are cut from it. The new views are stored in list order, which also decides their
 * order number and their age.
 */
import { CHART_TYPES, type ChartSpec, type MetricSpec } from '../../renderer/api/cockpit-figures.ts'
import type { CockpitLayoutItem, CockpitView } from '../../renderer/api/cockpit-views.ts'
import { cockpitViews, viewsOf, viewSnapshots } from '../pilotage/cockpit-views.ts'
import type { Seed } from '../server/seeds.ts'
import { pickIn } from '../server/words.ts'
import { agentUserId } from './agents.ts'
import { daysFromNow, PEOPLE } from './ids.ts'
import { PLACES } from './plan.ts'

export const needs = ['directory']

type Both = [en: string, fr: string]
/**
 * The six entries fill two rows of three in the Figures view, each four high, so they occupy y 0
 * to 8, and the charts start at y 8. A seventh entry would land at x 0, y 8, on top of the first
 * chart.
 */
const METRICS: [label: Both, spec: MetricSpec][] = [
  [['Open missions', 'Missions ouvertes'], { source: 'missions', viz: 'number', filter: { status: 'in_progress' } }],
  [['Cards done', 'Cartes terminées'], { source: 'cards', viz: 'progress', filter: { status: 'done' }, target: 20 }],
  [['Share of cards done', 'Part des cartes terminées'], { source: 'cards', viz: 'progress', measure: 'percent' }],
  [['Cards by status', 'Cartes par statut'], { source: 'cards', viz: 'donut', groupBy: 'status' }],
  [['Cards by person', 'Cartes par personne'], { source: 'cards', viz: 'bars', groupBy: 'assignee' }],
  [['Documents', 'Documents'], { source: 'documents', viz: 'list', groupBy: 'docType' }],
]

/** What waits for somebody, and how the agents do: each type with its place. */
const ATTENTION: [widgetType: string, x: number, y: number, w: number, h: number][] = [
  ['attentionInbox', 0, 0, 6, 6],
  ['risksBlockers', 6, 0, 6, 6],
  ['sprintFocus', 0, 6, 6, 5],
  ['projectsAttention', 6, 6, 6, 5],
  ['missionDependencies', 0, 11, 4, 5],
  ['decisionsToMake', 4, 11, 4, 5],
  ['aiBriefing', 8, 11, 4, 5],
  ['agentObservability', 0, 16, 5, 6],
  ['agentComparison', 5, 16, 7, 6],
]

/** Older windows stored charts with their type alone. */
const charts = CHART_TYPES.map((chartType, n): CockpitLayoutItem => ({
  i: `chart-${n}`,
  widgetType: 'chart',
  x: (n % 3) * 4,
  y: 8 + Math.floor(n / 3) * 4,
  w: 4,
  h: 4,
  config: { chartType } satisfies Partial<ChartSpec>,
}))

/** Everything that shows how work moves on. */
const FLOW = [
  'myDay',
  'gateLatency',
  'throughput',
  'workload',
  'sprintVelocity',
  'stale',
  'calendar',
  'agingWip',
  'cycleScatter',
  'tokenBurn',
  'dueDateLoad',
  'knowledgeHealth',
  'agentSwimlanes',
  'knowledgeFreshness',
  'reliability',
  'costBreakdown',
  'moduleSunburst',
  'proposalFlow',
  'missionGraph',
  'deliveryMix',
]

const seed: Seed = (cloud) => {
  for (const place of PLACES) {
    const say = pickIn(place.language)
    // The first view without a project is taken as the one to give a past. Its snapshots keep the
    // first three items nine days ago and the first six two days ago, so the layout seems to have
    // grown. slice builds a new array, which leaves the current layout whole; with fewer items
    // than asked for it just keeps what there is.
    const [overview] = viewsOf(cloud, { workspaceId: place.workspaceId, projectId: null })
    for (const [days, kept] of [
      [-9, 3],
      [-2, 6],
    ] as const)
      viewSnapshots(cloud).add({
        viewId: overview!.id,
        byId: PEOPLE.marc,
        createdAt: daysFromNow(days),
        layout: { items: overview!.layout!.items.slice(0, kept) },
      })
    // Column and row come from the index: entry 5 gets x 8 and y 4. The label is added after the
    // spread of the spec, in the language of the place.
    const figures = METRICS.map(([label, spec], n): CockpitLayoutItem => ({
      i: `metric-${n}`,
      widgetType: 'metric',
      x: (n % 3) * 4,
      y: Math.floor(n / 3) * 4,
      w: 4,
      h: 4,
      config: { ...spec, label: say(label) },
    }))
    const talk = { mode: 'dm', target: 'pell', showChannels: false, showMembers: false }
    // An item's `i` joins the widget type and a suffix of the view, which stays unique as long as
    // a type appears once per view; metrics and charts repeat their type and are numbered instead.
    // Several views give no coordinates, and one item gives x alone, so a reader of these layouts
    // has to cope with missing positions.
    const views: [name: Both, items: CockpitLayoutItem[], visibility: CockpitView['visibility']][] = [
      [
        ['Team', 'Équipe'],
        ['missions', 'activity', 'agents', 'todos', 'decisions', 'ceoOverview'].map((widgetType) => ({
          i: `${widgetType}-team`,
          widgetType,
        })),
        'shared',
      ],
      [
        ['Attention', 'À traiter'],
        ATTENTION.map(([widgetType, x, y, w, h]) => ({
          i: `${widgetType}-attention`,
          widgetType,
          x,
          y,
          w,
          h,
          ...(widgetType === 'agentObservability' && { config: { agentId: agentUserId(place, 'scout') } }),
        })),
        'shared',
      ],
      [['Figures', 'Chiffres'], [...figures, ...charts], 'shared'],
      [
        ['Meeting', 'Réunion'],
        ['boardroom', 'blockageHeatmap'].map((widgetType) => ({ i: `${widgetType}-meeting`, widgetType })),
        'shared',
      ],
      [['Flow', 'Flux'], FLOW.map((widgetType) => ({ i: `${widgetType}-flow`, widgetType })), 'shared'],
      [
        ['Talk', 'Discussion'],
        [{ i: 'chat-talk', widgetType: 'chat', x: 0, y: 0, w: 8, h: 8, config: talk }],
        'personal',
      ],
      [
        ['Last year', 'L’an dernier'],
        [
          { i: 'weather-1', widgetType: 'weather', x: 0, y: 0, w: 4, h: 3 },
          { i: 'todos-old', widgetType: 'todos', x: 4 },
        ],
        'personal',
      ],
    ]
    // Order counts from 1 and age grows with it: Team is 1 and a day old, Last year is 7 and seven
    // days old.
    for (const [n, [name, items, visibility]] of views.entries())
      cockpitViews(cloud).add({
        workspaceId: place.workspaceId,
        projectId: null,
        name: say(name),
        layout: { items },
        isDefault: false,
        visibility,
        order: n + 1,
        createdById: PEOPLE.ada,
        updatedAt: daysFromNow(-n - 1),
      })
  }
}
export default seed
