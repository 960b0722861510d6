/*
 * Builds the one-line note for a tool call from a set of phrases in the chosen language and a
 * shortened target. The action's kind selects the phrase, the helpers for paths, commands and
 * addresses trim the target, and a failed outcome is appended at the end. Nothing is kept between
 * calls.
 */
import type { LocalToolAction } from './action.ts'
import { describeShellCommand, pathTarget, shortenToolTarget, describeUrl } from './targets.ts'
import { ENGLISH, FRENCH, type Wording } from './wording.ts'

/** What notes on one mission's work are written for. */
export interface NoteContext {
  /**
   * Without it, paths are shown as the tool gave them, apart from shortening.
   */
  repositoryPath?: string
  /** The mission's; French for exactly `fr`. */
  language?: string | undefined
}

export interface ToolOutcome {
  failed: boolean
  exitCode?: number | null
}

/** Says in one short line, in the mission's language, what a runner did with a tool. */
export function describeLocalToolAction(action: LocalToolAction, context: NoteContext, outcome?: ToolOutcome): string {
  const wording = context.language === 'fr' ? FRENCH : ENGLISH
  const note = describe(action, context.repositoryPath, wording)
  if (!outcome?.failed) return note
  // A missing or null exit code leaves only the word for failure, as in `Runs make (failed)`.
  const code = typeof outcome.exitCode === 'number' ? `, ${wording.exitCode} ${outcome.exitCode}` : ''
  return `${note} (${wording.failed}${code})`
}

function describe(action: LocalToolAction, repositoryPath: string | undefined, wording: Wording): string {
  // An empty target selects the phrase that stands on its own: `run` with an empty command gives
  // “Runs a command”.
  const withVerb = (kind: keyof Wording['verbs'], target: string) => {
    const [verb, withoutTarget] = wording.verbs[kind]
    return target ? `${verb} ${target}` : withoutTarget
  }
  switch (action.kind) {
    case 'read':
    case 'write':
    case 'edit':
    case 'delete':
    case 'list':
      return withVerb(action.kind, pathTarget(action.path, repositoryPath))
    case 'run':
      return withVerb('run', describeShellCommand(action.command, repositoryPath))
    case 'find_files':
    case 'search': {
      const pattern = shortenToolTarget(action.pattern)
      const folder = pathTarget(action.path, repositoryPath)
      // Quoting comes after shortening, so a long pattern cannot lose its closing mark.
      const what = action.kind === 'search' ? wording.quote(pattern) : pattern
      // An empty pattern drops the folder too, and the general phrase is used.
      return withVerb(action.kind, pattern && (folder ? `${what} ${wording.inFolder} ${folder}` : what))
    }
    case 'fetch':
      return withVerb('fetch', describeUrl(action.url))
    case 'web_search': {
      const query = shortenToolTarget(action.query)
      // The check comes before quoting because a quoted empty query would no longer be empty, and
      // the general phrase would be missed.
      return withVerb('web_search', query && wording.quote(query))
    }
    case 'plan':
      return describePlan(action.todos, wording)
    case 'delegate': {
      const description = shortenToolTarget(action.description)
      return description ? wording.delegates + wording.colon + description : wording.delegatesSomething
    }
    case 'command_output':
      return wording.commandOutput
    case 'stop_command':
      return wording.stopsCommand
    case 'call':
      return `${wording.calls} ${action.tool}${action.server ? ` (${action.server})` : ''}`
    case 'use':
      return `${wording.uses} ${action.tool}`
  }
}

/** Tools write a status as `completed` or, longer, as `TODO_STATUS_COMPLETED`. */
function describePlan(todos: unknown[], wording: Wording): string {
  // The entries are unchecked data: null becomes an empty object, and a plain text simply has no
  // status.
  const steps = todos.map((todo) => (todo ?? {}) as { status?: unknown; content?: unknown })
  // The status must end in the word, at its start or after an underscore, in either case. A
  // missing status turns into the text `undefined` and matches neither word.
  const are = (status: string) => steps.filter((step) => new RegExp(`(^|_)${status}$`, 'i').test(String(step.status)))
  const progress = steps.length ? ` (${are('completed').length}/${steps.length})` : ''
  // Only the first step in progress is named, even if several are.
  const current = are('in_progress')[0]?.content
  const step = typeof current === 'string' ? shortenToolTarget(current) : ''
  // Without a usable current step the other phrase is taken, still with the count, as in `Updates
  // its plan (2/2)`.
  return step ? wording.plan + progress + wording.colon + step : wording.planUpdate + progress
}
