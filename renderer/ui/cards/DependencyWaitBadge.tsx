/*
 * Joins the titles of a card's blockers into one translated sentence beside an hourglass; the
 * compact form cuts it off, the other wraps.
 */
import { Hourglass } from 'lucide-react'
import type { Card } from '../../api/cards.ts'
import { useText } from '../../core/i18n.ts'

interface Props {
  card: Pick<Card, 'dependencyState'>
  /** In one line, for a row. */
  compact?: boolean
}

/** Names the cards that have to be done first. */
export function DependencyWaitBadge({ card: { dependencyState }, compact = false }: Props) {
  const t = useText()
  // Both are checked, since a card marked as blocked with an empty list would give a sentence that
  // names nothing.
  if (!dependencyState.isBlocked || dependencyState.blockers.length === 0) return null
  const titles = dependencyState.blockers.map(({ title }) => title).join(', ')
  return (
    <span
      className={`inline-flex w-fit items-start gap-1.5 rounded-sm bg-warning/10 px-2 py-1 text-xs leading-4 font-medium text-warning ${compact ? 'max-w-60 min-w-0' : 'max-w-full wrap-anywhere'}`}
    >
      <Hourglass size={12} aria-hidden className="mt-0.5 shrink-0" />
      <span className={compact ? 'truncate' : ''}>{t('orchestration.waitsFor', { titles })}</span>
    </span>
  )
}
