import {
  Activity,
  Bot,
  CalendarDays,
  CalendarRange,
  ChartColumn,
  ChartGantt,
  ChartPie,
  ChartScatter,
  CircleDollarSign,
  Coins,
  Crosshair,
  Crown,
  Flame,
  FolderKanban,
  Gauge,
  GitCompareArrows,
  Hash,
  HeartPulse,
  Hourglass,
  Inbox,
  Leaf,
  Library,
  Link2,
  ListTodo,
  Map as MapIcon,
  MessagesSquare,
  Presentation,
  Rocket,
  Scale,
  ScanEye,
  Signpost,
  Snail,
  Sparkles,
  Sun,
  Target,
  Timer,
  TriangleAlert,
  Users,
  Waypoints,
  Workflow,
  type LucideIcon,
} from 'lucide-react'
import { lazy, memo, type ComponentType } from 'react'
import type { WidgetConfig } from '../../api/cockpit-views.ts'
import { loadOnce } from '../../core/loaded.ts'
import type { TextKey } from '../../core/texts.ts'
import type { CockpitWidgetActions, CockpitWidgetData } from './widget-data.ts'

export interface CockpitWidgetProps {
  data: CockpitWidgetData
  actions: CockpitWidgetActions
  config?: WidgetConfig | undefined
}

export const WIDGET_CATEGORIES = ['dashboard', 'pilotage', 'metric', 'agents', 'action'] as const
export type WidgetCategory = (typeof WIDGET_CATEGORIES)[number]

type LoadWidget = () => Promise<{ default: ComponentType<CockpitWidgetProps> }>

export interface CockpitWidgetDefinition {
  type: string
  titleKey: TextKey
  descriptionKey: TextKey
  category: WidgetCategory
  icon: LucideIcon
  /** In columns of twelve, and in rows. */
  defaultSize: { w: number; h: number }
  /** Absent while the program can't show this widget yet: it is then not offered. Its code loads when it is drawn. */
  Component: ComponentType<CockpitWidgetProps> | undefined
}

/** A widget is whatever `widgets/` has under the name of its type, such as `missions.widget.tsx`. */
const files = import.meta.glob<Awaited<ReturnType<LoadWidget>>>('./widgets/**/*.widget.tsx')
const loaders = new Map(
  Object.entries(files).map(([path, load]) => [
    path.slice(path.lastIndexOf('/') + 1, -'.widget.tsx'.length),
    loadOnce(load),
  ]),
)
// Drawn again only when something of its own has changed: a dashboard holds dozens.
const components = new Map(
  [...loaders].map(([type, load]) => [type, memo(lazy(load)) as unknown as ComponentType<CockpitWidgetProps>]),
)

/** Ahead of drawing them: what has once stood behind a placeholder is held back by React for a while. */
export const loadWidgets = (types: readonly string[]) =>
  Promise.allSettled([...new Set(types)].map(async (type) => loaders.get(type)?.()))

/** Two names under which a widget was stored before, or whose texts are shorter. */
const NAMES: Record<string, string> = {
  humanGates: 'gateLatency',
  knowledgeFreshness: 'freshness',
  sprintVelocity: 'velocity',
}

function define(
  type: string,
  category: WidgetCategory,
  w: number,
  h: number,
  icon: LucideIcon,
): CockpitWidgetDefinition {
  const name = NAMES[type] ?? type
  return {
    type,
    titleKey: `cockpit.widgets.${name}` as TextKey,
    descriptionKey: `cockpit.widgets.desc.${name}` as TextKey,
    category,
    icon,
    defaultSize: { w, h },
    Component: components.get(type === 'humanGates' ? 'gateLatency' : type),
  }
}

