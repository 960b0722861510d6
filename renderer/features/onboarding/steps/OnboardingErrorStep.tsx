/*
 * Shows a failed set-up as a card with two ways out, back or another try, and leaves both to its
 * caller.
 */
import { TriangleAlert } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { OnboardingStepCard } from '../frame/OnboardingStepCard.tsx'

interface Props {
  /**
   * Goes to the card as it is and not through t, so it has to be a text for the reader, not a text
   * key.
   */
  error: string
  onRetry(): void
  onBack(): void
}

export function OnboardingErrorStep({ error, onRetry, onBack }: Props) {
  const t = useText()
  return (
    <OnboardingStepCard
      icon={<TriangleAlert />}
      eyebrow={t('workspaceSetup.errorTitle')}
      heading={t('onboarding.tunnel.errorHeading')}
      supporting={error}
    >
      <div className="flex flex-wrap justify-center gap-2">
        <Button variant="secondary" onClick={onBack}>
          {t('onboarding.setup.back')}
        </Button>
        <Button onClick={onRetry}>{t('onboarding.setup.retry')}</Button>
      </div>
    </OnboardingStepCard>
  )
}
