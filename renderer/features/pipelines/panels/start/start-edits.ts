/*
 * Checks and changes the start config with functions that keep no state and leave their arguments
 * as they are. Messages are made with the translate function passed in, so nothing here depends on
 * a component. The checks for the instructions and for a single input are joined in startProblems
 * with those for step roles and foreign definitions. The rest finds where an input is used,
 * changes its type or moves it.
 */
import type { PipelineStartConfig, PipelineStep, WorkflowInput } from '../../../../api/pipeline-steps.ts'
import type { Translate } from '../../../../core/i18n.ts'
import type { Steps } from '../../model/links.ts'
import { stepTemplateReferences } from '../../variables/references.ts'
import {
  hasForeignVersion,
  hasReservedKey,
  isForeignInput,
  isWorkflowInputDefaultValid,
  lacksDefaultAgent,
  SHARED_INSTRUCTIONS_MAX_LENGTH,
  stepsWithoutRole,
  unknownInstructionPath,
} from '../../variables/start-config.ts'
import { extractTemplateReferences } from '../../model/tokens.ts'

/**
 * Tells one problem at most: the length comes first, and only a text within the limit is searched
 * for unknown variables.
 */
export function instructionsProblem(startConfig: PipelineStartConfig, t: Translate): string | undefined {
  if (startConfig.sharedAgentInstructions.length > SHARED_INSTRUCTIONS_MAX_LENGTH)
    return t('pipelines.start.instructionsTooLong', { count: SHARED_INSTRUCTIONS_MAX_LENGTH })
  const variable = unknownInstructionPath(startConfig)
  return variable === undefined ? undefined : t('pipelines.start.unknownVariable', { variable })
}

/** What is wrong with one question, in the order in which people are told. */
export function inputProblems(input: WorkflowInput, inputs: readonly WorkflowInput[], t: Translate) {
  // Found by identity, so the input has to be the very object from the list; a copy would give 0.
  // An unnamed third input is called 3 in the messages.
  const index = inputs.indexOf(input) + 1
  const name = input.name || String(index)
  // Both inputs with the same key are told, so one pair gives two problems.
  const isTwin = inputs.some((other) => other !== input && other.key === input.key)
  return {
    name: input.name.trim() ? undefined : t('pipelines.start.inputNameRequired', { index }),
    key: isTwin ? t('pipelines.start.inputKeyDuplicate', { name }) : undefined,
    agent: lacksDefaultAgent(input) ? t('pipelines.start.defaultAgentRequired', { name }) : undefined,
    reserved: hasReservedKey(input) ? t('pipelines.start.mutableKeyReserved', { name }) : undefined,
    default: isWorkflowInputDefaultValid(input) ? undefined : t('pipelines.start.defaultValueInvalid', { name }),
  }
}

/** All that keeps a workflow from being saved because of its start. */
export function startProblems(startConfig: PipelineStartConfig, steps: Steps, t: Translate): string[] {
  const { inputs } = startConfig
  // Keeps the order of the panel: instructions, then the inputs in their order, then steps without
  // a role.
  const known = [
    instructionsProblem(startConfig, t),
    ...inputs.flatMap((input) => Object.values(inputProblems(input, inputs, t))),
    ...stepsWithoutRole(steps, startConfig).map((index) =>
      t('pipelines.start.stepRoleMissing', { step: steps[index]!.label || index + 1 }),
    ),
  ].filter((problem) => problem !== undefined)
  // Adds a single message at the end, however many inputs are foreign.
  const isForeign = hasForeignVersion(startConfig) || inputs.some(isForeignInput)
  return isForeign ? [...known, t('pipelines.start.invalidDefinition')] : known
}

/**
 * An agent step can point at the input by id; all other uses are found by key in the step's
 * templates.
 */
const usesInput = (step: PipelineStep, { id, ...input }: WorkflowInput) => {
  if (step.type === 'agent_execution' && step.contextInputId === id) return true
  const isMutable = input.type !== 'agent' && input.mutability === 'mutable'
  // A mutable input with the key topic matches inputs.topic, variables.topic and plain topic; a
  // readonly or agent one matches inputs.topic alone.
  const tokens = [`inputs.${input.key}`, ...(isMutable ? [`variables.${input.key}`, input.key] : [])]
  return stepTemplateReferences(step).some((path) => tokens.includes(path))
}

/** Where the answer to a question is used. */
export function referencesOf(input: WorkflowInput, { sharedAgentInstructions }: PipelineStartConfig, steps: Steps) {
  const users = steps.flatMap((step, index) => (usesInput(step, input) ? index : []))
  const isInInstructions = extractTemplateReferences(sharedAgentInstructions).includes(`inputs.${input.key}`)
  // The steps are indexes, and a step counts once however often it names the input. Two steps and
  // the instructions give 3.
  return { steps: users, count: users.length + Number(isInInstructions) }
}

/** Another type asks for other things: only what every question has stays. */
export function withInputType(input: WorkflowInput, type: WorkflowInput['type']): WorkflowInput {
  const { id, key, name, description, required } = input
  // Naming the kept fields drops the default, mutability or source of the old type, which could
  // not fit the new one.
  const common = { id, key, name, description, required }
  return type === 'agent' ? { ...common, type, source: 'manual' } : { ...common, type, mutability: 'readonly' }
}

/** Takes the place that the other one has now. */
export function moveInput(inputs: readonly WorkflowInput[], id: string, to: number): WorkflowInput[] {
  // For an unknown id this is -1, which would cut the last input from the copy below; the check on
  // from discards that copy.
  const from = inputs.findIndex((input) => input.id === id)
  // With the moved input taken out first, the target is its final index: moving a in [a, b, c] to
  // 2 inserts it into [b, c] and gives [b, c, a]. A target outside the list gives an unchanged
  // copy.
  const others = inputs.toSpliced(from, 1)
  return from < 0 || to < 0 || to > others.length ? [...inputs] : others.toSpliced(to, 0, inputs[from]!)
}
