/*
 * Restores the onboarding answers kept in the browser session and drops entries that do not have
 * the shape of an answer. Language and other stored fields pass through unchecked.
 */
import type { SetupWizardAnswer } from '../../../api/setup-wizard.ts'
import { readOnboardingSession } from '../../../core/setup-memory.ts'
import type { Answers } from '../logic/catalogue.ts'

const isText = (value: unknown) => typeof value === 'string'

function isAnswer(value: unknown): value is SetupWizardAnswer {
  // Null and plain values become an object without these fields and so fail the text checks below.
  const { questionId, answer, selectedOptionId, selectedOptionIds } = (value ?? {}) as Record<string, unknown>
  const hasGoodIds =
    selectedOptionIds === undefined || (Array.isArray(selectedOptionIds) && selectedOptionIds.every(isText))
  return (
    isText(questionId) && isText(answer) && (selectedOptionId === undefined || isText(selectedOptionId)) && hasGoodIds
  )
}

/** What was answered before the page loaded anew. */
export function readAnswers(orgSlug: string, wsSlug: string) {
  const stored = readOnboardingSession(orgSlug, wsSlug)
  // Undefined means nothing was stored, unlike a stored session whose answers were all dropped.
  // For example, an entry `{ answer: 5 }` is left out while its valid neighbours stay.
  if (!stored) return undefined
  const answers = Object.entries(stored.answers).filter((entry): entry is [string, SetupWizardAnswer] =>
    isAnswer(entry[1]),
  )
  return { ...stored, answers: Object.fromEntries(answers) satisfies Answers }
}
