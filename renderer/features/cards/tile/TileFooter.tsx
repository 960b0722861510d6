/*
 * Draws the bottom line of a tile: counts, the state of the agent, the assignees and the quick
 * tools. `TileFooter` first decides whether there is anything to tell; if not, it returns the bare
 * tools without the dividing line. Counts of zero are left out one by one.
 */
import { Clock, ListTree, LoaderCircle, MessageSquare, Paperclip, SquareCheck, type LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import type { Card, ChecklistItem } from '../../../api/cards.ts'
import { useText } from '../../../core/i18n.ts'
import { displayName } from '../../../ui/people/assignees.ts'
import { AvatarStack } from '../../../ui/people/AvatarStack.tsx'

/**
 * Limits the avatars only; the number beside the name counts everybody after the first.
 */
const FACES = 3

interface CountProps {
  icon: LucideIcon
  colour?: string
  children: ReactNode
}

const Count = ({ icon: Icon, colour = '', children }: CountProps) => (
  <span className={`flex items-center gap-1 ${colour}`}>
    <Icon size={12} aria-hidden />
    {children}
  </span>
)

function Assignees({ assignees }: Pick<Card, 'assignees'>) {
  // The assertion holds because `TileFooter` renders this only for a list that isn't empty. With
  // four people it shows three faces and the first name followed by +3.
  const first = assignees[0]!
  return (
    <span className="flex min-w-0 items-center gap-1.5">
      <AvatarStack people={assignees.slice(0, FACES)} />
      <span className="truncate">
        {displayName(first)}
        {assignees.length > 1 && ` +${assignees.length - 1}`}
      </span>
    </span>
  )
}

interface Props {
  card: Card
  items: readonly ChecklistItem[]
  tools: ReactNode
}

/** What a card holds, how its agent stands and whose it is. */
export function TileFooter({ card, items, tools }: Props) {
  const t = useText()
  const { subtaskCount, subtaskDoneCount, commentCount, attachmentCount, assignees, activeMissionStatus } = card
  // A card that waits for somebody keeps its footer even if there is nothing to count.
  const needsSomebody = card.cardAttentionState !== 'none' || card.pendingApprovalCount > 0
  // One sum is enough, as it only matters whether at least one of them is above zero.
  const hasAny = items.length + subtaskCount + commentCount + attachmentCount + assignees.length > 0
  // Compared with the full length below: 4 of 4 turns the count to the success colour, 1 of 4
  // leaves it plain.
  const done = items.filter((item) => item.done).length
  if (!hasAny && !needsSomebody) return tools
  return (
    <div className="flex flex-wrap items-center gap-x-3 gap-y-1 border-t border-line pt-2 text-2xs leading-4 text-muted tabular-nums">
      {items.length > 0 && (
        <Count icon={SquareCheck} {...(done === items.length && { colour: 'text-success' })}>
          {done}/{items.length}
        </Count>
      )}
      {subtaskCount > 0 && (
        <Count icon={ListTree}>
          {subtaskDoneCount}/{subtaskCount}
        </Count>
      )}
      {commentCount > 0 && <Count icon={MessageSquare}>{commentCount}</Count>}
      {attachmentCount > 0 && <Count icon={Paperclip}>{attachmentCount}</Count>}
      {activeMissionStatus === 'running' && (
        <Count icon={LoaderCircle} colour="text-ai-text [&>svg]:animate-spin">
          {t('agent.action.running')}
        </Count>
      )}
      {activeMissionStatus === 'queued' && (
        <Count icon={Clock} colour="text-warning">
          {t('agent.inQueue')}
        </Count>
      )}
      {assignees.length > 0 && <Assignees assignees={assignees} />}
      {tools}
    </div>
  )
}
