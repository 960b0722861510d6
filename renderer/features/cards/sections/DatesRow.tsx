/*
 * Shows the start and due date of a card as one range, which is locked for those who may not edit.
 */
import { useText } from '../../../core/i18n.ts'
import { DateRangeField } from '../../../ui/dates/DateRangeField.tsx'
import { useCardDetail } from '../data/card-context.ts'
import { PropertyCell } from './PropertyCell.tsx'

/** When the card starts and when it is due. */
export function DatesRow() {
  const t = useText()
  const { card, can, save } = useCardDetail()
  // A change sends both dates together, even if only one differs. The empty catch keeps a failed
  // save from ending as an unhandled rejection.
  return (
    <PropertyCell label={t('card.dates')} fields={['startDate', 'dueDate']}>
      <DateRangeField
        startDate={card.startDate}
        dueDate={card.dueDate}
        disabled={!can.edit}
        size="compact"
        onChange={({ startDate, dueDate }) => void save({ startDate, dueDate }).catch(() => {})}
      />
    </PropertyCell>
  )
}
