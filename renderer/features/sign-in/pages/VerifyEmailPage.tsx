/*
 * Tells someone who followed a verification link how it went. The token from the address goes to
 * useVerification, and its status picks a busy, a success or a failure card. The signed-in user
 * counts as well: an account that is already verified gets the success card even when the token
 * failed. On failure, a signed-in user can ask for a new mail through Resend, while a visitor is
 * sent to sign in with this address as the redirect.
 */
import { CircleCheck, Mail, MailX } from 'lucide-react'
import { useState } from 'react'
import { resendVerificationEmail } from '../../../api/account.ts'
import { useAuth } from '../../../contexts/auth.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { warnOnFailure } from '../../../core/warnings.ts'
import { RichText } from '../../../ui/RichText.tsx'
import { Button } from '../../../ui/Button.tsx'
import { ButtonLink } from '../../../ui/ButtonLink.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { Busy } from '../components/Busy.tsx'
import { Card, CardTitle } from '../components/Card.tsx'
import { FormError } from '../components/FormError.tsx'
import { Mark } from '../components/Mark.tsx'
import type { PageProps } from '../frame/shown-address.ts'
import { useVerification } from '../logic/verification.ts'

/** Sends a new mail to whoever is signed in. */
function Resend({ email }: { email: string }) {
  const t = useText()
  const { refreshUser } = useAuth()
  const [status, setStatus] = useState<'idle' | 'sending' | 'sent'>('idle')
  const [error, setError] = useState('')

  // Success ends in 'sent', and nothing here sets it back, so the button stays replaced by the
  // message while this is mounted. A failure ends in 'idle', which enables the button for another
  // try and shows the error below it.
  const resend = async () => {
    setStatus('sending')
    setError('')
    try {
      await resendVerificationEmail()
      setStatus('sent')
    } catch (failure) {
      setStatus('idle')
      setError(safeErrorMessage(failure, t('api.auth.resendEmailFailed')))
      // Perhaps the address was confirmed meanwhile, in another window.
      await refreshUser().catch(warnOnFailure('account refresh after a failed resend'))
    }
  }
  if (status === 'sent')
    return (
      <p role="status" className="text-muted [&_strong]:text-ink">
        <RichText text="auth.verifyEmail.resendSent" values={{ email }} />
      </p>
    )
  // 'sent' has returned above, so what remains is 'idle' or 'sending'. The button is disabled
  // while sending, which keeps a second click from asking for a second mail.
  const isSending = status === 'sending'
  return (
    <>
      <Button size="lg" className="w-full" disabled={isSending} onClick={() => void resend()}>
        {isSending ? <Spinner /> : <Mail size={16} aria-hidden />}
        {t(isSending ? 'auth.verifyEmail.resending' : 'auth.verifyEmail.resend')}
      </Button>
      <FormError error={error} />
    </>
  )
}

export function VerifyEmailPage({ address: { pathname, search } }: PageProps) {
  const t = useText()
  const { user, loading } = useAuth()
  const verification = useVerification(new URLSearchParams(search).get('token') ?? '')
  const { status } = verification
  // What can be done about a failure depends on who is signed in.
  if (status === 'loading' || (status === 'error' && loading)) return <Busy title={t('auth.verifyEmail.loading')} />

  // A failed token is overruled by a verified account. So if the refreshUser call in Resend brings
  // in a user with emailVerified set, the failure card gives way to this one without a reload.
  if (status !== 'error' || user?.emailVerified) {
    // Just 'success' means that this visit verified the address. An error on an account that is
    // verified anyway gets the "already" texts.
    const isNew = status === 'success'
    return (
      <Card data-pell-ecran="verify">
        <Mark icon={<CircleCheck />} hue="success" />
        <CardTitle title={t(isNew ? 'auth.verifyEmail.successTitle' : 'auth.verifyEmail.alreadyTitle')}>
          {t(isNew ? 'auth.verifyEmail.successMessage' : 'auth.verifyEmail.alreadyMessage')}
        </CardTitle>
        {status !== 'error' && verification.warning && <p className="text-warning">{verification.warning}</p>}
        <ButtonLink to="/" size="lg" className="w-full">
          {t('auth.verifyEmail.continue')}
        </ButtonLink>
      </Card>
    )
  }
  return (
    <Card data-pell-ecran="verify">
      <Mark icon={<MailX />} hue="failure" />
      <CardTitle title={t('auth.verifyEmail.errorTitle')}>{verification.message}</CardTitle>
      {user ? (
        <>
          <Resend email={user.email} />
          <ButtonLink to="/" variant="ghost" className="w-full">
            {t('auth.verifyEmail.home')}
          </ButtonLink>
        </>
      ) : (
        <>
          <p className="text-muted">{t('auth.verifyEmail.signInToResend')}</p>
          <ButtonLink to={`/login?redirect=${encodeURIComponent(pathname + search)}`} size="lg" className="w-full">
            {t('auth.verifyEmail.signIn')}
          </ButtonLink>
        </>
      )}
    </Card>
  )
}
