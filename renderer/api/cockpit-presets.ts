export const COCKPIT_PRESET_IDS = [
  'dailyDriver',
  'dashboardComplete',
  'pilotageOperations',
  'metricsReview',
  'agentControlRoom',
] as const
export type CockpitPresetId = (typeof COCKPIT_PRESET_IDS)[number]

/** A widget on the grid of twelve columns. */
export interface PresetWidget {
  widgetType: string
  x: number
  y: number
  w: number
  h: number
}

const at = (widgetType: string, x: number, y: number, w: number, h: number): PresetWidget => ({
  widgetType,
  x,
  y,
  w,
  h,
})

/** From what a new cockpit view can start. */
export const COCKPIT_PRESET_LAYOUTS: Record<CockpitPresetId, readonly PresetWidget[]> = {
  dailyDriver: [
    at('attentionInbox', 0, 0, 6, 6),
    at('risksBlockers', 6, 0, 6, 6),
    at('sprintFocus', 0, 6, 6, 5),
    at('projectsAttention', 6, 6, 6, 5),
    at('decisionsToMake', 0, 11, 6, 5),
    at('aiBriefing', 6, 11, 6, 5),
  ],
  dashboardComplete: [
    at('roadmap', 0, 0, 6, 5),
    at('dashboardMetrics', 6, 0, 6, 5),
    at('aiBudget', 0, 5, 4, 4),
    at('projectsOverview', 4, 5, 4, 4),
    at('knowledgeContext', 8, 5, 4, 4),
    at('agentFleet', 0, 9, 8, 4),
    at('gateLatency', 8, 9, 4, 4),
    at('activity', 0, 13, 8, 5),
    at('pipelineStatus', 8, 13, 4, 5),
  ],
  pilotageOperations: [
    at('missions', 0, 0, 8, 5),
    at('activity', 8, 0, 4, 5),
    at('agents', 0, 5, 4, 4),
    at('todos', 4, 5, 4, 4),
    at('decisions', 8, 5, 4, 4),
    at('gateLatency', 0, 9, 4, 4),
  ],
  metricsReview: [
    at('dashboardMetrics', 0, 0, 8, 5),
    at('aiBudget', 8, 0, 4, 5),
    at('pipelineStatus', 0, 5, 4, 5),
    at('knowledgeContext', 4, 5, 4, 5),
    at('ceoOverview', 0, 10, 8, 4),
  ],
  agentControlRoom: [
    at('agentComparison', 0, 0, 8, 5),
    at('reliability', 8, 0, 4, 5),
    at('agentSwimlanes', 0, 5, 8, 5),
    at('gateLatency', 8, 5, 4, 5),
    at('tokenBurn', 0, 10, 6, 5),
    at('proposalFlow', 6, 10, 6, 5),
    at('agentObservability', 0, 15, 12, 6),
  ],
}
