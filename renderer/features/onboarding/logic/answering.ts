/*
 * Turns a press on an option, or typed words, into a new set of answers without changing the old
 * one. A choice of business domain also replaces the answers that depend on it, and a choice of
 * work intake can add sources. The person's own domains live in the answer text beside the option
 * values, with the option 'other' marking them, so both paths write them through withOwnDomains
 * and ownDomains reads them back.
 */
import type { SetupWizardAnswer, SetupWizardOption, SetupWizardQuestion } from '../../../api/setup-wizard.ts'
import { type Answers, DOMAIN_DEPENDENT_QUESTION_IDS } from './catalogue.ts'
import {
  answerSelectedIds,
  defaultAnswerFor,
  domainTextOf,
  isMultipleChoice,
  isNamed,
  multipleAnswer,
  singleAnswer,
  splitAtCommas,
  visibleOptions,
} from './options.ts'

type Questions = readonly SetupWizardQuestion[]

/** The person's own domains, which stand in the answer beside those of the options. */
export const ownDomains = ({ options }: SetupWizardQuestion, answer: SetupWizardAnswer | undefined) =>
  splitAtCommas(answer?.answer).filter(
    (entry) => entry !== 'other' && !options.some((option) => isNamed(option, [entry])),
  )

/**
 * With 'tech' selected and the text 'Film', the answer becomes 'tech,Film' and the ids ['tech',
 * 'other']. The text replaces earlier words of the person's own.
 */
function withOwnDomains(question: SetupWizardQuestion, answer: SetupWizardAnswer, text: string): SetupWizardAnswer {
  const ids = answerSelectedIds(answer)
  const values = question.options.filter(({ id }) => ids.includes(id)).map(({ value }) => value)
  const own = text.trim()
  // Adding 'other' also means that the list can't be empty, which the non-null assertion on its
  // first entry relies on.
  const selectedOptionIds = ids.includes('other') ? ids : [...ids, 'other']
  return {
    questionId: question.id,
    answer: (own ? [...values.filter((value) => value !== 'other'), own] : values).join(','),
    selectedOptionIds,
    selectedOptionId: selectedOptionIds[0]!,
  }
}

/** Where work comes in says where to look: those sources are chosen too. */
function impliedSources(questions: Questions, answers: Answers, chosen: readonly SetupWizardOption[], domain?: string) {
  // Without a visible source or an implied id the result is undefined, and the caller leaves the
  // sources as they were.
  const question = questions.find(({ id }) => id === 'primary_sources')
  const visible = visibleOptions(question, domain)
  const implied = chosen
    .flatMap(({ metadata }) => (Array.isArray(metadata?.['impliedSourceIds']) ? metadata['impliedSourceIds'] : []))
    .filter((id) => typeof id === 'string')
  if (!question || !visible.length || !implied.length) return undefined
  const current = answerSelectedIds(answers[question.id])
  const recommended = visible.filter((option) => option.recommended).map(({ id }) => id)
  // Current choices come first, then recommended ones, then implied ones. Names without a visible
  // option drop out.
  const sources = [...current, ...recommended, ...implied].flatMap(
    (name) => visible.find((option) => isNamed(option, [name])) ?? [],
  )
  // The Set can compare by identity because all entries were looked up in the same visible list.
  return sources.length ? multipleAnswer(question, [...new Set(sources)]) : undefined
}

/** The answers after a press on an option, with all that it implies. */
export function answersAfterChoice(
  questions: Questions,
  answers: Answers,
  question: SetupWizardQuestion,
  option: SetupWizardOption,
): Answers {
  const isDomain = question.id === 'business_domain'
  const domain = isDomain ? undefined : domainTextOf(answers)
  const visible = visibleOptions(question, domain)
  const before = answers[question.id]
  // Stored names are resolved to options first, since they may be ids or values.
  const current = answerSelectedIds(before).flatMap((name) => visible.find((each) => isNamed(each, [name])) ?? [])
  const wasChosen = current.some(({ id }) => id === option.id)
  // A press toggles the option. This matters for multiple choice; a single choice takes the
  // pressed option even if it was chosen already.
  const chosen = wasChosen ? current.filter(({ id }) => id !== option.id) : [...current, option]
  const answer = isMultipleChoice(question) ? multipleAnswer(question, chosen) : singleAnswer(question, option)

  if (isDomain) {
    const own = ownDomains(question, before).join(',')
    // Own domains last only as long as 'other' stays chosen; unchoosing it drops the words too.
    const keepsOwn = own && chosen.some(({ id }) => id === 'other')
    const next: Record<string, SetupWizardAnswer> = {
      ...answers,
      [question.id]: keepsOwn ? withOwnDomains(question, answer, own) : answer,
    }
    const ids = chosen.map(({ id }) => id).join(',')
    // These defaults overwrite earlier answers. Where there is no default, as when the last domain
    // is unchosen, the earlier answer stays.
    for (const dependent of DOMAIN_DEPENDENT_QUESTION_IDS) {
      const implied = defaultAnswerFor(
        questions.find(({ id }) => id === dependent),
        ids,
      )
      if (implied) next[dependent] = implied
    }
    return next
  }
  const sources = question.id === 'work_intake' && impliedSources(questions, answers, chosen, domain)
  return { ...answers, [question.id]: answer, ...(sources && { primary_sources: sources }) }
}

/** The answers after words of the person's own. */
export const answersAfterText = (answers: Answers, question: SetupWizardQuestion, text: string): Answers => ({
  ...answers,
  [question.id]:
    question.id === 'business_domain'
      ? withOwnDomains(question, answers[question.id] ?? { questionId: question.id, answer: '' }, text)
      : { questionId: question.id, answer: text },
})
