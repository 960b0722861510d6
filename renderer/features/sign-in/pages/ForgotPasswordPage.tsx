/*
 * Requests a password reset mail and then swaps the form for a confirmation card. The submission
 * hook runs the request and supplies the busy state and the error, while isSent decides which card
 * is shown. The redirect from the query is put aside on success, so that the reset page can pass
 * it on to the login once the new password is set.
 */
import { MailCheck } from 'lucide-react'
import { useState } from 'react'
import { forgotPassword } from '../../../api/account.ts'
import { currentLanguage, useText } from '../../../core/i18n.ts'
import { emitPellEvent } from '../../../core/persona.ts'
import { RichText } from '../../../ui/RichText.tsx'
import { Card, CardTitle } from '../components/Card.tsx'
import { EmailField } from '../components/EmailField.tsx'
import { FormError } from '../components/FormError.tsx'
import { Mark } from '../components/Mark.tsx'
import { SubmitButton } from '../components/SubmitButton.tsx'
import { TextLink } from '../components/TextLink.tsx'
import type { PageProps } from '../frame/shown-address.ts'
import { savePendingAuthRedirect } from '../logic/pending-redirect.ts'
import { withAuthLinkParams } from '../logic/site-attribution.ts'
import { useSubmission } from '../logic/submission.ts'

export function ForgotPasswordPage({ address }: PageProps) {
  const t = useText()
  const query = new URLSearchParams(address.search)
  const { submitting, error, submit } = useSubmission()
  const [email, setEmail] = useState('')
  const [isSent, setSent] = useState(false)

  // The order matters: when forgotPassword rejects, nothing after it runs, so no redirect is
  // saved, the form stays with the typed address, and submit deals with the failure.
  const send = async () => {
    await forgotPassword(email.trim(), currentLanguage())
    // The link in the mail opens the reset page without this page's query, so the redirect travels
    // through the pending store, where the reset page takes it up after a successful change.
    savePendingAuthRedirect(query.get('redirect'))
    setSent(true)
    emitPellEvent('cheer')
  }
  // Built once for both cards. The query goes along, so the parameters that withAuthLinkParams
  // carries over are not lost on the way back to the login.
  const back = <TextLink to={withAuthLinkParams('/login', query)}>{t('auth.forgotPassword.backToLogin')}</TextLink>

  if (isSent)
    return (
      <Card data-pell-ecran="forgot" data-pell-mood="content" role="status">
        <Mark icon={<MailCheck />} hue="success" />
        <CardTitle title={t('auth.forgotPassword.successTitle')}>
          <RichText text="auth.forgotPassword.successMessage" values={{ email }} />
        </CardTitle>
        <p>{back}</p>
      </Card>
    )
  return (
    <Card data-pell-ecran="forgot">
      <CardTitle title={t('auth.forgotPassword.title')}>{t('auth.forgotPassword.subtitle')}</CardTitle>
      <form
        className="grid gap-4"
        onSubmit={(event) => {
          // Without this the browser would submit the form itself and reload the page, losing the
          // state and the running request.
          event.preventDefault()
          void submit(send, 'auth.forgotPassword.errorDefault')
        }}
      >
        <EmailField of="forgotPassword" value={email} onChange={setEmail} />
        <FormError error={error} />
        <SubmitButton
          label={t('auth.forgotPassword.submit')}
          busyLabel={t('auth.forgotPassword.submitting')}
          busy={submitting}
          disabled={!email.trim()}
        />
      </form>
      <p data-fairy-stop="" className="text-center">
        {back}
      </p>
    </Card>
  )
}
