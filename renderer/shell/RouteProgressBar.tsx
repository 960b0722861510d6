import { useEffect, useState, useSyncExternalStore } from 'react'
import { useText } from '../core/i18n.ts'
import { isRouteChunkLoading, subscribeRouteChunkLoading } from '../core/lazy-route.ts'

const SHOWN_AFTER_MS = 150

function Bar() {
  const t = useText()
  const [late, setLate] = useState(false)
  useEffect(() => {
    const timer = setTimeout(() => setLate(true), SHOWN_AFTER_MS)
    return () => clearTimeout(timer)
  }, [])
  if (!late) return null
  return (
    <div
      role="progressbar"
      aria-live="polite"
      aria-label={t('common.loadingPage')}
      className="pointer-events-none fixed inset-x-0 top-0 z-260 h-0.5 overflow-hidden"
    >
      <div className="h-full w-1/2 animate-sweep bg-accent motion-reduce:w-full motion-reduce:animate-none" />
    </div>
  )
}

/** Says that a screen's code is on its way, when that takes long enough to be noticed. */
export const RouteProgressBar = () =>
  useSyncExternalStore(subscribeRouteChunkLoading, isRouteChunkLoading) ? <Bar /> : null
