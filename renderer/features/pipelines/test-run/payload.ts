import { textFor, type Translate } from '../../../core/i18n.ts'
import { isRecord, testEventPayload, type Fields, type PipelineTestEvent } from './events.ts'

/** What the agent of a step sent to its model, or got from it. Some clouds name the parts of a call differently. */
export function normalizeTracePayload(event: PipelineTestEvent): Fields {
  const payload = testEventPayload(event)
  if (event.type !== 'agent_llm_call') return payload
  return { ...payload, text: payload['text'] ?? payload['response'], usage: payload['usage'] ?? payload['tokens'] }
}

const jsonByEvent = new WeakMap<PipelineTestEvent, string>()

export function traceEventJson(event: PipelineTestEvent): string {
  const known = jsonByEvent.get(event)
  if (known !== undefined) return known
  const json = JSON.stringify(normalizeTracePayload(event))
  jsonByEvent.set(event, json)
  return json
}

/** As it was written, or nothing. */
export function firstNonBlankString(object: Fields, names: readonly string[]): string | undefined {
  const name = names.find((key) => typeof object[key] === 'string' && object[key].trim())
  return name === undefined ? undefined : (object[name] as string)
}

/** What a value says as a text: an empty one for what is missing. */
export const textOf = (value: unknown): string => {
  if (typeof value === 'string') return value
  return value === null || value === undefined ? '' : JSON.stringify(value)
}

export const recordOf = (value: unknown): Fields => (isRecord(value) ? value : {})
export const listOf = (value: unknown): readonly unknown[] => (Array.isArray(value) ? value : [])
export const recordsOf = (value: unknown): Fields[] => listOf(value).filter(isRecord)
export const nonBlankStrings = (value: unknown): string[] =>
  listOf(value).filter((item): item is string => typeof item === 'string' && item.trim() !== '')
export const numberOf = (value: unknown): number | undefined => {
  const number = typeof value === 'string' && value.trim() ? Number(value) : value
  return typeof number === 'number' && Number.isFinite(number) ? number : undefined
}

const phaseOf = (event: PipelineTestEvent) => textOf(normalizeTracePayload(event)['phase']).trim()

/** What an agent asked its model for. Clouds name it by a word of their own. */
export const phaseName = (phase: unknown) => {
  const word = textOf(phase).trim()
  return textFor(`pipelines.testRun.phases.${word}`, word)
}

/** Names an event of an agent where the list that counts it is not at hand. */
export function traceEventLabel(event: PipelineTestEvent, index: number, t: Translate): string {
  if (event.type === 'agent_prompt') return t('pipelines.testRun.promptLabel', { index })
  if (event.type === 'agent_llm_response') return t('pipelines.testRun.responseLabel', { index })
  return t('pipelines.testRun.llmCall', { phase: phaseName(phaseOf(event)) || 'LLM' })
}

export interface ThinkingTagMeta {
  kind: 'prompt' | 'response' | 'llm_call'
  /** Counts the events of the same type, from 1. */
  sequence: number
  /** Of a model call that names one. */
  phaseLabel?: string
}

const KINDS: Partial<Record<string, ThinkingTagMeta['kind']>> = {
  agent_prompt: 'prompt',
  agent_llm_response: 'response',
  agent_llm_call: 'llm_call',
}

/** A list of thousands is counted once, not once for each row that asks. */
function onceFor<Known>(read: (events: readonly PipelineTestEvent[]) => Known) {
  const known = new WeakMap<readonly PipelineTestEvent[], Known>()
  return (events: readonly PipelineTestEvent[]): Known => {
    const found = known.get(events) ?? read(events)
    known.set(events, found)
    return found
  }
}

const tagsOf = onceFor((events) => {
  const counts = new Map<string, number>()
  return events.map((event): ThinkingTagMeta => {
    const sequence = (counts.get(event.type) ?? 0) + 1
    counts.set(event.type, sequence)
    const kind = KINDS[event.type] ?? 'llm_call'
    const phaseLabel = kind === 'llm_call' ? phaseOf(event) : ''
    return { kind, sequence, ...(phaseLabel && { phaseLabel }) }
  })
})
export const thinkingTagFor = (events: readonly PipelineTestEvent[], index: number): ThinkingTagMeta =>
  tagsOf(events)[index]!

const placesOf = onceFor((events) => new Map(events.map((event, at) => [event, at])))
const isCopy = (event: PipelineTestEvent) => (other: PipelineTestEvent) =>
  other.timestamp === event.timestamp && other.type === event.type && other.stepIndex === event.stepIndex

/** Where an event stands among the prompts and answers of a run: views that show the same one name it by this. */
export function promptEventIndex(event: PipelineTestEvent, promptEvents: readonly PipelineTestEvent[]): number | null {
  if (!(event.type in KINDS)) return null
  const place = placesOf(promptEvents).get(event) ?? promptEvents.findIndex(isCopy(event))
  return place < 0 ? null : place
}
