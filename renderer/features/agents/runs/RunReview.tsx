import { Check, CircleHelp, X } from 'lucide-react'
import type { AgentRun } from '../../../api/missions.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { Property, PropertyList } from '../../../ui/layout/PropertyList.tsx'

type Review = NonNullable<AgentRun['review']>

export const CONFIDENCE: Record<Review['confidence'], { label: TextKey; tone: string }> = {
  high: { label: 'agents.run.confidence.high', tone: 'text-success' },
  medium: { label: 'agents.run.confidence.medium', tone: 'text-warning' },
  low: { label: 'agents.run.confidence.low', tone: 'text-error' },
}

/** What the agent itself says about how it went. */
export function RunReview({ review }: { review: Review }) {
  const t = useText()
  const { label, tone } = CONFIDENCE[review.confidence] ?? CONFIDENCE.low
  return (
    <section className="rounded-lg border border-line bg-elevated px-3 py-2">
      <h4 className="leading-6 font-semibold">{t('agents.run.review')}</h4>
      <PropertyList>
        <Property label={t('agents.run.objectiveMet')}>
          {review.objectiveMet ? (
            <Check size={14} role="img" aria-label={t('common.yes')} className="text-success" />
          ) : (
            <X size={14} role="img" aria-label={t('common.no')} className="text-error" />
          )}
        </Property>
        <Property label={t('agents.run.confidenceOfAgent')}>
          <span className={tone}>{t(label)}</span>
        </Property>
      </PropertyList>
      {review.actionsPerformed.length > 0 && (
        <>
          <h5 className="mt-1 text-xs leading-5 font-semibold text-muted">{t('agents.run.actions')}</h5>
          <ul className="grid grid-cols-1 gap-0.5">
            {review.actionsPerformed.map((action, at) => (
              // oxlint-disable-next-line react/no-array-index-key -- the list never changes
              <li key={at} className="flex gap-2 wrap-anywhere">
                <Check size={14} aria-hidden className="mt-0.5 shrink-0 text-success" />
                {action}
              </li>
            ))}
          </ul>
        </>
      )}
      {review.openQuestions.length > 0 && (
        <>
          <h5 className="mt-2 text-xs leading-5 font-semibold text-muted">{t('agents.run.openQuestions')}</h5>
          <ul className="grid grid-cols-1 gap-0.5 text-warning">
            {review.openQuestions.map((question, at) => (
              // oxlint-disable-next-line react/no-array-index-key -- the list never changes
              <li key={at} className="flex gap-2 wrap-anywhere">
                <CircleHelp size={14} aria-hidden className="mt-0.5 shrink-0" />
                {question}
              </li>
            ))}
          </ul>
        </>
      )}
    </section>
  )
}
