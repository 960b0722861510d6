/*
 * Turns the inputs that a workflow asks for into one list of values, and that list into the
 * messages that block a launch. Merging comes first: it lays fresh answers over stored ones and
 * fills the gaps with empty values. The issue check then goes over the same inputs, validates
 * plain values by type and agents against the preview's list, and adds the blockers that came with
 * the preview. Nothing here holds state or changes its arguments.
 */
import type { WorkflowInput, WorkflowInputValue } from '../../../api/pipeline-steps.ts'
import type { WorkflowResolutionPreview } from '../../../api/pipelines.ts'
import { messageKeyOfCode } from '../../../core/errors.ts'
import type { Translate } from '../../../core/i18n.ts'
import { parseIsoDate, toIsoDate } from '../../../ui/dates/iso-date.ts'

export const WORKFLOW_TEXT_INPUT_MAX_LENGTH = 4000

type Start = Pick<WorkflowResolutionPreview, 'startConfig' | 'values'>

/**
 * Agent values start unconfirmed, so a required role stays an issue until somebody confirms it.
 */
const emptyWorkflowInputValue = ({ id, type }: WorkflowInput): WorkflowInputValue => ({
  inputId: id,
  type,
  value: null,
  origin: 'manual',
  ...(type === 'agent' && { confirmed: false }),
})

/** One value for each input of a workflow: what was given now, else what the card has kept. */
export function mergeWorkflowInputValues(
  { startConfig, values }: Start,
  given: readonly WorkflowInputValue[] = [],
): WorkflowInputValue[] {
  // The result follows the order of the inputs. Values whose input is gone or has changed its type
  // match nothing and drop out.
  return startConfig.inputs.map((input) => {
    const isMeant = ({ inputId, type }: WorkflowInputValue) => inputId === input.id && type === input.type
    const stored = values.find(isMeant)
    const value = given.find(isMeant)
    if (!value) return stored ?? emptyWorkflowInputValue(input)
    return input.type === 'agent' && !value.agentName && stored?.agentName
      ? { ...value, agentName: stored.agentName }
      : value
  })
}

const isValidIsoDate = (text: string) => {
  // The round trip refuses any text that does not come back exactly as it was written, even if the
  // parser accepts it.
  const date = parseIsoDate(text)
  return date !== null && toIsoDate(date) === text
}

type Problem = 'required' | 'too_long' | 'invalid_number' | 'invalid_boolean' | 'invalid_date'

/** What is wrong with the value of an input that asks for no agent. */
export function validateWorkflowInputValue(
  { type, required }: Pick<WorkflowInput, 'type' | 'required'>,
  given: WorkflowInputValue | undefined,
): Problem | null {
  // A value kept under another type counts as missing rather than invalid.
  const value = given?.type === type ? given.value : null
  // Zero and false are real answers; null and blank text are not. An optional input may stay
  // empty.
  if (value === null || (type === 'text' && !String(value).trim())) return required ? 'required' : null
  // The untrimmed length counts: 4000 passes, 4001 is too long.
  if (type === 'text') return String(value).length > WORKFLOW_TEXT_INPUT_MAX_LENGTH ? 'too_long' : null
  // `Number.isFinite` converts nothing, so the text '12' fails just as NaN does.
  if (type === 'number') return Number.isFinite(value) ? null : 'invalid_number'
  if (type === 'boolean') return typeof value === 'boolean' ? null : 'invalid_boolean'
  return typeof value === 'string' && isValidIsoDate(value) ? null : 'invalid_date'
}

export interface LaunchIssue {
  inputId?: string
  message: string
}

function messageOf(problem: Problem, name: string, t: Translate) {
  if (problem === 'required') return t('pipelines.launch.inputRequired', { input: name })
  if (problem === 'too_long') return t('pipelines.launch.textTooLong', { count: WORKFLOW_TEXT_INPUT_MAX_LENGTH })
  if (problem === 'invalid_number') return t('pipelines.launch.invalidNumber')
  if (problem === 'invalid_date') return t('pipelines.launch.invalidDate')
  return t('pipelines.launch.inputInvalid', { input: name })
}

/** Everything that keeps a workflow from starting: first what the person can put right. */
export function workflowLaunchIssues(
  { startConfig, agents, blockers }: WorkflowResolutionPreview,
  values: readonly WorkflowInputValue[],
  t: Translate,
): LaunchIssue[] {
  const own = startConfig.inputs.flatMap((input): LaunchIssue[] => {
    const { id: inputId, name } = input
    const given = values.find((value) => value.inputId === inputId)
    if (input.type !== 'agent') {
      const problem = validateWorkflowInputValue(input, given)
      return problem ? [{ inputId, message: messageOf(problem, name, t) }] : []
    }
    // A chosen but unconfirmed agent counts as no choice: an issue for a required role, none for
    // an optional one.
    if (!given?.value || !given.confirmed)
      return input.required ? [{ inputId, message: t('pipelines.launch.roleRequired', { role: name }) }] : []
    const agent = agents.find(({ id }) => id === given.value)
    return !agent || agent.state === 'unavailable'
      ? [{ inputId, message: t('pipelines.launch.roleUnavailable', { role: name }) }]
      : []
  })
  const known = new Set(own.map(({ inputId }) => inputId))
  // An input with an issue of its own keeps that one alone. Blockers that name no input stay in
  // any case.
  const others = blockers
    .filter(({ inputId }) => !inputId || !known.has(inputId))
    .map(({ inputId, code, message }): LaunchIssue => {
      // A code with a known text is shown translated; otherwise the blocker's own message stands.
      const key = messageKeyOfCode(code)
      return { ...(inputId && { inputId }), message: key ? t(key) : message }
    })
  return [...own, ...others]
}
