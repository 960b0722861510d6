import { useEffect, useRef, useState } from 'react'
import { safeErrorMessage } from '../../core/errors.ts'
import { useText } from '../../core/i18n.ts'
import type { TextKey } from '../../core/texts.ts'

/**
 * Sends a dialog's form once at a time. What comes back after the dialog was closed, by the back button for one, neither
 * changes the form nor closes a dialog that was opened since.
 */
export function useSubmission(isOpen: boolean, fallback: TextKey = 'common.error') {
  const t = useText()
  const [isBusy, setBusy] = useState(false)
  const [error, setError] = useState('')
  const running = useRef<symbol>(null)
  useEffect(() => {
    if (!isOpen) return
    return () => {
      running.current = null
      setBusy(false)
      setError('')
    }
  }, [isOpen])

  /** `done` follows a success of this very opening. */
  const submit = async <Made>(work: () => Promise<Made>, done: (made: Made) => void) => {
    if (running.current) return
    const mine = Symbol('submission')
    running.current = mine
    setBusy(true)
    setError('')
    const isMine = () => running.current === mine
    try {
      const made = await work()
      if (isMine()) done(made)
    } catch (failure) {
      if (isMine()) setError(safeErrorMessage(failure, t(fallback)))
    }
    if (!isMine()) return
    running.current = null
    setBusy(false)
  }
  return { isBusy, error, submit }
}
