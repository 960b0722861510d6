import { expect, it } from 'vitest'
import type { ActionStep, ConditionStep, PipelineStep } from '../../../api/pipeline-steps.ts'
import { i18nReady, loadTexts, text as t } from '../../../core/i18n.ts'
import { summarizeActionStep } from './actions.ts'
import { conditionPresetFor, summarizeConditionStep } from './conditions.ts'
import { stepPanelTitle, stepTitle } from './step-texts.ts'

// Both awaits come before the tests are registered, as the texts have to be loaded when `t` runs
// in them.
await i18nReady
await loadTexts('pipelines')

// Generic labels give way to the name of the type, even with accents and double blanks, or when
// they name another type. A chosen label stays, but loses a leading number like `#3`. An unknown
// type is shown with blanks for its underscores.
it.each<[PipelineStep, string]>([
  [{ type: 'action', actionType: 'move_card', label: ' Déplacer  vers terminé' }, 'Move the card'],
  [{ type: 'action', actionType: 'add_label', label: 'Move the card' }, 'Add a label'],
  [{ type: 'action', actionType: 'add_label', label: 'Mark as urgent' }, 'Mark as urgent'],
  [{ type: 'agent_execution', label: '#3 Review PR' }, 'Review PR'],
  [{ type: 'approval_gate', label: '  ' }, 'Approval'],
  [{ type: 'sleep_well' } as unknown as PipelineStep, 'sleep well'],
])('calls %j %s', (step, title) => {
  expect(stepTitle(step, t)).toBe(title)
  expect(stepPanelTitle(step, 4, t)).toBe(`Step 4 · ${title}`)
})

// Shows what wins when a step holds several values: the intent over the column name, and `clear`
// over the members still stored.
it.each<[Omit<ActionStep, 'type'>, string]>([
  [{ actionType: 'move_card', targetColumnIntent: 'done', targetColumnName: 'x' }, 'Done'],
  [{ actionType: 'move_card', targetColumnName: ' Later ' }, 'Later'],
  [{ actionType: 'update_card_fields', fieldUpdates: { title: '' } }, 'Changes title'],
  [{ actionType: 'assign_card', assignmentMode: 'clear', assigneeUserIds: ['a'] }, 'Remove everybody'],
  [{ actionType: 'assign_card', assigneeUserIds: ['a', 'b'] }, '2 members'],
  [{}, 'Action'],
])('sums up the action %j as %s', (step, summary) => {
  expect(summarizeActionStep({ type: 'action', ...step }, t)).toBe(summary)
})

// `medium` has no preset and is put together from its parts, whereas `low` has one. With `exists`
// the stored 10 is left out.
it.each<[Omit<ConditionStep, 'type'>, string]>([
  [{ field: 'summary.confidence', operator: 'eq', value: 'low' }, 'The agent has doubts'],
  [{ field: 'summary.confidence', operator: 'eq', value: 'medium' }, 'Confidence = Medium'],
  [{ field: 'someOld.path', operator: 'neq', value: '3' }, 'someOld.path ≠ 3'],
  [
    { conditionSource: 'variable', conditionVariable: 'variables.score', operator: 'exists', value: '10' },
    '{{variables.score}} is there',
  ],
  [
    { conditionSource: 'native', conditionPath: 'card.title', operator: 'contains', value: 'bug' },
    '{{card.title}} contains bug',
  ],
  [{ conditionSource: 'variable' }, 'A variable'],
  [{}, 'Not set yet'],
])('sums up the condition %j as %s', (step, summary) => {
  expect(summarizeConditionStep({ type: 'condition', ...step }, t)).toBe(summary)
})

it('knows ready-made conditions by all three of their parts', () => {
  // `as const` keeps the operator a literal; widened to string it wouldn't fit the parameter's
  // type.
  const failed = { field: 'agentRunStatus', operator: 'neq', value: 'completed' } as const
  expect(conditionPresetFor(failed)?.id).toBe('agent_failed')
  expect(conditionPresetFor({ ...failed, value: 'failed' })).toBeUndefined()
})
