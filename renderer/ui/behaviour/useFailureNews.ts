import { useState } from 'react'
import { useOptionalNotifications } from '../../contexts/notifications.tsx'
import { useText } from '../../core/i18n.ts'
import { personEra } from '../../core/sign-out.ts'
import { useIsShown } from './useIsShown.ts'

/** Says why something failed: where it was asked for, or wherever the person has gone by then. */
export function useFailureNews(show: (message: string) => void, title?: string) {
  const t = useText()
  const notifications = useOptionalNotifications()
  const isShown = useIsShown()
  const [era] = useState(personEra)
  return (message: string) => {
    if (isShown()) return show(message)
    // Its person may have signed out meanwhile.
    if (era === personEra())
      notifications?.addNotification({
        type: 'error',
        message: title ? t('forms.endedBadly', { title, message }) : message,
      })
  }
}
