import { useEffect, useEffectEvent } from 'react'
import { useNavigate } from 'react-router'
import { useAuth } from '../../../contexts/auth.tsx'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { useText } from '../../../core/i18n.ts'
import { useStore } from '../../../core/store.ts'
import { followSend } from './follow.ts'
import { isOver, sends, statusOf, updateSend } from './sends.ts'

/** Whoever is elsewhere hears at once that their mail did not go out, and finds the way back to it. */
export default function SendNews() {
  const t = useText()
  const navigate = useNavigate()
  const { addNotification } = useNotifications()
  // What waits on this computer is nobody's news before its writer has signed in.
  const isSignedIn = useAuth().user !== null
  const all = useStore(sends)
  const look = useEffectEvent(() => {
    for (const send of sends.get()) {
      if (!isOver(send)) void followSend(send)
      if (statusOf(send) !== 'failed' || send.isTold) continue
      const { key, orgSlug, wsSlug, projectId, subject } = send
      updateSend(key, { isTold: true })
      addNotification({
        type: 'error',
        message: t('mail.sendFailedElsewhere', { subject: subject || t('mail.noSubject') }),
        action: {
          label: t('forms.open'),
          onAction: () =>
            void navigate(`/o/${orgSlug}/w/${wsSlug}/projects/${encodeURIComponent(projectId)}?view=messages`),
        },
      })
    }
  })
  useEffect(() => {
    if (isSignedIn) look()
  }, [all, isSignedIn])
  return null
}
