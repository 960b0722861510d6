import { lend } from '../../core/lend.ts'

/** For the models of local runners in selects; their texts are those of this feature. */
export * from './logic/local-models.ts'
export type { ToolAccessContext, ToolAccessSelection } from './logic/types.ts'

/** On an existing agent: what it may use, and the editor for it. */
export const ToolAccessSummaryCard = lend('tool-access', () => import('./ToolAccessSummaryCard.tsx'))
/** Beside where an agent works: what its coding app still has to be allowed. */
export const OwnToolsNotice = lend('tool-access', () => import('./OwnToolsNotice.tsx'))
/** In the form of an agent that is being created. */
export const ToolAccessPolicyPicker = lend('tool-access', () => import('./ToolAccessPolicyPicker.tsx'))
