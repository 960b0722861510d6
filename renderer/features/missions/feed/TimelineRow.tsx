/*
 * Draws one entry of an agent's timeline, with its marker, text, time and parts that unfold.
 * `buildMissionTimelineRow` turns an item into title, detail, tone and flags, and both components
 * here draw from what it returns. `MissionTimelineRowView` makes the list row and hands a quiet
 * item to `QuietRow`, which chooses between a failure, a pipeline card and a compact line. A
 * single open state per row unfolds its detail, earlier notes and diagnostic messages together.
 */
import {
  Check,
  CircleAlert,
  CircleHelp,
  Cpu,
  ListTodo,
  LoaderCircle,
  MessageSquare,
  Monitor,
  Workflow,
  X,
  type LucideIcon,
} from 'lucide-react'
import { useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { formatTime } from '../../../ui/format/date-format.ts'
import { firstActivityText } from '../logic/activity-text.ts'
import type { MissionFeedItem } from '../logic/feed-items.ts'
import { buildMissionTimelineRow, type MissionMark } from '../logic/feed-rows.ts'
import { TONE_MARKS } from '../logic/tones.ts'
import { useCardDetail } from '../../cards/public.ts'
import RunFailure from '../failure/RunFailure.tsx'
import { CardPipelineRunCard } from '../pipeline/CardPipelineRunCard.tsx'
import { MissionReportView } from '../report/MissionReportView.tsx'
import { CompactActivityLine } from './CompactActivityLine.tsx'

/**
 * The full `Record` makes the type check fail when a mark is added without an icon.
 */
const ICONS: Record<MissionMark, LucideIcon> = {
  check: Check,
  alert: CircleAlert,
  busy: LoaderCircle,
  cross: X,
  note: MessageSquare,
  plan: ListTodo,
  technical: Cpu,
  workflow: Workflow,
  question: CircleHelp,
  computer: Monitor,
}

/** A row that takes one line, since few want to read it. A failure says what helps. */
export function QuietRow({ item }: { item: MissionFeedItem }) {
  const { assignees } = useCardDetail().card
  const { title, detail, tone } = buildMissionTimelineRow(item)
  // An error without detail has nothing to explain and goes on to the compact line below. The
  // first assignee that is an agent is passed along, or `undefined` if the card has none.
  if (detail && item.kind === 'mission' && item.event.event === 'error')
    return <RunFailure message={detail} agentUserId={assignees.find(({ isAgent }) => isAgent)?.userId} />
  // The empty string means that there is no pipeline to show. Other events end there, and so does
  // a started event whose data yields no id; they all become the compact line.
  const pipelineRunId =
    item.kind === 'mission' && item.event.event === 'pipeline_coordinator_started'
      ? firstActivityText(item.event.data, ['pipelineRunId'])
      : ''
  if (pipelineRunId) return <CardPipelineRunCard pipelineRunId={pipelineRunId} fallbackTitle={title} />
  return <CompactActivityLine label={title} preview={detail} extra={detail} isFailure={tone === 'error'} />
}

interface Props {
  item: MissionFeedItem
  /**
   * The last row draws no line downwards, since no marker follows that it could lead to.
   */
  isLast: boolean
  /** Notes that came right before this one. */
  earlierItems?: readonly MissionFeedItem[]
}

/** One thing that an agent has done, or does. */
export function MissionTimelineRowView({ item, isLast, earlierItems = [] }: Props) {
  const t = useText()
  const [isOpen, setOpen] = useState(false)
  const { title, detail, tone, mark, quiet, markdown, collapsed } = buildMissionTimelineRow(item)
  const Icon = ICONS[mark]
  // Counts the earlier notes only. With three of them the toggle speaks of 3, while the badge says
  // 4 because it includes the note in this row.
  const count = earlierItems.length
  // Items of other kinds get an empty list, so the code below can test and map it without asking
  // for the kind again.
  const messages = item.kind === 'mission_diagnostics' ? item.messages : []
  // Any one of the three is reason enough for the button. A collapsed row with an empty detail
  // gets none, as nothing would unfold. The button stands outside the quiet branch, so quiet rows
  // can have it too.
  const hasToggle = count > 0 || messages.length > 0 || (collapsed && detail !== '')
  // When a row has both earlier notes and details, the label speaks of the notes.
  const toggleLabel = isOpen
    ? t(count ? 'agents.timeline.hideEarlierNotes' : 'agents.timeline.hideDetails')
    : count
      ? t('agents.timeline.showEarlierNotes', { count })
      : t('agents.timeline.showDetails')
  // Such a note shows its detail in the place of the title, in normal weight, and the block below
  // leaves the detail out so that it is not read twice. Markdown keeps its title because the
  // report needs that block. An empty detail keeps the title too, or the row would have no text.
  const isNote = item.kind === 'mission' && mark === 'note' && !markdown && detail !== ''
  return (
    <li className="relative flex gap-3 pb-3 last:pb-0">
      {!isLast && <span aria-hidden className="absolute top-6 bottom-0 left-2.5 w-px bg-line" />}
      <span className={`grid size-5 shrink-0 place-items-center rounded-full ${TONE_MARKS[tone]}`}>
        <Icon size={12} aria-hidden className={mark === 'busy' ? 'animate-spin' : ''} />
      </span>
      <div className="min-w-0 flex-1">
        {quiet ? (
          <QuietRow item={item} />
        ) : (
          <>
            <div className="flex items-start gap-2">
              {/* What a note says matters more than that it is one. */}
              <p className={`min-w-0 flex-1 wrap-anywhere select-text ${isNote ? '' : 'font-medium'}`}>
                {isNote ? detail : title}
              </p>
              {count > 0 && <Badge>{t('agents.timeline.noteClusterCount', { count: count + 1 })}</Badge>}
              {item.createdAt && (
                <time dateTime={item.createdAt} className="shrink-0 text-2xs leading-5 text-faint tabular-nums">
                  {formatTime(item.createdAt, { hour: '2-digit', minute: '2-digit' })}
                </time>
              )}
            </div>
            {detail && !isNote && (!collapsed || isOpen) && (
              <div className="text-xs leading-4.5 text-muted select-text">
                {markdown ? (
                  <MissionReportView content={detail} />
                ) : (
                  <p className="whitespace-pre-wrap wrap-anywhere">{detail}</p>
                )}
              </div>
            )}
          </>
        )}
        {hasToggle && (
          <button
            type="button"
            aria-expanded={isOpen}
            onClick={() => setOpen(!isOpen)}
            className="rounded-xs text-xs leading-5 text-accent-text hover:underline"
          >
            {toggleLabel}
          </button>
        )}
        {isOpen && count > 0 && (
          <ul className="mt-1 grid gap-1 border-l border-line pl-3 text-xs leading-4.5 text-muted select-text">
            {earlierItems.map((earlier) => {
              // Earlier notes go through the same builder, and the title stands in for an empty
              // detail. The browser may skip drawing those out of view; 18px stands for their
              // height until it has measured them.
              const note = buildMissionTimelineRow(earlier)
              return (
                <li
                  key={earlier.id}
                  className="wrap-anywhere [contain-intrinsic-height:auto_18px] [content-visibility:auto]"
                >
                  {note.detail || note.title}
                </li>
              )
            })}
          </ul>
        )}
        {isOpen &&
          messages.map((message) => (
            <p key={message} className="mt-1 font-mono text-2xs leading-4 wrap-anywhere text-muted select-text">
              {message}
            </p>
          ))}
      </div>
    </li>
  )
}
