/*
 * Offers to open the phase after the current one, follows the work while it runs and tells how it
 * ended. The work and its state come from `useUnlock`; this component works out which phase is
 * next and whether to offer it. While the work runs, the list of created things takes the place of
 * the offer and of earlier messages.
 */
import { Check, LockOpen } from 'lucide-react'
import type { PhaseTracking, ProjectRoadmap } from '../../api/roadmap.ts'
import { useProjectAbilities } from '../../contexts/project-abilities.ts'
import { useText } from '../../core/i18n.ts'
import { Button } from '../../ui/Button.tsx'
import { Callout } from '../../ui/layout/Callout.tsx'
import { Spinner } from '../../ui/Spinner.tsx'
import type { RoadmapPlace } from './data/place.ts'
import { useUnlock } from './data/useUnlock.ts'

interface Props {
  place: RoadmapPlace
  roadmap: ProjectRoadmap
  tracking: PhaseTracking | undefined
  /** The cards of the phase are there. */
  onUnlocked(): void
}

/** Opens the next phase, whose cards the cloud then creates. */
export function UnlockBlock({ place, roadmap, tracking, onUnlocked }: Props) {
  const t = useText()
  const can = useProjectAbilities()
  const { isRunning, lines, error, summary, start } = useUnlock(place, onUnlocked)
  // `currentPhaseIndex` counts from zero. With three phases and index 0, the next is at 1 and is
  // shown as number 2; with index 2 the result is 3, where there is no phase. Without a current
  // index the sum lands past the end too, so nothing is offered.
  const index = (tracking?.currentPhaseIndex ?? roadmap.phases.length) + 1
  const next = roadmap.phases[index]
  const number = index + 1
  // At least one phase must have been executed already: the first phase of a roadmap is not opened
  // from here.
  const isOffered = next && can.runAgents && tracking !== undefined && tracking.executedPhases.length > 0
  // `||` rather than `??`, so that an empty name also gives way to the number.
  const unlock = () => start(next?.name || `Phase ${number}`)

  // Returning early takes the button away, so the same phase cannot be started again from here
  // meanwhile.
  if (isRunning)
    return (
      <div role="status" className="rounded-lg border border-ai/24 bg-ai/8 px-4 py-3">
        <p className="flex items-center gap-2 font-medium">
          <Spinner />
          {t('roadmapView.generatingPhase', { number })}
        </p>
        {lines.length > 0 && (
          // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- a list that scrolls is read with the arrows
          <ul tabIndex={0} className="relative mt-2 max-h-37.5 overflow-y-auto pl-5.5 text-muted">
            {lines.map((line, at) => (
              // oxlint-disable-next-line react/no-array-index-key -- lines are only ever added
              <li key={at} className="flex items-start gap-2 py-0.5">
                <Check size={14} aria-hidden className="mt-0.75 shrink-0 text-success" />
                <span className="min-w-0 wrap-anywhere">{line}</span>
              </li>
            ))}
          </ul>
        )}
      </div>
    )
  // After an error the retry replaces the offer, since both call `unlock`. A summary can stand
  // beside an offer: once one phase is open, the next may be ready.
  return (
    <>
      {error && (
        <Callout
          tone="error"
          role="alert"
          action={
            next && (
              <Button variant="secondary" size="sm" onClick={unlock}>
                {t('common.retry')}
              </Button>
            )
          }
        >
          {error}
        </Callout>
      )}
      {summary && (
        <Callout tone="success" role="status">
          {summary}
        </Callout>
      )}
      {isOffered && !error && (
        <button
          type="button"
          onClick={unlock}
          className="flex w-full items-center gap-3 rounded-lg border border-dashed border-line-strong px-4 py-3 text-left transition hover:bg-hover"
        >
          <LockOpen size={16} aria-hidden className="shrink-0 text-accent" />
          <span className="min-w-0">
            <span className="block font-medium wrap-anywhere">
              {[t('roadmapView.unlockPhase', { number }), next.name].filter(Boolean).join(' — ')}
            </span>
            <span className="block text-xs leading-4.5 text-muted">{t('roadmapView.unlockDescription')}</span>
          </span>
        </button>
      )}
    </>
  )
}
