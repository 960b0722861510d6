/** What the AI can start from, with the names of their texts. */
export const AI_WIZARD_RECIPES = [
  { id: 'default_mission', key: 'defaultMission' },
  { id: 'quality_gate', key: 'qualityGate' },
  { id: 'human_review', key: 'humanReview' },
  { id: 'triage_enrichment', key: 'triageEnrichment' },
  { id: 'decompose_work', key: 'decomposeWork' },
  { id: 'assignment_routing', key: 'assignmentRouting' },
  { id: 'follow_up_creation', key: 'followUpCreation' },
  { id: 'completion_notification', key: 'completionNotification' },
] as const
/**
 * Derived from the list above, so a recipe added there becomes a valid id here without a second
 * edit.
 */
export type RecipeId = (typeof AI_WIZARD_RECIPES)[number]['id']

export const AI_WIZARD_COMPLEXITY_OPTIONS = ['simple', 'standard', 'advanced'] as const
export type Complexity = (typeof AI_WIZARD_COMPLEXITY_OPTIONS)[number]

/**
 * Shown by index while a design is under way, so the order matters. The count stops at the last
 * key, which stays until the answer arrives.
 */
export const AI_WIZARD_PROGRESS_KEYS = [
  'pipelines.aiWizard.progress.understanding',
  'pipelines.aiWizard.progress.designing',
  'pipelines.aiWizard.progress.validating',
] as const
