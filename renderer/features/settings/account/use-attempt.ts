import { useRef, useState } from 'react'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { useFailureNews } from '../../../ui/behaviour/useFailureNews.ts'

/** One thing at a time about the second factor, and why it didn't work. */
export function useAttempt(fallback: TextKey) {
  const t = useText()
  const [isBusy, setBusy] = useState(false)
  const [error, setError] = useState('')
  const tellFailure = useFailureNews(setError, t('settings.twoFaTitle'))
  const running = useRef(false)
  return {
    isBusy,
    error,
    forget: () => setError(''),
    async attempt<Result>(work: () => Promise<Result>, done: (result: Result) => unknown) {
      if (running.current) return
      running.current = true
      setBusy(true)
      setError('')
      const result = await work().then(
        (value) => ({ value }),
        (failure: unknown) => void tellFailure(safeErrorMessage(failure, t(fallback))),
      )
      // What follows a success is no reason to call it a failure.
      if (result) await done(result.value)
      running.current = false
      setBusy(false)
    },
  }
}
