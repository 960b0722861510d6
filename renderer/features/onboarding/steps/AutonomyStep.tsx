/*
 * Asks the autonomy question as a single choice, warns while the unrestricted option is selected,
 * and offers a tile that switches the advanced workflow setting. Nothing is stored here: the
 * choice and the switch are read from the shared state and changed through the handlers. The
 * switch matters beyond this slide, as the slide sequence can grow with it.
 */
import { Gauge } from 'lucide-react'
import type { SetupWizardQuestion } from '../../../api/setup-wizard.ts'
import { useText } from '../../../core/i18n.ts'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { OnboardingStepCard } from '../frame/OnboardingStepCard.tsx'
import { answerSelectedIds } from '../logic/options.ts'
import { OnboardingChoiceList } from './OnboardingChoiceList.tsx'
import { OnboardingToggleTile } from './OnboardingToggleTile.tsx'
import type { StepProps } from './props.ts'

export function AutonomyStep({ state, handlers, impact, question }: StepProps & { question: SetupWizardQuestion }) {
  const t = useText()
  // A list even for a single choice, because the choice list takes ids in that form. The warning
  // tests the first entry only, so it disappears as soon as another option takes that place.
  const selectedIds = answerSelectedIds(state.answers[question.id])
  return (
    <OnboardingStepCard
      icon={<Gauge />}
      eyebrow={t('onboarding.tunnel.autonomyEyebrow')}
      heading={t('onboarding.tunnel.autonomyHeading')}
      supporting={t('onboarding.tunnel.autonomySupporting')}
      impact={impact}
      density="compact"
    >
      <div className="grid gap-3">
        <OnboardingChoiceList
          options={question.options}
          selectedIds={selectedIds}
          multiple={false}
          onSelect={(option) => handlers.onSelectOption(question, option)}
        />
        {selectedIds[0] === 'act_unrestricted' && (
          <Callout tone="warning" role="alert">
            {t('onboarding.tunnel.autonomyRiskWarning')}
          </Callout>
        )}
        <OnboardingToggleTile
          active={state.workflowAdvanced}
          heading={t('onboarding.tunnel.workflowAdvancedHeading')}
          supporting={t('onboarding.tunnel.workflowAdvancedSupporting')}
          onClick={() => handlers.onWorkflowAdvancedChange(!state.workflowAdvanced)}
        />
      </div>
    </OnboardingStepCard>
  )
}
