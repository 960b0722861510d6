import type { OutputVariable, PipelineStartConfig, WorkflowInput } from '../../../api/pipeline-steps.ts'
import { text } from '../../../core/i18n.ts'
import type { Steps } from '../model/links.ts'

export type VariableType = OutputVariable['type']

/** A value that texts and conditions can name. */
export interface VariableCatalogEntry {
  /** Its path. */
  value: string
  label: string
  description: string
  group: 'inputs' | 'variables' | 'native'
  type: VariableType
  /** The agent step that returns it. */
  sourceStepIndex?: number
  sourceStepLabel?: string
}

const NATIVE = [
  ['card.title', 'cardTitle'],
  ['card.description', 'cardDescription'],
  ['project.name', 'projectName'],
  ['scope.name', 'scopeName'],
  ['pipeline.name', 'pipelineName'],
  ['step.label', 'stepLabel'],
  ['agent.name', 'agentName'],
  ['launcher.name', 'launcherName'],
  ['previous.summary', 'previousSummary'],
  ['previous.summary.confidence', 'previousConfidence'],
  ['previous.agentRunStatus', 'previousAgentStatus'],
] as const

/** Values of the card and the run, named in the language of the moment. */
export const NATIVE_VARIABLES: readonly VariableCatalogEntry[] = NATIVE.map(([value, key]) => ({
  value,
  get label() {
    return text(`pipelines.variables.native.${key}`)
  },
  get description() {
    return text(`pipelines.variables.native.${key}Hint`)
  },
  group: 'native',
  type: value === 'previous.summary' ? 'json' : 'text',
}))

type ValueInput = Exclude<WorkflowInput, { type: 'agent' }>
const isValueInput = (input: WorkflowInput): input is ValueInput => input.type !== 'agent'

const fromInput = (group: 'inputs' | 'variables', { key, name, description, type }: ValueInput) => ({
  value: `${group}.${key}`,
  label: name,
  description: description || name,
  group,
  type,
})

/** What agents return. Of several steps that return the same, the last one counts. */
export function buildOutputVariableCatalog(steps: Steps): VariableCatalogEntry[] {
  const entries = new Map<string, VariableCatalogEntry>()
  for (const [sourceStepIndex, step] of steps.entries()) {
    if (step.type !== 'agent_execution') continue
    const sourceStepLabel = step.label ?? ''
    for (const variable of step.outputVariables ?? []) {
      const name = variable.name.trim()
      if (!name) continue
      entries.set(name, {
        value: `variables.${name}`,
        label: name,
        description: variable.description || sourceStepLabel,
        group: 'variables',
        type: variable.type,
        sourceStepIndex,
        sourceStepLabel,
      })
    }
  }
  return [...entries.values()].toSorted((one, other) => one.label.localeCompare(other.label))
}

/** All that a step can name: what the start asks for, the variables of the workflow, then those of the card and the run. */
export function buildVariableCatalog(steps: Steps, startConfig?: PipelineStartConfig): VariableCatalogEntry[] {
  const inputs = (startConfig?.inputs ?? []).filter(isValueInput)
  const mutable = inputs.filter(({ mutability }) => mutability === 'mutable')
  const variables = [...mutable.map((input) => fromInput('variables', input)), ...buildOutputVariableCatalog(steps)]
  // An agent's variable takes the place of the question that it answers anew.
  const merged = new Map(variables.map((entry) => [entry.value, entry]))
  return [...inputs.map((input) => fromInput('inputs', input)), ...merged.values(), ...NATIVE_VARIABLES]
}
