/*
 * Chooses the screen for the step of the current slide and gives it the props it needs. The main
 * domain and the text on the step's impact are worked out here once, so the screens do not derive
 * them again. A screen that needs questions or a draft is only rendered once they exist; until
 * then StepUnavailable takes its place and offers a retry. The three optimization steps share one
 * component, and the question steps share one branch of the switch.
 */
import { GitFork, Handshake, ShieldCheck } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import type { Tunnel } from '../data/tunnel.ts'
import { AGENT_ROUTING_MODES, HANDOFF_MODES, REVIEW_GATE_MODES } from '../logic/catalogue.ts'
import { domainTextOf, questionForStep, splitAtCommas } from '../logic/options.ts'
import { AutonomyStep } from './AutonomyStep.tsx'
import { BriefStep } from './BriefStep.tsx'
import { DomainStep } from './DomainStep.tsx'
import { ModulesStep } from './ModulesStep.tsx'
import { OnboardingAssistantsStep } from './OnboardingAssistantsStep.tsx'
import { OnboardingConnectionsStep } from './OnboardingConnectionsStep.tsx'
import { OnboardingOptimizationStep } from './OnboardingOptimizationStep.tsx'
import { OnboardingPreviewStep } from './OnboardingPreviewStep.tsx'
import type { StepProps } from './props.ts'
import { stepImpactText } from './step-copy.ts'
import { WorkStep } from './WorkStep.tsx'

/**
 * These screens take a question beside the usual props. A further step of this kind needs an entry
 * here and a case in the switch below, since the lookup relies on the step being one of these
 * keys.
 */
const QUESTION_STEPS = {
  business_domain: DomainStep,
  work_intake: WorkStep,
  nav_modules: ModulesStep,
  autonomy_scope: AutonomyStep,
}

/**
 * The three branches differ in texts, values and the field they write. Each onSelect passes an
 * object with only its own field: choosing a routing mode sends agentRoutingMode and leaves the
 * review and handoff modes out.
 */
function OptimizationStep({ step, state, handlers, impact }: StepProps & { step: 'routing' | 'review' | 'handoff' }) {
  const t = useText()
  const { optimization } = state
  const { onOptimizationChange } = handlers
  if (step === 'routing')
    return (
      <OnboardingOptimizationStep
        icon={<GitFork />}
        eyebrow={t('onboarding.tunnel.routingEyebrow')}
        heading={t('onboarding.tunnel.routingHeading')}
        supporting={t('workspaceSetup.optimization.routing.hint')}
        impact={impact}
        values={AGENT_ROUTING_MODES}
        selected={optimization.agentRoutingMode}
        labelPrefix="workspaceSetup.optimization.agentRoutingMode"
        onSelect={(agentRoutingMode) => onOptimizationChange({ agentRoutingMode })}
      />
    )
  if (step === 'review')
    return (
      <OnboardingOptimizationStep
        icon={<ShieldCheck />}
        eyebrow={t('onboarding.tunnel.reviewEyebrow')}
        heading={t('onboarding.tunnel.reviewHeading')}
        supporting={t('workspaceSetup.optimization.review.hint')}
        impact={impact}
        values={REVIEW_GATE_MODES}
        selected={optimization.reviewGateMode}
        labelPrefix="workspaceSetup.optimization.reviewGateMode"
        onSelect={(reviewGateMode) => onOptimizationChange({ reviewGateMode })}
      />
    )
  // Only 'handoff' is left here, by the type of step. A further step added to that type would end
  // up in this branch without a complaint from the compiler.
  return (
    <OnboardingOptimizationStep
      icon={<Handshake />}
      eyebrow={t('onboarding.tunnel.handoffEyebrow')}
      heading={t('onboarding.tunnel.handoffHeading')}
      supporting={t('workspaceSetup.optimization.handoff.hint')}
      impact={impact}
      values={HANDOFF_MODES}
      selected={optimization.handoffMode}
      labelPrefix="workspaceSetup.optimization.handoffMode"
      onSelect={(handoffMode) => onOptimizationChange({ handoffMode })}
    />
  )
}

/**
 * The outcome of onRetry is dropped on purpose with void: nothing here waits for it or shows its
 * progress.
 */
function StepUnavailable({ onRetry }: { onRetry(): unknown }) {
  const t = useText()
  return (
    <div className="grid w-full max-w-130 gap-3 place-self-center px-5">
      <Callout tone="warning" role="alert">
        {t('onboarding.tunnel.stepUnavailable')}
      </Callout>
      <Button variant="secondary" className="justify-self-center" onClick={() => void onRetry()}>
        {t('onboarding.setup.retry')}
      </Button>
    </div>
  )
}

/** The screen of the current slide. */
export function OnboardingStepScreen(props: Omit<StepProps, 'domain' | 'impact'> & Pick<Tunnel, 'onRetry'>) {
  const t = useText()
  const { state, view, onRetry } = props
  const { step, impactKey } = view.slide
  // The domains are kept as one text with commas. The first piece counts as the main domain, and
  // without one domain stays undefined, which stepImpactText accepts.
  const [domain] = splitAtCommas(domainTextOf(state.answers))
  // The type StepProps does not know onRetry, so StepUnavailable gets it separately below.
  const given: StepProps = { ...props, domain, impact: stepImpactText(t, domain, impactKey) }
  switch (step) {
    case 'brief':
      // An empty list of questions counts as not loaded, so the brief is held back as well.
      return state.questions.length ? <BriefStep {...given} /> : <StepUnavailable onRetry={onRetry} />
    case 'routing':
    case 'review':
    case 'handoff':
      // Passed once more on its own because the switch has narrowed it to the three steps that
      // OptimizationStep accepts.
      return <OptimizationStep {...given} step={step} />
    case 'assistants_review':
      return <OnboardingAssistantsStep {...given} />
    case 'connection_queue':
      return <OnboardingConnectionsStep {...given} />
    case 'preview':
      // The check also narrows the type: the preview asks for a draft that is there, while the one
      // in state may be missing.
      return state.draft ? (
        <OnboardingPreviewStep {...given} draft={state.draft} />
      ) : (
        <StepUnavailable onRetry={onRetry} />
      )
    case 'business_domain':
    case 'work_intake':
    case 'nav_modules':
    case 'autonomy_scope': {
      // Only the domain step may fall back to the first question. On the other steps that would
      // show the options of a question the screen is not made for, so they end at StepUnavailable
      // instead. A question found by questionForStep comes before the fallback.
      const first = step === 'business_domain' ? state.questions[0] : undefined
      const question = questionForStep(step, state.questions) ?? first
      // The capital letter matters: JSX would take a lower-case name for an HTML tag.
      const Screen = QUESTION_STEPS[step]
      return question ? <Screen {...given} question={question} /> : <StepUnavailable onRetry={onRetry} />
    }
  }
}
