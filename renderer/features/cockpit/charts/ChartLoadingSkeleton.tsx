import type { ChartType } from '../../../api/cockpit-figures.ts'
import { useText } from '../../../core/i18n.ts'
import { isCircularChart } from '../logic/chart-spec.ts'

/**
 * Percentages of the available height. They serve as React keys too, so no two may be equal.
 */
const HEIGHTS = [42, 66, 52, 82, 60, 90]
/**
 * Delay between neighbouring bars: the sixth begins 5 × 90 = 450 ms after the first, which makes
 * the pulse travel.
 */
const STEP_MS = 90

/** The outline of a chart while its figures are on their way. */
export function ChartLoadingSkeleton({ type, label }: { type: ChartType; label?: string }) {
  const t = useText()
  return (
    <div role="status" aria-label={label ?? t('common.loading')} className="flex min-h-0 flex-1">
      {isCircularChart(type) ? (
        <div className="m-auto aspect-square h-[58%] rounded-full border-14 border-press motion-safe:animate-pulse" />
      ) : (
        <div className="flex flex-1 items-end gap-3 px-2">
          {HEIGHTS.map((height, at) => (
            <div
              key={height}
              className="flex-1 rounded-t-sm bg-press motion-safe:animate-pulse"
              style={{ height: `${height}%`, animationDelay: `${at * STEP_MS}ms` }}
            />
          ))}
        </div>
      )}
    </div>
  )
}
