/*
 * Shows the agent's own verdict on a run: whether the objective was met, how confident it is, what
 * it did and what stayed open. The two properties are drawn in every case, the two lists only when
 * they have entries, so no heading stands over nothing. `Points` gives both lists the same shape.
 */
import { Check, CircleHelp, X } from 'lucide-react'
import type { ReactNode } from 'react'
import type { AgentRun } from '../../../api/missions.ts'
import { useText } from '../../../core/i18n.ts'
import { Property, PropertyList } from '../../../ui/layout/PropertyList.tsx'
import { lookOfConfidence } from './run-rows.ts'

interface PointsProps {
  title: string
  points: readonly string[]
  /**
   * One element repeated before each point. The callers hide it from screen readers, as the title
   * already says what the points are.
   */
  icon: ReactNode
  /**
   * Goes on the list, so a text colour set here tints words and icons alike. The open questions
   * use this, while the actions colour only their check mark.
   */
  className?: string
}

const Points = ({ title, points, icon, className = '' }: PointsProps) => (
  <>
    <h5 className="mt-1.5 text-xs leading-5 font-semibold text-muted">{title}</h5>
    <ul className={`grid gap-0.5 [&_svg]:mt-0.5 [&_svg]:shrink-0 ${className}`}>
      {points.map((point, at) => (
        // oxlint-disable-next-line react/no-array-index-key -- the list never changes
        <li key={at} className="flex gap-2 wrap-anywhere">
          {icon}
          {point}
        </li>
      ))}
    </ul>
  </>
)

/** What the agent itself says about how it went. */
export function RunReview({ review }: { review: NonNullable<AgentRun['review']> }) {
  const t = useText()
  // Without a confidence this stays falsy, no span is drawn, and the property is left to its "—".
  // A word missing from the table is shown as low.
  const confidence = review.confidence && lookOfConfidence(review.confidence)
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
        <Property label={t('agents.run.confidenceOfAgent')} emptyText="—">
          {confidence && <span className={confidence.tone}>{t(confidence.label)}</span>}
        </Property>
      </PropertyList>
      {review.actionsPerformed.length > 0 && (
        <Points
          title={t('agents.run.actions')}
          points={review.actionsPerformed}
          icon={<Check size={14} aria-hidden className="text-success" />}
        />
      )}
      {review.openQuestions.length > 0 && (
        <Points
          title={t('agents.run.openQuestions')}
          points={review.openQuestions}
          icon={<CircleHelp size={14} aria-hidden />}
          className="text-warning"
        />
      )}
    </section>
  )
}
