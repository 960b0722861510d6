import type { OutputVariable, PipelineStartConfig } from '../../../../api/pipeline-steps.ts'
import { findDuplicateVariableNames, isValidVariableName } from '../../variables/names.ts'

/** The first name of the row that is free. */
export function withNewVariable(variables: readonly OutputVariable[]): OutputVariable[] {
  let number = variables.length + 1
  while (variables.some(({ name }) => name === `variable${number}`)) number++
  return [...variables, { id: crypto.randomUUID(), name: `variable${number}`, type: 'text', description: '' }]
}

export interface VariableProblems {
  isInvalid: boolean
  isDuplicate: boolean
  /** The start asks for something of this name, which no step can change. */
  isReadonly: boolean
  /** At the start it has this type. */
  otherType: string | undefined
}

/** What is wrong with each variable; a nameless one isn't there yet. */
export function problemsOf(variables: readonly OutputVariable[], { inputs }: PipelineStartConfig) {
  const duplicates = findDuplicateVariableNames(variables)
  return variables.map((variable): VariableProblems => {
    const name = variable.name.trim()
    const input = name ? inputs.find(({ key }) => key === name) : undefined
    const isReadonly = input !== undefined && (input.type === 'agent' || input.mutability !== 'mutable')
    return {
      isInvalid: name !== '' && !isValidVariableName(name),
      isDuplicate: duplicates.has(name),
      isReadonly,
      otherType: input && !isReadonly && input.type !== variable.type ? input.type : undefined,
    }
  })
}

export const hasProblem = ({ isInvalid, isDuplicate, isReadonly, otherType }: VariableProblems) =>
  isInvalid || isDuplicate || isReadonly || otherType !== undefined
