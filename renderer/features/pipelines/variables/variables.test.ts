import { describe, expect, it } from 'vitest'
import type { PipelineStartConfig, PipelineStep, WorkflowInput } from '../../../api/pipeline-steps.ts'
import { buildVariableCatalog } from './catalog.ts'
import { findDuplicateVariableNames, isValidVariableName } from './names.ts'
import { countStepVariables, stepTemplateReferences } from './references.ts'
import { createWorkflowInput, isStartConfigInvalid, isValidDateOnly } from './start-config.ts'
import { extractTemplateReferences } from '../model/tokens.ts'

const output = (name: string, defaultValue?: unknown) =>
  ({ id: name, name, type: 'text', description: '', defaultValue }) as const
const text = (key: string, more: object = {}): WorkflowInput => ({
  id: key,
  key,
  name: `The ${key}`,
  description: '',
  required: true,
  type: 'text',
  mutability: 'readonly',
  ...more,
})
const start = (inputs: WorkflowInput[], more: Partial<PipelineStartConfig> = {}): PipelineStartConfig => ({
  schemaVersion: 2,
  sharedAgentInstructions: '',
  inputs,
  ...more,
})

it('reads each token once, whatever its blanks', () => {
  expect(extractTemplateReferences('{{a.b}} {{ a.b }} {{}} {{ }} {{c} d}} {{two words}}')).toEqual(['a.b', 'two words'])
})

it.each<[PipelineStep, string[]]>([
  [{ type: 'agent_execution', outputVariables: [output('x', [{ y: '{{card.title}}' }, 3])] }, ['card.title']],
  [{ type: 'notification', xPostText: '{{inputs.tone}}' }, ['inputs.tone']],
  [{ type: 'condition', field: 'a', value: '{{card.title}}' }, ['card.title']],
  [{ type: 'condition', field: 'a', operator: 'exists', value: '{{card.title}}' }, []],
  [{ type: 'condition', conditionSource: 'native', field: 'card.title', operator: 'empty' }, ['card.title']],
  [{ type: 'loop' }, []],
])('finds what %j reads', (step, paths) => {
  expect(stepTemplateReferences(step)).toEqual(paths)
  expect(countStepVariables(step).variableReadCount).toBe(paths.length)
})

it('offers questions, then variables, then the values of the card', () => {
  const inputs = [text('tone'), text('score', { mutability: 'mutable' }), createWorkflowInput([], 'Writer')]
  const steps: PipelineStep[] = [
    { type: 'agent_execution', label: 'First', outputVariables: [output('zeta'), output('score')] },
    { type: 'agent_execution', label: 'Second', outputVariables: [output(' zeta '), output('alpha'), output(' ')] },
  ]
  const catalog = buildVariableCatalog(steps, start(inputs))
  expect(catalog.slice(0, 6).map(({ value, sourceStepLabel }) => [value, sourceStepLabel])).toEqual([
    ['inputs.tone', undefined],
    ['inputs.score', undefined],
    ['variables.score', 'First'],
    ['variables.alpha', 'Second'],
    ['variables.zeta', 'Second'],
    ['card.title', undefined],
  ])
  expect(catalog).toHaveLength(16)
})

it('refuses names that no path can have', () => {
  expect(['scope', '2x', 'a-b', ''].filter(isValidVariableName)).toEqual([])
  expect(['Scope', '_x1', 'inputs'].every(isValidVariableName)).toBe(true)
  expect([...findDuplicateVariableNames([output('a'), output(' a'), output(''), output('')])]).toEqual(['a'])
})

describe('the start of a workflow', () => {
  const role = (contextInputId?: string): PipelineStep[] => [
    { type: 'agent_execution', agentMode: 'context_input', ...(contextInputId && { contextInputId }) },
  ]
  it.each<[string, boolean, PipelineStartConfig, PipelineStep[]?]>([
    ['nothing', false, start([])],
    ['12,000 characters', false, start([], { sharedAgentInstructions: 'a'.repeat(12_000) })],
    ['one more', true, start([], { sharedAgentInstructions: 'a'.repeat(12_001) })],
    ['known values', false, start([text('a')], { sharedAgentInstructions: '{{ card.title }} {{inputs.a}} {{a b}}' })],
    ['a value of the run', true, start([], { sharedAgentInstructions: '{{variables.a}}' })],
    ['a reserved key that stays', false, start([text('card')])],
    ['a reserved key that changes', true, start([text('card', { mutability: 'mutable' })])],
    ['twins', true, start([text('a'), text('a', { id: 'b' })])],
    ['a blank name', true, start([text('a', { name: ' ' })])],
    ['a number as it is typed', true, start([text('a', { type: 'number', defaultValue: '12' })])],
    ['an old version with a text', true, start([text('a')], { schemaVersion: 1 })],
    ['a role that nobody is asked for', true, start([]), role('a')],
    ['a role', false, start([text('a')]), role('a')],
  ])('with %s: %s', (_, isInvalid, config, steps = []) => {
    expect(isStartConfigInvalid(config, steps)).toBe(isInvalid)
  })

  it('knows the days of the calendar', () => {
    expect(['2028-02-29', '2027-02-29', '2027-2-3', '2027-13-01'].map(isValidDateOnly)).toEqual([
      true,
      false,
      false,
      false,
    ])
  })

  it('gives each question a key of its own', () => {
    const first = createWorkflowInput([], 'A')
    const second = createWorkflowInput([text('variable_1')], 'B')
    expect([first.key, second.key, createWorkflowInput([second], 'C').key]).toEqual([
      'agent_role_1',
      'agent_role_2',
      'agent_role_3',
    ])
  })
})
