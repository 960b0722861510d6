import { useEffect, useState } from 'react'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { useFailureNews } from '../../../ui/behaviour/useFailureNews.ts'

const NOTICE_MS = 3500

/** The mail's one error line and its one notice, which goes by itself. */
export function useMailWords() {
  const t = useText()
  const [error, setWords] = useState('')
  const [isWarning, setWarning] = useState(false)
  const setError = (text: string) => {
    setWords(text)
    setWarning(false)
  }
  const tellProblem = useFailureNews(setError)
  const [notice, setNotice] = useState({ text: '' })
  useEffect(() => {
    if (!notice.text) return
    const timer = setTimeout(() => setNotice({ text: '' }), NOTICE_MS)
    return () => clearTimeout(timer)
  }, [notice])
  return {
    error,
    /** It went well, but for something. */
    isWarning,
    warn(text: string) {
      setWords(text)
      setWarning(true)
    },
    notice: notice.text,
    setError,
    setNotice: (text: string) => setNotice({ text }),
    /** Before something new is tried. */
    clear() {
      setError('')
      setNotice({ text: '' })
    },
    /** Of what somebody did, who may have left the mail since. */
    fail: (failure: unknown, fallback: TextKey) => tellProblem(safeErrorMessage(failure, t(fallback))),
    /** Of a look at the cloud, which matters to nobody else. */
    failLook: (failure: unknown, fallback: TextKey) => setError(safeErrorMessage(failure, t(fallback))),
  }
}
