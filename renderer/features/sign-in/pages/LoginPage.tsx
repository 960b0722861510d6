/*
 * Signs a person in by email and password, through a provider, or through the browser when running
 * on the desktop. All these ways share one submission, so they show their errors in the same
 * place. When a second step is needed, by password or by provider, secondStep.form takes the place
 * of the card. Once a user exists, the page redirects to the target from the query, which has
 * passed through safeRedirect first.
 */
import { Clock } from 'lucide-react'
import { useState } from 'react'
import { Navigate } from 'react-router'
import { useAuth } from '../../../contexts/auth.tsx'
import { usePlatform } from '../../../contexts/platform.tsx'
import { useText } from '../../../core/i18n.ts'
import { emitPellEvent } from '../../../core/persona.ts'
import { safeRedirect } from '../../../core/safe-redirect.ts'
import { Input } from '../../../ui/Input.tsx'
import { AuthLegalNotice } from '../components/AuthLegalNotice.tsx'
import { AuthProviderSection } from '../components/AuthProviderSection.tsx'
import { AuthTwoFactorForm } from '../components/AuthTwoFactorForm.tsx'
import { Card, CardTitle } from '../components/Card.tsx'
import { DesktopBrowserSignInButton } from '../components/DesktopBrowserSignInButton.tsx'
import { Divider } from '../components/Divider.tsx'
import { EmailField } from '../components/EmailField.tsx'
import { FormError } from '../components/FormError.tsx'
import { SubmitButton } from '../components/SubmitButton.tsx'
import { TextLink } from '../components/TextLink.tsx'
import type { PageProps } from '../frame/shown-address.ts'
import { lookAway } from '../logic/persona-looks.ts'
import { useSecondStep } from '../logic/second-step.ts'
import { withAuthLinkParams } from '../logic/site-attribution.ts'
import { useSiteJourney } from '../logic/site-journey.ts'
import { useSubmission } from '../logic/submission.ts'

export function LoginPage({ address: { pathname, search } }: PageProps) {
  const t = useText()
  const { user, expiredSessionEmail, login } = useAuth()
  // Where no platform is provided, both flags fall back to false and the page behaves as on the
  // web.
  const { isDesktop = false, isMobile = false } = usePlatform() ?? {}
  const isWeb = !isDesktop && !isMobile
  const query = new URLSearchParams(search)
  const redirect = safeRedirect(query.get('redirect'))
  useSiteJourney(pathname, search)

  // The session may end once more while this page stands: whose it was is known then.
  const [typedEmail, setEmail] = useState<string | null>(null)
  // null means the field was never touched, so the address of the expired session fills it. Once
  // something is typed it wins, even when emptied: '' is not null, so ?? keeps it and the old
  // address does not jump back in.
  const email = typedEmail ?? expiredSessionEmail ?? ''
  const [password, setPassword] = useState('')
  const submission = useSubmission()
  // The second step receives the same submission object as the form, so the page has one busy
  // state and one error for both.
  const secondStep = useSecondStep(redirect, submission)
  const { submitting, error } = submission
  // Placed after the hooks, since React needs the same hooks in the same order on each render, and
  // user can change while the page stands.
  if (user) return <Navigate to={redirect} replace />

  // login resolves to a challenge when a code is still needed, which opens the second step.
  // Without one the sign-in is complete, and only then does the cheer go out. A rejection skips
  // both and is left to submit.
  const signIn = async () => {
    const challenge = await login(email.trim(), password, redirect)
    if (challenge) secondStep.ask(challenge)
    else emitPellEvent('cheer')
  }

  // An early return changes only what is drawn. The typed email and password are state of this
  // component, so they are still there if the form comes back.
  if (secondStep.form)
    return (
      <Card data-pell-ecran="login" data-pell-mood="listening">
        <AuthTwoFactorForm {...secondStep.form} />
      </Card>
    )
  // The platform decides which parts appear. The web has providers, the email form, the sign-up
  // link and the legal notice. The desktop has the browser button and the email form, whose submit
  // button becomes secondary. Mobile has the email form and the sign-up link, without a divider,
  // since nothing stands above it to be divided from.
  return (
    <Card data-pell-ecran="login">
      <CardTitle title={t('auth.login.title')}>{t('auth.login.subtitle')}</CardTitle>
      {expiredSessionEmail && (
        <p role="status" className="flex gap-2.5 rounded-lg border border-line bg-elevated px-3.5 py-2.5 text-pretty">
          <Clock size={16} className="mt-0.5 shrink-0 text-warning" aria-hidden />
          {t('auth.login.sessionExpired')}
        </p>
      )}
      {isDesktop && (
        <DesktopBrowserSignInButton
          entry="login"
          redirectTo={redirect}
          disabled={submitting}
          onError={submission.setError}
        />
      )}
      {isWeb && (
        <AuthProviderSection
          source="login"
          redirectTo={redirect}
          query={query}
          submission={submission}
          onResolved={secondStep.follow}
        />
      )}
      <FormError error={error} />
      {!isMobile && <Divider label={t(isDesktop ? 'auth.desktop.orEmail' : 'auth.github.orEmail')} />}
      <form
        className="grid gap-4"
        onSubmit={(event) => {
          // The browser's own submit would reload the page and drop what was typed. The request
          // goes through submission instead, which takes the text key for its default error.
          event.preventDefault()
          void submission.submit(signIn, 'auth.login.errorDefault')
        }}
      >
        <EmailField of="login" value={email} onChange={setEmail} />
        <div className="relative">
          <Input
            label={t('auth.login.password')}
            type="password"
            autoComplete="current-password"
            required
            value={password}
            onFocus={lookAway}
            onChange={({ target }) => setPassword(target.value)}
          />
          <TextLink
            to={withAuthLinkParams('/forgot-password', query)}
            className="absolute top-0 right-0 text-xs leading-4"
          >
            {t('auth.login.forgotPassword')}
          </TextLink>
        </div>
        <SubmitButton
          variant={isDesktop ? 'secondary' : 'primary-marketing'}
          label={t('auth.login.submit')}
          busyLabel={t('auth.login.submitting')}
          busy={submitting}
        />
      </form>
      {!isDesktop && (
        <p data-fairy-stop="" className="text-center text-muted">
          {t('auth.login.noAccount')}{' '}
          <TextLink to={withAuthLinkParams('/register', query)}>{t('auth.login.signupLink')}</TextLink>
        </p>
      )}
      {isWeb && <AuthLegalNotice />}
    </Card>
  )
}
