/*
 * Reads and builds answers, and decides which options of a question are shown. An answer may hold
 * a list of ids, one id or plain text; answerSelectedIds reduces these to names, and isNamed
 * matches them to options. Defaults take their options from visibleOptions, so they follow the
 * chosen domains in the order of choice. Commas separate entries in stored text, so an entry can't
 * contain one itself.
 */
import type { SetupWizardAnswer, SetupWizardOption, SetupWizardQuestion } from '../../../api/setup-wizard.ts'
import { type Answers, DOMAIN_DEPENDENT_QUESTION_IDS, MULTIPLE_CHOICE_QUESTION_IDS } from './catalogue.ts'

type Question = SetupWizardQuestion | undefined

/**
 * Blank pieces vanish: 'legal, ,finance' gives ['legal', 'finance'], and undefined gives an empty
 * list.
 */
export const splitAtCommas = (text = '') =>
  text
    .split(',')
    .map((piece) => piece.trim())
    .filter(Boolean)

/** Ids or values of options. */
export function answerSelectedIds(answer: SetupWizardAnswer | undefined): string[] {
  if (!answer) return []
  // The list is preferred, as the single id beside it names only the first choice. An empty list
  // falls through to the id and then the text.
  if (answer.selectedOptionIds?.length) return answer.selectedOptionIds
  return answer.selectedOptionId ? [answer.selectedOptionId] : splitAtCommas(answer.answer)
}

/** Stored answers name an option by its id or by its value. */
export const isNamed = ({ id, value }: SetupWizardOption, names: readonly string[]) =>
  names.includes(id) || names.includes(value)

/** The chosen business domains joined by commas, the main one first; nothing before one is chosen. */
export const domainTextOf = ({ business_domain: answer }: Answers) =>
  answer && ((answer.selectedOptionIds ?? []).join(',') || answer.answer || answer.selectedOptionId)

const domainOf = ({ metadata }: SetupWizardOption) =>
  typeof metadata?.['domain'] === 'string' ? metadata['domain'] : undefined

/** Each id once: the options of the first domain, then of the next, then all others. */
function orderOptionsByDomain(options: readonly SetupWizardOption[], domains: readonly string[]): SetupWizardOption[] {
  // A Set keeps the place of the first insertion, so adding the rest later doesn't move ids
  // already placed.
  const ordered = new Set<string>()
  for (const domain of domains) for (const option of options) if (domainOf(option) === domain) ordered.add(option.id)
  for (const { id } of options) ordered.add(id)
  return [...ordered].map((id) => {
    const variants = options.filter((option) => option.id === id)
    const domain = domains.find((each) => variants.some((option) => domainOf(option) === each))
    // The earliest chosen domain picks the variant; without a match the first one stands. There is
    // always one, since each id was taken from the options.
    const shown = (domain && variants.find((option) => domainOf(option) === domain)) || variants[0]!
    // May return a copy, so compare options from separate calls by id and not by identity.
    return variants.some(({ recommended }) => recommended) ? { ...shown, recommended: true } : shown
  })
}

export function visibleOptions(question: Question, domainText?: string): SetupWizardOption[] {
  if (!question) return []
  const domains = splitAtCommas(domainText)
  const fits = (domain: string | undefined) => domain === undefined || domains.includes(domain)
  // Options without a domain fit everywhere. If none fits, the next line falls back to all of
  // them.
  const kept = domainText ? question.options.filter((option) => fits(domainOf(option))) : question.options
  return orderOptionsByDomain(kept.length ? kept : question.options, domains)
}

export const isMultipleChoice = ({ id, selectionMode }: SetupWizardQuestion) =>
  selectionMode === 'multiple' || MULTIPLE_CHOICE_QUESTION_IDS.includes(id)

export const singleAnswer = ({ id }: SetupWizardQuestion, option: SetupWizardOption): SetupWizardAnswer => ({
  questionId: id,
  answer: option.value,
  selectedOptionId: option.id,
})

/**
 * Choosing nothing gives an empty text and an empty list but no single id. answeredAnswers still
 * lets that through, because an empty array is truthy.
 */
export const multipleAnswer = (
  { id }: SetupWizardQuestion,
  options: readonly SetupWizardOption[],
): SetupWizardAnswer => ({
  questionId: id,
  answer: options.map(({ value }) => value).join(','),
  selectedOptionIds: options.map((option) => option.id),
  ...(options[0] && { selectedOptionId: options[0].id }),
})

export function defaultAnswerFor(question: Question, domainText?: string): SetupWizardAnswer | undefined {
  // The domain is left to the person, because other defaults hang on it.
  if (!question || question.id === 'business_domain') return undefined
  if (!domainText && DOMAIN_DEPENDENT_QUESTION_IDS.includes(question.id)) return undefined
  const visible = visibleOptions(question, domainText)
  const [first] = visible
  if (!first) return undefined
  const recommended = visible.filter((option) => option.recommended)
  if (!isMultipleChoice(question)) return singleAnswer(question, recommended[0] ?? first)
  if (recommended.length) return multipleAnswer(question, recommended)
  // With nothing recommended, 'setup_pipelines' takes all visible options and other multiple
  // choices only the first.
  return multipleAnswer(question, question.id === 'setup_pipelines' ? visible : [first])
}

export const defaultAnswers = (questions: readonly SetupWizardQuestion[]): Answers =>
  Object.fromEntries(
    questions.flatMap((question) => {
      // No domain is passed, so questions that depend on one stay unanswered until
      // answersAfterChoice fills them in.
      const answer = defaultAnswerFor(question)
      return answer ? [[question.id, answer]] : []
    }),
  )

/** What is worth sending. */
export const answeredAnswers = (answers: Answers) =>
  Object.values(answers).filter(({ answer, selectedOptionIds }) => answer.trim() !== '' || selectedOptionIds)

const STEPS_WITH_QUESTION = [
  'business_domain',
  'business_subdomain',
  'setup_goal',
  'team_shape',
  'work_intake',
  'primary_sources',
  'nav_modules',
  'autonomy_scope',
  'primary_tool',
  'setup_pipelines',
]
/**
 * Gives undefined for a step without a question as well as for a question that isn't in the list.
 */
export const questionForStep = (step: string, questions: readonly SetupWizardQuestion[]): Question =>
  STEPS_WITH_QUESTION.includes(step) ? questions.find(({ id }) => id === step) : undefined
