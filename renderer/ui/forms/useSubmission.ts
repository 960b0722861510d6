import { useEffect, useRef, useState } from 'react'
import { useOptionalNotifications } from '../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../core/errors.ts'
import { useText } from '../../core/i18n.ts'
import { personEra } from '../../core/sign-out.ts'
import type { TextKey } from '../../core/texts.ts'
import type { ComparedText } from '../compare/types.ts'
import { OvertakenError } from './overtaken.ts'

const NOTHING: readonly ComparedText[] = []

interface Options {
  /** The work tells of its success by itself. */
  announces?: boolean
  onError?(message: string, failure: unknown): void
}

/**
 * Sends a dialog's form once at a time. The dialog can be left meanwhile: what comes back then neither changes the form
 * nor closes a dialog that was opened since, but a message says how it ended. `title` is the dialog's, for that message.
 */
export function useSubmission(
  isOpen: boolean,
  fallback: TextKey = 'common.error',
  title?: string,
  { announces = false, onError }: Options = {},
) {
  const t = useText()
  const notifications = useOptionalNotifications()
  const [isBusy, setBusy] = useState(false)
  const [error, setError] = useState('')
  const [contested, setContested] = useState(NOTHING)
  const running = useRef<symbol>(null)
  useEffect(() => {
    if (!isOpen) return
    return () => {
      running.current = null
      setBusy(false)
      setError('')
      setContested(NOTHING)
    }
  }, [isOpen])

  /** `done` follows a success of this very opening. */
  const submit = async <Made>(work: () => Promise<Made>, done: (made: Made) => void) => {
    if (running.current) return
    const mine = Symbol('submission')
    const era = personEra()
    running.current = mine
    setBusy(true)
    setError('')
    setContested(NOTHING)
    const isMine = () => running.current === mine
    const tellLater = (type: 'success' | 'error', message: string) => {
      if (era === personEra()) notifications?.addNotification({ type, message })
    }
    try {
      const made = await work()
      if (isMine()) done(made)
      else if (!announces) tellLater('success', title ? t('forms.endedWell', { title }) : t('forms.endedWellUntitled'))
    } catch (failure) {
      const message = safeErrorMessage(failure, t(fallback))
      if (isMine()) {
        setError(message)
        if (failure instanceof OvertakenError) setContested(failure.texts)
        onError?.(message, failure)
      } else tellLater('error', title ? t('forms.endedBadly', { title, message }) : message)
    }
    if (!isMine()) return
    running.current = null
    setBusy(false)
  }
  return {
    isBusy,
    error,
    /** What somebody else has changed meanwhile, to show before it is sent once more, over theirs. */
    contested,
    submit,
  }
}
