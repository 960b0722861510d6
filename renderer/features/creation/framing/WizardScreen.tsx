/*
 * Draws the wizard from its store: header, step bar, optional banner, error and the current step.
 * `WizardScreen` subscribes to the state and hands one snapshot to `Step`, which picks the
 * component for `step` and wires it to the wizard's methods. Changes go through those methods into
 * the store and come back as a new snapshot. Where to go on leaving, skipping or finishing is up
 * to the host, through the `WizardWays` callbacks.
 */
import { ArrowLeft, Sparkles } from 'lucide-react'
import type { ReactNode } from 'react'
import { useText } from '../../../core/i18n.ts'
import { useStore } from '../../../core/store.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { ScreenHeader } from '../../../ui/layout/ScreenHeader.tsx'
import type { WizardState } from './data/wizard-state.ts'
import type { Wizard } from './data/wizard.ts'
import { RoadmapTransition } from './steps/RoadmapTransition.tsx'
import { WizardExecutionStep } from './steps/WizardExecutionStep.tsx'
import { WizardFramingStep } from './steps/WizardFramingStep.tsx'
import { WizardRefiningStep } from './steps/WizardRefiningStep.tsx'
import { WizardRoadmapStep } from './steps/WizardRoadmapStep.tsx'
import { WizardVisionStep } from './steps/WizardVisionStep.tsx'
import { WizardLoadError } from './WizardLoadError.tsx'
import { WizardStepBar } from './WizardStepBar.tsx'

interface WizardWays {
  /**
   * Serves the arrow in the header and also the back button shown when the start could not be
   * loaded.
   */
  onLeave(): void
  /** Goes on without AI. */
  onSkip(): void
  /** The project is there, with everything that belongs to it. */
  onComplete(projectId: string): void
  /**
   * Called from the execution step, with the project that was built.
   */
  onOpen(view: 'board' | 'roadmap', projectId: string): void
}

interface StepProps extends WizardWays {
  wizard: Wizard
  /**
   * The snapshot `WizardScreen` has read, so the step and everything around it show the same
   * moment.
   */
  now: WizardState
}

function Step({ wizard, now, onSkip, onComplete, onOpen }: StepProps) {
  const t = useText()
  const { step, rounds, build, followUp } = now
  // Steps get a single flag, whether an action is under way or the draft is being processed.
  const loading = now.isActing || now.isProcessing
  switch (step) {
    case 'framing':
      return (
        <WizardFramingStep
          data={now.brief}
          onChange={wizard.setBrief}
          onDocumentsChange={wizard.changeDocuments}
          onSubmit={wizard.submitBrief}
          onSkip={onSkip}
          loading={loading}
        />
      )
    case 'refining':
      // Both ways on call `refine`; `true` is the one that forces generation instead of simply
      // continuing.
      return (
        <WizardRefiningStep
          rounds={rounds}
          currentReadiness={now.readiness}
          recommendedRounds={now.recommendedRounds}
          answers={now.answers}
          onChange={wizard.setAnswers}
          onContinue={() => wizard.refine(false)}
          onForceGenerate={() => wizard.refine(true)}
          onBack={wizard.backToFraming}
          onSkip={onSkip}
          loading={loading}
        />
      )
    // One component serves the first vision step and its follow-up. The key differs between them,
    // so React builds it anew and no local state carries over. Back leaves the follow-up if there
    // is one, and otherwise returns to the framing step. Without a follow-up the questions and
    // answers are empty.
    case 'vision':
      return (
        <WizardVisionStep
          key={followUp ? 'follow-up' : 'first'}
          questions={followUp?.questions ?? []}
          answers={followUp?.answers ?? {}}
          onChange={wizard.setFollowUpAnswers}
          onSubmit={wizard.submitVision}
          onBack={followUp ? wizard.leaveFollowUp : wizard.backToFraming}
          onSkip={onSkip}
          loading={loading}
          isFollowUp={followUp !== null}
        />
      )
    // `writesRoadmap` comes from the host: true in the wizard for new projects, false in the one
    // inside a project page.
    case 'roadmap_transition':
      return (
        <RoadmapTransition
          isAutomatic={wizard.writesRoadmap}
          description={now.brief.description.trim()}
          error={now.roadmapError}
          loading={loading}
          onContinueRefining={() => wizard.refine(false)}
          onGenerate={wizard.generate}
        />
      )
    // `isEdited` compares references, not content. An edit therefore has to pass a new array to
    // `setPhases`: one changed in place would not count as edited, while a copy with equal content
    // would.
    case 'roadmap':
      return (
        <WizardRoadmapStep
          phases={now.phases}
          isEdited={now.phases !== now.savedPhases}
          onChange={wizard.setPhases}
          onValidate={wizard.build}
          onRegenerate={wizard.regenerate}
          onBack={wizard.backToRefining}
          onSkip={onSkip}
          loading={loading}
        />
      )
    // Nothing is drawn in this step while there is no `build`.
    case 'execution':
      return (
        build && (
          <WizardExecutionStep
            build={build}
            onComplete={({ degraded, projectId }) => {
              // The success message appears either way, but `onComplete` runs only if `degraded`
              // is empty. With something listed there the person stays on this step to read it,
              // and goes on through `onOpen`.
              wizard.tell({ type: 'success', message: t('wizard.projectGenerated') })
              // What is missing is said here, and nowhere else.
              if (!degraded.length) onComplete(projectId)
            }}
            onError={(message) => wizard.tell({ type: 'error', message })}
            onRetry={wizard.retryBuild}
            onOpen={onOpen}
            isRetrying={loading}
          />
        )
      )
  }
}

