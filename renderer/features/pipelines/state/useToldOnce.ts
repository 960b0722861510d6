import { useEffect, useEffectEvent } from 'react'
import { useNotifications } from '../../../contexts/notifications.tsx'

/** Says a failure once for as long as it stays the same. */
export function useToldOnce(message: string | null) {
  const { addNotification } = useNotifications()
  const tell = useEffectEvent((said: string) => addNotification({ type: 'error', message: said }))
  useEffect(() => {
    if (message !== null) tell(message)
  }, [message])
}
