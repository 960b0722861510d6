/*
 * Draws one event of the activity feed: who did it, when, what happened and, for a moved mission,
 * the two statuses as tags. The look, the sentence and the status change come from the
 * neighbouring helpers, which read the event's type and details. From these and the given handlers
 * the row works out whether it can be clicked and whether a proposal can be answered in it. It
 * keeps no state of its own beyond the clock.
 */
import type { ReactNode } from 'react'
import type { ToolProposal } from '../../../api/missions.ts'
import type { CockpitEvent, CockpitMissionStatus } from '../../../api/pilotage-records.ts'
import { useText } from '../../../core/i18n.ts'
import { ApprovalButton } from '../../../ui/approval/ApprovalButton.tsx'
import { hueStyle, type Hue } from '../../../ui/format/hues.ts'
import { Tag } from '../../../ui/layout/Tag.tsx'
import { UserAvatar } from '../../../ui/people/UserAvatar.tsx'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import { useNow } from '../../../ui/behaviour/useNow.ts'
import { OpensMark } from '../kit/OpensMark.tsx'
import { formatAgeShort } from '../kit/options.ts'
import { MISSION_STATUS_HUES } from '../logic/mission-risk.ts'
import { eventIconStyle } from './look.ts'
import { eventMetadata, firstMetadataString, metadataString, statusChangeOf } from './metadata.ts'
import { cockpitStatusLabel, eventSummaryText } from './summary.ts'

const MINUTE_MS = 60_000

/**
 * The status comes from free-form details, so the cast proves nothing; one without a hue of its
 * own gets slate.
 */
const statusHue = (status: string): Hue => MISSION_STATUS_HUES[status as CockpitMissionStatus] ?? 'slate'

/**
 * The answers to proposals, which work only together: a row offers a decision when it finds its
 * proposal in the map and has both handlers.
 */
export interface ProposalActions {
  /**
   * Keyed by proposal id. A proposal that is not in here shows as a plain event, without buttons.
   */
  pendingProposals?: ReadonlyMap<string, ToolProposal> | undefined
  onApproveProposal?: ((proposalId: string) => Promise<void>) | undefined
  onRejectProposal?: ((proposalId: string) => Promise<void>) | undefined
}

export interface ActivityFeedItemProps extends ProposalActions {
  event: CockpitEvent
  /**
   * Without a handler the row is plain text, whatever the event points to.
   */
  onEventClick?: ((event: CockpitEvent) => void) | undefined
  /** Only events that lead somewhere can be clicked. */
  requireTargetForClick?: boolean
  /** How many more like it stand behind it. */
  others?: number
  /** A tool at the end of the row. */
  children?: ReactNode
}

/**
 * A target type is enough by itself. Failing that, only a new proposal can lead somewhere, and it
 * needs a project and a card together or else a mission id: a projectId alone gives false.
 */
function leadsSomewhere(event: CockpitEvent) {
  const metadata = eventMetadata(event)
  const has = (key: string) => metadataString(metadata, key) !== ''
  if (event.targetType) return true
  return (
    event.eventType === 'proposal_created' &&
    ((has('projectId') && has('cardId')) || firstMetadataString(metadata, ['cockpitMissionId', 'missionId']) !== '')
  )
}

/** What somebody did, in one row. What an agent asks can be decided right there, once it has been read. */
export function ActivityFeedItem({ event, requireTargetForClick = true, others = 0, ...props }: ActivityFeedItemProps) {
  const t = useText()
  const now = useNow('minute')
  const { pendingProposals, onApproveProposal, onRejectProposal, onEventClick } = props
  const { eventType, actorId, actorName, actorIsAgent, createdAt, targetId } = event
  const { Icon, hue } = eventIconStyle(eventType)
  // A name of nothing but spaces counts as none, and the event is then put down to the system.
  const actor = actorName?.trim() || t('cockpit.activity.system')
  const change = statusChangeOf(event)
  // With a known change the tags show both statuses, so the sentence is asked to leave them out.
  const summary = eventSummaryText(event, change !== null)
  // A time 30 seconds ahead of this clock gives -30000 and still counts as new. An unreadable one
  // gives NaN, which is never below a minute.
  const isNew = now - Date.parse(createdAt) < MINUTE_MS
  // The target id comes first, and an empty one gives way to the id among the details. Other event
  // types are not looked up, even if their details name a proposal.
  const proposal =
    eventType === 'proposal_created'
      ? pendingProposals?.get(targetId || metadataString(eventMetadata(event), 'proposalId'))
      : undefined
  // Only an explicit false withholds the decision; a proposal that says nothing about canReview
  // can be decided.
  const canDecide = proposal && proposal.canReview !== false && onApproveProposal && onRejectProposal
  // In a clickable row the button spreads an invisible layer over the whole item. The approval
  // button and the tool at the end are therefore raised with z-1; without it the layer would take
  // their clicks.
  const isClickable = onEventClick && (!requireTargetForClick || leadsSomewhere(event))
  return (
    <li
      className={`group relative flex gap-2.5 rounded-lg px-2 py-1.5 ${isClickable ? 'transition hover:bg-hover' : ''}`}
    >
      <span className="relative mt-0.5 h-fit shrink-0">
        <UserAvatar name={actor} isAgent={actorIsAgent} seed={actorId ?? actor} />
        <span
          aria-hidden
          style={hueStyle(hue)}
          className="absolute -right-1 -bottom-1 grid size-3.5 place-items-center rounded-full bg-surface text-(--hue)"
        >
          <Icon size={9} />
        </span>
      </span>
      <span className="grid min-w-0 flex-1">
        <span className="flex items-baseline gap-2 text-xs text-muted">
          <span title={actor} className="truncate font-medium text-ink">
            {actor.split(' ')[0]}
          </span>
          <span className="shrink-0 text-faint">
            {isNew ? t('common.timeAgo.justNow') : formatAgeShort(createdAt, now)}
          </span>
          {isClickable && <OpensMark className="ml-auto self-center" />}
        </span>
        <Tooltip text={summary} onlyWhenTruncated>
          {isClickable ? (
            <button
              type="button"
              onClick={() => onEventClick(event)}
              className="block w-full truncate text-left before:absolute before:inset-0 before:rounded-lg"
            >
              <span className="sr-only">{actor} </span>
              {summary}
            </button>
          ) : (
            <span className="block truncate">{summary}</span>
          )}
        </Tooltip>
        {change && (
          <span className="mt-1 flex flex-wrap items-center gap-1.5 text-xs">
            <Tag hue={statusHue(change.from)}>{cockpitStatusLabel(change.from)}</Tag>
            <span aria-hidden>→</span>
            <Tag hue={statusHue(change.to)}>{cockpitStatusLabel(change.to)}</Tag>
          </span>
        )}
        {others > 0 && <span className="text-xs text-faint">{t('cockpit.activity.grouped', { count: others })}</span>}
        {canDecide && (
          <span className="relative z-1 mt-1 w-fit">
            <ApprovalButton
              proposal={proposal}
              onAnswer={(answer) => (answer === 'approve' ? onApproveProposal : onRejectProposal)(proposal.id)}
            />
          </span>
        )}
      </span>
      {props.children && <span className="relative z-1 shrink-0 self-center">{props.children}</span>}
    </li>
  )
}
