import { useEffect, useState, type ReactNode } from 'react'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { useFailureNews } from '../../../ui/behaviour/useFailureNews.ts'
import { shared } from './context.ts'

const NOTICE_MS = 3500

interface Words {
  setError(text: string): void
  /** It went well, but for something. */
  warn(text: string): void
  setNotice(text: string): void
  /** Before something new is tried. */
  clear(): void
  /** Of what somebody did, who may have left the mail since. */
  fail(failure: unknown, fallback: TextKey): void
  /** Of a look at the cloud, which matters to nobody else. */
  failLook(failure: unknown, fallback: TextKey): void
}
interface Said {
  error: string
  isWarning: boolean
  notice: string
}

const [WordsContext, useWords] = shared<Words>()
const [SaidContext, useSaid] = shared<Said>()
export { useSaid, useWords }

/** The mail's one error line and its one notice, which goes by itself. */
export function WordsProvider({ children }: { children: ReactNode }) {
  const t = useText()
  const [error, setError] = useState('')
  const [isWarning, setWarning] = useState(false)
  const [notice, setNotice] = useState({ text: '' })
  const say = (text: string) => {
    setError(text)
    setWarning(false)
  }
  const tellProblem = useFailureNews(say)
  useEffect(() => {
    if (!notice.text) return
    const timer = setTimeout(() => setNotice({ text: '' }), NOTICE_MS)
    return () => clearTimeout(timer)
  }, [notice])
  const words: Words = {
    setError: say,
    warn(text) {
      setError(text)
      setWarning(true)
    },
    setNotice: (text) => setNotice({ text }),
    clear() {
      say('')
      setNotice({ text: '' })
    },
    fail: (failure, fallback) => tellProblem(safeErrorMessage(failure, t(fallback))),
    failLook: (failure, fallback) => say(safeErrorMessage(failure, t(fallback))),
  }
  return (
    <WordsContext value={words}>
      <SaidContext value={{ error, isWarning, notice: notice.text }}>{children}</SaidContext>
    </WordsContext>
  )
}
