/** What Claude Code prints: one JSON record a line. */
import { MAX_EVENT_MESSAGE_CHARS } from '../mission/input.ts'
import { isRecord, type JsonRecord, parseJsonLine, rawTypeOf, recordOf, textOf } from '../../json.ts'
import { cutAtWord } from '../mission/redaction.ts'
import type { LocalToolAction } from '../notes/action.ts'
import { describeLocalToolAction, type NoteContext } from '../notes/describe.ts'

/** Set-up, what tools answered to Claude, and notices about limits are nothing for a card. */
const SILENT_CLAUDE_EVENT_TYPES = ['system', 'user', 'rate_limit_event']

export interface ClaudeLine {
  /** To be shown; empty for a line that says nothing. */
  message: string
  rawType: string
  /** The message is the record's own text, not a note about it. */
  extracted: boolean
  /** The tools with which Claude Code goes on. */
  tools: string[]
  /** Claude Code's reason to end without a result. */
  failure?: string
}

/** The text blocks of a message; undefined when it has no list of them. */
export function textBlocks(content: unknown): string | undefined {
  if (!Array.isArray(content)) return undefined
  const texts = content.map((block) => textOf(recordOf(block)['text']))
  return texts.filter(Boolean).join('\n')
}

function extractClaudeMessage(record: JsonRecord): string {
  const own = [record['result'], record['text'], record['content']].find((value) => typeof value === 'string')
  const { content } = recordOf(record['message'])
  return textOf(own ?? textBlocks(content) ?? content)
}

function claudeToolAction(name: string, input: JsonRecord): LocalToolAction {
  const text = (field: string) => textOf(input[field])
  switch (name) {
    case 'Read':
      return { kind: 'read', path: text('file_path') }
    case 'Write':
      return { kind: 'write', path: text('file_path') }
    case 'Edit':
    case 'MultiEdit':
      return { kind: 'edit', path: text('file_path') }
    case 'NotebookEdit':
      return { kind: 'edit', path: text('notebook_path') }
    case 'Bash':
      return { kind: 'run', command: text('command') }
    case 'Glob':
      return { kind: 'find_files', pattern: text('pattern'), path: text('path') }
    case 'Grep':
      return { kind: 'search', pattern: text('pattern'), path: text('path') }
    case 'LS':
      return { kind: 'list', path: text('path') }
    case 'WebFetch':
      return { kind: 'fetch', url: text('url') }
    case 'WebSearch':
      return { kind: 'web_search', query: text('query') }
    case 'TodoWrite':
      return { kind: 'plan', todos: Array.isArray(input['todos']) ? input['todos'] : [] }
    case 'Task':
    case 'Agent':
      return { kind: 'delegate', description: text('description') }
    case 'BashOutput':
      return { kind: 'command_output' }
    case 'KillShell':
    case 'KillBash':
      return { kind: 'stop_command' }
  }
  const [, server, tool] = /^mcp__(.+?)__(.+)$/.exec(name) ?? []
  return server && tool ? { kind: 'call', server, tool } : { kind: 'use', tool: name }
}

function toolUses(record: JsonRecord) {
  const { content } = recordOf(record['message'])
  return (Array.isArray(content) ? content : []).filter(
    (block) => isRecord(block) && block['type'] === 'tool_use' && typeof block['name'] === 'string',
  ) as { name: string; input?: unknown }[]
}

const isFailedResult = (record: JsonRecord) =>
  record['type'] === 'result' && (record['is_error'] === true || textOf(record['subtype']).startsWith('error'))

function summarizeClaudeEvent(record: JsonRecord, language: string | undefined): string {
  if (!isFailedResult(record)) return ''
  const subtype = textOf(record['subtype'])
  const reason = subtype && ` (${subtype})`
  return language === 'fr'
    ? `Claude Code s’est arrêté avant la fin${reason}.`
    : `Claude Code stopped before finishing${reason}.`
}

export function parseClaudeStreamJsonLine(line: string, context: NoteContext): ClaudeLine {
  const record = parseJsonLine(line)
  const rawType = rawTypeOf(record)
  if (!record) {
    const text = line.trim()
    // Half a record is for nobody; plain text is Claude Code talking.
    const message = text.startsWith('{') ? '' : cutAtWord(text, MAX_EVENT_MESSAGE_CHARS)
    return { message, rawType, extracted: false, tools: [] }
  }
  if (SILENT_CLAUDE_EVENT_TYPES.includes(rawType)) return { message: '', rawType, extracted: false, tools: [] }
  const text = extractClaudeMessage(record)
  const uses = toolUses(record)
  const notes = uses.map(({ name, input }) => describeLocalToolAction(claudeToolAction(name, recordOf(input)), context))
  const note = notes.join(' · ') || summarizeClaudeEvent(record, context.language)
  const hasText = text.trim() !== ''
  return {
    message: hasText ? text : note,
    rawType,
    extracted: hasText,
    tools: uses.map(({ name }) => name),
    ...(isFailedResult(record) && { failure: hasText ? text : note }),
  }
}
