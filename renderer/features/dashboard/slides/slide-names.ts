const SLIDES = ['documents', 'gates', 'ai-budget', 'agents', 'pipelines', 'projects', 'create-agent'] as const
export type SlideName = (typeof SLIDES)[number]

export const slideOf = (panel: string | null) => SLIDES.find((name) => name === panel)

/** The agent whose panel an older link names. */
export const agentOf = (panel: string | null) =>
  panel?.startsWith('agent:') ? panel.slice('agent:'.length) : undefined

const OTHERS = ['create-project', 'import-project', 'briefing', 'launch-agent', 'trash']

/** Whether a `dashboardPanel` names anything at all. */
export const isKnownPanel = (panel: string) =>
  slideOf(panel) !== undefined || OTHERS.includes(panel) || Boolean(agentOf(panel)) || panel.startsWith('blocked:')
