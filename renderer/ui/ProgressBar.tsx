/*
 * Draws a thin bar filled to the share of work done, with an optional count beside it and an
 * optional tooltip around both. Colours change once all is done, unless the caller sets its own.
 */
import { Tooltip } from './Tooltip.tsx'

interface Props {
  done: number
  total: number
  className?: string
  trackClassName?: string
  /** These two take the place of the colour that tells whether all is done. */
  fillClassName?: string
  countClassName?: string
  showCount?: boolean
  tooltip?: string
  animate?: boolean
  countFormatter?(done: number, total: number, percent: number): string
}

export function ProgressBar({
  className = '',
  trackClassName = '',
  showCount = true,
  animate = true,
  ...props
}: Props) {
  // Negative numbers count as 0, but done may exceed total: 5 of 4 gives 125 percent, which the
  // track clips and countFormatter receives as it is.
  const [done, total] = [Math.max(0, props.done), Math.max(0, props.total)]
  // A total of 0 gives 0 instead of dividing by zero.
  const percent = total > 0 ? Math.round((done / total) * 100) : 0
  // Compares the counts and not the rounded percent: 199 of 200 rounds to 100 but is not complete.
  // Nor is an empty total.
  const complete = total > 0 && done >= total
  const fill = props.fillClassName ?? (complete ? 'bg-success' : 'bg-accent')
  const count = props.countClassName ?? (complete ? 'text-success' : 'text-muted')
  const row = (
    <div className={`flex w-full items-center gap-2 ${className}`}>
      <div className={`h-1 min-w-0 flex-1 overflow-hidden rounded-full bg-press ${trackClassName}`}>
        <div
          className={`h-full rounded-full ${animate ? 'transition-[width] duration-500' : ''} ${fill}`}
          style={{ width: `${percent}%` }}
        />
      </div>
      {showCount && (
        <span className={`shrink-0 text-2xs leading-4 tabular-nums ${count}`}>
          {props.countFormatter?.(done, total, percent) ?? `${done}/${total}`}
        </span>
      )}
    </div>
  )
  return props.tooltip ? (
    <Tooltip text={props.tooltip} className="flex w-full">
      {row}
    </Tooltip>
  ) : (
    row
  )
}
