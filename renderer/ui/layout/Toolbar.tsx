import { X } from 'lucide-react'
import { useEffect, useRef, type ReactNode } from 'react'
import { useText } from '../../core/i18n.ts'
import { Checkbox } from '../Checkbox.tsx'
import { IconButton } from '../IconButton.tsx'
import { tabStops } from '../behaviour/tab-stops.ts'

interface Choice {
  count: number
  /** How many rows could be chosen. */
  total: number
  onChooseAll(): void
  onClear(): void
  /** What can be done with the chosen rows: small ghost buttons. */
  actions: ReactNode
}

interface Props {
  /** What narrows the list down: compact fields, chips, small buttons. */
  children?: ReactNode
  /** How the list is sorted; stands at the right. */
  end?: ReactNode
  /** Takes the place of everything else as soon as a row is chosen. */
  choice?: Choice
}

const BAR = 'flex min-h-12 shrink-0 flex-wrap items-center gap-2 border-b border-line px-4 py-2'

function ChoiceBar({ count, total, onChooseAll, onClear, actions }: Choice) {
  const t = useText()
  const all = count >= total
  return (
    <div role="group" aria-label={t('layout.chosen', { count })} className={`${BAR} bg-accent/8`}>
      <Checkbox checked={all ? true : 'mixed'} onChange={all ? onClear : onChooseAll} ariaLabel={t('rows.chooseAll')} />
      <span className="mr-2 font-medium tabular-nums">{t('layout.chosen', { count })}</span>
      <div className="-my-0.5 flex min-w-0 flex-1 flex-wrap items-center gap-1 @max-lg:order-last @max-lg:-ml-3 @max-lg:basis-full">
        {actions}
      </div>
      <div className="ml-auto">
        <IconButton icon={<X />} label={t('layout.clearChoice')} size="sm" tooltipPosition="bottom" onClick={onClear} />
      </div>
    </div>
  )
}

/** The row above a list: what narrows it down, or what can be done with its chosen rows. */
export function Toolbar({ children, end, choice }: Props) {
  const place = useRef<HTMLDivElement>(null)
  const isChoosing = Boolean(choice?.count)
  const wasChoosing = useRef(isChoosing)
  useEffect(() => {
    // The button that had the focus went with the choice.
    if (wasChoosing.current && !isChoosing && place.current && document.activeElement === document.body)
      tabStops(place.current)[0]?.focus()
    wasChoosing.current = isChoosing
  }, [isChoosing])
  return (
    <div ref={place} className="@container shrink-0">
      {choice && isChoosing ? (
        <ChoiceBar {...choice} />
      ) : (
        (children || end) && (
          <div className={BAR}>
            {children}
            {end && <div className="ml-auto flex items-center gap-2 text-xs text-faint">{end}</div>}
          </div>
        )
      )}
    </div>
  )
}
