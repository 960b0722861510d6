/*
 * Asks how work comes in and, on the same card, which sources it comes from. Both lists allow
 * several choices and read their selection from the shared answers. Each one passes its own
 * question to onSelectOption, which keeps the two answers apart.
 */
import { Inbox } from 'lucide-react'
import type { SetupWizardQuestion } from '../../../api/setup-wizard.ts'
import { useText } from '../../../core/i18n.ts'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { OnboardingStepCard } from '../frame/OnboardingStepCard.tsx'
import { answerSelectedIds, domainTextOf, visibleOptions } from '../logic/options.ts'
import { OnboardingChoiceList, OnboardingSourceChoiceList } from './OnboardingChoiceList.tsx'
import type { StepProps } from './props.ts'
import { domainStepCopy } from './step-copy.ts'

export function WorkStep({ state, handlers, domain, impact, question }: StepProps & { question: SetupWizardQuestion }) {
  const t = useText()
  // The options are filtered by the whole text of chosen domains, while heading and supporting
  // text follow the main domain alone. With two domains chosen, the second can therefore affect
  // the options but not the wording.
  const domains = domainTextOf(state.answers)
  // Looked up by its id among all questions, since the step itself is given only one. Without such
  // a question the lower section is left out and the rest of the step still works.
  const sources = state.questions.find(({ id }) => id === 'primary_sources')
  return (
    <OnboardingStepCard
      icon={<Inbox />}
      eyebrow={t('onboarding.tunnel.intakeEyebrow')}
      heading={domainStepCopy(t, domain, 'intakeHeading', 'onboarding.tunnel.intakeHeading')}
      supporting={domainStepCopy(t, domain, 'intakeSupporting', 'onboarding.tunnel.intakeSupporting')}
      impact={impact}
      density="compact"
      isWide
    >
      <OnboardingChoiceList
        options={visibleOptions(question, domains)}
        selectedIds={answerSelectedIds(state.answers[question.id])}
        multiple
        onSelect={(option) => handlers.onSelectOption(question, option)}
      />
      {sources && (
        <div className="mt-5">
          <SectionHeading title={t('onboarding.tunnel.sourcesOnWorkLabel')} level={3} />
          <OnboardingSourceChoiceList
            options={visibleOptions(sources, domains)}
            selectedIds={answerSelectedIds(state.answers[sources.id])}
            multiple
            gridOnWide
            audit={state.audit}
            onSelect={(option) => handlers.onSelectOption(sources, option)}
          />
        </div>
      )}
    </OnboardingStepCard>
  )
}
