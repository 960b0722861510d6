/*
 * Lays out the conversation of a card: the entries, a placeholder while they load, and the
 * scrolling area around them. Entries picks a component for each group by its kind and passes the
 * comment callbacks through. Conversation wires the refs and handlers of useReading to the area
 * and offers a button to the end when there is news. The scrolling logic itself lives in that
 * hook, so both refs have to stay on their elements.
 */
import { ArrowDown } from 'lucide-react'
import type { ReactNode } from 'react'
import type { CardComment } from '../../../api/card-comments.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Skeleton, SkeletonCircle } from '../../../ui/Skeleton.tsx'
import type { CardFeedGroup, GuidanceState } from '../logic/feed-entries.ts'
import { AgentRunBubble } from './AgentBubbles.tsx'
import { CommentBubble } from './CommentBubble.tsx'
import { ActivityHistoryItem } from './HistoryItem.tsx'
import type { useReading } from './useReading.ts'

interface EntriesProps {
  groups: readonly CardFeedGroup[]
  /**
   * Keyed by comment id; a comment without an entry gets no badge.
   */
  guidance: ReadonlyMap<string, GuidanceState>
  agentName: string
  currentUserId: string | undefined
  canComment: boolean
  onReply(comment: CardComment): void
  onReact(comment: CardComment, emoji: string): unknown
  onDelete(comment: CardComment): unknown
}

/**
 * The rest props in talk are exactly what CommentBubble needs besides the comment and its
 * guidance. Only a history line directly after another is pulled up: in the gap-4 grid of
 * Conversation, -mt-3 leaves 0.25rem instead of 1rem with Tailwind's default spacing. For the
 * first group, groups[-1] is undefined and no margin is set.
 */
export const Entries = ({ groups, guidance, agentName, ...talk }: EntriesProps) =>
  groups.map((group, at) => (
    // Lines that follow each other stand closer together than messages.
    <div
      key={group.id}
      data-entry={group.id}
      className={group.kind === 'history' && groups[at - 1]?.kind === 'history' ? '-mt-3' : ''}
    >
      {group.kind === 'comment' && (
        <CommentBubble comment={group.comment} guidanceState={guidance.get(group.comment.id)} {...talk} />
      )}
      {group.kind === 'history' && <ActivityHistoryItem activity={group.activity} />}
      {group.kind === 'mission_group' && <AgentRunBubble items={group.items} agentName={agentName} />}
    </div>
  ))

/**
 * Three grey rows of different widths, announced to screen readers as one loading status.
 */
export function EntriesLoading() {
  const t = useText()
  return (
    <div role="status" aria-label={t('card.activityFeed.loading')} className="grid gap-5">
      {['w-1/2', 'w-3/4', 'w-2/3'].map((width) => (
        <div key={width} className="flex gap-2.5">
          <SkeletonCircle className="size-7 shrink-0" />
          <div className="grid flex-1 gap-2 pt-1">
            <Skeleton className="h-3 w-1/4" />
            <Skeleton className={`h-3 ${width}`} />
          </div>
        </div>
      ))}
    </div>
  )
}

interface Props {
  /**
   * Typed from the hook's return value, so that a change there shows up here as a type error. It
   * has to come from the same useReading call for refs, handler and news to belong together.
   */
  reading: ReturnType<typeof useReading>
  label: string
  children: ReactNode
}

/** Scrolls by itself, and keeps to its end while somebody reads there. */
export function Conversation({ reading, label, children }: Props) {
  const t = useText()
  // The button sits outside the scrolling element, in the relative wrapper, so it stays put while
  // the text moves. Its full-width strip ignores the pointer and the button alone takes clicks,
  // which keeps the entries beside it usable. The browser's scroll anchoring is switched off so
  // that it does not shift the position by itself when entries change.
  return (
    <div className="relative flex min-h-0 flex-1 flex-col">
      <div
        ref={reading.area}
        role="region"
        aria-label={label}
        // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- arrows scroll it
        tabIndex={0}
        onScroll={reading.onScroll}
        className="relative min-h-0 flex-1 overflow-y-auto overscroll-contain -outline-offset-2 [overflow-anchor:none]"
      >
        <div ref={reading.content} className="grid gap-4 px-5 py-4">
          {children}
        </div>
      </div>
      {reading.hasNews && (
        <div className="pointer-events-none absolute inset-x-0 bottom-3 flex justify-center">
          <Button size="sm" className="pointer-events-auto shadow-float" onClick={reading.toEnd}>
            <ArrowDown size={14} aria-hidden />
            {t('card.activityFeed.newActivity')}
          </Button>
        </div>
      )}
    </div>
  )
}
