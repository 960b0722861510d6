/*
 * Condenses a setup draft into the counts, names and lists a preview can show, leaving the draft
 * itself untouched. Counts of workflows and the board look at applicable actions only, while the
 * workflow's name and examples are looked up among all actions. Metadata is untyped, so its
 * strings are checked before use. Without an audit, nothing is reported as refused.
 */
import type { SetupWizardAudit, SetupWizardDraft } from '../../../api/setup-wizard.ts'
import { actionAllowed, connectionsToMake, isApplicable } from './draft.ts'

const texts = (value: unknown) => (Array.isArray(value) ? value.filter((entry) => typeof entry === 'string') : [])
const MOST_EXAMPLES = 2

/** What a proposal prepares, in a few figures and words. */
export function previewOf(draft: SetupWizardDraft, audit: SetupWizardAudit | undefined) {
  const { actions, agentBlueprints } = draft
  const applicable = actions.filter(isApplicable)
  // The progress block stands in only when there is no pipelines action, so a name can be shown
  // while the workflow count is 0.
  const workflow =
    actions.find(({ blockId }) => blockId === 'pipelines') ?? actions.find(({ blockId }) => blockId === 'progress')
  const label = workflow?.metadata?.['workflowLabel']
  return {
    assistants: agentBlueprints.filter(({ enabled }) => enabled).length,
    capabilities: new Set(agentBlueprints.flatMap(({ skillSlugs }) => skillSlugs)).size,
    workflows: applicable.filter(({ blockId }) => blockId === 'pipelines').length,
    hasBoard: applicable.some(({ id }) => id === 'project-starter'),
    /** Empty when the proposal names none. */
    workflowName: (typeof label === 'string' && label) || workflow?.after || '',
    examples: texts(workflow?.metadata?.['preparedExamples']).slice(0, MOST_EXAMPLES),
    connections: connectionsToMake(draft),
    applicable,
    refused: audit ? applicable.filter((action) => !actionAllowed(action, audit.permissions)) : [],
  }
}

export const guideStepsOf = (metadata: Record<string, unknown> | undefined) =>
  texts(metadata?.['guideSteps']).slice(0, 3)
