/*
 * Shows the priorities as radio items of which one takes the Tab key, and reports each choice at
 * once. A click or a key ends in `choose`, which notes the place reached and calls the owner. The
 * check mark follows the owner's value, while the next arrow key counts from the noted place until
 * that value changes.
 */
import { useState, type KeyboardEvent } from 'react'
import type { CardPriority } from '../../api/cards.ts'
import { useText } from '../../core/i18n.ts'
import { Tooltip } from '../Tooltip.tsx'
import { getPriorityOptions, isSamePriority } from './priority.ts'

interface Props {
  value: CardPriority | null | undefined
  onChange(priority: CardPriority | null): void
}

/**
 * Adding `count - 1` instead of subtracting 1 keeps the remainder from going negative: with four
 * options, left from 0 gives 3. Other keys give undefined and pass through.
 */
const targetOf = (key: string, at: number, count: number) =>
  ({ ArrowRight: (at + 1) % count, ArrowLeft: (at + count - 1) % count, Home: 0, End: count - 1 })[key]

/** The four priorities in a row of dots, for a menu: a choice counts at once. */
export function PriorityPicker({ value, onChange }: Props) {
  const t = useText()
  const options = getPriorityOptions(t)
  const current = options.findIndex((option) => isSamePriority(value, option.value))
  /** Where the keys went while the card's own priority is still the old one. */
  const [reached, setReached] = useState({ from: value, at: current })
  // The noted place holds only against the value it was noted with; a new value from the owner
  // makes the checked option count again.
  const at = reached.from === value ? reached.at : current

  const choose = (next: number) => {
    // Lets a second key press go on before the owner has answered: two presses to the right from
    // none report low, then medium.
    setReached({ from: value, at: next })
    onChange(options[next]!.value)
  }
  const onKeyDown = (event: KeyboardEvent<HTMLElement>) => {
    const next = targetOf(event.key, at, options.length)
    if (next === undefined) return
    event.preventDefault()
    event.stopPropagation()
    // Looks the items up by role in document order, so the group must hold them in the order of
    // `options` and no others.
    event.currentTarget.querySelectorAll<HTMLElement>('[role="menuitemradio"]')[next]?.focus()
    choose(next)
  }
  return (
    <div className="flex h-9 items-center gap-2 pr-1.5 pl-2.5">
      <span className="min-w-0 flex-1 truncate">{t('card.priority')}</span>
      {/* oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- the keys belong to its items */}
      <div role="group" aria-label={t('card.priority')} className="flex" onKeyDown={onKeyDown}>
        {options.map((option, index) => (
          <Tooltip key={option.id} text={option.label}>
            <button
              type="button"
              id={option.id}
              role="menuitemradio"
              aria-checked={index === current}
              aria-label={option.label}
              tabIndex={index === at ? 0 : -1}
              className="grid size-7 place-items-center rounded-sm transition hover:bg-press focus:bg-press"
              onMouseDown={(event) => event.preventDefault()}
              onClick={() => choose(index)}
            >
              <i
                aria-hidden
                className={`size-2.5 rounded-full ${option.dot} ${index === current ? 'ring-2 ring-ink/70 ring-offset-2 ring-offset-overlay' : 'opacity-35'}`}
              />
            </button>
          </Tooltip>
        ))}
      </div>
    </div>
  )
}