/** In the order in which the catalog lists them. */
const DEFINITIONS = [
  define('dashboardMetrics', 'dashboard', 6, 5, Gauge),
  define('roadmap', 'dashboard', 6, 5, MapIcon),
  define('aiBudget', 'dashboard', 4, 4, Coins),
  define('projectsOverview', 'dashboard', 4, 4, FolderKanban),
  define('knowledgeContext', 'dashboard', 4, 4, Library),
  define('agentFleet', 'dashboard', 8, 4, Bot),
  define('pipelineStatus', 'dashboard', 4, 5, Workflow),
  define('humanGates', 'action', 4, 5, Hourglass),
  define('missions', 'pilotage', 8, 5, Target),
  define('activity', 'pilotage', 4, 5, Activity),
  define('agents', 'pilotage', 4, 4, Bot),
  define('decisions', 'pilotage', 4, 4, Scale),
  define('todos', 'pilotage', 4, 4, ListTodo),
  define('ceoOverview', 'pilotage', 8, 4, Crown),
  define('metric', 'metric', 4, 3, Hash),
  define('chart', 'metric', 6, 5, ChartColumn),
  define('agentObservability', 'agents', 6, 6, ScanEye),
  define('agentComparison', 'agents', 8, 5, GitCompareArrows),
  define('agentSwimlanes', 'agents', 8, 5, ChartGantt),
  define('tokenBurn', 'agents', 6, 5, Flame),
  define('proposalFlow', 'agents', 6, 5, GitCompareArrows),
  define('deliveryMix', 'pilotage', 6, 5, Scale),
  define('moduleSunburst', 'pilotage', 4, 5, ChartPie),
  define('dueDateLoad', 'metric', 8, 5, CalendarRange),
  define('costBreakdown', 'agents', 4, 5, CircleDollarSign),
  define('calendar', 'metric', 6, 6, CalendarDays),
  define('attentionInbox', 'action', 6, 6, Inbox),
  define('risksBlockers', 'action', 6, 5, TriangleAlert),
  define('sprintFocus', 'action', 6, 5, Crosshair),
  define('projectsAttention', 'action', 6, 5, FolderKanban),
  define('missionDependencies', 'action', 6, 5, Link2),
  define('decisionsToMake', 'action', 4, 5, Signpost),
  define('aiBriefing', 'action', 6, 5, Sparkles),
  define('knowledgeHealth', 'dashboard', 4, 5, HeartPulse),
  define('myDay', 'action', 4, 5, Sun),
  define('throughput', 'metric', 4, 5, Activity),
  define('workload', 'metric', 4, 5, Users),
  define('reliability', 'agents', 4, 5, Workflow),
  define('stale', 'action', 4, 5, Snail),
  define('knowledgeFreshness', 'dashboard', 4, 5, Leaf),
  define('sprintVelocity', 'metric', 4, 5, Rocket),
  define('gateLatency', 'action', 4, 5, Hourglass),
  define('agingWip', 'metric', 6, 5, Timer),
  define('cycleScatter', 'metric', 6, 5, ChartScatter),
  define('missionGraph', 'pilotage', 6, 6, Waypoints),
  define('chat', 'dashboard', 8, 8, MessagesSquare),
  define('boardroom', 'dashboard', 12, 10, Presentation),
  define('blockageHeatmap', 'pilotage', 6, 5, Flame),
]

export const COCKPIT_WIDGET_REGISTRY: ReadonlyMap<string, CockpitWidgetDefinition> = new Map(
  DEFINITIONS.map((definition) => [definition.type, definition]),
)
export const definitionOf = (widgetType: string) => COCKPIT_WIDGET_REGISTRY.get(widgetType)

/** They load what they show by themselves, so they don't wait for the page's own data. */
export const SELF_LOADING_WIDGET_TYPES: ReadonlySet<string> = new Set([
  'metric',
  'chart',
  'chat',
  'myDay',
  'calendar',
  'throughput',
  'workload',
  'reliability',
  'stale',
  'knowledgeHealth',
  'knowledgeFreshness',
  'sprintVelocity',
  'agingWip',
  'cycleScatter',
  'agentSwimlanes',
  'proposalFlow',
  'dueDateLoad',
])
