/** What the Cursor agent prints: one JSON record a line. */
import { retainCompletionContract } from '../mission/completion-message.ts'
import { MAX_EVENT_MESSAGE_CHARS } from '../mission/input.ts'
import { isRecord, type JsonRecord, parseJsonLine, rawTypeOf, recordOf, textOf } from '../../json.ts'
import { cutAtWord } from '../mission/redaction.ts'
import type { NoteContext } from '../notes/describe.ts'
import {
  type CursorShellExecution,
  cursorToolOf,
  describeCursorToolCall,
  describeShellExecution,
  extractCursorShellExecution,
} from './tool-calls.ts'

const MESSAGE_LIMITS = { whole: 12_000, summary: 4_000 }

export interface CursorLine {
  /** To be shown; empty for a line that says nothing. */
  message: string
  rawType: string
  /** The message is the record's own text, not a note about it. */
  extracted: boolean
  /** The tool with which the agent goes on. */
  tool?: string
  shellExecution?: CursorShellExecution
}

/** The record's own text; empty for a message without text, undefined when it has none at all. */
function extractCursorMessage(record: JsonRecord): string | undefined {
  const { message, item } = record
  const { content } = recordOf(message)
  const fields = [record['result'], record['response'], record['text'], record['summary'], message, content]
  const text = fields.map(textOf).find((value) => value.trim())
  if (text) return retainCompletionContract(text, MESSAGE_LIMITS)
  if (Array.isArray(content)) {
    const texts = content.map((block) => textOf(recordOf(block)['text'])).filter(Boolean)
    return retainCompletionContract(texts.join('\n'), MESSAGE_LIMITS)
  }
  return isRecord(item) ? extractCursorMessage(item) : undefined
}

function summarizeCursorEvent(record: JsonRecord, rawType: string, language: string | undefined): string {
  if (rawType !== 'system') return ''
  const model = textOf(record['model']).trim()
  if (language === 'fr') return model ? `Cursor Agent démarre avec ${model}.` : 'Cursor Agent démarre.'
  return model ? `Cursor Agent started with ${model}.` : 'Cursor Agent started.'
}

export function parseCursorStreamJsonLine(line: string, context: NoteContext): CursorLine {
  const record = parseJsonLine(line)
  const rawType = rawTypeOf(record)
  const note = (message: string) => ({ message, rawType, extracted: false })
  if (!record) {
    const text = line.trim()
    return note(text.startsWith('{') ? '' : cutAtWord(text, MAX_EVENT_MESSAGE_CHARS))
  }
  // The tool repeats the prompt.
  if (rawType === 'user') return note('')
  if (rawType === 'tool_call') {
    const call = recordOf(record['tool_call'])
    const tool = cursorToolOf(call)
    const shellExecution = extractCursorShellExecution(record)
    if (shellExecution) return { ...note(describeShellExecution(shellExecution, context)), tool, shellExecution }
    // Each call is announced first; it is described once its outcome is known.
    return { ...note(record['subtype'] === 'completed' ? describeCursorToolCall(call, context) : ''), tool }
  }
  const message = extractCursorMessage(record)
  if (message === undefined) return note(summarizeCursorEvent(record, rawType, context.language))
  return { message, rawType, extracted: message !== '' }
}

/** Whether the message may hold the result of the mission. */
export const isCursorCompletionMessage = ({ extracted, rawType }: CursorLine) =>
  extracted && (rawType === 'assistant' || rawType === 'result')

/** How a line counts: some are always shown, the others have a budget for each kind. */
export function cursorLineKind(line: CursorLine): 'silent' | 'always' | 'tool-note' | 'incidental' {
  const { message, rawType, shellExecution } = line
  // The reasoning comes in very many small pieces.
  if (!message.trim() || rawType === 'thinking') return 'silent'
  if (shellExecution || ['system', 'assistant', 'result'].includes(rawType)) return 'always'
  return rawType === 'tool_call' ? 'tool-note' : 'incidental'
}
