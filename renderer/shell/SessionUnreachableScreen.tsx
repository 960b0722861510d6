import { CloudOff } from 'lucide-react'
import { useEffect, useEffectEvent, useState } from 'react'
import { useText } from '../core/i18n.ts'
import { Button } from '../ui/Button.tsx'
import { Spinner } from '../ui/Spinner.tsx'
import { Notice } from './Notice.tsx'

/** Seconds from the end of one attempt to the next; the last one repeats. */
const SESSION_RETRY_DELAYS_S = [3, 6, 12, 30]

/** The cloud did not say whether the session holds: it is asked again and again, and nobody is signed out. */
export function SessionUnreachableScreen({ onRetry }: { onRetry(): Promise<void> }) {
  const t = useText()
  const [attempts, setAttempts] = useState(0)
  const [trying, setTrying] = useState(false)

  const attempt = async () => {
    setTrying(true)
    await onRetry().catch(() => {})
    setTrying(false)
    setAttempts((made) => made + 1)
  }
  const attemptLater = useEffectEvent(attempt)
  useEffect(() => {
    if (trying) return
    const seconds = SESSION_RETRY_DELAYS_S[Math.min(attempts, SESSION_RETRY_DELAYS_S.length - 1)]!
    const timer = setTimeout(() => void attemptLater(), seconds * 1000)
    return () => clearTimeout(timer)
  }, [attempts, trying])

  return (
    <Notice
      announced
      icon={<CloudOff size={20} aria-hidden />}
      title={t('workspace.unreachableTitle')}
      text={t('auth.sessionUnreachable.description')}
    >
      <Button size="lg" className="min-h-11" disabled={trying} onClick={() => void attempt()}>
        {trying && <Spinner />}
        {trying ? t('auth.sessionUnreachable.retrying') : t('workspace.retry')}
      </Button>
    </Notice>
  )
}
