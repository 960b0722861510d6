/*
 * Decides how each item of a run's feed reads: its title, detail, tone, mark and whether it stays
 * in the background. Grouped items and steps get rows of their own, other events go through a
 * table keyed by event name, and names that the table lacks end in a generic quiet row. Event data
 * is untyped, so builders read it through helpers that turn missing or odd fields into empty text
 * or undefined. The finished detail is also what the feed compares to leave out quiet repeats, so
 * changing `quiet` or `detail` changes which rows appear, not just their looks.
 */
import { isLocalRunnerProvider, runnerProviderLabel } from '../../../../shared/runners.ts'
import { text } from '../../../core/i18n.ts'
import { getToolDisplayName } from '../../../ui/approval/tool-name.ts'
import type { BadgeVariant } from '../../../ui/Badge.tsx'
import { currentLocale } from '../../../ui/format/date-format.ts'
import { parseRunResolution } from '../../../ui/format/run-resolution.ts'
import { firstActivityBlock, firstActivityText, type EventData } from './activity-text.ts'
import type { MissionFeedItem } from './feed-items.ts'
import { nameOfEvent, wordsOfEvent } from './progress-events.ts'
import { getMissionDisplayStatus, missionRunStatusBadge } from './run-status.ts'

export type MissionMark =
  | 'check'
  | 'alert'
  | 'busy'
  | 'cross'
  | 'note'
  | 'plan'
  | 'technical'
  | 'workflow'
  | 'question'
  | 'computer'

export interface MissionTimelineRow {
  title: string
  /** May be empty. */
  detail: string
  tone: BadgeVariant
  mark: MissionMark
  /** Takes one line and opens on demand. */
  quiet?: true
  markdown?: true
  /** Its detail waits until somebody asks for it. */
  collapsed?: true
}

/**
 * Builders may leave `detail` out, and it becomes ''. Don't set it to undefined instead: the
 * spread in `buildMissionTimelineRow` would put that over the ''.
 */
type Row = Omit<MissionTimelineRow, 'detail'> & { detail?: string }
/**
 * Empty parts vanish along with their dash, so callers can pass `condition && words` directly.
 */
const joined = (...parts: (string | false | undefined)[]) => parts.filter(Boolean).join(' - ')
const countOf = (value: unknown) => (Array.isArray(value) ? value.length : 0)
/**
 * The first usable figure among several fields, where a list stands for its length: `(['a', 'b'],
 * 7)` gives 2, and an empty list gives 0. Numbers written as text are passed over. Undefined means
 * that nobody counted, which callers keep apart from zero.
 */
const numberIn = (...values: unknown[]) => {
  const found = values.map((value) => (Array.isArray(value) ? value.length : value))
  return found.find((value): value is number => typeof value === 'number' && Number.isFinite(value))
}

const OUTCOME_TONES: Record<string, BadgeVariant> = {
  completed: 'success',
  needs_input: 'ai',
  partial: 'warning',
  blocked: 'error',
  impossible: 'error',
  budget_exhausted: 'error',
  awaiting_approval: 'ai',
}

/** What people call the runners whose names say little. */
const RUNNERS: Record<string, string> = {
  cli: 'Codex',
  codex: 'Codex',
  'claude-cli': 'Claude Code',
  'cursor-cli': 'Cursor',
}

export function runnerStarted(data: EventData): string {
  const [name, provider] = [firstActivityText(data, ['runner']), firstActivityText(data, ['provider'])]
  // The runner's name is looked up first: 'cli' reads as Codex whatever the provider is. Then a
  // local provider gives its label, and last comes the name itself in capitals.
  const runner = RUNNERS[name] ?? (isLocalRunnerProvider(provider) ? runnerProviderLabel(provider) : name.toUpperCase())
  const tokens = numberIn(data['promptEstimatedTokens']) ?? 0
  // With neither a known runner nor a name there is nothing to say, and the row keeps an empty
  // detail.
  if (!runner) return ''
  return tokens > 0
    ? text('agents.timeline.runnerStartedDetailWithPrompt', { runner, tokens: tokens.toLocaleString(currentLocale()) })
    : text('agents.timeline.runnerStartedDetail', { runner })
}
export const workflowResolved = (data: EventData): string => {
  // Compared with undefined below, so that a workflow of zero steps still shows its count.
  const stepsCount = numberIn(data['stepsCount'])
  return joined(
    firstActivityText(data, ['pipelineName']) || text('agents.timeline.workflow'),
    stepsCount !== undefined && text('agents.timeline.stepsCount', { count: stepsCount }),
    firstActivityText(data, ['resolvedFrom']),
  )
}
/**
 * Here a missing list counts as zero, so both figures are shown in every case.
 */
export const boardReconciled = (data: EventData): string =>
  joined(
    text('agents.timeline.subtasksCompleted', { count: countOf(data['completedSubtaskIds']) }),
    text('agents.timeline.checklistCompleted', { count: countOf(data['completedChecklistItemIds']) }),
  )

