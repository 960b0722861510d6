/*
 * Checks which fields are reported as lacking before a workflow can be published. Most of it is a
 * table of single steps, each run through collectPublishIssues and compared by field name and
 * order, so the text keys of the messages are not covered here.
 */
import { expect, test } from 'vitest'
import type { NotificationStep, PipelineStep } from '../../../api/pipeline-steps.ts'
import { collectPublishIssues } from './publish-rules.ts'

/**
 * Complete except for its time, so the cases that spread it differ in xScheduleAt alone.
 */
const post: NotificationStep = { type: 'notification', channels: ['x'], xMode: 'schedule' }

// Each step is given the label 'Named' unless it brings its own, which keeps the missing name out
// of the expected fields. An empty list means that the step may be published.
test.each<[string, PipelineStep, string[]]>([
  ['an agent step that says nothing', { type: 'agent_execution' }, ['agentId', 'objective']],
  [
    'the older word for the assigned agent',
    { type: 'agent_execution', agentMode: 'card_assignee', objective: 'Do' },
    [],
  ],
  ['an approval by nobody', { type: 'approval_gate', approverIds: [] }, ['approverIds']],
  ['a notice for nobody', { type: 'notification' }, ['channels']],
  ['a notice without its conversation', { type: 'notification', channels: ['chat'] }, ['chatConversationId']],
  ['a post without a time', post, ['xScheduleAt']],
  ['a post at no time', { ...post, xScheduleAt: 'soon' }, ['xScheduleAt']],
  ['a post at a time still to be filled in', { ...post, xScheduleAt: 'after {{inputs.day}}' }, []],
  ['a card that moves nowhere', { type: 'action', actionType: 'move_card', targetColumnName: ' ' }, ['targetColumn']],
  ['a field that is emptied', { type: 'action', actionType: 'update_card_fields', fieldUpdates: { title: '' } }, []],
  ['nobody for a card', { type: 'action', actionType: 'assign_card' }, ['assignees']],
  ['a card taken from everybody', { type: 'action', actionType: 'assign_card', assignmentMode: 'clear' }, []],
  ['half a round', { type: 'loop', maxIterations: 2.5 }, ['maxIterations']],
  ['the most rounds', { type: 'loop', maxIterations: 50 }, []],
])('%s', (_, step, fields) =>
  expect(collectPublishIssues([{ label: 'Named', ...step } as PipelineStep]).map(({ field }) => field)).toEqual(fields),
)

test('every step needs a name, also one of a kind that only a newer cloud knows', () => {
  // The cast is needed because 'wait' is no kind the types know. A label of spaces counts as
  // missing, just like no label at all.
  const steps = [{ type: 'wait', label: ' ' }, { type: 'condition' }] as unknown as PipelineStep[]
  expect(collectPublishIssues(steps)).toMatchObject([
    { stepIndex: 0, field: 'label' },
    { stepIndex: 1, field: 'label' },
  ])
})
