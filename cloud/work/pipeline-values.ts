/*
 * Gathers what a step of a run can name and puts it to use in templates and conditions. Card,
 * project, launcher, inputs, written variables and the data of an earlier step become one record
 * of values, from which paths such as card.title are read. Templates have their names replaced out
 * of that record, and conditions compare one value with a filled-in text. The way back to earlier
 * steps follows the satisfied edges that the run has recorded, so the answers depend on the moment
 * of asking. Nothing here changes the run.
 */
import type { ConditionStep, PipelineStep } from '../../renderer/api/pipeline-steps.ts'
import { agents } from '../agents/agents.ts'
import type { PipelineRunRow } from '../pipelines/pipeline-runs.ts'
import { cards } from '../projects/cards.ts'
import { projects } from '../projects/projects.ts'
import { accounts } from '../server/accounts.ts'
import type { Cloud } from '../server/cloud.ts'

type Data = Record<string, unknown>
const isRecord = (value: unknown): value is Data => typeof value === 'object' && value !== null

/** What stands at the end of a path; only what the value itself has, whatever it is called. */
function at(value: unknown, path: string): unknown {
  let found = value
  // Own properties only, so a path like constructor finds nothing instead of something inherited.
  // Once a part is missing the rest stays undefined and does not throw. Arrays count as records,
  // so files.0 works.
  for (const name of path.split('.')) found = isRecord(found) && Object.hasOwn(found, name) ? found[name] : undefined
  return found
}

/** The step before this one that knows a field: conditions and loops only pass on what they were told. */
export function previousOf({ stepResults, dagState }: PipelineRunRow, index: number, field = '') {
  // A loop makes the edges lead in a circle; a step met for the second time ends the search.
  const seen = new Set<number>()
  for (let step = index; !seen.has(step);) {
    seen.add(step)
    // The last edge is the latest arrival, which matters where several ways or rounds have led
    // here.
    const before = dagState.satisfiedEdges[step]?.at(-1)
    const data = stepResults.findLast(({ stepIndex }) => stepIndex === before)?.data
    if (before === undefined || !data) return undefined
    // Without a field the direct predecessor will do. With one, the walk goes on: from step 2
    // after condition 1 after agent 0, summary is missing in 1 and found in 0.
    if (!field || at(data, field) !== undefined) return { stepIndex: before, data }
    step = before
  }
  return undefined
}

/** Everything that a step can name, as it is when the step is taken. */
export function valuesAt(cloud: Cloud, run: PipelineRunRow, index: number): Data {
  const card = cards(cloud).get(run.cardId ?? '') ?? run.testInput ?? {}
  // The nearest step with a summary comes first, so previous still means the agent's result after
  // a condition in between. Only if there is none does the direct predecessor count.
  const previous = previousOf(run, index, 'summary') ?? previousOf(run, index)
  const agentId = previous?.data['agentId']
  // The snapshot knows values by input id, templates by key. An input without a value stays
  // undefined and is later told as missing.
  const inputs = (run.startConfig?.inputs ?? []).map(({ id, key }) => [
    key,
    run.inputSnapshot?.values.find(({ inputId }) => inputId === id)?.value,
  ])
  const written = Object.entries(run.dagState.variables ?? {}).map(([name, known]) => [name, at(known, 'value')])
  // Later entries win, so a variable written by a step hides an input with the same key; the input
  // can still be reached under inputs.
  const variables = Object.fromEntries([...inputs, ...written]) as Data
  // The fixed names follow the variables, so a variable called card can't replace the card and is
  // reached as variables.card.
  return {
    // Variables can be named without saying that they are some.
    ...variables,
    card,
    project: { name: projects(cloud).get(run.projectId ?? '')?.name },
    pipeline: { name: run.name },
    step: { label: run.steps[index]?.label },
    launcher: { name: accounts(cloud).get(run.launcherId)?.name },
    agent: { name: agents(cloud).get(typeof agentId === 'string' ? agentId : '')?.name },
    previous: previous?.data ?? {},
    inputs: Object.fromEntries(inputs) as Data,
    variables,
  }
}

