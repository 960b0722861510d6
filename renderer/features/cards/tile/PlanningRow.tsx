/*
 * Writes a card's priority, start and due date in one row, each part only if it is set. The due
 * date takes its wording and colour from its state relative to `today`.
 */
import type { Card } from '../../../api/cards.ts'
import { useText } from '../../../core/i18n.ts'
import { getPriorityLabel, PRIORITY_DOT_CLASSES, PRIORITY_TEXT_CLASSES } from '../../../ui/cards/priority.ts'
import { formatShortDate } from '../../../ui/format/date-format.ts'
import { getCardDueState } from '../../../ui/dates/due-state.ts'
import { isoDayOf, type IsoDate } from '../../../ui/dates/iso-date.ts'

/**
 * Text key and colour class for each due state. `none` also serves when `getCardDueState` gives
 * null or undefined.
 */
const DUE = {
  overdue: ['card.planning.overdueWithDue', 'text-error'],
  due_soon: ['card.planning.dueSoonWithDue', 'text-warning'],
  none: ['card.planning.dueWithDate', ''],
} as const

/**
 * A text in which no day can be found is formatted as it stands.
 */
const dayOf = (date: string) => formatShortDate(isoDayOf(date) ?? date)

/** How urgent a card is, and from when until when. */
export function PlanningRow({ card, today }: { card: Card; today: IsoDate }) {
  const t = useText()
  const { priority, startDate, dueDate } = card
  if (!priority && !startDate && !dueDate) return null
  // Used only where a due date exists. Due on 2027-03-05 with today 2027-03-06 is `overdue` and
  // reads "Overdue since Mar 5" in the error colour.
  const [due, colour] = DUE[getCardDueState(card, today) ?? 'none']
  return (
    <div className="flex flex-wrap items-center gap-x-3 gap-y-1 text-xs leading-4 text-muted">
      {priority && (
        <span className={`flex items-center gap-1.5 font-medium ${PRIORITY_TEXT_CLASSES[priority]}`}>
          <i aria-hidden className={`size-1.5 rounded-full ${PRIORITY_DOT_CLASSES[priority]}`} />
          {getPriorityLabel(t, priority)}
        </span>
      )}
      {startDate && <span>{t('card.planning.startWithDate', { date: dayOf(startDate) })}</span>}
      {dueDate && <span className={colour}>{t(due, { date: dayOf(dueDate) })}</span>}
    </div>
  )
}
