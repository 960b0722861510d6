/*
 * Draws the pause between refining and the roadmap in three forms: waiting while it is written by
 * itself, an offer to write it, or a failure with a way to retry. A non-empty `error` decides
 * first for the title and description, and replaces the summary with a callout. The component
 * keeps no state; both buttons just call the parent.
 */
import { CircleCheck, ListChecks, RefreshCw, Sparkles } from 'lucide-react'
import { useText } from '../../../../core/i18n.ts'
import { Button } from '../../../../ui/Button.tsx'
import { Callout } from '../../../../ui/layout/Callout.tsx'
import { Spinner } from '../../../../ui/Spinner.tsx'
import { StepFrame } from '../StepFrame.tsx'

interface Props {
  /** The roadmap is written without a click. */
  isAutomatic: boolean
  /**
   * Shown with its line breaks kept, and left out when empty or when there is an error.
   */
  description: string
  /** Why it could not be written. */
  error: string
  /**
   * Locks both buttons and puts a spinner on the main one, also during a retry, where the label
   * goes on speaking of the retry.
   */
  loading: boolean
  onContinueRefining(): unknown
  onGenerate(): unknown
}

/** Everything is clear, and there is no roadmap yet. */
export function RoadmapTransition({ isAutomatic, description, error, loading, ...ways }: Props) {
  const t = useText()
  // A failure ends the waiting even in automatic mode; the callout and the retry label then take
  // over.
  const isWaiting = isAutomatic && !error
  return (
    <StepFrame
      title={t(error ? 'wizard.roadmapGenerationFailedTitle' : 'wizard.visionClear')}
      description={t(
        error
          ? 'wizard.roadmapGenerationFailedDescription'
          : isAutomatic
            ? 'wizard.generatingRoadmapDescription'
            : 'wizard.visionClearDescription',
      )}
      waiting={isWaiting ? { title: t('wizard.visionClear'), text: t('wizard.generatingRoadmapDescription') } : null}
      ways={
        <Button variant="secondary" disabled={loading} onClick={ways.onContinueRefining}>
          <Sparkles size={16} aria-hidden />
          {t('wizard.continueRefining')}
        </Button>
      }
      actions={
        <Button disabled={loading} onClick={ways.onGenerate}>
          {loading ? (
            <Spinner size={16} />
          ) : error ? (
            <RefreshCw size={16} aria-hidden />
          ) : (
            <ListChecks size={16} aria-hidden />
          )}
          {t(error ? 'wizard.retryGeneration' : loading ? 'wizard.generatingRoadmap' : 'wizard.generateRoadmap')}
        </Button>
      }
    >
      {error && (
        <Callout tone="error" role="alert">
          {error}
        </Callout>
      )}
      {!error && description && (
        <div className="flex gap-3 rounded-lg border border-line bg-surface p-3.5">
          <CircleCheck size={18} aria-hidden className="shrink-0 text-success" />
          <p className="leading-5 wrap-anywhere whitespace-pre-line">{description}</p>
        </div>
      )}
    </StepFrame>
  )
}
