import { useEffect, useEffectEvent, type RefObject } from 'react'
import type { Translate } from '../../core/i18n.ts'
import type { TextKey } from '../../core/texts.ts'

const POLL_MS = 3_000
const CLOSED_CHECK_MS = 500
const RECHECK_MS = 1_000
const TIME_OUT_MS = 300_000

/** Gives the window, or null when the browser refused to open one. */
export function openPopupWindow(url: string, name: string, width = 640, height = 780): Window | null {
  const left = Math.max(0, Math.round(window.screenX + (window.outerWidth - width) / 2))
  const top = Math.max(0, Math.round(window.screenY + (window.outerHeight - height) / 2))
  return window.open(url, name, `popup,width=${width},height=${height},left=${left},top=${top}`)
}

/** Where a completion message may come from; this computer has two names. */
export function popupAllowedOrigins(url: string): string[] {
  const { origin, protocol, hostname, port } = URL.parse(url) ?? {}
  if (!origin) return [url]
  if (hostname !== 'localhost' && hostname !== '127.0.0.1') return [origin]
  const end = port ? `:${port}` : ''
  return [...new Set([origin, `${protocol}//localhost${end}`, `${protocol}//127.0.0.1${end}`])]
}

export const isTrustedPopupMessage = (
  event: Pick<MessageEvent, 'origin' | 'source'>,
  popup: Window | null | undefined,
  expectedUrl: string,
) => Boolean(popup) && event.source === popup && popupAllowedOrigins(expectedUrl).includes(event.origin)

const MESSAGES: Record<string, TextKey> = {
  OAUTH_SIGN_IN_REQUIRED: 'oauthConnect.signInRequired',
  OAUTH_BROWSER_MISMATCH: 'oauthConnect.browserMismatch',
  GMAIL_CONSENT_CANCELLED: 'oauthConnect.gmailCancelled',
  GMAIL_SCOPE_MISSING: 'oauthConnect.gmailScopeMissing',
  GMAIL_API_DISABLED: 'oauthConnect.gmailApiDisabled',
}

export const oauthConnectErrorMessage = (t: Translate, code: string | null | undefined, fallback: string) =>
  code && Object.hasOwn(MESSAGES, code) ? t(MESSAGES[code]!) : fallback

interface Watch {
  /** A new number for each attempt, null between them. The screen ends the run when it has heard enough. */
  run: number | null
  popupRef: RefObject<Window | null>
  /** Asks the cloud whether the connection is there now. */
  connected(): Promise<boolean>
  onConnected(): void
  /** The window was closed and there is no connection. */
  onClosed(): void
  onTimedOut(): void
}

/** Notices how a sign-in in another window ended, also where there is no window to watch. */
export function usePopupConnectionWatch({ run, popupRef, connected, onConnected, onClosed, onTimedOut }: Watch) {
  const test = useEffectEvent(() => connected().catch(() => false))
  const tell = useEffectEvent((what: 'connected' | 'closed' | 'timedOut') =>
    ({ connected: onConnected, closed: onClosed, timedOut: onTimedOut })[what](),
  )

  useEffect(() => {
    if (run === null) return
    const start = Date.now()
    let ended = false
    let seenClosed = false
    let recheck: ReturnType<typeof setTimeout> | undefined

    const poll = async () => {
      const isConnected = await test()
      if (ended) return
      if (isConnected) tell('connected')
      else if (Date.now() - start >= TIME_OUT_MS) tell('timedOut')
    }
    const lastLook = async () => {
      const isConnected = await test()
      if (!ended) tell(isConnected ? 'connected' : 'closed')
    }
    const lookAtWindow = () => {
      if (seenClosed || !popupRef.current?.closed) return
      seenClosed = true
      recheck = setTimeout(() => void lastLook(), RECHECK_MS)
    }
    const polling = setInterval(() => void poll(), POLL_MS)
    const looking = setInterval(lookAtWindow, CLOSED_CHECK_MS)
    return () => {
      ended = true
      clearInterval(polling)
      clearInterval(looking)
      clearTimeout(recheck)
    }
  }, [run, popupRef])
}
