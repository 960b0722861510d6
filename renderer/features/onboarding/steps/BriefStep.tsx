/*
 * Lets the person describe their project in a free text field whose value lives in the shared
 * answers under project_brief. The same id finds the question, which supplies the heading and is
 * needed to report edits.
 */
import { NotebookPen } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { Textarea } from '../../../ui/Textarea.tsx'
import { OnboardingStepCard } from '../frame/OnboardingStepCard.tsx'
import type { StepProps } from './props.ts'

/**
 * Limits typing and pasting in the field; a longer answer already in the state is still shown
 * whole.
 */
const MOST_CHARACTERS = 2000

export function BriefStep({ state, handlers, impact }: StepProps) {
  const t = useText()
  // If absent, the slide still renders with the translated heading, but edits reach no handler.
  const question = state.questions.find(({ id }) => id === 'project_brief')
  const heading = question?.question ?? t('onboarding.tunnel.briefHeading')
  return (
    <OnboardingStepCard
      icon={<NotebookPen />}
      eyebrow={t('onboarding.tunnel.briefEyebrow')}
      heading={heading}
      supporting={t('onboarding.tunnel.briefSupporting')}
      impact={impact}
      density="compact"
    >
      <Textarea
        autoFocus
        data-pell-focus=""
        rows={5}
        maxLength={MOST_CHARACTERS}
        aria-label={heading}
        placeholder={t('onboarding.tunnel.briefPlaceholder')}
        value={state.answers['project_brief']?.answer ?? ''}
        onChange={({ target }) => question && handlers.onCustomAnswer(question, target.value)}
      />
      <p className="mt-2 text-xs text-muted">{t('onboarding.tunnel.briefHint')}</p>
    </OnboardingStepCard>
  )
}
