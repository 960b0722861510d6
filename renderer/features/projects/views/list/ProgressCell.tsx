/*
 * Draws the small figures of a card's row: a bar for subtasks, one for checklist items, then the
 * numbers of comments and files. What counts zero is left out, so a card without any of them gives
 * an empty span. Both bars share ProgressMiniBar, which turns done and total into tip, width and
 * text.
 */
import { MessageSquare, Paperclip } from 'lucide-react'
import type { Card } from '../../../../api/cards.ts'
import type { Translate } from '../../../../core/i18n.ts'

interface BarProps {
  name: string
  done: number
  total: number
  /**
   * The class that colours the filled part. The figures beside the bar turn to the success colour
   * at 100 percent whichever ink is given.
   */
  ink: string
}

/** So much of something is done: a bar that says in its tip of what. */
function ProgressMiniBar({ name, done, total, ink }: BarProps) {
  // 2 of 3 gives 67. The test for a total of 0 avoids a division that would put NaN into the width
  // and the tip.
  const percent = total ? Math.round((done / total) * 100) : 0
  return (
    <span title={`${name} : ${done}/${total} (${percent}%)`} className="flex flex-1 items-center gap-0.5">
      <span className="h-1 min-w-2.5 flex-1 overflow-hidden rounded-full bg-press">
        <span className={`block h-full ${ink}`} style={{ width: `${percent}%` }} />
      </span>
      <span className={percent === 100 ? 'text-success' : ''}>
        {done}/{total}
      </span>
    </span>
  )
}

interface Props {
  card: Card
  t: Translate
}

/** How far a card's parts are, and how much was said and added to it. */
export function ProgressCell({ card, t }: Props) {
  const { checklist, subtaskCount, subtaskDoneCount, commentCount, attachmentCount } = card
  // The checklist may be absent and is counted here, whereas subtasks arrive already counted on
  // the card.
  const items = checklist ?? []
  return (
    <span className="flex items-center gap-1 text-2xs text-muted tabular-nums">
      {subtaskCount > 0 && (
        <ProgressMiniBar name={t('listView.subtasks')} done={subtaskDoneCount} total={subtaskCount} ink="bg-accent" />
      )}
      {items.length > 0 && (
        <ProgressMiniBar
          name={t('listView.checklist')}
          done={items.filter(({ done }) => done).length}
          total={items.length}
          ink="bg-success"
        />
      )}
      {commentCount > 0 && (
        <span title={t('listView.comments', { count: commentCount })} className="flex items-center gap-0.5">
          <MessageSquare size={11} aria-hidden />
          {commentCount}
        </span>
      )}
      {attachmentCount > 0 && (
        <span title={t('listView.files', { count: attachmentCount })} className="flex items-center gap-0.5">
          <Paperclip size={11} aria-hidden />
          {attachmentCount}
        </span>
      )}
    </span>
  )
}
