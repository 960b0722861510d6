/*
 * Charts the running total of AI credits with a dashed line towards the projected end, and splits
 * the use by purpose in a bar below. Unlike a widget with its own request, it reads the usage from
 * the data handed to it and has to tell loading, failed and empty apart itself. burnOf delivers
 * points already scaled to a square of 100 by 100, which BurnChart draws and searches for the one
 * nearest the pointer. The smallest density shows the daily rate alone.
 */
import { Flame } from 'lucide-react'
import { useState, type PointerEvent } from 'react'
import { useText } from '../../../../core/i18n.ts'
import { aiPurposeLabel } from '../../../../ui/format/ai-purpose.ts'
import { formatShortDate } from '../../../../ui/format/date-format.ts'
import { hueStyle, type Hue } from '../../../../ui/format/hues.ts'
import { formatPercent } from '../../../../ui/format/number-format.ts'
import { Tooltip } from '../../../../ui/Tooltip.tsx'
import { ChartTooltip } from '../../../../ui/figures/ChartTooltip.tsx'
import { isXsDensity, useWidgetDensity } from '../../kit/density.tsx'
import { useElementSize } from '../../../../ui/figures/element-size.ts'
import { Legend } from '../../../../ui/figures/legend.tsx'
import { WidgetBigNumber, WidgetEmptyState, WidgetErrorState, WidgetLoadingState } from '../../kit/states.tsx'
import { WidgetEyebrow } from '../../kit/tiles.tsx'
import type { CockpitWidgetProps } from '../../registry.ts'
import { burnOf, compactCount, purposesOf } from './usage.ts'

/**
 * Given out by rank, the largest purpose first. The length also limits how many purposes are
 * drawn.
 */
const HUES: readonly Hue[] = ['sky', 'violet', 'amber', 'emerald', 'rose', 'cyan']
/**
 * How many of the drawn purposes the legend names; the others are told by their tooltips.
 */
const NAMED = 3

function BurnChart({ burn: { points, projectedY, total } }: { burn: ReturnType<typeof burnOf> }) {
  const t = useText()
  const [attach, { w, h }] = useElementSize()
  // An index rather than a point, so that new data shows its current values under a resting
  // pointer.
  const [at, setAt] = useState<number | null>(null)
  // Undefined without any days; area, line and projection are then left out together.
  const last = points.at(-1)
  const line = points.map(({ x, y }) => `${x},${y}`).join(' ')
  const point = (event: PointerEvent<HTMLElement>) => {
    const { left, width } = event.currentTarget.getBoundingClientRect()
    // A frame without width would divide by zero below, and without points there is nothing to
    // select.
    if (!width || !points.length) return
    // From pixels to the 0 to 100 scale of the points: 90 pixels into a frame 300 wide is 30.
    const x = ((event.clientX - left) / width) * 100
    let nearest = 0
    // Compares horizontal distance alone, so the pointer need not touch the line. With points at
    // 0, 10 and 20, a pointer at 14 selects the second; on a tie the earlier day stays.
    for (const [n, one] of points.entries()) if (Math.abs(one.x - x) < Math.abs(points[nearest]!.x - x)) nearest = n
    setAt(nearest)
  }
  // Also undefined when the index lies beyond a list that has become shorter, which hides the
  // marker.
  const shown = at === null ? undefined : points[at]
  // The svg is stretched to the frame without keeping its proportions, so strokes are told not to
  // scale. The marker lies outside it as HTML, where the dot stays round and the same coordinates
  // serve as percentages. The tooltip needs pixels, hence the conversion with w and h.
  return (
    <div
      ref={attach}
      role="img"
      aria-label={`${t('cockpit.widgets.tokenBurn')}: ${t('cockpit.widgets.credits', { value: compactCount(total) })}`}
      style={hueStyle('sky')}
      onPointerMove={point}
      onPointerLeave={() => setAt(null)}
      className="relative min-h-12 flex-1 animate-fade-in"
    >
      <svg viewBox="0 0 100 100" preserveAspectRatio="none" className="absolute inset-0 size-full overflow-visible">
        {last && (
          <>
            <polygon points={`0,100 ${line} ${last.x},100`} className="fill-(--hue)/15" />
            <polyline
              points={line}
              className="fill-none stroke-(--hue)"
              strokeWidth={1.75}
              vectorEffect="non-scaling-stroke"
            />
            <line
              x1={last.x}
              y1={last.y}
              x2={100}
              y2={projectedY}
              className="stroke-(--hue)"
              strokeWidth={1.5}
              strokeDasharray="3 2.5"
              vectorEffect="non-scaling-stroke"
            />
          </>
        )}
      </svg>
      {shown && w > 0 && (
        <>
          <i className="absolute inset-y-0 border-l border-dashed border-line-strong" style={{ left: `${shown.x}%` }} />
          <i
            className="absolute size-2 -translate-1/2 rounded-full bg-(--hue)"
            style={{ left: `${shown.x}%`, top: `${shown.y}%` }}
          />
          <ChartTooltip
            frameW={w}
            clampWidth={170}
            tip={{
              x: (shown.x / 100) * w,
              y: (shown.y / 100) * h,
              title: formatShortDate(shown.date),
              value: t('cockpit.widgets.credits', { value: compactCount(shown.sum) }),
              sub: t('cockpit.widgets.tokenBurn.daily', { value: compactCount(shown.credits) }),
            }}
          />
        </>
      )}
    </div>
  )
}

