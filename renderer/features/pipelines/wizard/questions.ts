import type { AiWizardQuestion } from '../../../api/pipelines.ts'

const MOST_QUESTIONS = 4

/** Small letters without accents, and single blanks for everything else. */
export const normalizeWizardText = (words: string) =>
  words
    .toLowerCase()
    .normalize('NFD')
    .replaceAll(/[\u0300-\u036F]/g, '')
    .replaceAll(/[^a-z0-9]+/g, ' ')
    .trim()

/** What starts the workflow and where it applies is chosen in the panel itself. */
const IN_QUESTION = [
  /\btrigger(s|ed|ing)?\b/,
  /\bstart(s|ed|ing)?\b.*\bworkflow\b/,
  /\bworkflow\b.*\bstart(s|ed|ing)?\b/,
  /\bmanual start\b/,
  /\bcard (created|updated|moved|changes?)\b/,
  /\bwhich project\b/,
  /\bwhat project\b/,
  /\btarget project\b/,
  /\bproject should\b/,
  /\bwhich scope\b/,
  /\bwhat scope\b/,
  /\bwhich board\b/,
  /\bwhat board\b/,
  /\bavailability\b/,
  /\bprojet.*workflow\b/,
  /\bworkflow.*projet\b/,
  /\btableau.*workflow\b/,
  /\bworkflow.*tableau\b/,
  /\bdeclenche/,
  /\bdemarr/,
]
const IN_OPTIONS = [
  /\bmanual start\b/,
  /\bcard (created|updated|moved|changes?)\b/,
  /\bstart when\b.*\bcard\b/,
  /\brun on card\b/,
]

export function isRoutingQuestion({ id, question, options = [] }: AiWizardQuestion) {
  const asked = normalizeWizardText(`${id} ${question}`)
  const offered = normalizeWizardText(
    options.map(({ label, description = '', value = '' }) => `${label} ${description} ${value}`).join(' '),
  )
  return IN_QUESTION.some((pattern) => pattern.test(asked)) || IN_OPTIONS.some((pattern) => pattern.test(offered))
}

export const questionsToAsk = (questions: readonly AiWizardQuestion[]) =>
  questions.filter((question) => !isRoutingQuestion(question)).slice(0, MOST_QUESTIONS)

/** What answers it best: one of the projects, one of the boards, or one of its own options. */
export function wizardQuestionKind({ id, question }: AiWizardQuestion): 'project' | 'scope' | 'choice' {
  const asked = `${id} ${question}`.toLowerCase()
  if (/\b(project|projet)\b/.test(asked)) return 'project'
  return /\b(scope|board|tableau)\b/.test(asked) ? 'scope' : 'choice'
}
