/*
 * Writes the review of a workflow test from fixed sentences in English or French; no model is
 * asked. `reviewTest` settles a status for every step from the test's events and derives the
 * verdict and recommendations from these statuses, while tool calls are counted from the events
 * themselves. `answerInPieces` puts the summary of a finished review into a ready reply and cuts
 * it into words that keep the whitespace after them, so the pieces joined in order give the reply
 * back, line breaks included.
 */
import type { AiReviewAnalysis, AiReviewStep, ReviewMaterial } from '../../renderer/api/ai-reviews.ts'

type Language = 'en' | 'fr'
type Event = Record<string, unknown>

/**
 * `pass`, `fail`, `warning` and `skipped` are also the values of `STATUSES`: `reviewTest` looks a
 * step's sentence up by its status, so a new status needs a sentence under the same key in both
 * languages.
 */
const WORDS = {
  en: {
    pass: (label: string) => `“${label}” did what it is there for.`,
    fail: (label: string) => `“${label}” failed, so nothing behind it can be relied on.`,
    warning: (label: string) => `“${label}” stopped to ask something.`,
    skipped: (label: string) => `No way led to “${label}” in this test.`,
    passAll: 'Every step that was reached ended well. The workflow can be published.',
    failSome: (count: number) => `${count === 1 ? 'One step' : `${count} steps`} failed. Mend that before you publish.`,
    warn: 'The workflow works, but it needs somebody to answer before it can go on.',
    reached: (done: number, all: number) => `${done} of ${all} steps were reached.`,
    tools: (count: number) => `The agents called their tools ${count} times.`,
    tryOther: 'Try a card that takes the other way, so that each step is seen once.',
    mend: (label: string) => `Look at the input of “${label}” and test again.`,
    answer: (question: string, summary: string) =>
      `You asked: *${question}*\n\n${summary}\n\n- The order of the steps is sound.\n- What an agent returns is checked before it is used.\n\nTest again with another card if you want to be sure.`,
  },
  fr: {
    pass: (label: string) => `« ${label} » a fait ce qu’elle devait faire.`,
    fail: (label: string) => `« ${label} » a échoué : on ne peut se fier à rien de ce qui suit.`,
    warning: (label: string) => `« ${label} » s’est arrêtée pour poser une question.`,
    skipped: (label: string) => `Aucun chemin n’a mené à « ${label} » dans ce test.`,
    passAll: 'Chaque étape atteinte s’est bien terminée. Le workflow peut être publié.',
    failSome: (count: number) =>
      `${count === 1 ? 'Une étape a' : `${count} étapes ont`} échoué. À corriger avant de publier.`,
    warn: 'Le workflow fonctionne, mais quelqu’un doit répondre pour qu’il continue.',
    reached: (done: number, all: number) => `${done} étapes sur ${all} ont été atteintes.`,
    tools: (count: number) => `Les agents ont appelé leurs outils ${count} fois.`,
    tryOther: 'Essayez une carte qui prend l’autre chemin, pour voir chaque étape une fois.',
    mend: (label: string) => `Vérifiez ce que reçoit « ${label} », puis testez à nouveau.`,
    answer: (question: string, summary: string) =>
      `Vous demandez : *${question}*\n\n${summary}\n\n- L’ordre des étapes est bon.\n- Ce qu’un agent renvoie est vérifié avant d’être utilisé.\n\nTestez avec une autre carte pour en être sûr.`,
  },
}

const STATUSES = {
  pipeline_step_completed: 'pass',
  pipeline_step_failed: 'fail',
  pipeline_step_waiting_input: 'warning',
  pipeline_step_skipped: 'skipped',
} as const

/** What a model would say of a test, from what it was told of it. */
export function reviewTest({ context, steps }: ReviewMaterial, language: Language): AiReviewAnalysis {
  const words = WORDS[language]
  // Anything but an array counts as no events, and each step then comes out as skipped.
  const events = Array.isArray(context) ? (context as Event[]) : []
  const reviewed = steps.map(({ index, label, type }): AiReviewStep => {
    // The last event wins: a step that first waited for input and then completed is a pass, not a
    // warning. Types that are not in `STATUSES`, such as `agent_tool_call`, don't tell how a step
    // ended and are passed over.
    const last = events.findLast((event) => event['stepIndex'] === index && String(event['type']) in STATUSES)
    const status = last ? STATUSES[last['type'] as keyof typeof STATUSES] : 'skipped'
    // Only strings are kept; without one the step gets no `issues` field at all, rather than an
    // empty list.
    const issues = [last?.['error'], last?.['reason']].filter((issue) => typeof issue === 'string')
    return {
      index,
      label: label || type,
      status,
      summary: words[status](label || type),
      ...(issues.length && { issues }),
    }
  })
  const with_ = (status: string) => reviewed.filter((step) => step.status === status)
  const failed = with_('fail')
  // A failure outweighs a warning, and skipped steps don't change the verdict. One step failed,
  // one waiting and three passed give `fail` with “One step failed”.
  const [verdict, summary] = failed.length
    ? ['fail', words.failSome(failed.length)]
    : with_('warning').length
      ? ['warning', words.warn]
      : ['pass', words.passAll]
  const calls = events.filter(({ type }) => type === 'agent_tool_call').length
  // With five steps of which two were skipped, the first finding reads “3 of 5 steps were
  // reached.” and the recommendations end with `tryOther`.
  return {
    verdict: verdict!,
    summary: summary!,
    steps: reviewed,
    findings: [
      words.reached(steps.length - with_('skipped').length, steps.length),
      ...(calls ? [words.tools(calls)] : []),
    ],
    recommendations: [
      ...failed.map(({ label }) => words.mend(label)),
      ...(with_('skipped').length ? [words.tryOther] : []),
    ],
  }
}

/** The pieces in which a model would answer a question about its review. */
export const answerInPieces = (question: string, { summary }: AiReviewAnalysis, language: Language): string[] =>
  WORDS[language].answer(question, summary).match(/\S+\s*/g) ?? []
