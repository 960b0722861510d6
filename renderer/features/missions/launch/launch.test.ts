/*
 * Checks the rules behind the launch panel without drawing anything: judging single values,
 * merging local edits into a preview, listing what blocks a start, and finding the agent of a
 * failed step. The fixtures hold just the fields these functions need and are cast to the full
 * types.
 */
import { expect, it } from 'vitest'
import type { PipelineRun } from '../../../api/pipeline-runs.ts'
import type { WorkflowInput, WorkflowInputValue } from '../../../api/pipeline-steps.ts'
import type { WorkflowResolutionPreview } from '../../../api/pipelines.ts'
import { resolveFailedStepAgentId, resolveFailedStepAgentName } from './recovery.ts'
import { mergeWorkflowInputValues, validateWorkflowInputValue, workflowLaunchIssues } from './values.ts'

/**
 * The id is the type itself, so `input('text')` and `value('text', …)` belong together, and a
 * preview can hold one input of a type.
 */
const input = (type: WorkflowInput['type'], required = true) =>
  ({ id: type, type, name: type, required }) as unknown as WorkflowInput
/**
 * `more` is spread last and can add fields or replace the ones above.
 */
const value = (type: WorkflowInput['type'], given: WorkflowInputValue['value'], more = {}): WorkflowInputValue => ({
  inputId: type,
  type,
  value: given,
  ...more,
})

// 2024 is a leap year, so 29 February passes and the 30th does not; a date without leading zeros
// fails on its form. The text limit includes 4000 itself. Zero and `false` are given values, and
// null is a missing one.
it.each([
  ['date', '2024-02-29', null],
  ['date', '2024-02-30', 'invalid_date'],
  ['date', '2024-2-3', 'invalid_date'],
  ['text', '   ', 'required'],
  ['text', 'x'.repeat(4000), null],
  ['text', 'x'.repeat(4001), 'too_long'],
  ['number', 0, null],
  ['boolean', false, null],
  ['boolean', null, 'required'],
] as const)('judges the %s %j', (type, given, problem) => {
  expect(validateWorkflowInputValue(input(type), value(type, given))).toBe(problem)
})

it('tells of each input once, and keeps what the cloud alone knows', () => {
  const preview = {
    startConfig: { inputs: [input('text'), input('agent')] },
    values: [value('text', 'kept'), value('agent', 'a1', { confirmed: false, agentName: 'Quill' })],
    agents: [{ id: 'a1', name: 'Quill', state: 'available' }],
    blockers: [
      { inputId: 'agent', code: 'UNCONFIRMED_AGENT_ROLE', message: '' },
      { code: 'SOMETHING_NEW', message: 'Not today.' },
    ],
  } as unknown as WorkflowResolutionPreview
  // The local empty text has to win over `kept`. The number has no input in this preview and must
  // drop out, while the agent, not edited locally, keeps the preview's value.
  const values = mergeWorkflowInputValues(preview, [value('text', ''), value('number', 3)])
  expect(values.map((one) => one.value)).toEqual(['', 'a1'])
  const issues = workflowLaunchIssues(preview, values, (key) => key)
  // The unconfirmed agent is known both from its value and from a blocker, yet appears once. The
  // blocker with an unfamiliar code belongs to no input and passes its own message on. The
  // translator returns its key, which makes the texts comparable.
  expect(issues.map(({ inputId, message }) => [inputId, message])).toEqual([
    ['text', 'pipelines.launch.inputRequired'],
    ['agent', 'pipelines.launch.roleRequired'],
    [undefined, 'Not today.'],
  ])
})

it('knows whose step has failed, also after somebody took over', () => {
  // One agent step that takes its agent from input `r`, for which the run has the agent `bound`.
  // Each case adds the one thing that should change the answer.
  const run = (more: object) =>
    ({
      currentStep: 0,
      pipeline: { name: '', steps: [{ type: 'agent_execution', agentMode: 'context_input', contextInputId: 'r' }] },
      agentBindings: { roles: [{ inputId: 'r', agentConfigId: 'bound', agentName: 'Scout' }] },
      ...more,
    }) as unknown as PipelineRun
  expect(resolveFailedStepAgentId(run({}))).toBe('bound')
  // The name comes from the role's binding, as the list of agents is empty here.
  expect(resolveFailedStepAgentName(run({}), [])).toBe('Scout')
  // An override is keyed by `role:` and the input's id, and goes before the binding.
  expect(resolveFailedStepAgentId(run({ recoveryState: { overrides: { 'role:r': 'other' } } }))).toBe('other')
  // The failed result belongs to step 0, the current one, so the agent it recorded counts more
  // than the binding.
  const stepResults = [{ stepIndex: 0, status: 'failed', data: { agentId: 'failed' } }]
  expect(resolveFailedStepAgentId(run({ stepResults }))).toBe('failed')
})
