/*
 * Shows an assessment of an idea as a percentage, a meter, a badge for its state and one badge for
 * each missing area, with the explanation below if there is one. The score alone decides the
 * colours of number and bar, while the badge follows the separate readiness value, so the two can
 * differ.
 */
import { CircleCheck, CircleDashed, TriangleAlert } from 'lucide-react'
import type { ReadinessAssessment } from '../../api/refining.ts'
import { textFor, useText } from '../../core/i18n.ts'
import { Badge } from '../Badge.tsx'
import { formatPercent } from '../format/number-format.ts'
import { CLARITY_TEXT, clarityOf } from './clarity.ts'

interface Props {
  currentReadiness: ReadinessAssessment
  label?: string
  /** The keys of what is missing begin with it. */
  areaPrefix?: string
}

/**
 * Has the same keys as CLARITY_TEXT, so that the bar and the number above it take matching
 * colours.
 */
const BARS = { clear: 'bg-success', fair: 'bg-warning', vague: 'bg-error' }
/**
 * The labels are translation keys, put into words only when rendered.
 */
const STATES = {
  ready: { variant: 'success', Icon: CircleCheck, label: 'wizard.readiness.ready' },
  almost_ready: { variant: 'warning', Icon: TriangleAlert, label: 'wizard.readiness.almostReady' },
  refining: { variant: 'default', Icon: CircleDashed, label: 'wizard.readiness.refining' },
} as const

/** How clear an idea is, and what is still missing. */
export function RefiningReadiness({ currentReadiness, label, areaPrefix = 'wizard.missingArea' }: Props) {
  const t = useText()
  const { clarityScore, readiness, missingAreas, explanation } = currentReadiness
  // A missing score counts as 0: an empty bar in the colour for vague.
  const score = clarityScore ?? 0
  // From 75 it is clear, from 45 fair, below that vague; 60 gives a bar of 60% in the warning
  // colour.
  const clarity = clarityOf(score)
  // A readiness that is not in the table is shown as still refining. Only own keys count, so an
  // inherited name such as "toString" finds nothing.
  const state = Object.hasOwn(STATES, readiness) ? STATES[readiness] : STATES.refining
  // Names both the section and the meter for screen readers.
  const name = label ?? t('wizard.projectClarity')
  // The bar's width is held between 0 and 100, so a score of 120 fills it and no more.
  return (
    <section aria-label={name} className="grid gap-2.5 rounded-lg border border-line bg-surface p-3.5">
      <div className="flex items-baseline justify-between gap-3">
        <span className="font-semibold">{name}</span>
        <span className={`font-semibold tabular-nums ${CLARITY_TEXT[clarity]}`}>{formatPercent(score)}</span>
      </div>
      <div
        role="meter"
        aria-label={name}
        aria-valuemin={0}
        aria-valuemax={100}
        aria-valuenow={score}
        className="relative h-1.5 overflow-hidden rounded-full bg-press"
      >
        <div
          className={`h-full rounded-full transition-[width] duration-1000 ease-out motion-reduce:transition-none ${BARS[clarity]}`}
          style={{ width: `${Math.min(100, Math.max(0, score))}%` }}
        />
        {[25, 50, 75].map((at) => (
          <span key={at} className="absolute inset-y-0 w-px bg-floor" style={{ left: `${at}%` }} />
        ))}
      </div>
      <div className="flex flex-wrap items-center gap-1.5">
        <Badge variant={state.variant}>
          <state.Icon aria-hidden />
          {t(state.label)}
        </Badge>
        {(missingAreas ?? []).map((area) => (
          <Badge key={area}>{textFor(`${areaPrefix}.${area}`, area)}</Badge>
        ))}
      </div>
      {explanation && <p className="border-t border-line pt-2.5 text-muted">{explanation}</p>}
    </section>
  )
}
