/*
 * Draws the steps of a funnel as a list of bars, with a line between two steps wherever some were
 * lost. The width and the percentage of a bar come from the caller's `percentage`, whereas the
 * loss is worked out by `dropBetween` from the two counts, so the two figures can rest on
 * different bases. Without steps only the frame and its empty text are drawn.
 */
import { Fragment } from 'react'
import { useText } from '../../../core/i18n.ts'
import { formatNumber } from '../../../ui/format/number-format.ts'
import { ChartFrame } from './ChartFrame.tsx'
import { formatAdminPercent } from './format.ts'

export interface AdminFunnelStep {
  /**
   * Also the React key of the step, so two steps of one funnel must not share a name.
   */
  name: string
  count: number
  /** The share that reached it, as its caller reckons it. */
  percentage: number
}

interface Props {
  steps: readonly AdminFunnelStep[]
  title?: string
  /** Each step follows from the one before it: what is lost between them shows. */
  sequential?: boolean
}

/** How many are lost from one step to the next, in whole percent; null where none are. */
export function dropBetween(before: AdminFunnelStep | undefined, step: AdminFunnelStep): number | null {
  // A first step has nothing before it, and a count of 0 before would mean dividing by zero. A
  // step that holds or grows gives null too, so the result is never negative.
  if (!before || before.count <= 0 || step.count >= before.count) return null
  // From 200 to 150 gives 50 / 200, so 25. A loss of 1 in 1000 rounds to 0, which is not null and
  // still shows.
  return Math.round(((before.count - step.count) / before.count) * 100)
}

/** How many get how far. */
export function AdminFunnel({ steps, title, sequential = true }: Props) {
  const t = useText()
  if (steps.length === 0) return <ChartFrame title={title} level={3} empty={{ text: t('admin.common.noData') }} />
  return (
    <ChartFrame title={title} level={3}>
      <ol className="grid gap-2">
        {steps.map((step, at) => {
          // For the first step `steps[-1]` is undefined, which `dropBetween` answers with null.
          const drop = sequential ? dropBetween(steps[at - 1], step) : null
          return (
            <Fragment key={step.name}>
              {drop !== null && (
                <li className="flex items-center gap-3 text-2xs text-faint tabular-nums">
                  <hr className="flex-1 border-line" />
                  {t('admin.common.dropOff', { pct: drop })}
                  <hr className="flex-1 border-line" />
                </li>
              )}
              <li className="flex items-center gap-3">
                <span className="w-28 shrink-0 text-muted sm:w-44">{step.name}</span>
                <span className="h-5 min-w-0 flex-1 overflow-hidden rounded-xs bg-hover">
                  <i
                    className="block h-full origin-left rounded-xs bg-indigo/70 transition-transform duration-800 ease-out motion-reduce:transition-none starting:scale-x-0"
                    style={{
                      width: `${Math.min(100, Math.max(0, step.percentage))}%`,
                      transitionDelay: `${at * 150}ms`,
                    }}
                  />
                </span>
                <span className="w-28 shrink-0 text-right tabular-nums">
                  <b className="font-semibold">{formatNumber(step.count)}</b>{' '}
                  <span className="text-muted">{formatAdminPercent(step.percentage)}</span>
                </span>
              </li>
            </Fragment>
          )
        })}
      </ol>
    </ChartFrame>
  )
}
