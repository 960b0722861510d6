import { testEventPayload, type PipelineTestEvent } from '../../test-run/events.ts'

/** An event as a row. The same event is the same row for ever: lists draw only what is new. */
export interface EventRow {
  id: string
  event: PipelineTestEvent
}

export interface StepGroup {
  /** Null for what concerns the run as a whole. */
  stepIndex: number | null
  rows: EventRow[]
  model?: string
  durationMs?: number
}

const rows = new WeakMap<PipelineTestEvent, EventRow>()
function rowOf(event: PipelineTestEvent, place: number): EventRow {
  const known = rows.get(event)
  if (known) return known
  const row = { id: `event ${event.index ?? place}`, event }
  rows.set(event, row)
  return row
}

function note(group: StepGroup, { type, data }: PipelineTestEvent) {
  if (group.model === undefined && (type === 'agent_llm_call' || type === 'agent_llm_response')) {
    const { model } = testEventPayload({ data })
    if (typeof model === 'string' && model) group.model = model
  }
  if (group.durationMs === undefined && type === 'pipeline_step_completed') {
    const { durationMs } = testEventPayload({ data })
    if (typeof durationMs === 'number') group.durationMs = durationMs
  }
}

/** The run as a whole, then its steps in the order in which they were first heard of. */
export function groupEvents(events: readonly PipelineTestEvent[]): StepGroup[] {
  const groups = new Map<number | null, StepGroup>()
  for (const [place, event] of events.entries()) {
    const stepIndex = event.stepIndex ?? null
    const group = groups.get(stepIndex) ?? { stepIndex, rows: [] }
    groups.set(stepIndex, group)
    group.rows.push(rowOf(event, place))
    note(group, event)
  }
  const whole = groups.get(null)
  return [...(whole ? [whole] : []), ...[...groups.values()].filter((group) => group !== whole)]
}

/** The step that took longest, by its longest round; the earlier one of two. */
export function slowestStep(events: readonly PipelineTestEvent[]): number | null {
  let slowest: number | null = null
  let longest = 0
  for (const event of events) {
    if (event.type !== 'pipeline_step_completed' || event.stepIndex === undefined) continue
    const { durationMs } = testEventPayload(event)
    if (typeof durationMs !== 'number' || durationMs <= longest) continue
    longest = durationMs
    slowest = event.stepIndex
  }
  return slowest
}
