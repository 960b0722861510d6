/** What Codex does, in words: it tells of each step when it begins, and once more when it is over. */
import { type JsonRecord, isRecord, textOf } from '../../json.ts'
import type { LocalToolAction } from '../notes/action.ts'
import { describeLocalToolAction, type NoteContext } from '../notes/describe.ts'

/** Codex has a shell carry out every command. */
const SHELL = /^(?:\S*\/)?(?:ba|z|da)?sh\s+-l?c\s+([\s\S]+)$/

function shellCommand(command: string): string {
  const inner = SHELL.exec(command.trim())?.[1]?.trim()
  if (!inner) return command
  const quote = inner[0]
  if ((quote !== "'" && quote !== '"') || inner.at(-1) !== quote || inner.length < 2) return inner
  const text = inner.slice(1, -1)
  return quote === "'" ? text.replaceAll(`'"'"'`, "'").replaceAll("'\\''", "'") : text.replace(/\\(["\\$`])/g, '$1')
}

const recordsOf = (value: unknown) => (Array.isArray(value) ? value.filter(isRecord) : [])
const CHANGES: Record<string, 'write' | 'edit' | 'delete'> = { add: 'write', delete: 'delete' }

function codexActions(item: JsonRecord): LocalToolAction[] {
  const text = (field: string) => textOf(item[field])
  switch (item['type']) {
    case 'command_execution':
      return [{ kind: 'run', command: shellCommand(text('command')) }]
    case 'mcp_tool_call':
      return [{ kind: 'call', server: text('server'), tool: text('tool') }]
    case 'web_search':
      return [{ kind: 'web_search', query: text('query') }]
    case 'file_change':
      return recordsOf(item['changes']).map(({ path, kind }) => ({
        kind: CHANGES[textOf(kind)] ?? 'edit',
        path: textOf(path),
      }))
    case 'todo_list': {
      const steps = recordsOf(item['items'])
      const current = steps.find(({ completed }) => completed !== true)
      const todos = steps.map((step) => ({
        content: step['text'],
        status: step['completed'] === true ? 'completed' : step === current ? 'in_progress' : 'pending',
      }))
      return [{ kind: 'plan', todos }]
    }
    default:
      return []
  }
}

/** What is only known once it is done. */
const TOLD_AT_END = ['file_change', 'web_search']

/** Undefined for what is no step; empty for the good end of one that was told already. */
export function describeCodexItem(rawType: string, item: JsonRecord, context: NoteContext): string | undefined {
  const actions = codexActions(item)
  if (!actions.length || !/^item\.(?:started|updated|completed)$/.test(rawType)) return undefined
  const isOver = rawType === 'item.completed'
  const isToldAtEnd = TOLD_AT_END.includes(textOf(item['type']))
  const exitCode = typeof item['exit_code'] === 'number' ? item['exit_code'] : null
  const failed = isOver && (item['status'] === 'failed' || (exitCode ?? 0) !== 0)
  if (!failed && isOver !== isToldAtEnd) return ''
  return actions.map((action) => describeLocalToolAction(action, context, { failed, exitCode })).join(' · ')
}
