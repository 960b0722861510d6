/*
 * Draws one comment of a card's conversation: avatar, name and time, quoted message, text,
 * attachments, reactions and a toolbar. Authorship decides the side and tint, while permissions
 * and canComment decide what can be done. No state is kept here: clicks go out through the
 * callbacks with the whole comment, and a change shows once new props come in. CommentFiles draws
 * the attachments and CommentTools the toolbar, which leaves out a button when its handler is
 * undefined.
 */
import { Bot } from 'lucide-react'
import type { CardComment } from '../../../api/card-comments.ts'
import { usePermissions } from '../../../contexts/permissions.ts'
import { useText } from '../../../core/i18n.ts'
import { phrase } from '../../../core/names.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { formatShortTimestamp } from '../../../ui/format/date-format.ts'
import { UserAvatar } from '../../../ui/people/UserAvatar.tsx'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import { shortQuote } from '../logic/activity-text.ts'
import type { GuidanceState } from '../logic/feed-entries.ts'
import { MissionReportView } from '../report/MissionReportView.tsx'
import { CommentFiles } from './CommentImages.tsx'
import { CommentTools } from './CommentTools.tsx'
import { reactionTooltip } from '../logic/reactions.ts'

/**
 * Turns the state of a guidance comment into a coloured badge with a robot icon that is hidden
 * from screen readers.
 */
function GuidanceBadge({ state: { status, readsAtStops } }: { state: GuidanceState }) {
  const t = useText()
  // Matters for the status sent alone: the wording then depends on whether the agent reads at its
  // stops. Consumed and unread have one text each.
  const sent = readsAtStops ? 'card.activityFeed.guidanceCheckpoint' : 'card.activityFeed.guidanceSent'
  // The status picks a pair of badge variant and text key. A new status needs its own entry, since
  // destructuring a missing one would throw.
  const [variant, said] = (
    {
      sent: ['ai', sent],
      consumed: ['success', 'card.activityFeed.guidanceConsumed'],
      unread: ['warning', 'card.activityFeed.guidanceUnread'],
    } as const
  )[status]
  return (
    <Badge variant={variant}>
      <Bot aria-hidden />
      {t(said)}
    </Badge>
  )
}

interface Props {
  comment: CardComment
  /** When it was meant for an agent at work. */
  guidanceState: GuidanceState | undefined
  /**
   * Undefined when no user is known; it is compared with the author to find out whether the
   * comment is the reader's own.
   */
  currentUserId: string | undefined
  canComment: boolean
  onReply(comment: CardComment): void
  /**
   * Called both from the reaction pills and from the toolbar's picker. The result is dropped with
   * void, so failures have to be handled by whoever passes the callback.
   */
  onReact(comment: CardComment, emoji: string): unknown
  onDelete(comment: CardComment): unknown
}

/** What somebody has said on a card. */
export function CommentBubble({ comment, guidanceState, currentUserId, canComment, ...actions }: Props) {
  const t = useText()
  const { can } = usePermissions()
  const { authorId, authorName, isAgent, content, replyTo, reactions, attachments, createdAt } = comment
  const isOwn = currentUserId === authorId
  // A moderator may delete any comment, while others need both authorship and the right for their
  // own. This does not depend on canComment, so deleting can stay possible where replying is not.
  const canDelete = can('comment.moderate') || (isOwn && can('comment.delete_own'))
  // Being the reader's own comes before being an agent's, and comments of other people get no box
  // at all.
  const tint = isOwn
    ? 'rounded-lg bg-accent/12 px-3.5 py-2'
    : isAgent
      ? 'rounded-lg border border-ai/24 bg-ai/6 px-3.5 py-2.5'
      : ''
  // Own comments are mirrored to the right, with the name kept for screen readers only. Reaction
  // pills stay visible but disabled without canComment, so counts can still be read, whereas the
  // toolbar loses its reply and reaction buttons entirely.
  return (
    <article className={`group/comment relative flex gap-2.5 ${isOwn ? 'flex-row-reverse' : ''}`}>
      <UserAvatar name={authorName} seed={authorId || authorName} isAgent={isAgent} size="lg" />
      <div className={`flex min-w-0 flex-1 flex-col ${isOwn ? 'items-end pl-8' : 'items-start'}`}>
        <header className="flex max-w-full flex-wrap items-center gap-x-2 gap-y-1">
          <span className={`min-w-0 truncate font-semibold ${isAgent ? 'text-ai-text' : ''} ${isOwn ? 'sr-only' : ''}`}>
            {authorName}
          </span>
          <time dateTime={createdAt} className="shrink-0 text-xs text-faint">
            {formatShortTimestamp(createdAt)}
          </time>
          {guidanceState && <GuidanceBadge state={guidanceState} />}
        </header>
        <div className={`mt-0.5 max-w-full ${isAgent ? 'w-full' : ''} ${tint}`}>
          {replyTo && (
            <blockquote className="mb-1.5 border-l-2 border-line-strong pl-2.5 text-xs leading-4.5 text-muted">
              <p className="font-medium">{replyTo.authorName}</p>
              <p className="line-clamp-2 wrap-anywhere">{shortQuote(replyTo.content)}</p>
            </blockquote>
          )}
          {content && <MissionReportView content={content} />}
          {attachments.length > 0 && <CommentFiles attachments={attachments} />}
        </div>
        {reactions.length > 0 && (
          <ul className="mt-1.5 flex flex-wrap gap-1">
            {reactions.map((reaction) => (
              <li key={reaction.emoji}>
                <Tooltip text={reactionTooltip(reaction, t)} delay={80}>
                  <button
                    type="button"
                    disabled={!canComment}
                    aria-pressed={reaction.reactedByMe}
                    aria-label={phrase(reaction.emoji, ' ', reaction.count)}
                    onClick={() => void actions.onReact(comment, reaction.emoji)}
                    className={`flex h-6 items-center gap-1.5 rounded-full border px-2 text-xs tabular-nums transition ${reaction.reactedByMe ? 'border-accent/40 bg-accent/15 text-accent-text' : 'border-line bg-hover text-muted enabled:hover:border-line-strong'}`}
                  >
                    {reaction.emoji}
                    <span>{reaction.count}</span>
                  </button>
                </Tooltip>
              </li>
            ))}
          </ul>
        )}
      </div>
      <CommentTools
        author={authorName}
        onReply={canComment ? () => actions.onReply(comment) : undefined}
        onReact={canComment ? (emoji) => void actions.onReact(comment, emoji) : undefined}
        onDelete={canDelete ? () => void actions.onDelete(comment) : undefined}
      />
    </article>
  )
}
