/*
 * Shows and edits the card limit of a column, which may be absent. Without a limit there is a
 * button that sets a first one from the current count; with one there are step buttons, a field
 * for typing, a button to clear it, and a bar of how full the column is. Changes are passed on as
 * functions from the current limit to the next, and the component keeps no copy of the limit
 * itself. The buttons use the plain change, while the typed field uses the variant that answers
 * whether it was saved.
 */
import { CircleHelp, Minus, Plus } from 'lucide-react'
import { useState } from 'react'
import { useLanguage, useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { typeOver } from '../../../ui/behaviour/text-entry.ts'
import { Button } from '../../../ui/Button.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import { CommittedInput } from './CommittedInput.tsx'
import { asLimit, firstLimit, readLimit, roomOf } from './limit.ts'

interface Props {
  /**
   * Null means that there is no limit, and it decides which of the two forms is shown.
   */
  limit: number | null
  count: number
  /**
   * The function gets the limit as it stands when the change is applied, so it must work from its
   * argument and not from the rendered prop.
   */
  onChange(change: (limit: number | null) => number | null): void
  /** The same, and answers whether it was saved. */
  save(change: (limit: number | null) => number | null): Promise<boolean>
}

/** How many cards a column should hold at most. */
export function ColumnLimit({ limit, count, onChange, save }: Props) {
  const t = useText()
  const language = useLanguage()
  // One calculation feeds the badge, the bar and the line below it, so they agree on when the
  // column is full.
  const { isFull, left, fill } = roomOf(count, limit)
  // True from pressing the button for a first limit until the field gets the focus. Meanwhile the
  // field carries the typeOver ref, which a column that already had a limit does not need.
  const [isNew, setNew] = useState(false)
  // Steps from the limit passed in: at 5, pressing minus asks asLimit for 4. If the limit has been
  // cleared in the meantime, it stays null and no number is made up.
  const step = (by: 1 | -1) => onChange((now) => (now === null ? now : asLimit(now + by)))
  return (
    <section className="grid gap-2">
      <SectionHeading level={3} title={t('column.wipLimit')}>
        <Tooltip text={t('column.wipLimitHint')}>
          <button type="button" aria-label={t('column.wipLimitHint')} className="rounded-sm text-faint">
            <CircleHelp size={14} aria-hidden />
          </button>
        </Tooltip>
        <Badge variant={limit === null ? 'default' : isFull ? 'warning' : 'accent'}>
          {limit === null ? t('column.noWipLimitShort') : `${count}/${limit}`}
        </Badge>
      </SectionHeading>
      {limit === null ? (
        <>
          <Button
            variant="secondary"
            className="justify-self-start"
            onClick={() => {
              // Set along with the change, so that the mark is there when the field first appears;
              // setting it later would miss the mounting of the input.
              setNew(true)
              // Ignores the old value, which is null here, and starts from the number of cards in
              // the column.
              onChange(() => firstLimit(count))
            }}
          >
            <Plus size={14} aria-hidden />
            {t('column.setCardLimit')}
          </Button>
          <p className="text-xs text-muted">{t('column.cardLimitEmptyHint')}</p>
        </>
      ) : (
        <>
          <div className="flex items-center gap-2">
            <IconButton
              variant="subtle"
              icon={<Minus />}
              label={t('column.decreaseCardLimit')}
              disabled={limit <= 1}
              onClick={() => step(-1)}
            />
            <div className="w-16">
              <CommittedInput
                ref={isNew ? typeOver : undefined}
                onFocus={() => setNew(false)}
                aria-label={t('column.wipLimit')}
                inputMode="numeric"
                className="quillon-input-compact text-center tabular-nums"
                value={String(limit)}
                onCommit={(typed) => {
                  // Reading depends on the language of the interface, so the text must not be
                  // turned into a number by hand here.
                  const next = readLimit(typed, language)
                  // Undefined stands for text that gave no limit, and nothing is saved. Otherwise
                  // the promise from save tells the field whether the value was accepted.
                  return next === undefined ? undefined : save(() => next)
                }}
              />
            </div>
            <span className="text-muted">{t('column.cardsUnit', { count: limit })}</span>
            <IconButton
              variant="subtle"
              icon={<Plus />}
              label={t('column.increaseCardLimit')}
              onClick={() => step(1)}
            />
            <Button variant="ghost" size="sm" className="ml-auto" onClick={() => onChange(() => null)}>
              {t('column.clearCardLimit')}
            </Button>
          </div>
          <div aria-hidden className="h-1 overflow-hidden rounded-full bg-press">
            <div
              className={`h-full rounded-full transition-[width] ${isFull ? 'bg-warning' : 'bg-accent'}`}
              style={{ width: `${fill}%` }}
            />
          </div>
          <p className={`text-xs ${isFull ? 'text-warning' : 'text-muted'}`}>
            {isFull ? t('column.wipLimitReached') : t('column.wipLimitRemaining', { count: left })}
          </p>
        </>
      )}
    </section>
  )
}
