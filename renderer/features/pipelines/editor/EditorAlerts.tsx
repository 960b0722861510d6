import { useText } from '../../../core/i18n.ts'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { stepPanelTitle } from '../catalogue/step-texts.ts'
import type { Steps } from '../model/links.ts'
import type { EditorChecks } from './checks.ts'
import type { useIntegrations } from './surroundings.ts'

interface BannerProps {
  checks: EditorChecks
  steps: Steps
  displayNumbers: ReadonlyMap<number, number>
  onSelectStep(index: number): void
}

interface LineProps extends Pick<BannerProps, 'steps' | 'displayNumbers' | 'onSelectStep'> {
  index: number
  message?: string
}

/** Leads to the step that it names. */
function StepLine({ index, message, steps, displayNumbers, onSelectStep }: LineProps) {
  const t = useText()
  return (
    <button
      type="button"
      className="w-full cursor-pointer rounded-sm px-1 py-0.5 text-left text-muted hover:bg-hover hover:text-ink"
      onClick={() => onSelectStep(index)}
    >
      {stepPanelTitle(steps[index]!, displayNumbers.get(index), t)}
      {message && ` · ${message}`}
    </button>
  )
}

/** Everything that is still missing, each line a way to its step. */
function PublishIssuesBanner({ checks: { issues, hasOwnIssues }, ...lines }: BannerProps) {
  const t = useText()
  if (!issues.length) return null
  return (
    <Callout tone="error" role="alert">
      <p className="font-medium">
        {t(hasOwnIssues ? 'pipelines.publishRules.blocked' : 'pipelines.publishRules.serverBlocked')}
      </p>
      {/* Read out once, and not with each letter of a step's name. */}
      <ul aria-live="off" className="-mx-1 mt-1 max-h-32 overflow-y-auto text-xs">
        {issues.map(({ stepIndex, message }, place) => (
          <li key={`${stepIndex} ${place}`}>
            {lines.steps[stepIndex] ? (
              <StepLine {...lines} index={stepIndex} message={message} />
            ) : (
              <span className="block px-1 py-0.5">
                {t('pipelines.publishRules.workflow')} · {message}
              </span>
            )}
          </li>
        ))}
      </ul>
    </Callout>
  )
}

interface Props extends BannerProps {
  surroundings: Pick<ReturnType<typeof useIntegrations>, 'errors' | 'isRetrying' | 'retry'>
}

/**
 * Over a corner of the canvas: beside it they would push the steps away from under the pointer as they come and go. Where
 * a panel leaves only a strip of it, they wait until that closes.
 */
export function EditorAlerts({ surroundings: { errors, isRetrying, retry }, ...props }: Props) {
  const t = useText()
  const { checks, ...lines } = props
  const { graphErrors, isStartInvalid, analysis } = checks
  return (
    <div className="pointer-events-none absolute top-3 left-3 z-5 grid max-h-[60%] w-84 max-w-[calc(100%-24px)] gap-2 overflow-y-auto *:pointer-events-auto *:bg-surface @max-[240px]:hidden">
      {graphErrors.length > 0 && (
        <Callout tone="error" role="alert">
          {graphErrors.join(' · ')}
          {analysis.unreachableStepIndices.length > 0 && (
            <ul aria-live="off" className="-mx-1 mt-1 max-h-32 overflow-y-auto text-xs">
              {analysis.unreachableStepIndices.map((index) => (
                <li key={index}>
                  <StepLine {...lines} index={index} />
                </li>
              ))}
            </ul>
          )}
        </Callout>
      )}
      {isStartInvalid && (
        <Callout tone="error" role="alert">
          {t('pipelines.start.validationBlocked')}
        </Callout>
      )}
      <PublishIssuesBanner {...props} />
      {errors.length > 0 && (
        <RetryCallout tone="warning" onRetry={retry} isRetrying={isRetrying}>
          <p className="font-medium">{t('pipelines.notifications.integrationStatusWarning')}</p>
          {errors.map((error) => (
            <p key={error} className="text-xs text-muted">
              {error}
            </p>
          ))}
        </RetryCallout>
      )}
    </div>
  )
}
