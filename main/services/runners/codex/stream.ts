/** What Codex prints: one JSON record a line. */
import type { RunnerUsage } from '../../../../shared/missions.ts'
import { retainCompletionContract } from '../mission/completion-message.ts'
import { MAX_EVENT_MESSAGE_CHARS } from '../mission/input.ts'
import { errorTextOf, isRecord, type JsonRecord, parseJsonLine, rawTypeOf, recordOf, textOf } from '../../json.ts'
import { cutAtWord } from '../mission/redaction.ts'
import type { NoteContext } from '../notes/describe.ts'
import { describeCodexItem } from './notes.ts'

/** The result line stands at the end of a long answer, so that is kept too. */
const MESSAGE_LIMITS = { whole: 12_000, summary: 12_000 }

const USAGE_NAMES = {
  promptTokens: ['input_tokens', 'prompt_tokens', 'inputTokens', 'promptTokens'],
  completionTokens: ['output_tokens', 'completion_tokens', 'outputTokens', 'completionTokens'],
  cachedPromptTokens: ['cached_input_tokens', 'cached_prompt_tokens', 'cachedInputTokens', 'cachedPromptTokens'],
}

const SUMMARIES: Record<string, string> = {
  'turn.completed': 'Codex turn completed.',
  'turn.started': 'Codex turn started.',
  'item.completed': 'Codex completed an item.',
  'item.started': 'Codex started an item.',
}

export interface CodexLine {
  /** To be shown; empty for the end of a step that was told when it began. */
  message: string
  rawType: string
  /** Whether the message may hold the result of the mission. */
  isAnswer: boolean
  /** The kind of work with which Codex goes on. */
  tools: string[]
  usage?: RunnerUsage
  /** Why the turn failed, in Codex's words. */
  failure?: string
}

export function extractCodexUsage(event: JsonRecord): RunnerUsage | undefined {
  const usage = recordOf(event['usage'])
  const count = (names: string[]) =>
    names.map((name) => usage[name]).find((value): value is number => Number.isSafeInteger(value) && Number(value) >= 0)
  const promptTokens = count(USAGE_NAMES.promptTokens)
  const completionTokens = count(USAGE_NAMES.completionTokens)
  if (promptTokens === undefined || completionTokens === undefined || promptTokens + completionTokens === 0)
    return undefined
  return { promptTokens, completionTokens, cachedPromptTokens: count(USAGE_NAMES.cachedPromptTokens) ?? 0 }
}

function extractMessage(event: JsonRecord): string | undefined {
  const item = recordOf(event['item'])
  const texts = [event['message'], event['text'], event['summary'], item['type'] === 'agent_message' && item['text']]
  const text = texts.map(textOf).find((value) => value.trim())
  if (text) return retainCompletionContract(text, MESSAGE_LIMITS)
  return isRecord(event['data']) ? extractMessage(event['data']) : undefined
}

/** Words and thoughts also begin as items. Some versions tell of these two kinds of work only once it is done. */
function isWork(rawType: string, kind: string) {
  if (rawType === 'item.started') return !['agent_message', 'error', 'reasoning'].includes(kind)
  return kind === 'file_change' || kind === 'web_search'
}

function summarizeCodexEvent(rawType: string, line: string) {
  if (rawType) return SUMMARIES[rawType] ?? `Codex event: ${rawType}`
  const text = line.trim()
  return text.startsWith('{') ? 'Codex emitted a structured event.' : cutAtWord(text, MAX_EVENT_MESSAGE_CHARS)
}

export function readCodexLine(line: string, context: NoteContext = {}): CodexLine {
  const event = parseJsonLine(line)
  const rawType = rawTypeOf(event)
  const message = event && extractMessage(event)
  const usage = event && extractCodexUsage(event)
  const kind = textOf(recordOf(event?.['item'])['type'])
  const said = rawType === 'turn.failed' ? textOf(recordOf(event?.['error'])['message']) : ''
  // It passes on a refusal of its model server as that comes.
  const failure = errorTextOf(parseJsonLine(said)?.['error']) || said
  return {
    message:
      message ?? describeCodexItem(rawType, recordOf(event?.['item']), context) ?? summarizeCodexEvent(rawType, line),
    rawType,
    isAnswer: message !== undefined && rawType !== 'error',
    tools: isWork(rawType, kind) ? [kind] : [],
    ...(usage && { usage }),
    ...(failure && { failure }),
  }
}
