/*
 * Asks for the person's field of work, with an icon per option, and opens a list for their own
 * entries while "other" is selected. Selection and custom entries both live in the shared answer
 * for this question. Two refs exist only to move the focus into that list at the moment it
 * appears.
 */
import {
  Building2,
  Calculator,
  CodeXml,
  Compass,
  Ellipsis,
  FlaskConical,
  Headset,
  type LucideIcon,
  Scale,
  TrendingUp,
  Users,
} from 'lucide-react'
import { useEffect, useRef } from 'react'
import type { SetupWizardQuestion } from '../../../api/setup-wizard.ts'
import { useText } from '../../../core/i18n.ts'
import { ListField } from '../../../ui/fields/ListField.tsx'
import { OnboardingStepCard } from '../frame/OnboardingStepCard.tsx'
import { ownDomains } from '../logic/answering.ts'
import { answerSelectedIds, isMultipleChoice } from '../logic/options.ts'
import { OnboardingChoiceList } from './OnboardingChoiceList.tsx'
import type { StepProps } from './props.ts'

const DOMAIN_ICONS: Record<string, LucideIcon> = {
  legal: Scale,
  finance: Calculator,
  hr: Users,
  sales: TrendingUp,
  support: Headset,
  tech: CodeXml,
  science: FlaskConical,
  construction: Building2,
  other: Ellipsis,
}

export function DomainStep({ state, handlers, impact, question }: StepProps & { question: SetupWizardQuestion }) {
  const t = useText()
  // Holds the chosen options and the custom domains alike. The domains are read back through
  // ownDomains and reported as one comma-joined string: wine and cork are passed on as
  // "wine,cork".
  const answer = state.answers[question.id]
  const selectedIds = answerSelectedIds(answer)
  const isOther = selectedIds.includes('other')
  // Starts with the value at mount, so coming back to a slide where "other" was already chosen
  // does not grab the focus.
  const wasOther = useRef(isOther)
  const ownWords = useRef<HTMLDivElement>(null)
  // An effect, because the input exists only after the render that shows it. Going from false to
  // true focuses it; going back to false merely records the change.
  useEffect(() => {
    // It appears below what may be seen, and whoever chose it wants to write.
    if (isOther && !wasOther.current) ownWords.current?.querySelector('input')?.focus()
    // Has to come after the test: updated earlier, it would equal isOther and the focus would
    // never move.
    wasOther.current = isOther
  }, [isOther])
  return (
    <OnboardingStepCard
      icon={<Compass />}
      eyebrow={t('onboarding.tunnel.domainEyebrow')}
      heading={t('onboarding.tunnel.domainHeading')}
      supporting={t('onboarding.tunnel.domainSupporting')}
      impact={impact}
      density="compact"
      isWide
    >
      <OnboardingChoiceList
        options={question.options}
        selectedIds={selectedIds}
        multiple={isMultipleChoice(question)}
        gridOnWide
        iconForOption={({ id }) => {
          // An option id outside the table gives undefined, and its tile is then drawn without an
          // icon.
          const Icon = DOMAIN_ICONS[id]
          return Icon && <Icon />
        }}
        onSelect={(option) => handlers.onSelectOption(question, option)}
      />
      {isOther && (
        <div ref={ownWords} className="onboarding-soft mt-4 [&_input]:scroll-my-12">
          <ListField
            label={t('onboarding.tunnel.otherDetailLabel')}
            placeholder={t('onboarding.tunnel.otherDetailPlaceholder')}
            values={ownDomains(question, answer)}
            onChange={(domains) => handlers.onCustomAnswer(question, domains.join(','))}
          />
        </div>
      )}
    </OnboardingStepCard>
  )
}