const said = (value: unknown): string => {
  if (value === undefined || value === null) return ''
  if (!isRecord(value)) return `${value as string}`
  // A summary reads as the list of what was done, one action a line; other records and arrays
  // become JSON.
  const { actionsPerformed } = value
  return Array.isArray(actionsPerformed) ? actionsPerformed.join('\n') : JSON.stringify(value)
}

/** Puts values in the place of their names, and tells which there are none of. */
export function fillIn(template: string, values: Data) {
  const missingVariables: string[] = []
  // Spaces inside the braces do not belong to the path. What is put in is not searched again, so
  // braces in a card's title stay as they are. A null gives an empty text but is not counted as
  // missing; only undefined is.
  const text = template.replaceAll(/\{\{\s*([^}]+?)\s*\}\}/g, (_, path: string) => {
    const value = at(values, path)
    if (value === undefined) missingVariables.push(path)
    return said(value)
  })
  return { text, missingVariables }
}

/**
 * Equality goes by text, so the number 7 equals '7' but not '7.0'. Where a side is no number or no
 * date, the comparison runs against NaN and gives false both ways, so neither gt nor lt holds.
 */
const COMPARISONS: Record<NonNullable<ConditionStep['operator']>, (actual: unknown, wanted: string) => boolean> = {
  eq: (actual, wanted) => said(actual) === wanted,
  neq: (actual, wanted) => said(actual) !== wanted,
  gt: (actual, wanted) => Number(actual) > Number(wanted),
  lt: (actual, wanted) => Number(actual) < Number(wanted),
  contains: (actual, wanted) => said(actual).toLowerCase().includes(wanted.toLowerCase()),
  before: (actual, wanted) => Date.parse(said(actual)) < Date.parse(wanted),
  after: (actual, wanted) => Date.parse(said(actual)) > Date.parse(wanted),
  exists: (actual) => actual !== undefined && actual !== null,
  not_exists: (actual) => actual === undefined || actual === null,
  empty: (actual) => said(actual).trim() === '',
}

/** Compares what a condition looks at with what it asks for. */
export function evaluate(cloud: Cloud, run: PipelineRunRow, index: number, step: ConditionStep) {
  const { conditionSource = 'previous', operator = 'eq', value: expectedTemplate = '' } = step
  const values = valuesAt(cloud, run, index)
  // The first of the three that is set wins, even if it is an empty text.
  const field = step.conditionVariable ?? step.conditionPath ?? step.field ?? ''
  const isNamed = conditionSource === 'variable' || conditionSource === 'native'
  const predecessor = previousOf(run, index, field)
  // Named sources read from the whole record of values. Otherwise the field is looked for in the
  // nearest earlier step that has it; if none has, it is undefined, and not_exists holds.
  const rawFieldValue = isNamed ? at(values, field) : at(predecessor?.data, field)
  const { text: expectedValue, missingVariables } = fillIn(expectedTemplate, values)
  return {
    field,
    operator,
    conditionSource,
    expectedValue,
    expectedTemplate,
    missingVariables,
    rawFieldValue,
    fieldValue: said(rawFieldValue),
    conditionMet: COMPARISONS[operator](rawFieldValue, expectedValue),
    ...(!isNamed &&
      predecessor && { predecessorOutput: predecessor.data, predecessorStepIndex: predecessor.stepIndex }),
  }
}

/** The ways on from a step, whichever of them is taken. */
export function targetsOf(step: PipelineStep | undefined): number[] {
  if (!step) return []
  // Branches are known by their names, such as onApprovedSteps or onLoopSteps. A new kind of
  // branch has to keep to this pattern, or the steps behind it count as out of reach.
  const lists = Object.entries(step).flatMap(([name, value]) =>
    (name === 'nextSteps' || /^on[A-Z]\w*Steps$/.test(name)) && Array.isArray(value) ? (value as number[]) : [],
  )
  const single = step.type === 'condition' ? [step.onTrue, step.onFalse] : []
  // Each target comes once, and negative numbers lead nowhere.
  return [...new Set([...lists, ...single.filter((target) => target !== undefined)])].filter((target) => target >= 0)
}
