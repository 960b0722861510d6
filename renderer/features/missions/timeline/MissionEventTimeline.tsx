/*
 * Turns the events of one agent run into a list of marked entries, the newest at the bottom. The
 * events become items, and runner notes are gathered into groups, each of which fills one entry.
 * The last item of a group chooses the mark and the content, and the earlier ones go along to the
 * phase card. Whether the run is live decides which marks turn and whether a waiting line stands
 * below.
 */
import { Bot, Check, Circle, CircleAlert, List, MessageSquare, Pencil, X, type LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import type { MissionEvent } from '../../../api/missions.ts'
import { useText } from '../../../core/i18n.ts'
import { getToolDisplayName } from '../../../ui/approval/tool-name.ts'
import type { BadgeVariant } from '../../../ui/Badge.tsx'
import { MarkdownRenderer } from '../../../ui/markdown/MarkdownRenderer.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { FailureWords } from '../failure/RunFailure.tsx'
import { failureKindOf } from '../failure/failure-kind.ts'
import { normalizeActivityBlock } from '../logic/activity-text.ts'
import { normalizeCancellationMessage } from '../logic/feed-rows.ts'
import { groupRunnerNotes } from '../logic/progress-events.ts'
import { TONE_MARKS, TONE_TEXTS } from '../logic/tones.ts'
import { buildTimelineItems, isNoteItem, type TimelineItem } from './items.ts'
import { LlmCallPanel } from './LlmCallPanel.tsx'
import { TimelinePhaseCard } from './PhaseCard.tsx'

/**
 * These lists only choose an icon and a colour; they don't decide what a tool may do.
 */
const WRITING = ['create_card', 'create_cards_bulk', 'move_card', 'update_card', 'create_mission_document']
const TALKING = ['add_comment', 'assign_card']
/**
 * Anchored at both ends, so only the exact names match: list_cards does, list_cards_extra doesn't.
 */
const READING =
  /^(?:list_(?:projects|columns|cards)|get_(?:card_details|card_comments|card_subtasks|project_members|project_details|labels|mission_documents)|read_mission_document)$/

/**
 * A tool that is in none of the lists still gets the list icon, in the neutral tone.
 */
function toolLook(toolId: string): { Icon: LucideIcon; tone: BadgeVariant } {
  if (WRITING.includes(toolId) || toolId === 'update_mission_document') return { Icon: Pencil, tone: 'warning' }
  if (TALKING.includes(toolId)) return { Icon: MessageSquare, tone: 'ai' }
  return { Icon: List, tone: READING.test(toolId) ? 'accent' : 'default' }
}

/**
 * The icon is null where a spinner takes its place.
 */
type Mark = [tone: BadgeVariant, Icon: LucideIcon | null]
/**
 * Looked up by the name of the event, after steps and working phases have been dealt with. A name
 * missing here gets a neutral circle.
 */
const MARKS: Record<string, Mark> = {
  complete: ['success', Check],
  error: ['error', CircleAlert],
  llm_call: ['accent', MessageSquare],
  cancelled: ['default', X],
  delegation_created: ['ai', Bot],
  delegation_status: ['default', Bot],
  local_pipeline_resolved: ['accent', List],
  local_runner_started: ['success', Bot],
  local_runner_fallback: ['warning', CircleAlert],
  codex_event: ['ai', MessageSquare],
  local_runner_event: ['ai', MessageSquare],
  local_result: ['success', Check],
}
/**
 * Serves twice: for the mark of a phase, and for the colour of its title in Content.
 */
const WORKING: Record<string, BadgeVariant> = { planning: 'accent', reviewing: 'warning', finalizing: 'ai' }

/** Without an icon it turns: the work goes on. */
function markOf(item: TimelineItem, isCurrent: boolean, isLive: boolean): Mark {
  // An open step turns for as long as the run is live, even when it isn't the last entry, so
  // several can turn at once. If the run is over and the step never completed, it gets a plain
  // circle and not an error.
  if (item.type === 'step') {
    if (item.completed) return item.completed.success ? ['success', Check] : ['error', CircleAlert]
    return isLive ? ['ai', null] : ['default', Circle]
  }
  const tone = WORKING[item.event]
  // A phase turns only as the last entry of a live run; once anything follows, it becomes a circle
  // in the same tone.
  if (tone) return [tone, isCurrent ? null : Circle]
  return MARKS[item.event] ?? ['default', Circle]
}

function Words({ text }: { text: unknown }) {
  const words = normalizeActivityBlock(text)
  // Empty words are returned as they are, so no empty Markdown block is rendered.
  return words && <MarkdownRenderer content={words} className="text-xs" headingOffset={3} />
}

const PHASE_TITLES = {
  planning: 'agents.timeline.planning',
  reviewing: 'agents.timeline.reviewing',
  finalizing: 'agents.timeline.postingResult',
} as const

interface ContentProps extends Pick<Props, 'agentUserId'> {
  item: TimelineItem
  /**
   * The other items of the same group, oldest first; empty for a group of one.
   */
  earlier: readonly TimelineItem[]
}

function Content({ item, earlier, agentUserId }: ContentProps) {
  const t = useText()
  const { event, data } = item
  // Steps and terminal items are told apart by type and must come first; the checks after them go
  // by the name of the event.
  if (item.type === 'step') {
    const toolId = typeof data['toolId'] === 'string' ? data['toolId'] : ''
    const { Icon, tone } = toolLook(toolId)
    const reason = data['reasonSummary']
    return (
      <div className="text-xs leading-4.5">
        <p className={`flex items-center gap-1.5 font-medium ${TONE_TEXTS[tone]}`}>
          <Icon size={12} aria-hidden />
          {getToolDisplayName(toolId)}
        </p>
        {typeof reason === 'string' && reason && <p className="wrap-anywhere text-muted select-text">{reason}</p>}
        {item.completed?.error && <p className="wrap-anywhere text-error select-text">{item.completed.error}</p>}
      </div>
    )
  }
  // Any terminal event other than complete is shown as a failure. Its message goes to
  // FailureWords; without one, the summary is all there is to show.
  if (item.type === 'terminal') {
    const isDone = event === 'complete'
    // A missing or unreadable count gives NaN, which becomes 0, and the title then leaves the
    // number out.
    const steps = Number(data['stepsCount']) || 0
    const message = typeof data['message'] === 'string' ? data['message'] : ''
    // “Try again” helps nobody whose agent has to be signed in first: what is known says it better.
    const isKnown = !isDone && failureKindOf(message) !== undefined
    const title = steps ? t('agents.timeline.completedWithSteps', { count: steps }) : t('agents.timeline.completed')
    return (
      <div
        className={`rounded-lg border px-3 py-2 ${isDone ? 'border-success/24 bg-success/8' : 'border-error/24 bg-error/8'}`}
      >
        {!isKnown && (
          <p className={`font-medium ${isDone ? 'text-success' : 'text-error'}`}>
            {isDone ? title : t('common.error')}
          </p>
        )}
        {isDone || !message ? (
          <Words text={data['summary']} />
        ) : (
          <FailureWords message={message} agentUserId={agentUserId} />
        )}
      </div>
    )
  }
  // The three names tested here are exactly the keys of WORKING and PHASE_TITLES, which is what
  // makes the assertion hold. A new phase has to be added in all three places.
  if (event === 'planning' || event === 'reviewing' || event === 'finalizing')
    return <p className={`font-medium ${TONE_TEXTS[WORKING[event]!]}`}>{t(PHASE_TITLES[event])}</p>
  if (event === 'cancelled')
    return (
      <div className="rounded-lg border border-line bg-elevated px-3 py-2">
        <p className="font-medium text-muted">{t('agents.timeline.cancelled')}</p>
        {typeof data['message'] === 'string' && (
          <p className="text-xs wrap-anywhere text-muted select-text">
            {normalizeCancellationMessage(data['message'])}
          </p>
        )}
      </div>
    )
  if (event === 'llm_call') return <LlmCallPanel data={data} />
  // Takes whatever no branch above has claimed, and is the only one to use the earlier items.
  return <TimelinePhaseCard item={item} earlierItems={earlier} />
}

const Waiting = ({ children }: { children: ReactNode }) => (
  <p role="status" className="flex items-center gap-2 text-xs text-muted">
    <Spinner />
    {children}
  </p>
)

interface Props {
  events: readonly MissionEvent[]
  /** The run goes on. */
  isLive: boolean
  /** Whose run it is. */
  agentUserId?: string | undefined
}

/** Everything that one run of an agent tells, from its first event to its last. */
export default function MissionEventTimeline({ events, isLive, agentUserId }: Props) {
  const t = useText()
  // Three notes in one group make a single entry: the third is shown, and the first two go along
  // as its earlier items.
  const groups = groupRunnerNotes(buildTimelineItems(events), isNoteItem)
  if (!groups.length)
    return (
      <div className="grid place-items-center p-6">
        <Waiting>{t('agents.timeline.waitingForEvents')}</Waiting>
      </div>
    )
  // The assertions rely on the return above for an empty list, and on no group being empty. Once
  // the last item is terminal, the waiting line goes, even if isLive is still true.
  const isOver = groups.at(-1)!.at(-1)!.type === 'terminal'
  return (
    <div>
      <ol>
        {groups.map((group, at) => {
          // The newest item speaks for its group, so an entry changes in place as further notes
          // join it.
          const item = group.at(-1)!
          const isLast = at === groups.length - 1
          // The second argument marks the entry now being worked on, the third the run as a whole;
          // phases go by the one, steps by the other.
          const [tone, Icon] = markOf(item, isLive && isLast, isLive)
          return (
            // oxlint-disable-next-line react/no-array-index-key -- entries only ever join at the end
            <li key={`${item.event} ${at}`} className="relative flex gap-3 pb-3">
              {!isLast && <span aria-hidden className="absolute top-5 bottom-0 left-2.5 w-px bg-line" />}
              <span className={`grid size-5 shrink-0 place-items-center rounded-full ${TONE_MARKS[tone]}`}>
                {Icon ? <Icon size={12} aria-hidden /> : <Spinner size={12} />}
              </span>
              <div className="min-w-0 flex-1">
                <Content item={item} earlier={group.slice(0, -1)} agentUserId={agentUserId} />
              </div>
            </li>
          )
        })}
      </ol>
      {isLive && !isOver && <Waiting>{t('agents.timeline.processing')}</Waiting>}
    </div>
  )
}
