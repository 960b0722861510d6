import { startTransition, useEffect, useState } from 'react'

/** For what nobody sees at first: false while a screen comes up, so that it isn't kept waiting. */
export function useLater(ms = 50) {
  const [isLater, setLater] = useState(false)
  useEffect(() => {
    const timer = setTimeout(() => startTransition(() => setLater(true)), ms)
    return () => clearTimeout(timer)
  }, [ms])
  return isLater
}
