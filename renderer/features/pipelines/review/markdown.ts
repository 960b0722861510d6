/*
 * Puts verdicts and step states into words and builds the Markdown text of a whole review from
 * them. The report on screen uses the same two label functions, so both name things alike.
 */
import type { AiReviewAnalysis } from '../../../api/ai-reviews.ts'
import { textFor, type Translate } from '../../../core/i18n.ts'
import { phrase } from '../../../core/names.ts'

const VERDICTS = {
  pass: 'aiReview.verdictPass',
  fail: 'aiReview.verdictFail',
  warning: 'aiReview.verdictWarning',
} as const

/** Also of a verdict that only a newer cloud knows. */
export const verdictLabel = (verdict: string, t: Translate) =>
  Object.hasOwn(VERDICTS, verdict) ? t(VERDICTS[verdict as keyof typeof VERDICTS]) : verdict
export const stepStatusLabel = (status: string) => textFor(`aiReview.stepStatus.${status}`, status)

/** A review to be taken elsewhere. */
export function aiReviewToMarkdown(analysis: AiReviewAnalysis, t: Translate): string {
  const { verdict, summary, steps, findings, recommendations } = analysis
  // An empty list gives no lines at all, so no title stands without points. Two findings give
  // five: a blank one, the title, another blank one and the two points.
  const listed = (title: string, lines: readonly string[]) =>
    lines.length ? ['', `## ${title}`, '', ...lines.map((line) => `- ${line}`)] : []
  // Each part after the title brings its own blank line in front and leaves none behind, so a part
  // can drop out without doubling a gap.
  return [
    `# ${verdictLabel(verdict, t)}`,
    '',
    summary,
    ...(steps.length ? ['', `## ${t('aiReview.steps')}`] : []),
    ...steps.flatMap((step) => [
      '',
      phrase('### ', step.label, ' — ', stepStatusLabel(step.status)),
      '',
      step.summary,
      ...(step.issues?.length ? ['', ...step.issues.map((issue) => `- ${issue}`)] : []),
    ]),
    ...listed(t('aiReview.findings'), findings),
    ...listed(t('aiReview.recommendations'), recommendations),
  ].join('\n')
}
