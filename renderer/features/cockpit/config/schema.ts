/*
 * Describes as data which settings each type of widget has, and holds the rules for reading and
 * changing what is stored. Small builders turn compact strings into options with their text keys,
 * and the table lists these by widget type. The read functions let only values through that an
 * option offers. A change is merged by changedConfig, and chatModeChange works out beforehand what
 * a new chat mode brings along.
 */
import type { WidgetConfig } from '../../../api/cockpit-views.ts'
import type { TextKey } from '../../../core/texts.ts'

interface Common {
  key: string
  labelKey: TextKey
  descriptionKey: TextKey
}
export interface Choice {
  value: string
  labelKey: TextKey
}
/**
 * The kind decides which control is drawn. Within a segment, isMultiple decides whether the key
 * holds one value or a list, and so which read function fits.
 */
export type ConfigOption =
  | (Common & { kind: 'segment'; isMultiple: boolean; options: readonly Choice[] })
  | (Common & { kind: 'toggle' })
  | (Common & { kind: 'agentPicker' })

/**
 * The cast goes past the type check, so a misspelt name still compiles: a new option needs its
 * texts under exactly this prefix.
 */
const cfg = (name: string) => `cockpit.widgets.cfg.${name}` as TextKey
/**
 * One name yields both texts: 'missions.sort' becomes cockpit.widgets.cfg.missions.sortLabel and
 * cockpit.widgets.cfg.missions.sortDesc.
 */
const named = (key: string, name: string): Common => ({
  key,
  labelKey: cfg(`${name}Label`),
  descriptionKey: cfg(`${name}Desc`),
})
/** "value:text" pairs; the first is what an unknown or absent value reads as. */
const choices = (pairs: string) =>
  pairs.split(' ').map((pair): Choice => {
    // Spaces part the pairs and a colon parts each pair, so neither may occur in a value or name.
    // 'all:common.all' reads cockpit.widgets.cfg.common.all, while 'ceo:execMode.ceo' reads
    // cockpit.execMode.ceo.
    const [value, name] = pair.split(':') as [string, string]
    return { value, labelKey: name.startsWith('execMode.') ? (`cockpit.${name}` as TextKey) : cfg(name) }
  })
const one = (key: string, name: string, pairs: string): ConfigOption => ({
  ...named(key, name),
  kind: 'segment',
  isMultiple: false,
  options: choices(pairs),
})
/**
 * Unlike a single choice, this has no default: with nothing stored, no chip is on, and the order
 * of the pairs only sets the order of the chips.
 */
const several = (key: string, name: string, pairs: string): ConfigOption => ({
  ...named(key, name),
  kind: 'segment',
  isMultiple: true,
  options: choices(pairs),
})
const toggle = (key: string, name: string): ConfigOption => ({ ...named(key, name), kind: 'toggle' })
const agent = (key: string, name: string): ConfigOption => ({ ...named(key, name), kind: 'agentPicker' })

/** What can be set on a widget beside its title, its rows and whether phones show it. */
export const COCKPIT_WIDGET_CONFIG_SCHEMA: Readonly<Record<string, readonly ConfigOption[]>> = {
  boardroom: [
    one('execMode', 'boardroom.exec', 'all:common.all ceo:execMode.ceo cto:execMode.cto ops:execMode.ops'),
    toggle('autoPlay', 'boardroom.autoPlay'),
  ],
  missions: [
    one(
      'sortMode',
      'missions.sort',
      'position:missions.sortPosition blocked-first:missions.sortBlocked progress:missions.sortProgress',
    ),
  ],
  agents: [
    one(
      'statusFilter',
      'agents.status',
      'all:common.all active:agents.active paused:agents.paused disabled:agents.disabled',
    ),
  ],
  activity: [
    several(
      'eventBuckets',
      'activity.type',
      'agent:activity.typeAgent mission:activity.typeMission decision:activity.typeDecision system:activity.typeSystem',
    ),
    one(
      'period',
      'activity.period',
      'all:activity.periodAll day:activity.periodDay week:activity.periodWeek month:activity.periodMonth',
    ),
  ],
  agentObservability: [
    agent('agentId', 'agentObs.agent'),
    one(
      'defaultTab',
      'agentObs.tab',
      'overview:agentObs.tabOverview memory:agentObs.tabMemory activity:agentObs.tabActivity orders:agentObs.tabOrders',
    ),
  ],
  agentComparison: [
    one(
      'sortBy',
      'agentCmp.sort',
      'reliability:agentCmp.sortReliability cost:agentCmp.sortCost tokens:agentCmp.sortTokens activity:agentCmp.sortActivity load:agentCmp.sortLoad',
    ),
  ],
  attentionInbox: [one('sortMode', 'inbox.sort', 'urgency:inbox.sortUrgency due:inbox.sortDue type:inbox.sortType')],
  risksBlockers: [one('minSeverity', 'risks.sev', 'all:common.all medium:risks.sevMedium high:risks.sevHigh')],
  projectsAttention: [one('groupMode', 'projAttn.group', 'kind:projAttn.groupKind project:projAttn.groupProject')],
  missionDependencies: [one('depView', 'deps.view', 'blocking:deps.viewBlocking blocked:deps.viewBlocked')],
  decisionsToMake: [one('sortMode', 'decToMake.sort', 'age:decToMake.sortAge recent:decToMake.sortRecent')],
  workload: [one('wipLimit', 'workload.limit', '5:opt.n5 8:opt.n8 10:opt.n10')],
  stale: [one('staleDays', 'stale.days', '14:opt.d14 30:opt.d30 60:opt.d60')],
  agentSwimlanes: [one('windowHours', 'swimlanes.window', '48:opt.h48 24:opt.h24 72:opt.h72')],
  cycleScatter: [one('windowDays', 'cycleScatter.window', '90:opt.d90 30:opt.d30 60:opt.d60')],
  dueDateLoad: [one('horizonDays', 'dueDateLoad.horizon', '35:opt.d35 14:opt.d14 60:opt.d60 90:opt.d90')],
  proposalFlow: [one('windowDays', 'proposalFlow.window', '30:opt.d30 14:opt.d14 60:opt.d60 90:opt.d90')],
  dashboardMetrics: [
    several(
      'metricsTiles',
      'dashboardMetrics.tiles',
      'agents:dashboardMetrics.tileAgents documents:dashboardMetrics.tileDocuments gates:dashboardMetrics.tileGates pipelines:dashboardMetrics.tilePipelines',
    ),
    one(
      'layoutMode',
      'dashboardMetrics.layout',
      'grid:dashboardMetrics.layoutGrid row:dashboardMetrics.layoutRow stack:dashboardMetrics.layoutStack',
    ),
  ],
  chat: [
    one('mode', 'chat.mode', 'dm:chat.modeDm channel:chat.modeChannel full:chat.modeFull'),
    agent('target', 'chat.target'),
    toggle('showChannels', 'chat.showChannels'),
    toggle('showMembers', 'chat.showMembers'),
  ],
}

