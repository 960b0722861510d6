import { Inbox } from 'lucide-react'
import { Link } from 'react-router'
import { useText } from '../../core/i18n.ts'
import { Tooltip } from '../../ui/Tooltip.tsx'
import { ON_CORNER, UnreadPill } from '../activity/UnreadPill.tsx'
import { useDelegationCount } from './delegation-count.ts'

/** Leads to what agents wait for, and says how much that is. */
export function DelegationBadge({ wsBase }: { wsBase: string }) {
  const t = useText()
  const count = useDelegationCount()
  if (count === null) return null
  const label = count > 0 ? t('delegation.badge', { count }) : t('delegation.title')
  return (
    <Tooltip text={label} position="bottom" className="relative">
      <Link
        to={`${wsBase}/delegation`}
        aria-label={label}
        data-no-window-drag
        className="grid size-8 place-items-center rounded-md border border-transparent text-muted transition hover:border-line hover:bg-hover hover:text-ink"
      >
        <Inbox size={16} aria-hidden />
      </Link>
      <UnreadPill count={count} className={ON_CORNER} />
    </Tooltip>
  )
}
