/*
 * Gathers the variables of a run in two passes. What the run's state remembers is laid down first,
 * then the completed steps are gone through in event order and overwrite entries of the same name,
 * so the last writer wins. An entry from an event also records its step and time.
 */
import type { OutputVariable, PipelineStep } from '../../../api/pipeline-steps.ts'
import { text } from '../../../core/i18n.ts'
import { stepNameOf } from '../catalogue/step-texts.ts'
import { isRecord, testEventPayload } from '../test-run/events.ts'
import type { PipelineTestState } from '../test-run/state.ts'

export interface TestVariable {
  value: unknown
  type: OutputVariable['type']
  sourceStepIndex?: number
  sourceStepLabel?: string
  updatedAt?: string
  loopIteration?: number
}

/**
 * Anything but a list gives an empty map, and of two definitions with one name the later counts.
 */
const typesIn = (definitions: unknown) =>
  new Map(
    (Array.isArray(definitions) ? definitions : [])
      .filter(isRecord)
      .map(({ name, type }) => [name, type as OutputVariable['type']]),
  )

/** What the steps of a run have written, by name. A variable may be called like a property of every object. */
export function collectTestVariables({ dagState, events }: PipelineTestState, steps: readonly PipelineStep[]) {
  const variables = new Map<string, TestVariable>(
    Object.entries(dagState?.variables ?? {}).map(([name, known]) => [
      name,
      // Older runs remember the value alone.
      isRecord(known) && 'value' in known ? (known as unknown as TestVariable) : { value: known, type: 'json' },
    ]),
  )
  for (const event of events) {
    const { stepIndex } = event
    // Step 0 is a step like the others, hence the comparison with undefined.
    if (event.type !== 'pipeline_step_completed' || stepIndex === undefined) continue
    const { data } = testEventPayload(event)
    // A step without output variables leaves the earlier values as they are.
    if (!isRecord(data) || !isRecord(data['outputVariables'])) continue
    const types = typesIn(data['outputVariableDefinitions'])
    for (const [name, value] of Object.entries(data['outputVariables']))
      variables.set(name, {
        value,
        type: types.get(name) ?? 'json',
        sourceStepIndex: stepIndex,
        sourceStepLabel: stepNameOf(steps, stepIndex, text),
        updatedAt: event.timestamp,
      })
  }
  return variables
}
