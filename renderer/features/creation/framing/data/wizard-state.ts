import type { WizardFraming, ProjectDraft } from '../../../../api/project-drafts.ts'
import type {
  ReadinessAssessment,
  RefinementRound,
  RefiningAnswers,
  RefiningQuestion,
} from '../../../../api/refining.ts'
import type { RoadmapPhase } from '../../../../api/roadmap.ts'
import { EMPTY_BRIEF, wholeBrief } from '../logic/brief.ts'
import { draftStatusToWizardStep, type WizardStep } from '../logic/steps.ts'
import type { Build } from './builds.ts'
import { readEdit } from './kept-edits.ts'

export interface WizardState {
  /** Nothing of the draft is known yet, or why not. */
  start: 'loading' | 'failed' | 'ready'
  startError: string
  step: WizardStep
  /** One of the person's actions runs. */
  isActing: boolean
  /** The cloud works on the draft. */
  isProcessing: boolean
  error: string
  draftId: string | null
  projectId: string | null
  brief: WizardFraming
  /** The brief as the cloud has it. */
  savedBrief: WizardFraming | null
  rounds: readonly RefinementRound[]
  readiness: ReadinessAssessment | null
  answers: RefiningAnswers
  recommendedRounds: number
  /** What the AI asks back before it writes the roadmap. */
  followUp: { questions: readonly RefiningQuestion[]; answers: RefiningAnswers } | null
  phases: readonly RoadmapPhase[]
  /** The phases as the cloud has them. */
  savedPhases: readonly RoadmapPhase[]
  /** Why there is no roadmap, although everything is clear. */
  roadmapError: string
  build: Build | null
  /** The draft that was taken up without being asked for. */
  resumed: { id: string; updatedAt: string } | null
}

export const firstState = (projectId: string | null): WizardState => ({
  start: 'loading',
  startError: '',
  step: 'framing',
  isActing: false,
  isProcessing: false,
  error: '',
  draftId: null,
  projectId,
  brief: EMPTY_BRIEF,
  savedBrief: null,
  rounds: [],
  readiness: null,
  answers: {},
  recommendedRounds: 4,
  followUp: null,
  phases: [],
  savedPhases: [],
  roadmapError: '',
  build: null,
  resumed: null,
})

export const wordsOf = ({ name, description }: WizardFraming) => ({ name, description })
/** Tells documents apart without their megabytes. */
export const sizesOf = ({ contextDocuments }: WizardFraming) => contextDocuments.map(({ length }) => length)

/** What a draft of the cloud changes. What the person has changed of it and not sent yet stays. */
export function takeDraft(state: WizardState, draft: ProjectDraft): WizardState {
  const { id, refinementRounds: rounds, roadmap } = draft
  const framing = wholeBrief(draft.framing)
  const kept = readEdit<RefiningAnswers>(id, 'answers', rounds.length)
  const saved = roadmap?.phases.length ? roadmap.phases : null
  return {
    ...state,
    draftId: id,
    projectId: draft.projectId ?? state.projectId,
    brief: {
      ...framing,
      ...readEdit<Partial<WizardFraming>>(id, 'brief', wordsOf(framing)),
      contextDocuments: readEdit<string[]>(id, 'documents', sizesOf(framing)) ?? framing.contextDocuments,
    },
    savedBrief: framing,
    rounds,
    readiness: draft.currentReadiness,
    answers: kept ?? rounds.at(-1)?.answers ?? {},
    recommendedRounds: draft.recommendedRounds || draft.maxRounds || 4,
    ...(saved && { phases: readEdit<RoadmapPhase[]>(id, 'roadmap', saved) ?? saved, savedPhases: saved }),
    step: draftStatusToWizardStep(draft.status),
    isProcessing: draft.aiProcessing,
  }
}
