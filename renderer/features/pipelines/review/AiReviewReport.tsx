/*
 * Draws the analysis of one review: the verdict with its summary on top, then steps, findings and
 * recommendations, each left out when it is empty. Verdicts and step states get their icon and
 * colours from the same table through lookOfVerdict, which has an answer for any text. The
 * components keep no state, and the copy button turns the same analysis into Markdown, so what is
 * copied matches what is shown.
 */
import { CircleAlert, CircleCheck, CircleHelp, CircleX, TriangleAlert, type LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import type { AiReviewAnalysis, AiReviewStep } from '../../../api/ai-reviews.ts'
import { useText } from '../../../core/i18n.ts'
import { Badge, type BadgeVariant } from '../../../ui/Badge.tsx'
import { hueStyle, type Hue } from '../../../ui/format/hues.ts'
import { CopyButton } from '../trace/CopyButton.tsx'
import { aiReviewToMarkdown, stepStatusLabel, verdictLabel } from './markdown.ts'

/**
 * The verdict box and the steps both use icon and hue; variant is only for the badge of a step.
 */
interface Look {
  icon: LucideIcon
  hue: Hue
  variant: BadgeVariant
}
/**
 * Partial, because the key is whatever text the review brings. The type then makes each reader
 * deal with a look that isn't there.
 */
const LOOKS: Partial<Record<string, Look>> = {
  pass: { icon: CircleCheck, hue: 'emerald', variant: 'success' },
  fail: { icon: CircleX, hue: 'rose', variant: 'error' },
  warning: { icon: TriangleAlert, hue: 'amber', variant: 'warning' },
}
const UNKNOWN: Look = { icon: CircleHelp, hue: 'slate', variant: 'default' }
/**
 * The check for own keys matters because objects inherit names: LOOKS['constructor'] would give a
 * function rather than a look. So 'pass' gets the emerald check, while 'constructor' and 'skipped'
 * both get UNKNOWN.
 */
export const lookOfVerdict = (verdict: string) => (Object.hasOwn(LOOKS, verdict) && LOOKS[verdict]) || UNKNOWN

/**
 * The status is looked up in the verdict table. One other than pass, fail or warning gets the
 * slate question mark, and the badge still puts it into words through stepStatusLabel.
 */
function ReviewedStep({ step }: { step: AiReviewStep }) {
  const { icon: Icon, hue, variant } = lookOfVerdict(step.status)
  return (
    <li style={hueStyle(hue)} className="grid grid-cols-[1.5rem_minmax(0,1fr)]">
      <Icon size={14} aria-hidden className="mt-1 text-(--hue)" />
      <div className="grid min-w-0 gap-1">
        <p className="flex flex-wrap items-center gap-2">
          <b className="font-semibold">{step.label}</b>
          <Badge variant={variant}>{stepStatusLabel(step.status)}</Badge>
        </p>
        <p className="text-muted">{step.summary}</p>
        {step.issues?.map((issue) => (
          <p key={issue} className="flex items-start gap-1.5 text-warning">
            <CircleAlert size={14} aria-hidden className="mt-0.75 shrink-0" />
            {issue}
          </p>
        ))}
      </div>
    </li>
  )
}

/**
 * The place sets when the section fades in, 60 ms apart: the first after 60 ms, the third after
 * 180. Callers pass fixed places, so a section keeps its delay even if the one before it is left
 * out.
 */
const Section = ({ title, place, children }: { title: string; place: number; children: ReactNode }) => (
  <section aria-label={title} style={{ animationDelay: `${place * 60}ms` }} className="grid animate-fade-up gap-2">
    <h3 className="font-semibold">{title}</h3>
    {children}
  </section>
)

/**
 * The hue is set once on the list, and the markers of its items take it from there.
 */
const Points = ({ hue, lines }: { hue: Hue; lines: readonly string[] }) => (
  <ul style={hueStyle(hue)} className="grid list-disc gap-1 pl-4 marker:text-(--hue)">
    {lines.map((line) => (
      <li key={line}>{line}</li>
    ))}
  </ul>
)

/** What the AI thinks: first whether it works, then why, then what to do about it. */
export function AiReviewReport({ analysis }: { analysis: AiReviewAnalysis }) {
  const t = useText()
  const { verdict, summary, steps, findings, recommendations } = analysis
  const { icon: Icon, hue } = lookOfVerdict(verdict)
  // Steps are keyed by their own index rather than their label, so two steps of the same name stay
  // apart.
  return (
    <section
      aria-label={t('aiReview.report')}
      // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- it scrolls, and so it is reached with Tab
      tabIndex={0}
      className="grid size-full content-start gap-4 overflow-y-auto px-4 py-3 leading-5 wrap-anywhere -outline-offset-2"
    >
      <div
        style={hueStyle(hue)}
        className="flex animate-fade-up items-start gap-2.5 rounded-lg border border-(--hue)/24 bg-(--hue)/8 py-2.5 pr-1.5 pl-3"
      >
        <Icon size={16} aria-hidden className="mt-0.5 shrink-0 text-(--hue)" />
        <div className="min-w-0 flex-1">
          <h2 className="font-semibold">{verdictLabel(verdict, t)}</h2>
          <p>{summary}</p>
        </div>
        <CopyButton
          textOf={() => aiReviewToMarkdown(analysis, t)}
          label={t('aiReview.copyMarkdown')}
          name="AI review"
        />
      </div>
      {steps.length > 0 && (
        <Section title={t('aiReview.steps')} place={1}>
          <ol className="grid gap-3">
            {steps.map((step) => (
              <ReviewedStep key={step.index} step={step} />
            ))}
          </ol>
        </Section>
      )}
      {findings.length > 0 && (
        <Section title={t('aiReview.findings')} place={2}>
          <Points hue="blue" lines={findings} />
        </Section>
      )}
      {recommendations.length > 0 && (
        <Section title={t('aiReview.recommendations')} place={3}>
          <Points hue="violet" lines={recommendations} />
        </Section>
      )}
    </section>
  )
}
