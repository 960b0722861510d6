/*
 * Holds the pieces that the widgets of this folder share: a section header, loading rows, the look
 * of a link row, muted small text and two kinds of step line. The step lines only turn states into
 * colours; the states are worked out in pipeline-stages.ts and roadmap-summary.ts. Both lines are
 * hidden from screen readers, so a caller has to give the same information in words.
 */
import { ChevronRight, type LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import type { Hue } from '../../../../ui/format/hues.ts'
import { Skeleton } from '../../../../ui/Skeleton.tsx'
import { Tooltip } from '../../../../ui/Tooltip.tsx'
import { WidgetEyebrow } from '../../kit/tiles.tsx'
import type { PipelineStage } from './pipeline-stages.ts'
import type { PhaseState } from './roadmap-summary.ts'

interface HeaderProps {
  icon: LucideIcon
  label: string
  /**
   * Finished text, not a number: the caller formats or translates it first.
   */
  count?: string
  hue?: Hue
  /**
   * Without it the header is plain text, with no chevron and no button.
   */
  onClick?: (() => void) | undefined
  /**
   * Names the button, and so matters only together with onClick; the label stands in when it is
   * left out.
   */
  ariaLabel?: string
}

/** The first line of a widget; where a panel has more, it leads there. */
export function HorizonSectionHeader({ icon, label, count, hue = 'blue', onClick, ariaLabel }: HeaderProps) {
  const line = (
    <WidgetEyebrow
      icon={icon}
      label={label}
      hue={hue}
      meta={count}
      trailing={onClick && <ChevronRight size={14} aria-hidden />}
    />
  )
  if (!onClick) return line
  // The button is laid over the whole line instead of wrapped around it, so the full width can be
  // clicked. The relative wrapper is what its inset is measured from; without it the button would
  // stretch over some outer box.
  return (
    <div className="relative -mx-1.5 rounded-lg px-1.5 transition hover:bg-hover">
      {line}
      <button type="button" aria-label={ariaLabel ?? label} onClick={onClick} className="absolute inset-0 rounded-lg" />
    </div>
  )
}

/**
 * The height is a class name such as "h-14". It has to be written out in full by the caller,
 * because Tailwind finds classes by reading the source text.
 */
export const SkeletonRows = ({ height }: { height: string }) => (
  <div aria-hidden className="grid gap-2">
    {[0, 1, 2].map((n) => (
      <Skeleton key={n} className={`${height} w-full rounded-lg`} />
    ))}
  </div>
)

/** A row that leads somewhere, as these widgets draw it. It names its columns itself. */
export const ROW =
  'relative grid w-full gap-2 rounded-lg border border-line bg-elevated/40 px-3 py-2.5 text-left transition hover:border-line-strong hover:bg-hover'

/**
 * Keyed by the state type, so a new state does not compile until it has a look here.
 */
const STAGES: Record<PipelineStage['state'], string> = {
  done: 'bg-emerald',
  blocked: 'bg-rose motion-safe:animate-pulse-briefly',
  current: 'bg-blue motion-safe:animate-pulse-briefly',
  todo: 'bg-press',
}

/** The steps of a workflow; what stands beside them says the same in words. */
export const PipelineStageDots = ({ stages }: { stages: readonly PipelineStage[] }) => (
  <span aria-hidden className="relative z-1 flex items-center">
    {stages.map(({ name, state }, n) => (
      // oxlint-disable-next-line react/no-array-index-key -- two steps may have one name
      <span key={`${n} ${name}`} className="flex min-w-0 items-center not-last:flex-1">
        <Tooltip text={name}>
          <i className={`block size-1.75 shrink-0 rounded-full ${STAGES[state]}`} />
        </Tooltip>
        {n < stages.length - 1 && (
          <i
            className={`h-px min-w-1 flex-1 ${state === 'done' && stages[n + 1]!.state !== 'todo' ? 'bg-emerald/50' : 'bg-line'}`}
          />
        )}
      </span>
    ))}
  </span>
)

/**
 * The current phase has a ring as well as a fill, which sets it apart from the finished ones.
 */
const PHASES: Record<PhaseState, string> = {
  done: 'border-blue bg-blue',
  current: 'border-ink bg-blue ring-3 ring-blue/25',
  todo: 'border-line-strong bg-floor',
}

/**
 * A connecting line is coloured only between two finished phases: for done, done, current the
 * first line is blue and the second stays grey. The pipeline dots differ, as there the line
 * leading to the current step is coloured too.
 */
export const RoadmapPhaseSteps = ({ states }: { states: readonly PhaseState[] }) => (
  <span aria-hidden className="flex items-center px-1">
    {states.map((state, n) => (
      // oxlint-disable-next-line react/no-array-index-key -- phases have no other name here
      <span key={n} className="flex items-center not-last:flex-1">
        <i className={`block size-2.5 shrink-0 rounded-full border transition-colors duration-300 ${PHASES[state]}`} />
        {n < states.length - 1 && (
          <i className={`h-0.5 flex-1 ${state === 'done' && states[n + 1] === 'done' ? 'bg-blue/50' : 'bg-line'}`} />
        )}
      </span>
    ))}
  </span>
)

export const Faint = ({ children }: { children: ReactNode }) => <span className="text-xs text-muted">{children}</span>
