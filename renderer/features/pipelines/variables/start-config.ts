import type { PipelineStartConfig, WorkflowInput } from '../../../api/pipeline-steps.ts'
import type { Steps } from '../model/links.ts'
import { RESERVED_VARIABLE_ROOTS } from './names.ts'

export const SHARED_INSTRUCTIONS_MAX_LENGTH = 12_000
export const TEXT_INPUT_DEFAULT_MAX_LENGTH = 4000
const WORKFLOW_INPUT_KEY_PATTERN = /^[A-Za-z_][A-Za-z0-9_]{0,63}$/

/** The only values of a card that the shared instructions can name. */
export const SHARED_INSTRUCTION_CARD_TOKENS = [
  'card.id',
  'card.title',
  'card.description',
  'card.number',
  'card.status',
  'card.priority',
] as const

const INSTRUCTION_TOKEN = /\{\{\s*([^}\s]+)\s*\}\}/g

/** Replaces every value that the instructions name. */
export const fillInstructions = (instructions: string, valueOf: (path: string) => string) =>
  instructions.replaceAll(INSTRUCTION_TOKEN, (_, path: string) => valueOf(path))

export function unknownInstructionPath({ sharedAgentInstructions, inputs }: PipelineStartConfig): string | undefined {
  const known = new Set<string>([...SHARED_INSTRUCTION_CARD_TOKENS, ...inputs.map(({ key }) => `inputs.${key}`)])
  return [...sharedAgentInstructions.matchAll(INSTRUCTION_TOKEN)]
    .map(([, path]) => path!)
    .find((path) => !known.has(path))
}

/** Whether a text is a day of the calendar, such as `2028-02-29`. */
export function isValidDateOnly(value: unknown): boolean {
  if (typeof value !== 'string' || !/^\d{4}-\d{2}-\d{2}$/.test(value)) return false
  const day = new Date(`${value}T00:00:00Z`)
  return !Number.isNaN(day.getTime()) && day.toISOString().startsWith(value)
}

export function isWorkflowInputDefaultValid(input: WorkflowInput): boolean {
  if (input.type === 'agent' || input.defaultValue === undefined) return true
  const { type, defaultValue: value } = input
  if (type === 'text') return typeof value === 'string' && value.length <= TEXT_INPUT_DEFAULT_MAX_LENGTH
  if (type === 'number') return Number.isFinite(value)
  return type === 'boolean' ? typeof value === 'boolean' : isValidDateOnly(value)
}

export const hasReservedKey = (input: WorkflowInput) =>
  input.type !== 'agent' && input.mutability === 'mutable' && RESERVED_VARIABLE_ROOTS.has(input.key)

export const lacksDefaultAgent = (input: WorkflowInput) =>
  input.type === 'agent' && input.source === 'workflow_default' && !input.defaultAgentId

const TYPES = new Set<string>(['agent', 'text', 'number', 'boolean', 'date'])
const MUTABILITIES = new Set<string | undefined>(['readonly', 'mutable'])

/** What the panel can't make itself, but a stored or generated workflow may hold. */
export function isForeignInput(input: WorkflowInput): boolean {
  if (!input.id.trim() || !WORKFLOW_INPUT_KEY_PATTERN.test(input.key) || !TYPES.has(input.type)) return true
  return input.type !== 'agent' && !MUTABILITIES.has(input.mutability)
}

export const hasForeignVersion = ({ schemaVersion, inputs }: PipelineStartConfig) =>
  ![1, 2].includes(schemaVersion) || (schemaVersion === 1 && inputs.some(({ type }) => type !== 'agent'))

export const hasTwins = (inputs: readonly WorkflowInput[], field: 'id' | 'key') =>
  new Set(inputs.map((input) => input[field])).size < inputs.length

/** Agent steps that wait for an agent whom nobody is asked for. */
export const stepsWithoutRole = (steps: Steps, { inputs }: PipelineStartConfig): number[] =>
  steps.flatMap((step, index) => {
    const isAsking = step.type === 'agent_execution' && step.agentMode === 'context_input'
    return isAsking && !inputs.some(({ id }) => id === step.contextInputId) ? index : []
  })

/** Whether the start keeps the workflow from being saved and tested. */
export function isStartConfigInvalid(startConfig: PipelineStartConfig, steps: Steps): boolean {
  const { sharedAgentInstructions, inputs } = startConfig
  return (
    hasForeignVersion(startConfig) ||
    sharedAgentInstructions.length > SHARED_INSTRUCTIONS_MAX_LENGTH ||
    hasTwins(inputs, 'id') ||
    hasTwins(inputs, 'key') ||
    inputs.some(
      (input) =>
        isForeignInput(input) ||
        !input.name.trim() ||
        lacksDefaultAgent(input) ||
        hasReservedKey(input) ||
        !isWorkflowInputDefaultValid(input),
    ) ||
    unknownInstructionPath(startConfig) !== undefined ||
    stepsWithoutRole(steps, startConfig).length > 0
  )
}

export function createWorkflowInput(
  inputs: readonly WorkflowInput[],
  name: string,
  type: WorkflowInput['type'] = 'agent',
): WorkflowInput {
  const prefix = type === 'agent' ? 'agent_role' : 'variable'
  let number = inputs.length + 1
  while (inputs.some(({ key }) => key === `${prefix}_${number}`)) number++
  const common = { id: crypto.randomUUID(), key: `${prefix}_${number}`, name, description: '', required: true }
  return type === 'agent' ? { ...common, type, source: 'manual' } : { ...common, type, mutability: 'readonly' }
}
