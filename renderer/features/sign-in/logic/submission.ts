import { useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { safeErrorMessage } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import { emitPellEvent } from '../../../core/persona.ts'
import type { TextKey } from '../../../core/texts.ts'

/** One request of a form at a time: whether it runs, what went wrong, and what the persona makes of it. */
export function useSubmission() {
  const [submitting, setSubmitting] = useState(false)
  const [error, setError] = useState('')
  const running = useRef<symbol>(null)
  return {
    submitting,
    setSubmitting,
    error,
    setError,
    /** Goes back to the form before: what comes back of this one is no longer said. */
    leave() {
      if (running.current) emitPellEvent('thinking', { on: false })
      running.current = null
      setSubmitting(false)
      setError('')
    },
    async submit(send: () => Promise<void>, fallback: TextKey) {
      const mine = Symbol('submission')
      running.current = mine
      setError('')
      setSubmitting(true)
      emitPellEvent('thinking', { on: true })
      const field = document.activeElement
      await send().catch((reason: unknown) => {
        if (running.current !== mine) return
        emitPellEvent('sorry')
        setError(safeErrorMessage(reason, text(fallback)))
      })
      if (running.current !== mine) return
      running.current = null
      emitPellEvent('thinking', { on: false })
      flushSync(() => setSubmitting(false))
      // The pressed button was switched off meanwhile, which took the focus away.
      if (field instanceof HTMLElement && document.activeElement === document.body) field.focus()
    },
  }
}

export type Submission = ReturnType<typeof useSubmission>
