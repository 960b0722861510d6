/*
 * Shows a banner to signed-in people whose e-mail address is unconfirmed, with buttons to resend
 * the message or dismiss the banner. Dismissal is kept in local storage for a day, and the account
 * is read again when the window regains focus, so that a confirmation made elsewhere removes the
 * banner.
 */
import { MailWarning, X } from 'lucide-react'
import { useEffect, useEffectEvent, useState } from 'react'
import { resendVerificationEmail } from '../../api/account.ts'
import { useAuth } from '../../contexts/auth.tsx'
import { useNotifications } from '../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../core/errors.ts'
import { text, useText } from '../../core/i18n.ts'
import { warnOnFailure } from '../../core/warnings.ts'
import { Button } from '../../ui/Button.tsx'
import { IconButton } from '../../ui/IconButton.tsx'
import { Banner } from './Banner.tsx'

const KEY = 'quillon:emailVerifyBannerDismissedAt'
const HIDDEN_FOR_MS = 86_400_000

/**
 * Dismissed 23 hours ago gives 82,800,000, below the limit, so it stays hidden; after 25 hours it
 * shows. A missing or unreadable entry parses to NaN, which compares as false and shows the banner
 * too.
 */
function wasDismissed() {
  try {
    const at = Number.parseInt(localStorage.getItem(KEY) ?? '', 10)
    return Date.now() - at < HIDDEN_FOR_MS
  } catch {
    return false
  }
}

function rememberDismissal() {
  try {
    localStorage.setItem(KEY, String(Date.now()))
  } catch {
    // it is back with the next window
  }
}

/** Asks people to confirm their address, once a day. */
export function EmailBanner() {
  const t = useText()
  const { user, refreshUser } = useAuth()
  const { addNotification } = useNotifications()
  // Read once on mounting: a banner that stays mounted does not return when the day is over.
  const [isDismissed, setDismissed] = useState(wasDismissed)
  const [isSending, setSending] = useState(false)
  const isUnconfirmed = user !== null && !user.emailVerified
  const readAgain = useEffectEvent(() => void refreshUser().catch(warnOnFailure('account refresh on coming back')))
  // Stands before the early return because hooks must run in every render; it therefore listens
  // even while the banner is dismissed.
  useEffect(() => {
    if (!isUnconfirmed) return
    // People confirm it in the browser, and come back.
    const onFocus = () => readAgain()
    window.addEventListener('focus', onFocus)
    return () => window.removeEventListener('focus', onFocus)
  }, [isUnconfirmed])
  if (!isUnconfirmed || isDismissed) return null

  const resend = async () => {
    setSending(true)
    try {
      await resendVerificationEmail()
      addNotification({ type: 'success', message: t('settings.verificationSent') })
    } catch (error) {
      // An address that is already confirmed is no failure to the person: it is reported as
      // success, and reading the account again lets the banner go.
      const isConfirmed = (error as { code?: unknown }).code === 'EMAIL_ALREADY_VERIFIED'
      addNotification({
        type: isConfirmed ? 'success' : 'error',
        message: safeErrorMessage(error, text('common.error')),
      })
      if (isConfirmed) refreshUser().catch(warnOnFailure('account refresh after an e-mail already confirmed'))
    }
    // Reached after success and failure alike, since the catch does not rethrow.
    setSending(false)
  }
  return (
    <Banner tone="warning" icon={MailWarning}>
      <span className="min-w-0 flex-1">{t('sidebar.emailNotVerified')}</span>
      <Button variant="secondary" size="sm" disabled={isSending} onClick={() => void resend()}>
        {t(isSending ? 'settings.resending' : 'sidebar.resendEmail')}
      </Button>
      <IconButton
        icon={<X />}
        label={t('sidebar.dismissEmailBanner')}
        size="sm"
        tooltipPosition="bottom"
        onClick={() => {
          // The state hides the banner now, even if storage fails; the stored time counts at the
          // next mount.
          setDismissed(true)
          rememberDismissal()
        }}
      />
    </Banner>
  )
}
