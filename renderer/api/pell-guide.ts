/** What Pell, the assistant, can lead to in the workspace chat. */

/** The screens that a guide message may link to. */
export const PELL_GUIDE_SCREENS = [
  'home',
  'new-project',
  'team',
  'knowledge',
  'pipelines',
  'settings',
  'preferences',
  'ai-activity',
  'integrations',
  'skills',
  'tool-access',
  'delegation',
  'organization',
] as const
export type PellGuideScreen = (typeof PELL_GUIDE_SCREENS)[number]

/** The guided flows that it can run. */
export const PELL_GUIDE_INTENTS = [
  'connect_local_apps',
  'resume_brief',
  'start_work',
  'open_project',
  'create_first_project',
  'refine_configuration',
  'discover_quillon',
] as const
export type PellGuideIntent = (typeof PELL_GUIDE_INTENTS)[number]

export const isPellGuideIntent = (value: unknown): value is PellGuideIntent =>
  (PELL_GUIDE_INTENTS as readonly unknown[]).includes(value)

/** The `kind` in the metadata of its messages. */
export const PELL_WELCOME_KIND = 'pell_welcome'
export const PELL_GUIDE_KIND = 'pell_guide'
