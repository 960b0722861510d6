/*
 * Closes the set-up with a card whose look follows from how applying it went. outcomeOf reduces
 * the result to one key of TEXTS, and that key picks the icon, the heading and the supporting
 * text. The test that makes an outcome partial also filters the rows shown as warnings, so a
 * partial heading comes with at least one of them. The button at the end hands over to onFinish.
 */
import { CircleCheck, TriangleAlert } from 'lucide-react'
import type { SetupWizardApplyResult } from '../../../api/setup-wizard.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { OnboardingStepCard } from '../frame/OnboardingStepCard.tsx'

interface Props {
  result: SetupWizardApplyResult
  finishing: boolean
  onFinish(): void
}

const TEXTS = {
  partial: { heading: 'workspaceSetup.partialTitle', supporting: 'workspaceSetup.partialHint' },
  ownPart: { heading: 'workspaceSetup.ownPartTitle', supporting: 'workspaceSetup.ownPartHint' },
  done: { heading: 'workspaceSetup.doneTitle', supporting: 'workspaceSetup.doneHint' },
} as const

/**
 * A single failed or blocked result gives 'partial', whatever the status of the set-up says.
 * Otherwise 'ownPart' needs both conditions: a set-up that is not completed and a person without
 * workspace.manage_settings. Somebody who holds that permission gets 'done' even while the status
 * is still open.
 */
function outcomeOf({ results, setup, audit }: SetupWizardApplyResult): keyof typeof TEXTS {
  if (results.some(isFailed)) return 'partial'
  const isOthers = setup.status !== 'completed' && !audit.permissions.includes('workspace.manage_settings')
  return isOthers ? 'ownPart' : 'done'
}
/**
 * Declared below outcomeOf, which works because outcomeOf first runs at render time, when the
 * module has been evaluated.
 */
const isFailed = ({ status }: SetupWizardApplyResult['results'][number]) => status === 'failed' || status === 'blocked'

/**
 * A board draft changes two things together: the callout on top and the label of the button.
 * Failed rows come in 70 ms apart, at 120, 190 and 260 ms. While finishing is true the button is
 * disabled, so a second click does not call onFinish again.
 */
export function OnboardingDoneStep({ result, finishing, onFinish }: Props) {
  const t = useText()
  const outcome = outcomeOf(result)
  const { heading, supporting } = TEXTS[outcome]
  return (
    <OnboardingStepCard
      icon={outcome === 'partial' ? <TriangleAlert /> : <CircleCheck className="onboarding-success" />}
      eyebrow={t('onboarding.setup.doneEyebrow')}
      heading={t(heading)}
      supporting={t(supporting)}
      impact={t('onboarding.tunnel.doneImpact')}
      isLast
    >
      <div className="grid gap-2">
        {result.boardDraft && <Callout tone="success">{t('onboarding.tunnel.briefSaved')}</Callout>}
        {result.results.filter(isFailed).map(({ actionId, message, proof }, position) => (
          <div key={actionId} className="onboarding-soft" style={{ animationDelay: `${120 + position * 70}ms` }}>
            <Callout tone="warning">
              {message}
              {proof && <span className="mt-0.5 block text-xs text-muted">{proof}</span>}
            </Callout>
          </div>
        ))}
        <Button
          data-fairy-cta=""
          size="lg"
          className="mt-2 w-full"
          disabled={finishing}
          aria-busy={finishing}
          onClick={onFinish}
        >
          {finishing && <Spinner />}
          {t(result.boardDraft ? 'onboarding.tunnel.reviewBrief' : 'onboarding.setup.enterApp')}
        </Button>
      </div>
    </OnboardingStepCard>
  )
}
