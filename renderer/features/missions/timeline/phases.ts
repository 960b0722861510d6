/*
 * Turns a timeline phase into the plain data of a card: title, detail, tone and optional extras.
 * `describeTimelinePhase` first turns away what gets no card, then looks for a builder in
 * `PHASES`, and otherwise makes a general card from the event's name and words. The builders take
 * untyped event data, so the small helpers above them pick out usable texts and counts. Texts are
 * looked up when a card is described, not when the module loads.
 */
import { text } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import type { BadgeVariant } from '../../../ui/Badge.tsx'
import { firstActivityText, normalizeActivityText, type EventData } from '../logic/activity-text.ts'
import { boardReconciled, runnerStarted, workflowResolved } from '../logic/feed-rows.ts'
import { nameOfEvent, wordsOfEvent } from '../logic/progress-events.ts'
import type { TimelineItem } from './items.ts'

/**
 * An empty `detail` or `meta` is allowed: the card leaves out its element.
 */
export interface PhaseCardView {
  title: string
  detail: string
  tone: BadgeVariant
  /** At the end of the title's line. */
  meta?: string
  details?: string[]
  isCompact?: true
  /** Its details wait until somebody asks for them. */
  isCollapsible?: true
}

/**
 * For these events `describeTimelinePhase` returns undefined, and the phase card then renders
 * nothing.
 */
const TIMELINE_SELF_DRAWN_PHASES = new Set(['planning', 'reviewing', 'finalizing', 'cancelled', 'llm_call'])

/**
 * Empty parts vanish together with their separator: 'Ann' and '' give 'Ann', not 'Ann - '.
 */
const joined = (...parts: string[]) => parts.filter(Boolean).join(' - ')
/**
 * Anything but an array gives an empty list, and entries that are not strings are dropped, so
 * callers can slice and count without checks.
 */
const textsOf = (value: unknown) => (Array.isArray(value) ? value.filter((item) => typeof item === 'string') : [])

/**
 * Holds keys instead of finished texts, since a text looked up here would keep the language in use
 * when the module loaded.
 */
const DELEGATION_LABELS: Record<string, TextKey> = {
  queued: 'agent.missionStatus.queued',
  running: 'agent.missionStatus.running',
  completed: 'agent.missionStatus.completed',
  failed: 'agent.missionStatus.failed',
  cancelled: 'agents.timeline.cancelled',
  awaiting_approval: 'agent.missionStatus.pending',
}
/**
 * A status that is missing here, such as `queued`, gets the `warning` tone from the fallback in
 * `delegation_status`.
 */
const DELEGATION_TONES: Record<string, BadgeVariant> = {
  completed: 'success',
  failed: 'error',
  cancelled: 'error',
  running: 'accent',
  awaiting_approval: 'ai',
}
/**
 * A status without a label is shown as it came, so a new one stays visible, if untranslated.
 */
const delegationStatusLabel = (status: string) => {
  const key = DELEGATION_LABELS[status]
  return key ? text(key) : status
}

/**
 * Gives a list of one line or none, ready to be spread into another list. A count of 3 yields one
 * line; 0, NaN, a missing value or the string '3' yields none.
 */
const countLine = (key: TextKey, count: unknown) =>
  typeof count === 'number' && Number.isFinite(count) && count > 0 ? [text(key, { count })] : []

function localResult(data: EventData): PhaseCardView {
  const files = textsOf(data['filesChanged'])
  // Without `boardCompletion` the empty object makes its three counts undefined, and `countLine`
  // then adds no line for them.
  const board = (data['boardCompletion'] ?? {}) as EventData
  const lines = [
    ...countLine('agents.timeline.filesChangedCount', files.length),
    ...countLine('agents.timeline.subtasksCompleted', board['subtasksCompleted']),
    ...countLine('agents.timeline.checklistCompleted', board['checklistItemsCompleted']),
    ...countLine('agents.timeline.cardsTouched', board['cardsTouched']),
  ]
  return {
    title: text('agents.timeline.localResult'),
    detail: firstActivityText(data, ['diffSummary']) || lines[0] || text('agents.timeline.detailsUnavailable'),
    details: [...lines.slice(1), ...files.slice(0, 4)],
    tone: 'success',
  }
}

/**
 * Builds the function for a title, which later receives the data; this way two events share the
 * logic and differ only in their title key.
 */
const note = (title: TextKey) => (data: EventData) => {
  // The raw type stands in for a missing message. It moves to `meta` only if there is also a
  // message that differs from it, so the same words never appear twice on a card.
  const [message, rawType] = [firstActivityText(data, ['message']), firstActivityText(data, ['rawType'])]
  return {
    title: text(title),
    detail: message || rawType || text('agents.timeline.detailsUnavailable'),
    tone: 'ai' as const,
    ...(message && rawType && rawType !== message && { meta: rawType }),
  }
}
const warning = (title: TextKey) => (data: EventData) => ({
  title: text(title),
  detail: firstActivityText(data, ['message']) || text('agents.timeline.detailsUnavailable'),
  tone: 'warning' as const,
})
/**
 * Has no fallback text, unlike `warning`: without a reason the card shows its title alone.
 */
