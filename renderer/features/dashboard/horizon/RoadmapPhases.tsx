/*
 * Draws the phases that phasesOf yields in three ways: as numbered steps, as a panel for the
 * current one, and as a ring with a short list of bars. The state of a phase picks its colours
 * from CIRCLES and DOTS. Its progress may be missing, and the panel and the bars each have a way
 * to show that.
 */
import { Check } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { formatPercent } from '../../../ui/format/number-format.ts'
import { AnimatedNumber } from '../../../ui/figures/AnimatedNumber.tsx'
import { WidgetPercentRing } from '../../../ui/figures/rings.tsx'
import type { ShownPhase } from './roadmap-entries.ts'

/**
 * Limits only the bars under the ring. The percentage in the ring comes from the caller and is not
 * worked out from these lines.
 */
const MOST_LINES = 5
const CIRCLES = {
  executed: 'border-emerald bg-emerald/18 text-emerald',
  current: 'border-blue bg-blue text-white',
  upcoming: 'border-line-strong text-muted',
}
/**
 * Looked up by state just like CIRCLES, so a new state in phasesOf needs an entry in both.
 */
const DOTS = { executed: 'bg-emerald', current: 'bg-blue', upcoming: 'bg-press' }

/** The phases one after the other. Where there are many of them, they scroll sideways. */
export function PhaseStepper({ phases, label }: { phases: readonly ShownPhase[]; label: string }) {
  // Each step after the first draws the line back to the step before it. The columns are equally
  // wide, so the line runs from centre to centre, less 18px at both ends to clear the circles. Its
  // colour follows the earlier phase: with executed, current, upcoming, the first line is emerald
  // and the second is plain.
  return (
    <div
      role="region"
      aria-label={label}
      // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- the keyboard scrolls what has the focus
      tabIndex={0}
      className="relative overflow-x-auto py-1"
    >
      <ol className="flex">
        {phases.map(({ id, name, state }, at) => (
          <li
            key={id}
            className="relative grid min-w-15 flex-1 basis-0 justify-items-center gap-1 px-0.5"
            aria-current={state === 'current' ? 'step' : undefined}
          >
            {at > 0 && (
              <i
                aria-hidden
                className={`absolute top-3 right-[calc(50%+18px)] left-[calc(-50%+18px)] h-0.5 ${phases[at - 1]!.state === 'executed' ? 'bg-emerald/60' : 'bg-line'}`}
              />
            )}
            <span
              className={`grid size-6 place-items-center rounded-full border text-2xs font-semibold tabular-nums ${CIRCLES[state]}`}
            >
              {state === 'executed' ? <Check size={12} aria-hidden /> : at + 1}
            </span>
            <span title={name} className="max-w-full truncate text-2xs text-muted">
              {name}
            </span>
          </li>
        ))}
      </ol>
    </div>
  )
}

/** Where the phase that people work on stands. */
export function CurrentPhase({ phase }: { phase: ShownPhase }) {
  const t = useText()
  // The progress is undefined when no tracked phase has this id; then both the count and the bar
  // are left out.
  const { name, estimatedDuration, progress } = phase
  // A total of 0 still shows its count as 0/0 but gets no bar. The bar is hidden from screen
  // readers because the count already says it in words.
  return (
    <div className="grid gap-1 rounded-lg border border-line bg-elevated/50 px-3 py-2.5">
      <p className="flex justify-between gap-2 text-xs text-muted">
        {t('dashboard.hz.currentPhase')}
        {progress && (
          <span className="tabular-nums">
            {t('dashboard.hz.deliverables', { ratio: `${progress.done}/${progress.total}` })}
          </span>
        )}
      </p>
      <p className="truncate font-semibold">{name}</p>
      {estimatedDuration && <p className="text-xs text-muted">{estimatedDuration}</p>}
      {progress && progress.total > 0 && (
        <span aria-hidden className="h-1 overflow-hidden rounded-full bg-press">
          <i className="block h-full rounded-full bg-blue" style={{ width: `${progress.progress}%` }} />
        </span>
      )}
    </div>
  )
}

/** How far the whole roadmap is, and its first phases. */
export function GlobalProgress({ phases, percent }: { phases: readonly ShownPhase[]; percent: number }) {
  const t = useText()
  // An executed phase gets a full bar and a check mark whatever its counts say. The others show
  // their counted progress, or an empty bar and a dash where there is none. Taking the 0 out of a
  // formatted 0 percent leaves the sign as formatPercent writes it, which then follows the
  // animated number.
  return (
    <div className="grid w-40 shrink-0 content-center justify-items-center gap-3">
      <WidgetPercentRing
        pct={percent}
        hue="blue"
        size={132}
        center={<AnimatedNumber value={percent} suffix={formatPercent(0).replace('0', '')} duration={1400} />}
        sub={t('dashboard.hz.globalProgress')}
      />
      <ul aria-hidden className="grid w-full gap-1.5">
        {phases.slice(0, MOST_LINES).map(({ id, state, progress }) => (
          <li key={id} className="flex items-center gap-2 text-2xs text-muted tabular-nums">
            <i className={`size-1.5 shrink-0 rounded-full ${DOTS[state]}`} />
            <span className="h-1 flex-1 overflow-hidden rounded-full bg-press">
              <i
                className={`block h-full rounded-full ${state === 'executed' ? 'bg-emerald' : 'bg-blue'}`}
                style={{ width: `${state === 'executed' ? 100 : (progress?.progress ?? 0)}%` }}
              />
            </span>
            <span className="w-8 text-right">
              {state === 'executed' ? '✓' : progress ? `${progress.done}/${progress.total}` : '—'}
            </span>
          </li>
        ))}
      </ul>
    </div>
  )
}
