import { useEffect, useEffectEvent } from 'react'

/** After a lost connection nobody tells what has changed meanwhile: a list is read again. */
export function useMissed(read: () => void) {
  const readAgain = useEffectEvent(read)
  useEffect(() => {
    const listening = new AbortController()
    addEventListener('ws:missed', () => readAgain(), listening)
    return () => listening.abort()
  }, [])
}
