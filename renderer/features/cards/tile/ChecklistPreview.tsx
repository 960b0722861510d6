/*
 * Shows the progress of a whole checklist and its first few steps as checkboxes. It keeps no state
 * and doesn't sort: the caller passes `items` in display order, gets the pressed item through
 * `onToggle` and shows the result by passing new items.
 */
import type { ChecklistItem } from '../../../api/cards.ts'
import { useText } from '../../../core/i18n.ts'
import { Checkbox } from '../../../ui/Checkbox.tsx'
import { ProgressBar } from '../../../ui/ProgressBar.tsx'

const SHOWN = 3

interface Props {
  items: readonly ChecklistItem[]
  /**
   * When undefined, the boxes are disabled but keep their full opacity, so they still read as a
   * plain list.
   */
  onToggle: ((item: ChecklistItem) => void) | undefined
}

/** The first steps of a card, to tick off without opening it. */
export function ChecklistPreview({ items, onToggle }: Props) {
  const t = useText()
  // Zero or negative for up to three steps, which hides the last line; four steps give 1.
  const left = items.length - SHOWN
  return (
    <div className="grid gap-1">
      <ProgressBar done={items.filter(({ done }) => done).length} total={items.length} showCount={false} />
      <ul className="text-xs leading-5.5">
        {items.slice(0, SHOWN).map((item) => (
          <li key={item.id} className="flex items-center gap-2">
            <Checkbox
              checked={item.done}
              ariaLabel={item.title}
              disabled={!onToggle}
              onChange={() => onToggle?.(item)}
              className="disabled:opacity-100"
            />
            <span className={`truncate ${item.done ? 'text-faint line-through' : 'text-muted'}`}>{item.title}</span>
          </li>
        ))}
        {left > 0 && <li className="pl-6 text-2xs text-faint">{t('common.moreItems', { count: left })}</li>}
      </ul>
    </div>
  )
}