/** The lists whose length can be set. */
export const LIMITED_WIDGET_TYPES: ReadonlySet<string> = new Set([
  'roadmap',
  'projectsOverview',
  'agentFleet',
  'pipelineStatus',
  'missions',
  'activity',
  'agents',
  'decisions',
  'todos',
  'attentionInbox',
  'risksBlockers',
  'projectsAttention',
  'missionDependencies',
  'decisionsToMake',
])

/**
 * Narrows the union, so that the read functions can rely on there being options.
 */
type Segment = Extract<ConfigOption, { kind: 'segment' }>

/**
 * Compares strictly with the strings of the options, of which there must be at least one. For
 * missions an absent or unknown sortMode reads as 'position'; for workload a stored number 8 is
 * not '8' and reads as '5'.
 */
export const readSegmentOption = (config: WidgetConfig | undefined, { key, options }: Segment) =>
  options.find(({ value }) => value === config?.[key])?.value ?? options[0]!.value

export function readMultiSegmentOption(config: WidgetConfig | undefined, { key, options }: Segment): string[] {
  // A stored list wins, even an empty one. Without it, eventBuckets falls back to the single older
  // key; if that is absent too, the undefined in the list matches no option and the result is
  // empty.
  const stored = config?.[key]
  // Older activity widgets have one kind only.
  const all: unknown[] = Array.isArray(stored) ? stored : key === 'eventBuckets' ? [config?.['eventBucket']] : []
  // An unknown value becomes an empty list, which flatMap drops: 'agent' and 'other' read as
  // 'agent' alone. The stored order is kept.
  return all.flatMap((one) => options.find(({ value }) => value === one)?.value ?? [])
}

/** The configuration after a change, without what says nothing. */
export function changedConfig(config: WidgetConfig | undefined, change: WidgetConfig): WidgetConfig {
  // The change wins over what was stored, and both objects stay untouched, as next is a new one.
  // The title is set apart because a blank one is left out. Any other is kept untrimmed: the input
  // shows the stored title, and trimming would swallow a space typed between two words.
  const { title, ...next }: WidgetConfig = { ...config, ...change }
  // Once a list has been chosen, the older single key must go. If it stayed, switching off the
  // last chip would delete eventBuckets below, and readMultiSegmentOption would find the old kind
  // again.
  if ('eventBuckets' in change) delete next['eventBucket']
  // No chip switched on is stored as no key at all, the same as a widget that was never set.
  for (const key of ['eventBuckets', 'metricsTiles'])
    if (Array.isArray(next[key]) && next[key].length === 0) delete next[key]
  return title?.trim() ? { ...next, title } : next
}

/** What a chat shows follows from its mode, until somebody sets it by hand. */
export function chatModeChange(config: WidgetConfig | undefined, mode: string): WidgetConfig {
  // Only 'dm' returns a target. The other modes leave the key out, so the merge keeps the stored
  // one, and a chat that comes back to 'dm' has its former partner again.
  const target = config?.['target']
  if (mode === 'dm')
    return { mode, target: typeof target === 'string' ? target : 'pell', showChannels: false, showMembers: false }
  return mode === 'channel' ? { mode, showChannels: true } : { mode, showChannels: true, showMembers: true }
}
