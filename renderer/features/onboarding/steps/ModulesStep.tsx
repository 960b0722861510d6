/*
 * Lets the person pick several modules from the question's options. It is a thin layer over the
 * choice list: the selection is read from the shared answers and each click is handed to the
 * handlers.
 */
import { PanelLeft } from 'lucide-react'
import type { SetupWizardQuestion } from '../../../api/setup-wizard.ts'
import { useText } from '../../../core/i18n.ts'
import { OnboardingStepCard } from '../frame/OnboardingStepCard.tsx'
import { answerSelectedIds } from '../logic/options.ts'
import { OnboardingChoiceList } from './OnboardingChoiceList.tsx'
import type { StepProps } from './props.ts'

/**
 * The answer is looked up by question.id, so the question must be the one the handlers store
 * under.
 */
export function ModulesStep({ state, handlers, impact, question }: StepProps & { question: SetupWizardQuestion }) {
  const t = useText()
  return (
    <OnboardingStepCard
      icon={<PanelLeft />}
      eyebrow={t('onboarding.tunnel.modulesEyebrow')}
      heading={t('onboarding.tunnel.modulesHeading')}
      supporting={t('onboarding.tunnel.modulesSupporting')}
      impact={impact}
      density="compact"
    >
      <OnboardingChoiceList
        options={question.options}
        selectedIds={answerSelectedIds(state.answers[question.id])}
        multiple
        onSelect={(option) => handlers.onSelectOption(question, option)}
      />
    </OnboardingStepCard>
  )
}
