/*
 * Describes the conditions that a workflow can test and puts a stored condition into words.
 * `PRESETS` and the field catalogue are the data; the lookup functions find entries in them by
 * what the step stores. `summarizeConditionStep` brings these together: a variable or native
 * source is named by its path, a ready-made condition by its label, and the rest is built from
 * field, operator and value. Unknown fields and values are shown as they are stored.
 */
import type { ConditionStep } from '../../../api/pipeline-steps.ts'
import { textFor, type Translate } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { toTemplateToken } from '../model/tokens.ts'

export type Operator = NonNullable<ConditionStep['operator']>

/**
 * Each entry holds, in this order, the stem of its text keys, the field, the operator and the
 * value. The order matters, as they are taken apart by position. Values are strings, even
 * `'true'`, because they are compared strictly with what the step stores.
 */
const PRESETS = {
  objective_met: ['objectiveMet', 'summary.objectiveMet', 'eq', 'true'],
  objective_not_met: ['objectiveNotMet', 'summary.objectiveMet', 'eq', 'false'],
  high_confidence: ['highConfidence', 'summary.confidence', 'eq', 'high'],
  low_confidence: ['lowConfidence', 'summary.confidence', 'eq', 'low'],
  agent_completed: ['agentCompleted', 'agentRunStatus', 'eq', 'completed'],
  agent_failed: ['agentFailed', 'agentRunStatus', 'neq', 'completed'],
  approval_approved: ['approvalApproved', 'decision', 'eq', 'approved'],
  approval_rejected: ['approvalRejected', 'decision', 'eq', 'rejected'],
} as const
export type ConditionPresetId = keyof typeof PRESETS

/** Conditions that can be chosen as they are. What equals none of them is of people's own making. */
export const CONDITION_PRESETS = (Object.keys(PRESETS) as ConditionPresetId[]).map((id) => {
  // From `objectiveMet` come the keys `pipelines.conditions.objectiveMet` and
  // `pipelines.conditions.objectiveMetDesc`; a new preset needs both texts.
  const [name, field, operator, value] = PRESETS[id]
  const texts = [`pipelines.conditions.${name}`, `pipelines.conditions.${name}Desc`] as const
  return { id, label: texts[0], description: texts[1], field, operator, value }
})

export interface CatalogField {
  id: string
  /**
   * The path as a step stores it, by which `catalogFieldFor` finds the entry.
   */
  field: string
  /**
   * The last part of a text key under `pipelines.conditions.fields`, so a new name needs a text
   * there.
   */
  name: 'objectiveMet' | 'confidence' | 'agentStatus' | 'approvalDecision' | 'resultSeverity' | 'stepsExecuted'
  type: 'boolean' | 'enum' | 'number'
  operators: readonly Operator[]
  /** What the values mean. */
  values: Readonly<Record<string, TextKey>>
}

/**
 * Shared by the fields whose values have no order; `stepsExecuted` adds greater and less than.
 */
const EQUALITY: readonly Operator[] = ['eq', 'neq']

/** What the step before reports. */
export const CONDITION_FIELD_CATALOG: readonly CatalogField[] = [
  {
    id: 'objective_met',
    field: 'summary.objectiveMet',
    name: 'objectiveMet',
    type: 'boolean',
    operators: EQUALITY,
    values: { true: 'pipelines.conditions.values.yes', false: 'pipelines.conditions.values.no' },
  },
  {
    id: 'confidence',
    field: 'summary.confidence',
    name: 'confidence',
    type: 'enum',
    operators: EQUALITY,
    values: {
      high: 'pipelines.conditions.values.confidenceHigh',
      medium: 'pipelines.conditions.values.confidenceMedium',
      low: 'pipelines.conditions.values.confidenceLow',
    },
  },
  {
    id: 'agent_status',
    field: 'agentRunStatus',
    name: 'agentStatus',
    type: 'enum',
    operators: EQUALITY,
    values: {
      completed: 'pipelines.conditions.values.agentCompleted',
      failed: 'pipelines.conditions.values.agentFailed',
      running: 'pipelines.conditions.values.agentRunning',
      waiting_approval: 'pipelines.conditions.values.agentWaitingApproval',
    },
  },
  {
    id: 'approval_decision',
    field: 'decision',
    name: 'approvalDecision',
    type: 'enum',
    operators: EQUALITY,
    values: { approved: 'pipelines.conditions.values.approved', rejected: 'pipelines.conditions.values.rejected' },
  },
  {
    id: 'result_severity',
    field: 'summary.severity',
    name: 'resultSeverity',
    type: 'enum',
    operators: EQUALITY,
    values: {
      critical: 'pipelines.conditions.values.severityCritical',
      high: 'pipelines.conditions.values.severityHigh',
      medium: 'pipelines.conditions.values.severityMedium',
      low: 'pipelines.conditions.values.severityLow',
    },
  },
  {
    id: 'steps_executed',
    field: 'stepsExecuted',
    name: 'stepsExecuted',
    type: 'number',
    operators: ['eq', 'neq', 'gt', 'lt'],
    values: {},
  },
]

