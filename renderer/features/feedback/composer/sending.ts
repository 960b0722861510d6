/*
 * Carries a comment from the dialog to the server and reports how it ended. The work may outlast
 * the render that began it, so send takes what it posts from that render but reads the callbacks
 * and the open state afresh from a ref once the answer is there. An emptied ref means the
 * component is gone, and then nothing more is reported.
 */
import { useLayoutEffect, useRef, useState } from 'react'
import { notifyFeedbackChanged } from '../../../api/feedback.ts'
import { submitFeedback } from '../../../api/feedback-talk.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { makeOnce } from '../../../ui/forms/made-once.ts'
import type { FeedbackDraft } from './draft.ts'

interface Form {
  draft: FeedbackDraft
  screenshot: File | undefined
}

interface Options extends Form {
  isOpen: boolean
  /** It has arrived, and nothing was typed since. */
  onSent(): void
  /** Leads to what was sent. */
  onFollow(id: string): void
  onReopen: (() => void) | undefined
}

/** Sends the comment. The dialog can be left meanwhile; a failure then offers to open it again. */
export function useSending(options: Options) {
  const t = useText()
  const { addNotification } = useNotifications()
  const [isSending, setSending] = useState(false)
  const [error, setError] = useState('')
  // Written after each commit, before the browser paints, so that a send still waiting finds the
  // newest options and not those it started with.
  const latest = useRef<Options | null>(options)
  useLayoutEffect(() => {
    latest.current = options
  })
  useLayoutEffect(
    () => () => {
      latest.current = null
    },
    [],
  )

  const send = async () => {
    const { draft, screenshot } = options
    const { emailUpdates, context } = draft
    const body = draft.comment.trim()
    // The button stays enabled while sending, so a second submit is turned away here.
    if (!body || isSending) return
    setSending(true)
    setError('')
    // Name, size and time of last change stand for the picture in the list given to makeOnce;
    // without a picture all three are undefined.
    const picture = [screenshot?.name, screenshot?.size, screenshot?.lastModified]
    try {
      const { id } = await makeOnce(['feedback', body, emailUpdates, context, picture], (requestKey) =>
        submitFeedback({ requestKey, body, emailUpdates, context, screenshot }),
      )
      // Its writer has signed out.
      if (!latest.current) return
      const { draft: draftNow, screenshot: screenshotNow, onSent, onFollow } = latest.current
      // Compared by identity, and each edit makes a new draft object. A letter typed and deleted
      // again therefore counts as a change, and the dialog keeps its content.
      if (draftNow === draft && screenshotNow === screenshot) onSent()
      notifyFeedbackChanged()
      addNotification({
        type: 'success',
        message: t('feedback.sent'),
        action: { label: t('feedback.follow'), onAction: () => onFollow(id) },
      })
    } catch (failure) {
      if (!latest.current) return
      const message = safeErrorMessage(failure, t('feedback.requestError'))
      setError(message)
      const { isOpen, onReopen } = latest.current
      // An open dialog already shows the error in its footer; a notification is needed only when
      // it was closed.
      if (!isOpen)
        addNotification({
          type: 'error',
          message: t('forms.endedBadly', { title: t('feedback.sendTitle'), message }),
          ...(onReopen && { action: { label: t('feedback.reopen'), onAction: onReopen } }),
        })
    }
    setSending(false)
  }
  return { isSending, error, setError, send }
}
