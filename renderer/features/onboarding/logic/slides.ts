/*
 * Works out which onboarding slides appear, in what order, and which mood goes with a phase and
 * step. Both functions depend on their arguments alone, so a new answer or draft can change the
 * sequence on the next call.
 */
import type { SetupWizardDraft, SetupWizardQuestion } from '../../../api/setup-wizard.ts'
import {
  type Answers,
  ASSISTANTS_SLIDE,
  CONNECTIONS_SLIDE,
  ONBOARDING_STEPS,
  type OnboardingSlide,
  type OnboardingStep,
  PREVIEW_SLIDE,
  WORKFLOW_SLIDES,
} from './catalogue.ts'
import { needsConnectionStep } from './draft.ts'

export interface Phases {
  phase: 'loading' | 'ready' | 'previewing' | 'applying' | 'done' | 'error'
}

/** The sequence: three slides, unless somebody wants to decide more. */
export function buildOnboardingSlides(
  answers: Answers,
  questions: readonly SetupWizardQuestion[],
  isWorkflowAdvanced: boolean,
  draft: SetupWizardDraft | undefined,
  isCompact: boolean,
): readonly OnboardingSlide[] {
  // Compact wins over everything else: the advanced flag, the answers and the draft are ignored,
  // so no connection slide follows.
  if (isCompact) return [...ONBOARDING_STEPS.slice(0, 2), PREVIEW_SLIDE]
  return [
    ...ONBOARDING_STEPS,
    ...(isWorkflowAdvanced ? WORKFLOW_SLIDES : []),
    ASSISTANTS_SLIDE,
    PREVIEW_SLIDE,
    ...(needsConnectionStep(questions, answers, draft) ? [CONNECTIONS_SLIDE] : []),
  ]
}

/** How the persona looks on. */
export function tunnelMood(phase: Phases['phase'], step: OnboardingStep): string {
  if (phase === 'done') return 'proud'
  if (phase === 'error') return 'sorry'
  // Loading, previewing and applying all end here; the step matters only once the phase is ready.
  if (phase !== 'ready') return 'thinking'
  if (step === 'assistants_review') return 'knowing'
  if (step === 'preview') return 'focused'
  return step === 'connection_queue' ? 'listening' : 'curious'
}
