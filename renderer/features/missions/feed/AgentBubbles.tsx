import { useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { formatShortTimestamp } from '../../../ui/format/date-format.ts'
import { UserAvatar } from '../../../ui/people/UserAvatar.tsx'
import { isRunnerNoteItem, type MissionFeedItem } from '../logic/feed-items.ts'
import { buildMissionTimelineRow } from '../logic/feed-rows.ts'
import { groupRunnerNotes } from '../logic/progress-events.ts'
import { MissionTimelineRowView, QuietRow } from './TimelineRow.tsx'

/** A long run takes the page seconds to draw whole: its older steps come when somebody asks for them. */
const STEP = 100

interface Props {
  items: readonly MissionFeedItem[]
  agentName: string
}

/** What an agent did between two other things: one message, a row a step. */
export function AgentRunBubble({ items, agentName }: Props) {
  const t = useText()
  const groups = groupRunnerNotes(items, isRunnerNoteItem)
  // From the same step on while others join them: nothing moves away from whoever reads there.
  const [first, setFirst] = useState(() => Math.max(0, groups.length - STEP))
  if (groups.every((group) => group.length === 1 && buildMissionTimelineRow(group[0]!).quiet))
    return items.map((item) => <QuietRow key={item.id} item={item} />)
  const begin = items.find(({ createdAt }) => createdAt)?.createdAt
  return (
    <div className="flex gap-2.5">
      <UserAvatar isAgent size="lg" />
      <div className="min-w-0 flex-1">
        <p className="flex items-baseline gap-2">
          <span className="min-w-0 truncate font-semibold text-ai-text">{agentName}</span>
          {begin && (
            <time dateTime={begin} className="shrink-0 text-xs text-faint">
              {formatShortTimestamp(begin)}
            </time>
          )}
        </p>
        <ul className="mt-1.5 rounded-lg border border-ai/24 bg-ai/6 p-3">
          {first > 0 && (
            <li className="pb-2">
              <Button variant="ghost" size="sm" className="-ml-3" onClick={() => setFirst(Math.max(0, first - STEP))}>
                {t('card.activity.earlierSteps', { count: first })}
              </Button>
            </li>
          )}
          {groups.slice(first).map((group, at) => (
            <MissionTimelineRowView
              // The first of the notes stays while others join them.
              key={group[0]!.id}
              item={group.at(-1)!}
              earlierItems={group.slice(0, -1)}
              isLast={first + at === groups.length - 1}
            />
          ))}
        </ul>
      </div>
    </div>
  )
}

/** An agent is about to answer. */
export function AgentTypingBubble({ agentName, label }: { agentName: string; label: string }) {
  return (
    <div role="status" aria-live="polite" className="flex items-center gap-2.5">
      <UserAvatar isAgent size="lg" name={agentName} />
      <p className="flex min-w-0 items-center gap-2 rounded-lg border border-ai/24 bg-ai/6 px-3 py-1.5 text-muted">
        <span aria-hidden className="flex gap-1">
          {[0, 180, 360].map((delay) => (
            <span
              key={delay}
              style={{ animationDelay: `${delay}ms` }}
              className="size-1.5 rounded-full bg-ai motion-safe:animate-pulse"
            />
          ))}
        </span>
        {label}
      </p>
    </div>
  )
}

/** The agent has not said anything yet. */
export function WaitingLine() {
  const t = useText()
  return <AgentTypingBubble agentName="" label={t('card.missionActivity.waitingBody')} />
}
