import { useEffect, useEffectEvent, useState } from 'react'
import { flushSync } from 'react-dom'

export type Presence = 'absent' | 'open' | 'leaving'

/** Keeps a closed overlay on screen while its closing animation runs; `onGone` is called once it has left. */
export function usePresence(isOpen: boolean, leaveMs: number, onGone?: () => void): Presence {
  const [shown, setShown] = useState(isOpen)
  if (isOpen && !shown) setShown(true)
  const gone = useEffectEvent(() => onGone?.())
  useEffect(() => {
    if (isOpen || !shown) return
    const timer = setTimeout(() => {
      flushSync(() => setShown(false))
      gone()
    }, leaveMs)
    return () => clearTimeout(timer)
  }, [isOpen, shown, leaveMs])
  return isOpen ? 'open' : shown ? 'leaving' : 'absent'
}