const reason = (title: TextKey, tone: BadgeVariant) => (data: EventData) => ({
  title: text(title),
  detail: firstActivityText(data, ['reason']),
  tone,
})

/**
 * Keyed by event name. An event that is not listed here still gets a card through the general path
 * of `describeTimelinePhase`.
 */
const PHASES: Record<string, (data: EventData) => PhaseCardView> = {
  delegation_created: (data) => ({
    title: text('agents.timeline.delegationCreated'),
    detail: joined(
      firstActivityText(data, ['targetAgentName', 'targetAgentUserId']),
      firstActivityText(data, ['objective']),
    ),
    meta: firstActivityText(data, ['executionMode']),
    details: [firstActivityText(data, ['projectName']), firstActivityText(data, ['cardTitle'])].filter(Boolean),
    tone: 'ai',
  }),
  // The label and the tone are looked up separately. An empty status reads as unavailable, an
  // unknown one as itself, and both end up with the `warning` tone.
  delegation_status: (data) => {
    const status = firstActivityText(data, ['status'])
    const summary = firstActivityText(data, ['summary'])
    const label = status ? delegationStatusLabel(status) : text('agents.timeline.detailsUnavailable')
    return {
      title: text('agents.timeline.delegationStatus'),
      detail: joined(label, firstActivityText(data, ['objective'])),
      meta: firstActivityText(data, ['agentUserId']),
      details: summary ? [summary] : [],
      tone: DELEGATION_TONES[status] ?? 'warning',
    }
  },
  local_pipeline_resolved: (data) => ({
    title: text('agents.timeline.workflowResolved'),
    detail: workflowResolved(data),
    tone: 'accent',
  }),
  pipeline_waiting_input: (data) => ({
    title: text('agents.timeline.pipelineNeedsInput'),
    detail: firstActivityText(data, ['message', 'reason']),
    tone: 'warning',
  }),
  pipeline_resumed: () => ({
    title: text('agents.timeline.pipelineResumed'),
    detail: text('agents.timeline.pipelineResumedDetail'),
    tone: 'ai',
  }),
  local_runner_fallback: reason('agents.timeline.runnerFallback', 'warning'),
  local_runner_resumed: reason('agents.timeline.runnerResumed', 'ai'),
  local_runner_interrupted: reason('agents.timeline.runnerInterrupted', 'error'),
  local_runner_started: (data) => ({
    title: text('agents.timeline.runnerStarted'),
    detail: runnerStarted(data),
    tone: 'success',
  }),
  local_board_reconciled: (data) => ({
    title: text('agents.timeline.boardProgressUpdated'),
    detail: boardReconciled(data),
    tone: 'success',
  }),
  // This event is made by `buildTimelineItems`, which stores the number of gathered chatter events
  // as `count`.
  codex_internal_activity: ({ count }) => ({
    title: text('agents.timeline.codexInternalActivity'),
    detail: text('agents.timeline.codexInternalActivityDetail', { count: Number(count) }),
    tone: 'default',
    isCompact: true,
  }),
  // Also made by `buildTimelineItems`. The detail tells the full counts while the list stops at
  // eight: with 12 distinct messages it says 12 and shows the first 8. Being collapsible, the list
  // waits behind the card's button.
  codex_diagnostics: ({ count, uniqueCount, messages }) => ({
    title: text('agents.timeline.codexDiagnostics'),
    detail: text('agents.timeline.codexDiagnosticsDetail', { count: Number(count), uniqueCount: Number(uniqueCount) }),
    meta: text('agents.timeline.executionContinued'),
    details: textsOf(messages).slice(0, 8),
    tone: 'default',
    isCompact: true,
    isCollapsible: true,
  }),
  codex_event: note('agents.timeline.codexNote'),
  local_runner_event: note('agents.timeline.runnerNote'),
  codex_stderr: warning('agents.timeline.codexWarning'),
  local_runner_stderr: warning('agents.timeline.runnerWarning'),
  local_result: localResult,
}

/**
 * Makes a readable title from an event name: 'local_cache_ready' becomes 'Cache Ready'. Only a
 * leading `local_` is cut, and the pattern raises the first character of each word. A null name
 * gives a dash.
 */
const humanizeEventName = (event: string | null) =>
  (event ?? '—')
    .replace(/^local_/, '')
    .replaceAll('_', ' ')
    .replace(/(?<!\S)\S/g, (letter) => letter.toUpperCase())

/** Undefined for what is no phase, and for phases that the timeline draws by itself. */
export function describeTimelinePhase({ type, event, data }: TimelineItem): PhaseCardView | undefined {
  if (type !== 'phase' || TIMELINE_SELF_DRAWN_PHASES.has(event)) return undefined
  // The own-property check keeps an event named like an inherited member, for instance `toString`,
  // from being taken for a builder.
  const known = Object.hasOwn(PHASES, event) && PHASES[event]
  if (known) return known(data)
  const name = nameOfEvent(event)
  // An event with a known name may go without a detail, as its title already tells something. One
  // without either says that details are unavailable.
  const detail = wordsOfEvent(event, data) || (name ? '' : text('agents.timeline.detailsUnavailable'))
  return { title: name ?? normalizeActivityText(humanizeEventName(event)), detail, tone: 'default' }
}
