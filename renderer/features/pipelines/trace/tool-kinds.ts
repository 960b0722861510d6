/*
 * Sorts tool calls into reading, writing and other actions by the words in the tool's name, and
 * holds the label, icon and colour for each kind. Adding a kind to the type requires an entry in
 * the table, since the record must be complete.
 */
import { BookOpen, PencilLine, Zap, type LucideIcon } from 'lucide-react'
import type { TextKey } from '../../../core/texts.ts'
import type { Hue } from '../../../ui/format/hues.ts'

export type ToolKind = 'read' | 'write' | 'action'

export const TOOL_KIND_META: Record<ToolKind, { label: TextKey; icon: LucideIcon; hue: Hue }> = {
  read: { label: 'pipelines.testRun.toolRead', icon: BookOpen, hue: 'blue' },
  write: { label: 'pipelines.testRun.toolWrite', icon: PencilLine, hue: 'amber' },
  action: { label: 'pipelines.testRun.toolAction', icon: Zap, hue: 'violet' },
}

const TOOL_WRITE_VERBS = ['create', 'update', 'delete', 'set', 'put', 'patch', 'remove', 'add', 'insert']
const TOOL_READ_VERBS = ['read', 'get', 'list', 'fetch', 'search', 'find', 'query', 'lookup']

/** What a call does to people's work, as far as the tool's name tells. Only changes are ever simulated. */
export function classifyToolCall(toolName: string, isDryRun: boolean): ToolKind {
  const name = toolName.toLowerCase()
  // The verb must open the name or touch an underscore, so "board_list" counts as a read but
  // "budget" does not, despite its "get".
  const has = (verb: string) => name.startsWith(verb) || name.includes(`_${verb}`) || name.includes(`${verb}_`)
  // Writing is tested before reading, so "get_or_create" is a write.
  if (isDryRun || TOOL_WRITE_VERBS.some(has)) return 'write'
  return TOOL_READ_VERBS.some(has) ? 'read' : 'action'
}
