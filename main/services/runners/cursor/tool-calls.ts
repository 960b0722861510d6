/** The Cursor agent's tool calls, in the words of a mission's card. */
import { isRecord, type JsonRecord, recordOf, textOf } from '../../json.ts'
import type { LocalToolAction } from '../notes/action.ts'
import { describeLocalToolAction, type NoteContext } from '../notes/describe.ts'

/** One shell command that has ended. */
export interface CursorShellExecution {
  /**
   * Taken from the record's `call_id`, or from the call's own `toolCallId` when that is empty;
   * empty when neither holds text.
   */
  callId: string
  command: string
  /** What the agent calls it; the command when it gave no name. */
  description: string
  /**
   * Null when the outcome carries no number, which is not the same as exit code 0.
   */
  exitCode: number | null
  /**
   * Needs both a `success` entry in the result and exit code 0, so a success without a numeric
   * code does not count.
   */
  succeeded: boolean
}

/**
 * Translates a call's kind and arguments into the neutral action that the notes describe.
 * Undefined means that nothing is to be shown.
 */
function cursorToolAction(kind: string, args: JsonRecord): LocalToolAction | undefined {
  // The first of the named fields that holds text, so the order of the names is their precedence;
  // empty when none does.
  const text = (...fields: string[]) => fields.map((field) => textOf(args[field])).find(Boolean) ?? ''
  switch (kind) {
    case 'readToolCall':
      return { kind: 'read', path: text('path') }
    case 'editToolCall':
      return { kind: 'edit', path: text('path') }
    case 'writeToolCall':
      return { kind: 'write', path: text('path') }
    case 'deleteToolCall':
      return { kind: 'delete', path: text('path') }
    case 'lsToolCall':
      return { kind: 'list', path: text('path') }
    case 'shellToolCall':
      return { kind: 'run', command: text('command') }
    case 'globToolCall':
      return { kind: 'find_files', pattern: text('globPattern'), path: text('targetDirectory') }
    case 'grepToolCall':
      return { kind: 'search', pattern: text('pattern'), path: text('path') }
    case 'semSearchToolCall':
      return { kind: 'search', pattern: text('query') }
    case 'webSearchToolCall':
      return { kind: 'web_search', query: text('searchTerm') }
    case 'webFetchToolCall':
    case 'fetchToolCall':
      return { kind: 'fetch', url: text('url') }
    case 'updateTodosToolCall':
      return { kind: 'plan', todos: Array.isArray(args['todos']) ? args['todos'] : [] }
    case 'taskToolCall':
      return { kind: 'delegate', description: text('description') }
    case 'mcpToolCall': {
      const [tool, server] = [text('toolName', 'name'), text('providerIdentifier', 'serverIdentifier')]
      // A call without a tool name still gets a general note that MCP was used.
      return tool ? { kind: 'call', tool, server } : { kind: 'use', tool: 'MCP' }
    }
    // The agent reads its own plan.
    case 'readTodosToolCall':
      return undefined
    default:
      // An unlisted kind keeps its own name without the suffix: `fooToolCall` is noted as the use
      // of `foo`.
      return { kind: 'use', tool: kind.replace(/ToolCall$/, '') }
  }
}

/** The call's kind; the name of the tool for a call of no known kind. */
export const cursorToolOf = (toolCall: JsonRecord): string =>
  Object.keys(toolCall).find((name) => name.endsWith('ToolCall') && isRecord(toolCall[name])) ??
  textOf(recordOf(toolCall['function'])['name']).trim()

/**
 * Returns an empty string for a call that is not worth a note, which the stream's parser passes on
 * as a silent line.
 */
export function describeCursorToolCall(toolCall: JsonRecord, context: NoteContext): string {
  const kind = cursorToolOf(toolCall)
  // Here the name came from `function`, so there are no arguments to read; with no name either,
  // the empty string is the answer.
  if (!isRecord(toolCall[kind])) return kind && describeLocalToolAction({ kind: 'use', tool: kind }, context)
  const { args, result } = recordOf(toolCall[kind])
  const action = cursorToolAction(kind, recordOf(args))
  // Only a result that is there and lacks `success` marks a failure; a call without any result is
  // described as if it went well.
  return action ? describeLocalToolAction(action, context, { failed: isRecord(result) && !('success' in result) }) : ''
}

/** The shell command of a completed call, when the record tells how it ended. */
export function extractCursorShellExecution(record: JsonRecord): CursorShellExecution | undefined {
  const toolCall = recordOf(record['tool_call'])
  const shell = recordOf(toolCall['shellToolCall'])
  const command = textOf(recordOf(shell['args'])['command']).trim()
  const result = recordOf(shell['result'])
  // Success is looked at first, and an entry that is not a record is passed over.
  const outcome = [result['success'], result['failure']].find(isRecord)
  // On undefined the parser falls back to `describeCursorToolCall`, so a completed shell call
  // without a readable outcome still gets its note.
  if (record['type'] !== 'tool_call' || record['subtype'] !== 'completed' || !command || !outcome) return undefined
  const exitCode = typeof outcome['exitCode'] === 'number' ? outcome['exitCode'] : null
  return {
    callId: textOf(record['call_id']) || textOf(toolCall['toolCallId']),
    command,
    description: textOf(shell['description']).trim() || command,
    exitCode,
    succeeded: 'success' in result && exitCode === 0,
  }
}

/**
 * The exit code goes along with the failure flag, so a null code reaches the note as an
 * unsuccessful run.
 */
export const describeShellExecution = ({ command, succeeded, exitCode }: CursorShellExecution, context: NoteContext) =>
  describeLocalToolAction({ kind: 'run', command }, context, { failed: !succeeded, exitCode })