/**
 * The type admits undefined so that a missing operator can be looked up. It isn't in the set, so
 * it counts as taking a value.
 */
const WITHOUT_VALUE = new Set<string | undefined>(['exists', 'not_exists', 'empty'])
export const operatorTakesValue = (operator: string | undefined) => !WITHOUT_VALUE.has(operator)

/**
 * All three parts have to be equal, so one changed part makes it a condition of people's own.
 * `agentRunStatus`, `neq`, `completed` is `agent_failed`; with the value `failed` nothing is
 * found.
 */
export const conditionPresetFor = ({
  field,
  operator,
  value,
}: Partial<Pick<ConditionStep, 'field' | 'operator' | 'value'>>) =>
  CONDITION_PRESETS.find((known) => known.field === field && known.operator === operator && known.value === value)

/**
 * Undefined for a path outside the catalogue; those who call it then show the path itself.
 */
export const catalogFieldFor = (field: string | undefined) =>
  CONDITION_FIELD_CATALOG.find((known) => known.field === field)

export function valueLabelForField(entry: CatalogField | undefined, value: string, t: Translate) {
  // Own keys alone, so a typed value such as `constructor` isn't taken for a known one. Without an
  // entry or a label, as with numbers, the value is returned unchanged.
  const label = entry && Object.hasOwn(entry.values, value) ? entry.values[value] : undefined
  return label ? t(label) : value
}

/** The value that a condition looks at, whichever field an older version kept it in. */
export const conditionPathOf = ({ conditionVariable, conditionPath, field }: ConditionStep) =>
  conditionVariable || conditionPath || field || ''

/** A condition in a line. */
export function summarizeConditionStep(step: ConditionStep, t: Translate): string {
  const { conditionSource, conditionPath, field = '', operator, value = '' } = step
  // Joins what there is with blanks. A missing operator, an empty value, or a value that the
  // operator doesn't take is filtered out, so no double blanks appear: `exists` with a stored 10
  // ends after the operator.
  const sentence = (subject: string, said: string) =>
    [
      subject,
      operator && textFor(`pipelines.operatorsShort.${operator}`, operator),
      operatorTakesValue(operator) && said,
    ]
      .filter(Boolean)
      .join(' ')
  // The two sources come before the presets, so a condition on a variable isn't named after a
  // preset whose field happens to be stored with it.
  if (conditionSource === 'variable') {
    const path = conditionPathOf(step)
    return sentence(path ? toTemplateToken(path) : t('pipelines.conditions.sourceVariable'), value)
  }
  if (conditionSource === 'native') {
    // Passes over `conditionVariable`, unlike `conditionPathOf`: a variable left from the other
    // source must not name this one.
    const path = conditionPath || field
    return sentence(path ? toTemplateToken(path) : t('pipelines.conditions.sourceNative'), value)
  }
  const known = conditionPresetFor(step)
  if (known) return t(known.label)
  // A new one compares nothing with nothing.
  if (!field) return t('pipelines.conditions.custom')
  // `summary.confidence`, `eq`, `medium` is in the catalogue and reads `Confidence = Medium`.
  // `someOld.path`, `neq`, `3` isn't, and reads `someOld.path ≠ 3`.
  const entry = catalogFieldFor(field)
  return sentence(entry ? t(`pipelines.conditions.fields.${entry.name}`) : field, valueLabelForField(entry, value, t))
}
