/*
 * Starts a sign-in in the system's browser and shows a waiting row with a cancel button until it
 * ends. Cancelling does not stop the call to loginWithBrowser; it only makes this component
 * disregard that attempt's failure and its end. A counter tells the current attempt from those
 * given up.
 */
import { ArrowUpRight } from 'lucide-react'
import { useRef, useState } from 'react'
import { useAuth } from '../../../contexts/auth.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { emitPellEvent } from '../../../core/persona.ts'
import { Button } from '../../../ui/Button.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'

const TEXTS = {
  login: { offer: 'auth.desktop.continueInBrowser', waiting: 'auth.desktop.waitingForBrowser' },
  register: { offer: 'auth.desktop.registerInBrowserCta', waiting: 'auth.desktop.waitingForRegister' },
} as const

interface Props {
  /**
   * Picks the button's words and is also passed on to loginWithBrowser.
   */
  entry: 'login' | 'register'
  redirectTo: string
  disabled?: boolean
  onError(message: string): void
}

/** Signs in through the system's browser. Who stops waiting is signed in all the same if the browser ends it later. */
export function DesktopBrowserSignInButton({ entry, redirectTo, disabled, onError }: Props) {
  const t = useText()
  const { loginWithBrowser } = useAuth()
  const [isWaiting, setWaiting] = useState(false)
  // A ref, because a running begin must see the latest number, not the one from the render that
  // started it.
  const attempt = useRef(0)

  // Raising the number disowns the running attempt. Example: begin takes 1, cancel makes it 2, and
  // a later rejection finds 1 !== 2 and stays silent.
  const stopWaiting = () => {
    attempt.current++
    setWaiting(false)
    emitPellEvent('thinking', { on: false })
  }
  const begin = async () => {
    const own = ++attempt.current
    onError('')
    setWaiting(true)
    emitPellEvent('thinking', { on: true })
    try {
      await loginWithBrowser(redirectTo, { entry })
      emitPellEvent('cheer')
    } catch (error) {
      // Without this check a cancelled attempt could put its error over a newer one.
      if (own !== attempt.current) return
      emitPellEvent('sorry')
      // A timeout is recognised by the error's message alone, so this depends on the wording
      // 'timed out'.
      const isLate = error instanceof Error && /timed out/i.test(error.message)
      onError(
        isLate ? t('auth.desktop.browserLoginTimeout') : safeErrorMessage(error, t('auth.desktop.browserLoginError')),
      )
    }
    // Reached after success and after a reported failure; an attempt already given up must not end
    // the waiting of its successor.
    if (own === attempt.current) stopWaiting()
  }

  if (!isWaiting)
    return (
      <Button
        size="lg"
        className="w-full"
        // The registration has nothing else to begin with.
        data-pell-focus={entry === 'register' ? '' : undefined}
        disabled={disabled}
        onClick={() => void begin()}
      >
        {t(TEXTS[entry].offer)}
        <ArrowUpRight size={16} aria-hidden />
      </Button>
    )
  return (
    <div className="flex items-center gap-3 rounded-lg border border-line bg-elevated py-1.5 pr-1.5 pl-4">
      <p role="status" className="flex min-w-0 flex-1 items-center gap-2.5 text-muted">
        <Spinner />
        {t(TEXTS[entry].waiting)}
      </p>
      <Button variant="ghost" size="sm" onClick={stopWaiting}>
        {t('common.cancel')}
      </Button>
    </div>
  )
}
