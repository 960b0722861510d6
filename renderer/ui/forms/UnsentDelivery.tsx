/*
 * Draws nothing, but joins the outbox to the signed-in person and to the notifications: it starts
 * the delivery of what was left, and turns a reported failure into a message that can send it
 * again.
 */
import { useEffect, useEffectEvent } from 'react'
import { useAuth } from '../../contexts/auth.tsx'
import { useNotifications } from '../../contexts/notifications.tsx'
import { offered } from '../../core/features.ts'
import { useText } from '../../core/i18n.ts'
import { deliverLeft, hearLeftFailures, type LeftFailure } from './outbox.ts'

const MOST_SHOWN = 80

/** What people add and leave at once arrives without them, and what can't is told wherever they are. */
export function UnsentDelivery() {
  const t = useText()
  const { user } = useAuth()
  const { addNotification } = useNotifications()
  const tell = useEffectEvent(({ words, error, sendAgain }: LeftFailure) => {
    const title = words.length > MOST_SHOWN ? `${words.slice(0, MOST_SHOWN)}…` : words
    addNotification({
      type: 'error',
      message: t('forms.notAdded', { title, message: error }),
      action: { label: t('common.retry'), onAction: sendAgain },
    })
  })
  // Stands before the delivery effect, since effects run in order: a failure finds its listener
  // already there.
  useEffect(() => hearLeftFailures((failure) => tell(failure)), [])
  const person = user?.id
  // Depends on the id alone, so a new `user` object for the same person starts no second delivery.
  useEffect(() => {
    if (person) void deliverLeft(offered('senders'))
  }, [person])
  return null
}
