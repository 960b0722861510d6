/*
 * Shows the card's priority in a select field, or as a still badge where the card may not be
 * edited. A missing priority has no string of its own, so it becomes 'none' on the way into the
 * select and null again before it is saved.
 */
import type { CardPriority } from '../../../api/cards.ts'
import { useText } from '../../../core/i18n.ts'
import { getPriorityOptions, isSamePriority, PRIORITY_BADGE_CLASSES } from '../../../ui/cards/priority.ts'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { useCardDetail } from '../data/card-context.ts'
import { PropertyCell } from './PropertyCell.tsx'

const NONE = 'none'

export function PriorityRow() {
  const t = useText()
  const { card, can, save } = useCardDetail()
  const options = getPriorityOptions(t).map(({ value, label, dot }) => ({
    value: value ?? NONE,
    label,
    icon: <i aria-hidden className={`size-2 rounded-full ${dot}`} />,
  }))
  // Undefined when the card's priority is not among the options; the badge then has no dot and
  // shows the raw value.
  const shown = options.find(({ value }) => value === (card.priority ?? NONE))
  const look = card.priority ? (PRIORITY_BADGE_CLASSES[card.priority] ?? '') : ''
  const choose = (value: CardPriority | typeof NONE) => {
    const priority = value === NONE ? null : value
    // Choosing the priority the card already has sends nothing. A failed save is swallowed here,
    // and the field goes on showing what the card holds.
    if (!isSamePriority(card.priority, priority)) void save({ priority }).catch(() => {})
  }
  return (
    <PropertyCell label={t('card.priority')} fields={['priority']}>
      {can.edit ? (
        <SelectField
          ariaLabel={t('card.priority')}
          value={card.priority ?? NONE}
          options={options}
          triggerClassName={`quillon-input quillon-input-compact ${look}`}
          onChange={choose}
        />
      ) : (
        <span className={`quillon-input quillon-input-compact flex items-center gap-2 ${look}`}>
          {shown?.icon}
          {shown?.label ?? card.priority}
        </span>
      )}
    </PropertyCell>
  )
}
