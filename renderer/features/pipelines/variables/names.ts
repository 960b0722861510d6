import type { OutputVariable } from '../../../api/pipeline-steps.ts'

/** What paths begin with already: `card.title`, `step.label`. */
export const RESERVED_VARIABLE_ROOTS: ReadonlySet<string> = new Set([
  'agent',
  'card',
  'launcher',
  'mission',
  'native',
  'pipeline',
  'previous',
  'project',
  'run',
  'scope',
  'step',
  'variables',
])

export const isValidVariableName = (name: string) =>
  /^[A-Za-z_][A-Za-z0-9_]*$/.test(name) && !RESERVED_VARIABLE_ROOTS.has(name)

export function findDuplicateVariableNames(variables: readonly Pick<OutputVariable, 'name'>[]): Set<string> {
  const names = variables.map(({ name }) => name.trim())
  return new Set(names.filter((name, at) => name && names.indexOf(name) !== at))
}
