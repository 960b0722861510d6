import { useState } from 'react'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { useIsShown } from '../../../ui/behaviour/useIsShown.ts'

/** The one line above the content. What fails once the person has left the project still reaches them. */
export function useErrorLine() {
  const { addNotification } = useNotifications()
  const [message, setMessage] = useState<string | null>(null)
  const isHere = useIsShown()
  return {
    message,
    isHere,
    show(next: string | null) {
      if (isHere()) setMessage(next)
      else if (next) addNotification({ type: 'error', message: next })
    },
  }
}
