type Clarity = 'clear' | 'fair' | 'vague'

/** How clear an idea is, by its score in percent. */
export const clarityOf = (score: number): Clarity => (score >= 75 ? 'clear' : score >= 45 ? 'fair' : 'vague')

export const CLARITY_TEXT: Record<Clarity, string> = {
  clear: 'text-success',
  fair: 'text-warning',
  vague: 'text-error',
}
