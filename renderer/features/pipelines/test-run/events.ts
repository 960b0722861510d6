/*
 * Brings what a stream sends into the shape of stored test events and reads typed pieces out of
 * their loosely typed data. normalizeTestEvent keeps the sent data whole, envelope included, so
 * the content has to be fetched through testEventPayload afterwards. The readers for token usage
 * and the input card give undefined for a value they cannot use and fill smaller gaps with
 * defaults.
 */
import type { StoredPipelineTestEvent } from '../../../api/pipeline-runs.ts'
import type { StreamEvent } from '../../../core/event-streams.ts'
import { isRecord } from '../model/parse.ts'

export { isRecord }
export type Fields = Record<string, unknown>

/** One thing that a run said. Never changed once it is made. */
export type PipelineTestEvent = Readonly<StoredPipelineTestEvent>

export interface TokenUsage {
  promptTokens: number
  completionTokens: number
  totalTokens: number
  cost: number
}
export const EMPTY_TOKEN_USAGE: TokenUsage = { promptTokens: 0, completionTokens: 0, totalTokens: 0, cost: 0 }

/** What a test works on. */
export interface TestInputCard {
  title: string
  description: string
  status: string
  priority: string
}

const isObject = (value: unknown): value is Fields => typeof value === 'object' && value !== null

/** What an event says. Streams send it in an envelope, stored events have it bare: read it nowhere else. */
export function testEventPayload({ data }: Pick<PipelineTestEvent, 'data'>): Fields {
  if (!isObject(data)) return {}
  const { type, data: inner } = data
  // An envelope needs both a non-empty type and an object inside: { type: 'x', data: { a: 1 } }
  // gives { a: 1 }, while { data: { a: 1 } } counts as bare and comes back whole.
  return typeof type === 'string' && type !== '' && isObject(inner) ? inner : data
}

/**
 * A string must be a whole integer: ' 3 ' gives 3, but '2.5', '3a' and '' give undefined.
 */
const stepIndexOf = (value: unknown) => {
  if (typeof value === 'number') return value
  return typeof value === 'string' && /^-?\d+$/.test(value.trim()) ? Number.parseInt(value, 10) : undefined
}

export function normalizeTestEvent({ event, data: sent }: StreamEvent): PipelineTestEvent {
  const data = isRecord(sent) ? sent : {}
  const stepIndex = stepIndexOf(data['stepIndex'])
  // The step is compared with undefined because 0 is a step index too, which a plain truth test
  // would drop.
  return {
    type: event,
    timestamp: typeof data['timestamp'] === 'string' ? data['timestamp'] : new Date().toISOString(),
    ...(stepIndex !== undefined && { stepIndex }),
    ...(typeof data['index'] === 'number' && { index: data['index'] }),
    data,
  }
}

const TERMINAL = new Set(['test_completed', 'test_failed', 'test_waiting_input'])
/** Nothing is to be expected after it. */
export const isTerminalTestEvent = (type: string) => TERMINAL.has(type)

const numberOf = (value: unknown) => (typeof value === 'number' ? value : 0)

export function readTokenUsage(value: unknown): TokenUsage | undefined {
  if (!isObject(value)) return undefined
  return {
    promptTokens: numberOf(value['promptTokens']),
    completionTokens: numberOf(value['completionTokens']),
    totalTokens: numberOf(value['totalTokens']),
    cost: numberOf(value['cost']),
  }
}

const textOr = (value: unknown, other: string) => (typeof value === 'string' ? value : other)

export function readTestInputCard(value: unknown): TestInputCard | undefined {
  if (!isObject(value) || typeof value['title'] !== 'string') return undefined
  return {
    title: value['title'],
    description: textOr(value['description'], ''),
    status: textOr(value['status'], 'open'),
    priority: textOr(value['priority'], 'medium'),
  }
}
