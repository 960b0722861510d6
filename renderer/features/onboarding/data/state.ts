/*
 * Defines the state of the onboarding tunnel and derives from it what may be shown and done. The
 * sequence of slides is not stored: `slidesOf` computes it from the answers, questions and draft,
 * so it can change under the current slide. `withValidSlide` has to run after such a change,
 * because `viewOf` relies on `index` pointing into the sequence. `viewOf` then combines phase,
 * answers, selection and permissions into the flags that guard moving on, back, skipping, applying
 * and switching language.
 */
import type {
  AgentBlueprint,
  SetupWizardApplyResult,
  SetupWizardAudit,
  SetupWizardDraft,
  SetupWizardOptimization,
  SetupWizardQuestion,
} from '../../../api/setup-wizard.ts'
import type { Language } from '../../../core/i18n.ts'
import { type Answers, DEFAULT_SETUP_OPTIMIZATION, type OnboardingSlide } from '../logic/catalogue.ts'
import { actionAllowed, isApplicable } from '../logic/draft.ts'
import { answerSelectedIds, domainTextOf, isNamed, questionForStep, visibleOptions } from '../logic/options.ts'
import { buildOnboardingSlides, type Phases } from '../logic/slides.ts'

/** What a retry does again. */
export type Failed = { action: 'load' | 'apply' | 'finish' } | { action: 'preview'; slideKey: string }

export interface TunnelState extends Phases {
  slideKey: string
  /** Where the current slide was found last in the sequence. */
  index: number
  direction: 'next' | 'back'
  language: Language | null
  isSwitching: boolean
  questions: readonly SetupWizardQuestion[]
  answers: Answers
  audit: SetupWizardAudit | undefined
  draft: SetupWizardDraft | undefined
  optimization: SetupWizardOptimization
  agentBlueprints: readonly AgentBlueprint[]
  /** From then on the cloud's proposals no longer replace them. */
  areAssistantsEdited: boolean
  selectedBlocks: ReadonlySet<string>
  expandedAssistant: string | null
  showDetails: boolean
  workflowAdvanced: boolean
  isCustomized: boolean
  result: SetupWizardApplyResult | undefined
  /** Empty when nothing went wrong. */
  error: string
  /**
   * Means something only in the error phase; the first value is there because loading is the first
   * thing that can fail.
   */
  failed: Failed
  isFinishing: boolean
}

/**
 * Also spread into the state on each load, so its set, list and objects are shared and must be
 * replaced, not changed in place.
 */
export const FIRST_STATE: TunnelState = {
  phase: 'loading',
  slideKey: 'brief',
  index: 0,
  direction: 'next',
  language: null,
  isSwitching: false,
  questions: [],
  answers: {},
  audit: undefined,
  draft: undefined,
  optimization: DEFAULT_SETUP_OPTIMIZATION,
  agentBlueprints: [],
  areAssistantsEdited: false,
  selectedBlocks: new Set(),
  expandedAssistant: null,
  showDetails: false,
  workflowAdvanced: false,
  isCustomized: false,
  result: undefined,
  error: '',
  failed: { action: 'load' },
  isFinishing: false,
}

export const slidesOf = ({ answers, questions, workflowAdvanced, draft, isCustomized }: TunnelState) =>
  buildOnboardingSlides(answers, questions, workflowAdvanced, draft, !isCustomized)

/** A slide can leave the sequence while it shows: then the one in its place shows. */
export function withValidSlide(state: TunnelState): TunnelState {
  const slides = slidesOf(state)
  const found = slides.findIndex(({ key }) => key === state.slideKey)
  // The key wins over the index, so a slide that moved is followed. If it is gone, the old
  // position is used, capped at the end: index 4 with four slides left gives 3. The sequence must
  // hold at least one slide.
  const index = found < 0 ? Math.min(state.index, slides.length - 1) : found
  return { ...state, index, slideKey: slides[index]!.key }
}

function isAnswerMissing(state: TunnelState, { step }: OnboardingSlide): boolean {
  const question = questionForStep(step, state.questions)
  // A slide without a question, such as one the cloud sent none for, holds nobody up.
  if (!question) return false
  const answer = state.answers[question.id]
  if (question.allowCustom && answer?.answer.trim()) return false
  const selected = answerSelectedIds(answer)
  // A selected option counts only while it is visible. If a new business domain hides it, the
  // question is open again.
  return !visibleOptions(question, domainTextOf(state.answers)).some((option) => isNamed(option, selected))
}

/** What the frame of the set-up shows and allows. */
export function viewOf(state: TunnelState) {
  const slides = slidesOf(state)
  const { index, draft, audit } = state
  const slide = slides[index]!
  const next = slides[index + 1]
  const { step } = slide
  const isReady = state.phase === 'ready'
  // One action is enough, but it must pass all the tests: its block is selected, it can be
  // applied, and the permissions allow it. Without an audit or a draft this is false.
  const applyAllowed = (draft?.actions ?? []).some(
    (action) =>
      audit &&
      state.selectedBlocks.has(action.blockId) &&
      isApplicable(action) &&
      actionAllowed(action, audit.permissions),
  )
  // The preview is the place to apply only when nothing follows it; otherwise the person goes on
  // to the connections first.
  const isApplyStep = step === 'connection_queue' || (step === 'preview' && !next)
  const isNextBlocked = isAnswerMissing(state, slide)
  const isUnskippable = ['business_domain', 'assistants_review', 'preview', 'connection_queue'].includes(step)
  return {
    slides,
    slide,
    next,
    applyAllowed,
    isApplyStep,
    canSkip: isReady && next !== undefined && !isApplyStep && !isUnskippable,
    canGoBack: isReady && index > 0,
    /** What is being read or prepared would come in the language of before. */
    canSwitchLanguage: isReady && !state.isSwitching,
    canGoOn: isReady && !state.isSwitching && !isNextBlocked && (!isApplyStep || applyAllowed),
  }
}
export type TunnelView = ReturnType<typeof viewOf>
