/** Rounds of questions by which an AI makes a rough idea clear, for cards and for new projects. */
export interface RefiningQuestion {
  id: string
  question: string
  type: 'single_choice' | 'multi_choice' | 'scale' | 'text' | 'date'
  options?: string[]
  recommendedOption?: string
  recommendation?: string
  scaleMin?: number
  scaleMax?: number
  scaleLabels?: { min: string; max: string }
}

/** Question id to its answer; a comment stands under the id followed by `_comment`. */
export type RefiningAnswers = Record<string, string | string[] | number | null>

export interface ReadinessAssessment {
  /** 0 to 100. */
  clarityScore: number
  /** Any other value means still refining. */
  readiness: 'ready' | 'almost_ready' | 'refining'
  missingAreas: string[]
  explanation?: string
}

export interface RefinementRound {
  roundNumber: number
  questions: RefiningQuestion[]
  answers: RefiningAnswers
  readiness: ReadinessAssessment | null
}
