/*
 * Works out what changes in a condition step when its source or its field is changed, and which
 * operators can then be offered. The edits are returned as partial steps in which `undefined`
 * removes a field, so that a path or variable of the former source doesn't linger.
 */
import type { ConditionStep } from '../../../../api/pipeline-steps.ts'
import type { CatalogField, Operator } from '../../catalogue/conditions.ts'
import type { VariableCatalogEntry } from '../../variables/catalog.ts'

type Fields = Partial<ConditionStep>
export type Source = NonNullable<ConditionStep['conditionSource']>

const FIRST_FIELD = 'summary.confidence'

/** Looks at something else. What was compared stays, as far as it can. */
export function withSource(
  { conditionVariable, conditionPath, field }: ConditionStep,
  source: Source,
  first = '',
): Fields {
  switch (source) {
    case 'variable': {
      // `||` and not `??`, so that an empty string also falls through to `first`. Without either,
      // the path is the empty string.
      const path = conditionVariable || first
      return { conditionSource: source, conditionVariable: path, conditionPath: undefined, field: path }
    }
    case 'native': {
      // Coming from `variable`, `conditionPath` has been cleared, so the comparison starts at
      // `card.title`.
      const path = conditionPath || 'card.title'
      return { conditionSource: source, conditionVariable: undefined, conditionPath: path, field: path }
    }
    case 'previous': {
      // Coming from `variable` with the path `x`, `conditionPath` is empty but `field` is still
      // `x`, so `x` is kept.
      const path = conditionPath || field || FIRST_FIELD
      return { conditionSource: source, conditionVariable: undefined, conditionPath: path, field: field || FIRST_FIELD }
    }
    case 'legacy':
      return {
        conditionSource: source,
        conditionVariable: undefined,
        conditionPath: undefined,
        field: field || FIRST_FIELD,
      }
  }
}

/**
 * The operator goes back to the field's first one, even if the same field is chosen again. The
 * value survives just in that case; another field starts with the first key of its `values`, or
 * with an empty string if it has none.
 */
export const withField = (step: ConditionStep, source: Source, { field, operators, values }: CatalogField): Fields => ({
  conditionSource: source,
  conditionPath: source === 'previous' ? field : undefined,
  field,
  operator: operators[0] ?? 'eq',
  value: field === step.field ? step.value : (Object.keys(values)[0] ?? ''),
})

const FOR_DATES: readonly Operator[] = ['eq', 'neq', 'before', 'after', 'exists', 'not_exists', 'empty']
const FOR_OTHERS: readonly Operator[] = ['eq', 'neq', 'contains', 'gt', 'lt', 'exists', 'not_exists', 'empty']

export function operatorsFor(
  source: Source,
  field: CatalogField | undefined,
  variable: VariableCatalogEntry | undefined,
) {
  // These two sources take their operators from the catalogue. A field that isn't in it can just
  // be tested for equality.
  if (source === 'previous' || source === 'legacy') return field?.operators ?? (['eq', 'neq'] as const)
  // A variable that is unknown or not a date gets the general list, which has `contains`, `gt` and
  // `lt` in place of `before` and `after`.
  return variable?.type === 'date' ? FOR_DATES : FOR_OTHERS
}
