import { useEffect, useEffectEvent, useState } from 'react'

const PAUSE_MS = 150

/**
 * The size of the panel, also while somebody changes it. The rest of the page hears of it when they pause: it would be
 * drawn anew at each step otherwise.
 */
export function useLiveSize(known: number, tell: (size: number) => void) {
  const [live, setLive] = useState<number | null>(null)
  const end = useEffectEvent((size: number) => {
    tell(size)
    setLive(null)
  })
  useEffect(() => {
    if (live === null) return
    const timer = setTimeout(() => end(live), PAUSE_MS)
    return () => clearTimeout(timer)
  }, [live])
  return [live ?? known, setLive] as const
}