/**
 * Entries are functions, so texts are looked up when a row is built and not once at load. They get
 * the event's data alone; `step_started` is absent because its row also needs the completion and
 * the state of the run.
 */
const EVENTS: Record<string, (data: EventData) => Row> = {
  planning: () => ({ title: text('agents.timeline.planning'), tone: 'accent', mark: 'plan' }),
  reviewing: () => ({ title: text('agents.timeline.reviewing'), tone: 'warning', mark: 'plan' }),
  finalizing: () => ({ title: text('agents.timeline.postingResult'), tone: 'ai', mark: 'note' }),
  local_pipeline_resolved: (data) => ({
    title: text('agents.timeline.workflowResolved'),
    detail: workflowResolved(data),
    tone: 'accent',
    mark: 'workflow',
  }),
  pipeline_waiting_input: (data) => ({
    title: text('agents.timeline.pipelineNeedsInput'),
    detail: firstActivityText(data, ['message', 'reason']),
    tone: 'warning',
    mark: 'question',
  }),
  pipeline_resumed: () => ({
    title: text('agents.timeline.pipelineResumed'),
    detail: text('agents.timeline.pipelineResumedDetail'),
    tone: 'ai',
    mark: 'workflow',
  }),
  local_runner_started: (data) => ({
    title: text('agents.timeline.runnerStarted'),
    detail: runnerStarted(data),
    tone: 'success',
    mark: 'computer',
  }),
  local_board_reconciled: (data) => ({
    title: text('agents.timeline.boardProgressUpdated'),
    detail: boardReconciled(data),
    tone: 'success',
    mark: 'check',
  }),
  local_runner_fallback: (data) => ({
    title: text('agents.timeline.runnerFallback'),
    detail: firstActivityText(data, ['reason']),
    tone: 'warning',
    mark: 'alert',
  }),
  llm_call: (data) => {
    // The phase decides before the step number does.
    const phase = firstActivityText(data, ['phase'])
    const { step, tokens } = data
    // `tokens` may be null or absent; the optional access then leaves the total out.
    const total = numberIn((tokens as EventData | null | undefined)?.['totalTokens'])
    const execution = text('agents.timeline.execution')
    // Steps count from zero, so step 0 reads "#1". A step of -1, or one that is no number, gets
    // the bare title.
    const title =
      phase === 'planning'
        ? text('agents.timeline.planning')
        : phase === 'review'
          ? text('agents.timeline.reviewing')
          : typeof step === 'number' && step !== -1
            ? `${execution} #${step + 1}`
            : execution
    // Stands in only when the call has no response text, for example "some-model - 1200 tok".
    const cost = joined(firstActivityText(data, ['model']), total !== undefined && `${total} tok`)
    return { title, detail: firstActivityText(data, ['response'], 320) || cost, tone: 'ai', mark: 'note' }
  },
  complete: (data) => {
    const resolution = parseRunResolution(firstActivityText(data, ['resolutionStatus']))
    // Only the two endings below are passed on by name. Any other, or none at all, goes in as
    // 'completed', and the resolution is handed over beside it.
    const ended = firstActivityText(data, ['status'])
    const isOther = ended === 'awaiting_approval' || ended === 'budget_exhausted'
    const status = getMissionDisplayStatus(isOther ? ended : 'completed', resolution)
    // The summary may have been emptied on purpose: `buildCardFeed` does so when a comment carries
    // the same report, and the row then shows its title alone. A status without an entry in
    // OUTCOME_TONES gets the success tone.
    return {
      title: missionRunStatusBadge(status),
      detail: firstActivityBlock(data, ['summary']),
      tone: OUTCOME_TONES[status] ?? 'success',
      mark: status === 'completed' ? 'check' : 'alert',
      markdown: true,
    }
  },
  // Being quiet, an error that repeats the detail of an earlier quiet row is dropped by
  // `dropQuietRepeats`.
  error: (data) => ({
    title: text('common.error'),
    detail: firstActivityBlock(data, ['message', 'summary', 'reason']),
    tone: 'error',
    mark: 'alert',
    quiet: true,
  }),
  cancelled: (data) => ({
    title: text('agents.timeline.cancelled'),
    detail: normalizeCancellationMessage(firstActivityText(data, ['message'])),
    tone: 'default',
    mark: 'cross',
  }),
  local_result: (data) => {
    const commands = numberIn(data['commandCount'])
    // The field may hold a list or a figure. A list of two files gives 2, and the separate count
    // is not consulted.
    const read = numberIn(data['filesRead'], data['filesReadCount'])
    const changed = numberIn(data['filesChanged'], data['filesChangedCount'])
    // A count of zero is still a count; the general title is for results in which no figure was
    // found.
    const isCounted = [commands, read, changed].some((count) => count !== undefined)
    return {
      title: isCounted ? technicalCounts(commands, read, changed) : text('card.activity.technicalDetails'),
      detail: firstActivityBlock(data, ['diffSummary', 'summary', 'message']),
      tone: 'success',
      mark: 'check',
      markdown: true,
      collapsed: true,
    }
  },
  // Without a message, the raw type of the event serves as the detail.
  codex_event: (data) => ({
    title: text('agents.timeline.codexNote'),
    detail: firstActivityText(data, ['message', 'rawType']),
    tone: 'ai',
    mark: 'note',
  }),
  local_runner_event: (data) => ({
    title: text('agents.timeline.runnerNote'),
    detail: firstActivityText(data, ['message', 'rawType']),
    tone: 'ai',
    mark: 'note',
  }),
  pipeline_coordinator_started: (data) => ({
    title: text('agents.timeline.pipelineCoordinatorStarted'),
    detail: firstActivityText(data, ['message', 'summary', 'reason']),
    tone: 'default',
    mark: 'workflow',
    quiet: true,
  }),
}

