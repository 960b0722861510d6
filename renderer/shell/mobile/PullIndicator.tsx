/*
 * Draws the round badge that follows a pull and turns into a spinner during the reload, purely
 * from the state of the pull gesture.
 */
import { ArrowDown } from 'lucide-react'
import { useText } from '../../core/i18n.ts'
import { Spinner } from '../../ui/Spinner.tsx'
import { REFRESH_FROM, type PullGesture } from './pull-to-refresh.ts'

/** Says how far there is to pull, then that the screen loads. */
export function PullIndicator({ offset, isRefreshing }: PullGesture) {
  const t = useText()
  // Up to an offset of 48 the badge only fades in, with half opacity at 20; beyond that it sinks,
  // 22 px at the threshold of 70, where the arrow flips.
  if (offset === 0 && !isRefreshing) return null
  return (
    <div
      role="status"
      aria-label={t('common.loading')}
      className="pointer-events-none absolute left-1/2 z-40 grid size-9 -translate-x-1/2 place-items-center rounded-full border border-line-strong bg-overlay shadow-float"
      style={{ top: `calc(env(safe-area-inset-top) + 4.5rem + ${Math.max(0, offset - 48)}px)` }}
    >
      {isRefreshing ? (
        <Spinner />
      ) : (
        <ArrowDown
          size={16}
          aria-hidden
          className={`transition-[rotate] duration-150 ${offset >= REFRESH_FROM ? 'rotate-180' : ''}`}
          style={{ opacity: Math.min(1, offset / 40) }}
        />
      )}
    </div>
  )
}
