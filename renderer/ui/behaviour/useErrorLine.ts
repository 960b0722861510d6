import { useState } from 'react'
import { useOptionalNotifications } from '../../contexts/notifications.tsx'
import { personEra } from '../../core/sign-out.ts'
import { useIsShown } from './useIsShown.ts'

/** The one line in which a screen says what failed. Whoever has left the screen by then hears of it all the same. */
export function useErrorLine() {
  const notifications = useOptionalNotifications()
  const [message, setMessage] = useState<string | null>(null)
  const [era] = useState(personEra)
  const isHere = useIsShown()
  return {
    message,
    isHere,
    show(next: string | null) {
      if (isHere()) setMessage(next)
      else if (next && era === personEra()) notifications?.addNotification({ type: 'error', message: next })
    },
  }
}
