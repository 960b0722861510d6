import { useEffect, useRef, useState } from 'react'
import { useNotifications } from '../../../contexts/notifications.tsx'

/** The one line above the content. What fails once the person has left the project still reaches them. */
export function useErrorLine() {
  const { addNotification } = useNotifications()
  const [message, setMessage] = useState<string | null>(null)
  const isHere = useRef(false)
  useEffect(() => {
    isHere.current = true
    return () => {
      isHere.current = false
    }
  }, [])
  return {
    message,
    isHere: () => isHere.current,
    show(next: string | null) {
      if (isHere.current) setMessage(next)
      else if (next) addNotification({ type: 'error', message: next })
    },
  }
}
