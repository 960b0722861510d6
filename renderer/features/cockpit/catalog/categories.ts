import type { Hue } from '../../../ui/format/hues.ts'
import type { WidgetCategory } from '../registry.ts'

/** How the kinds of widgets are called, explained and told apart. */
export const CATALOG_CATEGORIES = {
  metric: { name: 'cockpit.widgets.catMetric', hint: 'cockpit.widgets.catMetricHint', hue: 'blue' },
  dashboard: { name: 'cockpit.widgets.catDashboard', hint: 'cockpit.widgets.catDashboardHint', hue: 'emerald' },
  pilotage: { name: 'cockpit.widgets.catPilotage', hint: 'cockpit.widgets.catPilotageHint', hue: 'violet' },
  action: { name: 'cockpit.widgets.catAction', hint: 'cockpit.widgets.catActionHint', hue: 'amber' },
  agents: { name: 'cockpit.widgets.catAgents', hint: 'cockpit.widgets.catAgentsHint', hue: 'cyan' },
} as const satisfies Record<WidgetCategory, { name: string; hint: string; hue: Hue }>

export const FILTERS = ['metric', 'dashboard', 'pilotage', 'action', 'agents'] as const
/** Not as in the filter: what most people look for comes first. */
export const SECTIONS = ['metric', 'dashboard', 'action', 'pilotage', 'agents'] as const