interface Props extends WizardWays {
  wizard: Wizard
  title: string
  /** 2 where the page has a title already. */
  level?: 1 | 2
  /** Between the step bar and the step. */
  banner?: ReactNode
}

/** The wizard with whatever step its draft is at. */
export function WizardScreen({ wizard, title, level = 1, banner, ...ways }: Props) {
  const t = useText()
  const now = useStore(wizard.state)
  // Until `start` is 'ready' neither the step bar nor a step is drawn; an empty `startError` then
  // means that it is still loading.
  const { start, step, rounds, recommendedRounds: recommended } = now
  // With 3 rounds recommended, 0 or 1 rounds show as round 1, 2 as round 2, and from 3 on the text
  // says that the recommendation is reached. It is passed to the step bar only while refining.
  const roundInfo =
    rounds.length >= recommended
      ? t('wizard.roundRecommendationReached', { recommended })
      : t('wizard.roundInfo', { current: Math.max(rounds.length, 1) })
  return (
    <div className="flex h-full min-h-0 min-w-0 flex-1 flex-col">
      <ScreenHeader title={title} level={level} icon={<Sparkles aria-hidden className="text-ai" />}>
        <IconButton icon={<ArrowLeft />} label={t('wizard.leave')} onClick={ways.onLeave} />
      </ScreenHeader>
      {start !== 'ready' ? (
        <WizardLoadError error={now.startError} onRetry={wizard.retryStart} onBack={ways.onLeave} />
      ) : (
        // A new step or round begins at its top. What has the focus stands above the buttons.
        <div key={`${step} ${rounds.length}`} className="relative min-h-0 flex-1 scroll-pb-28 overflow-y-auto">
          <div className="mx-auto flex min-h-full w-full max-w-3xl flex-col">
            <WizardStepBar currentStep={step} roundInfo={step === 'refining' ? roundInfo : undefined} />
            {banner && <div className="px-6 pb-2">{banner}</div>}
            {now.error && (
              <Callout tone="error" role="alert" className="mx-6 mb-2">
                {now.error}
              </Callout>
            )}
            <div className="flex min-w-0 flex-1 flex-col">
              <Step {...ways} wizard={wizard} now={now} />
            </div>
          </div>
        </div>
      )}
    </div>
  )
}
