/*
 * Shows the cards of the scope in a grid of six weeks and lets them be dragged to another due day.
 * Cards from the page context are first overlaid with the moves still being saved, then grouped by
 * day and handed to the cells, which call back into draw and move. The month comes from useMonth
 * and is turned by the buttons or by the wheel over the grid. While it is leaving, title and grid
 * fade out together.
 */
import { CalendarDays, ChevronLeft, ChevronRight } from 'lucide-react'
import { useState } from 'react'
import { useText } from '../../../../core/i18n.ts'
import { warnOnFailure } from '../../../../core/warnings.ts'
import { Button } from '../../../../ui/Button.tsx'
import { formatDate } from '../../../../ui/format/date-format.ts'
import { getCardDueState } from '../../../../ui/dates/due-state.ts'
import { isoDayOf, toIsoDate, type IsoDate } from '../../../../ui/dates/iso-date.ts'
import { IconButton } from '../../../../ui/IconButton.tsx'
import { PaneEmpty } from '../../../../ui/layout/PaneState.tsx'
import { useNow } from '../../../../ui/behaviour/useNow.ts'
import {
  useCardOperations,
  useProjectData,
  useProjectPlace,
  useScopeData,
  type PlacedCard,
} from '../../page-context.ts'
import { CalendarChip } from './CalendarChip.tsx'
import { CalendarDay } from './CalendarDay.tsx'
import { daysAround, groupByDay, monthOf } from './month.ts'
import { useMonth, useMonthWheel } from './useMonth.ts'

const WEEKDAYS = ['mon', 'tue', 'wed', 'thu', 'fri', 'sat', 'sun'] as const
/**
 * Going back slides the old month up, going on slides it down. The keys are the values of leaving
 * in useMonth, whose delay of 150 ms matches the duration of the transition below.
 */
const LEAVING = { back: 'opacity-0 -translate-y-2', on: 'opacity-0 translate-y-2' }
/**
 * One array for all days without cards, so that they get the same reference at each drawing.
 */
const NO_CARDS: readonly PlacedCard[] = []

