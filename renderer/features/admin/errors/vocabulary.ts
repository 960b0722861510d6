/*
 * Gives the raw words of the errors API their labels, hues and order for display. The lists are
 * pairs of value and text key, in the order they are offered.
 */
import type { TextKey } from '../../../core/texts.ts'
import type { Hue } from '../../../ui/format/hues.ts'

/** Who or what met an error, in the order of the filter. */
export const ERROR_ISSUE_SOURCES: Record<string, { label: TextKey; hue: Hue }> = {
  agent_action: { label: 'admin.errors.sourceAgentAction', hue: 'violet' },
  agent_tool: { label: 'admin.errors.sourceAgentTool', hue: 'indigo' },
  chat_agent: { label: 'admin.errors.sourceChatAgent', hue: 'sky' },
  mission: { label: 'admin.errors.sourceMission', hue: 'cyan' },
  http: { label: 'admin.errors.sourceHttp', hue: 'amber' },
  frontend: { label: 'admin.errors.sourceFrontend', hue: 'rose' },
}
const OTHER = { label: 'admin.errors.sourceOther', hue: 'slate' } as const

/**
 * Looks at own keys only, so a source named like an inherited property, such as toString, also
 * ends up as OTHER.
 */
export const sourceOf = (source: string) =>
  Object.hasOwn(ERROR_ISSUE_SOURCES, source) ? ERROR_ISSUE_SOURCES[source]! : OTHER

export const ERROR_ISSUE_STATUSES = ['open', 'resolved', 'ignored'] as const

export const ERROR_ISSUE_STATUS_LABELS: Record<string, TextKey> = {
  open: 'admin.errors.statusOpen',
  resolved: 'admin.errors.statusResolved',
  ignored: 'admin.errors.statusIgnored',
}

/** Without one, all severities. */
export const SEVERITIES = [
  ['error', 'admin.errors.severityErrors'],
  ['warning', 'admin.errors.severityWarnings'],
  ['', 'admin.errors.severityAll'],
] as const

export const ERROR_ISSUE_SORT_LABELS = [
  ['lastSeen', 'admin.errors.sortLastSeen'],
  ['occurrences', 'admin.errors.sortOccurrences'],
  ['affectedUsers', 'admin.errors.sortAffectedUsers'],
  ['firstSeen', 'admin.errors.sortFirstSeen'],
] as const

/**
 * Falls through on empty texts as well as on null: a name of mere spaces gives way to the email,
 * and an empty email to the fallback.
 */
export const adminPersonName = (person: { name: string; email: string } | null, fallback: string) =>
  person?.name?.trim() || person?.email || fallback
