import { useState } from 'react'
import { RangeCalendar, type DateRange } from '../dates/RangeCalendar.tsx'

interface Props extends DateRange {
  onChange(dates: DateRange): void
}

/** A card's start and due day, for a submenu: each choice counts at once. */
export function CardDatesMenu({ startDate, dueDate, onChange }: Props) {
  const [dates, setDates] = useState<DateRange>({ startDate, dueDate })
  return (
    <div data-menu-isolated className="flex p-2">
      <RangeCalendar
        {...dates}
        takesFocus
        onSelect={(next) => {
          setDates(next)
          onChange(next)
        }}
      />
    </div>
  )
}
