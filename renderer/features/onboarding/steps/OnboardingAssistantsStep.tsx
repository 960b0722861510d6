/*
 * Lists the proposed assistants as cards and ends with a form for adding one more. The heading
 * counts the enabled ones, whereas the ids handed to the form include disabled ones too, since
 * those still occupy their template. An assistant added there goes through the handlers and
 * returns as another card.
 */
import { Bot } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { OnboardingStepCard } from '../frame/OnboardingStepCard.tsx'
import { AssistantProposal } from './AssistantProposal.tsx'
import { OnboardingAssistantCard } from './OnboardingAssistantCard.tsx'
import type { StepProps } from './props.ts'

export function OnboardingAssistantsStep({ place, state, handlers, domain, impact }: StepProps) {
  const t = useText()
  // expandedAssistant holds a single templateId, so opening one card closes the other. This relies
  // on templateIds being unique, as do the React keys.
  const { agentBlueprints, expandedAssistant } = state
  return (
    <OnboardingStepCard
      icon={<Bot />}
      eyebrow={t('onboarding.tunnel.assistantsEyebrow')}
      heading={t('onboarding.tunnel.assistantsReviewHeading')}
      supporting={t('onboarding.tunnel.assistantsReviewSupporting', {
        count: agentBlueprints.filter(({ enabled }) => enabled).length,
      })}
      impact={impact}
      density="compact"
      isWide
    >
      <ul className="grid gap-2">
        {agentBlueprints.map((blueprint, position) => (
          <OnboardingAssistantCard
            key={blueprint.templateId}
            blueprint={blueprint}
            domain={domain}
            isExpanded={blueprint.templateId === expandedAssistant}
            position={position}
            handlers={handlers}
          />
        ))}
      </ul>
      <AssistantProposal
        place={place}
        usedTemplateIds={agentBlueprints.map(({ templateId }) => templateId)}
        onAgentAdd={handlers.onAgentAdd}
      />
    </OnboardingStepCard>
  )
}
