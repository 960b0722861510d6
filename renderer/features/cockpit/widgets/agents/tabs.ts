/*
 * Lists the tabs of the agent detail in the order they appear; the type of their ids derives from
 * the list, and a new entry also needs its content in AgentDetail.
 */
import { Activity, Brain, CalendarClock, Gauge } from 'lucide-react'

/** What can be seen of one agent. */
export const AGENT_OBS_TABS = [
  { id: 'overview', labelKey: 'cockpit.widgets.agentObs.tabs.overview', Icon: Gauge },
  { id: 'memory', labelKey: 'cockpit.widgets.agentObs.tabs.memory', Icon: Brain },
  { id: 'activity', labelKey: 'cockpit.widgets.agentObs.tabs.activity', Icon: Activity },
  { id: 'orders', labelKey: 'cockpit.widgets.agentObs.tabs.orders', Icon: CalendarClock },
] as const
export type AgentObsTab = (typeof AGENT_OBS_TABS)[number]['id']
