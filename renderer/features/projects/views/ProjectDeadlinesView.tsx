/*
 * Picks the cards that have a due date and are not archived, sorts them by day and lets DatedCards
 * draw them. The mark and colours of a row come from the card's status and its due state as of
 * today.
 */
import { Circle, CircleCheck } from 'lucide-react'
import type { Card } from '../../../api/cards.ts'
import { useText } from '../../../core/i18n.ts'
import { formatDate } from '../../../ui/format/date-format.ts'
import { parseIsoDate, toIsoDate } from '../../../ui/dates/iso-date.ts'
import { getCardDueState } from '../../../ui/dates/due-state.ts'
import { useNow } from '../../../ui/behaviour/useNow.ts'
import { useProjectData } from '../page-context.ts'
import { PROJECT_MODULE_ICONS } from '../toolbar/module-icons.ts'
import { DatedCards } from './DatedCards.tsx'

/**
 * Cuts off a time that follows the day. A missing or blank date gives an empty string, which the
 * filter below drops. Days written as year, month, day sort correctly as plain text.
 */
const dayOf = ({ dueDate }: Card) => dueDate?.trim().slice(0, 10) ?? ''

/** Every card with a due date, the earliest first. */
export default function ProjectDeadlinesView() {
  const t = useText()
  const { cards } = useProjectData()
  const today = toIsoDate(new Date(useNow('day')))
  const Icon = PROJECT_MODULE_ICONS.deadlines
  return (
    <DatedCards
      icon={<Icon aria-hidden />}
      title={t('deadlines.title')}
      hint={t('deadlines.hint')}
      empty={{ title: t('deadlines.empty'), description: t('deadlines.emptyHint') }}
      cards={cards.filter((card) => !card.archived && dayOf(card)).toSorted((a, b) => dayOf(a).localeCompare(dayOf(b)))}
      detailOf={(card) => {
        // Asked before isLate when the mark is coloured, so a done card keeps the success colour.
        // The date's colour goes by isLate alone.
        const isDone = card.status === 'done'
        const isLate = getCardDueState(card, today) === 'overdue'
        const Mark = isDone ? CircleCheck : Circle
        // If the text can't be read as a day, the card keeps its row and only the date is left
        // out.
        const date = parseIsoDate(dayOf(card))
        return {
          mark: (
            <Mark aria-hidden size={16} className={isDone ? 'text-success' : isLate ? 'text-error' : 'text-faint'} />
          ),
          date: date && (
            <time dateTime={dayOf(card)} className={isLate ? 'text-error' : undefined}>
              {formatDate(date, { day: '2-digit', month: 'long', year: 'numeric' })}
            </time>
          ),
        }
      }}
    />
  )
}
