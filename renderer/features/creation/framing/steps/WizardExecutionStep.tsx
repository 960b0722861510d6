/*
 * Follows one build through its store and draws it as running, finished or failed. While mounted
 * it watches the build, and changes of `build.state` draw the step anew with progress, log or
 * error. A second effect compares the stage with the one seen before and tells the parent when a
 * running build ends. Retrying and opening the result are left to the parent.
 */
import { RefreshCw } from 'lucide-react'
import { useEffect, useEffectEvent, useRef } from 'react'
import { useText } from '../../../../core/i18n.ts'
import { useStore } from '../../../../core/store.ts'
import { Button } from '../../../../ui/Button.tsx'
import { Callout } from '../../../../ui/layout/Callout.tsx'
import { LogoLoader } from '../../../../ui/LogoLoader.tsx'
import { formatPercent } from '../../../../ui/format/number-format.ts'
import type { Build } from '../data/builds.ts'
import type { BuildState } from '../logic/build-progress.ts'
import { StepFrame } from '../StepFrame.tsx'
import { BuildDone } from './BuildDone.tsx'
import { BuildLog } from './BuildLog.tsx'

/**
 * `progress` is a percentage from 0 to 100: the same number serves the label, the aria value and
 * the width of the bar.
 */
function Progress({ progress }: Pick<BuildState, 'progress'>) {
  const t = useText()
  return (
    <div className="grid justify-items-center gap-5 py-4">
      <LogoLoader size="lg" />
      <div className="grid w-full gap-1.5">
        <div className="flex justify-between text-xs leading-4 font-medium">
          <span className="text-muted">{t('wizard.exec.progress')}</span>
          <span className="tabular-nums">{formatPercent(progress)}</span>
        </div>
        <div
          role="progressbar"
          aria-label={t('wizard.exec.progress')}
          aria-valuemin={0}
          aria-valuemax={100}
          aria-valuenow={progress}
          className="h-1.5 overflow-hidden rounded-full bg-press"
        >
          <div
            className="h-full rounded-full bg-accent-fill transition-[width] duration-700 motion-reduce:transition-none"
            style={{ width: `${progress}%` }}
          />
        </div>
      </div>
    </div>
  )
}

interface Props {
  build: Build
  /** It has just become ready, before the person's eyes. */
  onComplete(build: BuildState): void
  onError(message: string): void
  onRetry(): unknown
  onOpen(view: 'board' | 'roadmap', projectId: string): void
  isRetrying: boolean
}

/** The cloud builds the project. It goes on when the person leaves, and the list of AI work tells them then. */
export function WizardExecutionStep({ build, onRetry, onOpen, isRetrying, ...events }: Props) {
  const t = useText()
  const now = useStore(build.state)
  const { stage } = now
  // What `watch` returns serves as the cleanup, so it runs when the step goes away or gets another
  // build.
  useEffect(() => build.watch(), [build])
  // Starts with the present values: a build that is already complete when the step opens is not
  // announced.
  const before = useRef({ build, stage })
  // An effect event sees the newest `now` and callbacks without being a dependency, so progress
  // alone doesn't run the effect below.
  const tell = useEffectEvent(() => (stage === 'complete' ? events.onComplete(now) : events.onError(now.error)))
  useEffect(() => {
    // Both must hold: the same build, and running before. Running to complete calls `onComplete`,
    // running to error calls `onError`; switching from a running build to another, finished one
    // calls neither.
    const wasRunning = before.current.build === build && before.current.stage === 'running'
    before.current = { build, stage }
    if (wasRunning && stage !== 'running') tell()
  }, [build, stage])

  if (stage === 'error')
    return (
      <StepFrame title={t('common.error')} description={t('wizard.exec.failedDescription')}>
        <Callout
          tone="error"
          role="alert"
          action={
            <Button variant="secondary" size="sm" disabled={isRetrying} onClick={onRetry}>
              <RefreshCw size={14} aria-hidden className={isRetrying ? 'animate-spin' : ''} />
              {t('common.retry')}
            </Button>
          }
        >
          {now.error}
        </Callout>
      </StepFrame>
    )
  // Whatever is neither error nor complete is drawn as running.
  const isDone = stage === 'complete'
  return (
    <StepFrame
      title={t(isDone ? 'wizard.exec.projectReady' : 'wizard.exec.generating')}
      description={t(isDone ? 'wizard.exec.projectReadyDescription' : 'wizard.exec.generatingDescription')}
    >
      <div className="grid gap-3">
        {isDone ? (
          <BuildDone build={now} onOpen={(view) => onOpen(view, now.projectId)} />
        ) : (
          <Progress progress={now.progress} />
        )}
        <BuildLog entries={now.entries} isDone={isDone} />
      </div>
    </StepFrame>
  )
}
