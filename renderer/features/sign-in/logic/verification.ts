/*
 * Sends the token of a mail for confirmation and turns the reply into an outcome to show. An
 * effect starts this for each new token, and a ref holds the request so that a repeated run awaits
 * the same reply. Outcomes are stored with their token, so one that belongs to an earlier token
 * reads as loading.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { verifyEmail } from '../../../api/account.ts'
import { useAuth } from '../../../contexts/auth.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'

type Outcome =
  | { status: 'loading' }
  /** The address is confirmed; the warning says that the page could not learn of it. */
  | { status: 'success' | 'alreadyVerified'; warning?: string }
  | { status: 'error'; message: string }

/** Confirms an address with the token of its mail. A token is sent once, however often the page asks. */
export function useVerification(token: string): Outcome {
  const t = useText()
  const { refreshUser } = useAuth()
  const [outcome, setOutcome] = useState<Outcome & { of?: string }>({ status: 'loading' })
  const sent = useRef<{ token: string; reply: ReturnType<typeof verifyEmail> }>(null)

  const verify = useEffectEvent(async (tell: (outcome: Outcome) => void) => {
    // React's strict mode runs effects twice in development; the second run finds the token here
    // and doesn't send it again.
    if (sent.current?.token !== token) sent.current = { token, reply: verifyEmail(token) }
    try {
      const { alreadyVerified } = await sent.current.reply
      const status = alreadyVerified ? 'alreadyVerified' : 'success'
      // Told before the user is refreshed, so a failed refresh only adds a warning to a confirmed
      // address.
      tell({ status })
      await refreshUser().catch((error: unknown) =>
        tell({ status, warning: safeErrorMessage(error, t('auth.verifyEmail.refreshFailed')) }),
      )
    } catch (error) {
      tell({ status: 'error', message: safeErrorMessage(error, t('auth.verifyEmail.errorExpired')) })
    }
  })
  useEffect(() => {
    if (!token) return
    let isStale = false
    void verify((next) => {
      if (!isStale) setOutcome({ ...next, of: token })
    })
    return () => {
      isStale = true
    }
  }, [token])

  if (!token) return { status: 'error', message: t('auth.verifyEmail.errorNoToken') }
  return outcome.of === token ? outcome : { status: 'loading' }
}
