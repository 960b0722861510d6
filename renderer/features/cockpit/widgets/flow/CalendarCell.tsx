/*
 * Draws one day of the month grid as a toggle button and reports a click through onSelect. It
 * holds no state: the grid decides which day is selected, today or outside the month. What the
 * dots show by colour is also put into words, in the button's label and in a tooltip.
 */
import type { CalendarEntry } from '../../../../api/cockpit-data.ts'
import { useText } from '../../../../core/i18n.ts'
import { formatCalendarDay, formatDate } from '../../../../ui/format/date-format.ts'
import type { IsoDate } from '../../../../ui/dates/iso-date.ts'
import { hueStyle } from '../../../../ui/format/hues.ts'
import { formatNumber } from '../../../../ui/format/number-format.ts'
import { Tooltip } from '../../../../ui/Tooltip.tsx'
import { DUE_PRIORITIES, DUE_PRIORITY_HUES } from './due-priorities.ts'

interface Props {
  day: IsoDate
  entries: readonly CalendarEntry[]
  /**
   * False while the entries of the month are not there. An empty day then says nothing, where it
   * would otherwise be called free.
   */
  isKnown: boolean
  /**
   * The most dots to draw; the rest becomes a number. With 7 entries and 4 dots the cell shows
   * four dots and +3.
   */
  dots: number
  /** Too low for dots below the date: they stand beside it. */
  isLow: boolean
  isToday: boolean
  /**
   * Only makes the text fainter: the day can still be chosen.
   */
  isOutside: boolean
  isSelected: boolean
  onSelect(): void
}

/** One day, with a dot for each of its first cards. */
export function CalendarCell(props: Props) {
  const { day, entries, isKnown, dots, isLow, isToday, isOutside, isSelected, onSelect } = props
  const t = useText()
  const due = entries.length
    ? t('cockpit.widgets.dueCount', { count: entries.length })
    : isKnown
      ? t('cockpit.widgets.dueFree')
      : ''
  // A priority without entries gives an empty array, which flatMap drops, so the tooltip names
  // only those that occur, in the order of DUE_PRIORITIES.
  const kinds = DUE_PRIORITIES.flatMap((priority) => {
    const count = entries.filter((entry) => entry.priority === priority).length
    return count ? `${formatNumber(count)} ${t(`cockpit.widgets.priority.${priority}`)}` : []
  })
  const name = formatCalendarDay(day)
  // Kept apart because it is returned either bare or inside the tooltip. The dots are hidden from
  // screen readers, as aria-label has the count.
  const cell = (
    <button
      type="button"
      // One stop for the whole month: the arrows go from day to day.
      tabIndex={isSelected ? 0 : -1}
      aria-pressed={isSelected}
      aria-current={isToday ? 'date' : undefined}
      aria-label={[name, isToday && t('cockpit.widgets.calendar.today'), due].filter(Boolean).join(', ')}
      onClick={onSelect}
      className={`flex size-full min-h-0 items-center overflow-hidden rounded-sm border py-0.5 text-xs transition ${isLow ? 'justify-center gap-px' : 'flex-col justify-between'} ${isSelected ? 'border-blue bg-blue/10' : 'border-transparent hover:bg-hover'} ${isOutside ? 'text-faint' : ''}`}
    >
      <span
        className={`grid place-items-center rounded-full leading-4 tabular-nums ${isLow && !isToday ? '' : 'min-w-5 px-1'} ${isToday ? 'bg-accent-fill font-semibold text-white' : ''}`}
      >
        {formatDate(day, { day: 'numeric' })}
      </span>
      {entries.length > 0 && (
        <span aria-hidden className="flex max-w-full items-center gap-px overflow-hidden text-3xs text-muted">
          {entries.slice(0, dots).map(({ id, priority }) => (
            <i
              key={id}
              style={hueStyle(DUE_PRIORITY_HUES[priority])}
              className="size-1.5 shrink-0 rounded-full bg-(--hue)"
            />
          ))}
          {entries.length > dots && `+${formatNumber(entries.length - dots)}`}
        </span>
      )}
    </button>
  )
  // A day without entries has no kinds to list, so it goes without a tooltip.
  return entries.length ? (
    <Tooltip text={`${name}: ${due} (${kinds.join(' · ')})`} className="min-h-0 min-w-0">
      {cell}
    </Tooltip>
  ) : (
    cell
  )
}