/** The cards of the open scope on their due days. */
export default function CalendarView() {
  const t = useText()
  const { isPartial } = useProjectData()
  const { placedCards } = useScopeData()
  const { cardId, openCard } = useProjectPlace()
  const { updateCard } = useCardOperations()
  // Follows the clock by the day, so a calendar left open moves its mark for today and the due
  // states of its cards.
  const today = toIsoDate(new Date(useNow('day')))
  const { month, leaving, turn, showToday } = useMonth(today)
  // State and not a ref, because the grid comes and goes with the empty message. Setting it draws
  // again, and useMonthWheel then puts its listener on the new element.
  const [grid, setGrid] = useState<HTMLElement | null>(null)
  useMonthWheel(grid, turn)
  const [draggedId, setDragged] = useState<string | null>(null)
  /** Cards show on their new days at once, while that is being saved. */
  const [moved, setMoved] = useState<ReadonlyMap<string, IsoDate>>(new Map())

  // Lays the unsaved days over the cards. Without any such move the original list is passed on as
  // it is, with no copying.
  const cards = moved.size
    ? placedCards.map((card) => (moved.has(card.id) ? { ...card, dueDate: moved.get(card.id)! } : card))
    : placedCards
  const days = groupByDay(cards)
  // Counts cards whose due date holds a readable day, in whatever month. The empty message
  // therefore means that the whole scope has none, and not just the month in view.
  const count = placedCards.filter((card) => isoDayOf(card.dueDate)).length
  // Takes the id from the drop, which may be any dragged text: an unknown id ends at the check
  // below.
  const move = (id: string, day: IsoDate) => {
    // Its button is gone from the old day before it could say that the drag has ended.
    setDragged(null)
    const card = cards.find((other) => other.id === id)
    // Compares with the overlaid day, not the saved one. A card on its way from the 5th to the 8th
    // can thus be dropped back on the 5th, while a second drop on the 8th sends nothing.
    if (!card || !updateCard || isoDayOf(card.dueDate) === day) return
    setMoved((now) => new Map(now).set(id, day))
    // The overlay goes whether saving worked or failed, and after a failure the card stands on its
    // stored day again. It is removed only if it still holds this day: if a card goes to the 8th
    // and then to the 9th, the end of the first request finds the 9th and leaves it for the
    // second.
    updateCard(id, { dueDate: day })
      .catch(warnOnFailure('calendar due date move'))
      .finally(() =>
        setMoved((now) => (now.get(id) === day ? new Map([...now].filter(([other]) => other !== id)) : now)),
      )
  }

  // Called by CalendarDay for the cards it has drawn so far. The comparison of isAside with false
  // keeps a card without a readable day from counting as one of another month.
  const draw = (card: PlacedCard) => (
    <CalendarChip
      key={card.id}
      card={card}
      due={getCardDueState(card, today)}
      isAside={isoDayOf(card.dueDate)?.startsWith(month) === false}
      isOpen={card.id === cardId}
      isDragged={card.id === draggedId}
      canMove={updateCard !== undefined}
      onOpen={() => openCard(card.id)}
      onDrag={(isDragged) => setDragged(isDragged ? card.id : null)}
    />
  )
  // Shared by the heading and the weeks, so that both fade as one. Without a month on its way no
  // class hides them, and the new one fades in.
  const motion = `transition duration-150 ${leaving ? LEAVING[leaving] : ''}`
  return (
    <div className="flex min-h-0 flex-1 flex-col px-4">
      <header className="flex h-12 shrink-0 items-center gap-1">
        <IconButton icon={<ChevronLeft />} label={t('datePicker.prevMonth')} onClick={() => turn(-1)} />
        <IconButton icon={<ChevronRight />} label={t('datePicker.nextMonth')} onClick={() => turn(1)} />
        <h2 aria-live="polite" className={`mx-2 text-base font-semibold capitalize ${motion}`}>
          {formatDate(`${month}-01`, { month: 'long', year: 'numeric' })}
        </h2>
        <Button variant="secondary" size="sm" aria-label={t('datePicker.goToToday')} onClick={showToday}>
          {t('datePicker.today')}
        </Button>
        <span className="ml-auto text-xs text-muted">{!isPartial && t('calendar.scheduledCards', { count })}</span>
      </header>
      {count === 0 && !isPartial ? (
        <PaneEmpty
          icon={<CalendarDays aria-hidden />}
          title={t('calendar.noScheduledCards')}
          description={t('calendar.noScheduledCardsHint')}
        />
      ) : (
        <div
          ref={setGrid}
          role="table"
          aria-label={t('calendar.label')}
          className="mb-4 flex min-h-0 flex-1 flex-col overflow-y-auto rounded-lg border border-line"
        >
          <div role="row" className="grid shrink-0 grid-cols-7">
            {WEEKDAYS.map((weekday) => (
              <span key={weekday} role="columnheader" className="py-1.5 text-center text-2xs font-medium text-faint">
                {t(`datePicker.weekday.${weekday}`)}
              </span>
            ))}
          </div>
          <div className={`grid min-h-0 flex-1 auto-rows-[minmax(72px,1fr)] ${motion}`}>
            {Array.from({ length: 6 }, (_, week) => (
              // oxlint-disable-next-line react/no-array-index-key -- a week is its place
              <div key={week} role="row" className="-ml-px grid min-h-0 grid-cols-7 grid-rows-[minmax(0,1fr)]">
                {daysAround(month)
                  .slice(week * 7, week * 7 + 7)
                  .map((day, at) => {
                    // Decides the look and also the drop: days of the neighbouring months show
                    // their cards but take none. Within a week, places 5 and 6 are Saturday and
                    // Sunday, since the grid begins on Monday.
                    const isInside = monthOf(day) === month
                    return (
                      <CalendarDay
                        key={day}
                        number={Number(day.slice(-2))}
                        label={formatDate(day, { day: 'numeric', month: 'long' })}
                        look={isInside ? (at > 4 ? 'weekend' : 'weekday') : 'outside'}
                        isToday={day === today}
                        cards={days.get(day) ?? NO_CARDS}
                        draw={draw}
                        onDrop={isInside && updateCard ? (id) => move(id, day) : undefined}
                      />
                    )
                  })}
              </div>
            ))}
          </div>
        </div>
      )}
    </div>
  )
}