/** What a run on a computer did, in figures. What nobody has counted is left out: it is no zero. */
export const technicalCounts = (commands?: number, read?: number, changed?: number) =>
  [
    commands !== undefined && text('card.activity.commandCount', { count: commands }),
    read !== undefined && text('card.activity.filesReadCount', { count: read }),
    changed !== undefined && text('card.activity.filesChangedCount', { count: changed }),
  ]
    .filter(Boolean)
    .join(', ')

/** Two wordings of the cloud are its own; anything else was written by somebody. */
export function normalizeCancellationMessage(message: string): string {
  // Curly apostrophes and uneven spaces are evened out for the comparison, so "l’utilisateur"
  // matches too. Any other message is returned as it came, not in this evened form.
  const plain = message.trim().replace(/\s+/g, ' ').replace(/[‘’]/g, "'")
  const isByUser = plain === "Mission annulée par l'utilisateur" || plain === 'Mission cancelled by user'
  return isByUser ? text('agents.timeline.cancelledByUser') : message
}

/**
 * The pairing in `buildMissionFeedItems` supplies `completed`. Without it the state of the run
 * decides: busy while live, a question while waiting for approval, a cross once the run has
 * stopped. `isWaiting` is looked at only when the run is not live.
 */
function stepRow({ event, completed, isLive, isWaiting }: Extract<MissionFeedItem, { kind: 'mission' }>): Row {
  const toolId = firstActivityText(event.data, ['toolId'])
  // A completion that lacks `success` counts as failed, since only a truthy value passes.
  const isFailed = completed !== undefined && !completed.data['success']
  // What the completion says comes before the reason given at the start. The running text appears
  // only for an open step of a live run that gave no reason.
  return {
    title: toolId ? getToolDisplayName(toolId) : text('card.activityFeed.agentStep'),
    detail:
      (completed && firstActivityText(completed.data, ['error', 'message'])) ||
      firstActivityText(event.data, ['reasonSummary']) ||
      (completed || !isLive ? '' : text('card.activityFeed.stepRunning')),
    ...(!completed
      ? isLive
        ? { tone: 'ai', mark: 'busy' }
        : isWaiting
          ? { tone: 'ai', mark: 'question' }
          : { tone: 'default', mark: 'cross' }
      : isFailed
        ? { tone: 'error', mark: 'alert', quiet: true }
        : { tone: 'success', mark: 'check' }),
  }
}

function rowOf(item: MissionFeedItem): Row {
  if (item.kind === 'mission_diagnostics')
    return {
      title: text('agents.timeline.codexDiagnostics'),
      detail: text('agents.timeline.codexDiagnosticsDetail', { count: item.count, uniqueCount: item.messages.length }),
      tone: 'default',
      mark: 'technical',
    }
  if (item.kind === 'mission_internal')
    return {
      title: text('agents.timeline.codexInternalActivity'),
      detail: text('agents.timeline.codexInternalActivityDetail', { count: item.count }),
      tone: 'default',
      mark: 'technical',
    }
  const { event, data } = item.event
  // Has to come before the table: without this, steps would fall through to the generic row and
  // lose their outcome.
  if (event === 'step_started') return stepRow(item)
  // Event names come from data. The own-property check keeps a name such as 'constructor' from
  // finding a function that every object inherits.
  const known = Object.hasOwn(EVENTS, event) && EVENTS[event]
  if (known) return known(data)
  // An event without a known name is made readable from its key: 'local_cache_warmed' becomes
  // 'cache warmed'.
  return {
    title: nameOfEvent(event) ?? (event ?? '—').replace(/^local_/, '').replaceAll('_', ' '),
    detail: wordsOfEvent(event, data),
    tone: 'default',
    mark: 'technical',
    quiet: true,
  }
}

/** How an item of a run reads. */
export const buildMissionTimelineRow = (item: MissionFeedItem): MissionTimelineRow => ({ detail: '', ...rowOf(item) })