/** How fast AI credits are used up, and what for. */
export default function TokenBurnWidget({ data }: CockpitWidgetProps) {
  const t = useText()
  const isXs = isXsDensity(useWidgetDensity())
  const { aiUsage, tier2Loading } = data
  // Still loading comes first, then a failure if the usage is listed as unknown, and otherwise
  // there is none. The hooks stand above this early return because they have to run on every
  // render.
  if (!aiUsage)
    return tier2Loading ? (
      <WidgetLoadingState />
    ) : data.unknown?.includes('aiUsage') ? (
      <WidgetErrorState />
    ) : (
      <WidgetEmptyState
        icon={Flame}
        title={t('cockpit.widgets.aiUsage.empty')}
        hint={t('cockpit.widgets.aiUsage.emptyHint')}
      />
    )
  const burn = burnOf(aiUsage.byDay)
  if (isXs)
    return (
      <WidgetBigNumber icon={Flame} value={compactCount(burn.rate)} label={t('cockpit.widgets.tokenBurn.glanceRate')} />
    )
  const purposes = purposesOf(aiUsage.byPurpose)
  // Covers all purposes, also those beyond the last hue. With more than six, the bar leaves a
  // remainder at its end instead of overstating the rest.
  const sum = purposes.reduce((all, { credits }) => all + credits, 0)
  // The slice keeps the index within HUES. Division by zero can't occur: purposesOf keeps positive
  // credits, so without any the list is empty and nothing is mapped.
  const drawn = purposes.slice(0, HUES.length).map(({ purpose, credits }, at) => ({
    key: purpose,
    hue: HUES[at]!,
    label: aiPurposeLabel(purpose),
    credits,
    share: (credits / sum) * 100,
  }))
  return (
    <>
      <WidgetEyebrow
        icon={Flame}
        hue="sky"
        label={t('cockpit.widgets.tokenBurn')}
        meta={t('cockpit.widgets.credits', { value: compactCount(burn.total) })}
      />
      <BurnChart burn={burn} />
      {drawn.length > 0 && (
        <>
          <div className="my-2 flex h-3 shrink-0 overflow-hidden rounded-full bg-press">
            {drawn.map(({ key, hue, label, credits, share }) => (
              <span key={key} style={{ ...hueStyle(hue), width: `${share}%` }}>
                <Tooltip
                  text={`${label}: ${t('cockpit.widgets.credits', { value: compactCount(credits) })} · ${t('cockpit.widgets.share', { value: formatPercent(Math.round(share)) })}`}
                  className="size-full"
                >
                  <i className="size-full bg-(--hue)" />
                </Tooltip>
              </span>
            ))}
          </div>
          <Legend
            entries={drawn.slice(0, NAMED).map(({ key, hue, label, share }) => ({
              key,
              hue,
              label: `${label} ${formatPercent(Math.round(share))}`,
            }))}
          />
        </>
      )}
    </>
  )
}
