/*
 * Offers the ways to a new account for the platform at hand and redirects as soon as the visitor
 * is authenticated. Providers, the desktop button and the email form all work with one submission,
 * and a provider's answer goes to secondStep.follow. If that leads to a challenge, the code form
 * appears while the rest of the card is only hidden, not removed.
 */
import { Navigate } from 'react-router'
import { useAuth } from '../../../contexts/auth.tsx'
import { usePlatform } from '../../../contexts/platform.tsx'
import { useText } from '../../../core/i18n.ts'
import { safeRedirect } from '../../../core/safe-redirect.ts'
import { AuthLegalNotice } from '../components/AuthLegalNotice.tsx'
import { AuthProviderSection } from '../components/AuthProviderSection.tsx'
import { AuthTwoFactorForm } from '../components/AuthTwoFactorForm.tsx'
import { Card, CardTitle } from '../components/Card.tsx'
import { DesktopBrowserSignInButton } from '../components/DesktopBrowserSignInButton.tsx'
import { Divider } from '../components/Divider.tsx'
import { FormError } from '../components/FormError.tsx'
import { NewAccountForm } from '../components/NewAccountForm.tsx'
import { PellArrivalMark } from '../components/PellArrivalMark.tsx'
import { TextLink } from '../components/TextLink.tsx'
import type { PageProps } from '../frame/shown-address.ts'
import { useSecondStep } from '../logic/second-step.ts'
import { withAuthLinkParams } from '../logic/site-attribution.ts'
import { useSiteJourney } from '../logic/site-journey.ts'
import { useSubmission } from '../logic/submission.ts'

export function RegisterPage({ address: { pathname, search } }: PageProps) {
  const t = useText()
  const { loading, isAuthenticated } = useAuth()
  // A missing platform counts as the web. Mobile is neither web nor desktop here, so it gets the
  // email form without providers or legal notice.
  const { isDesktop = false, isMobile = false } = usePlatform() ?? {}
  const isWeb = !isDesktop && !isMobile
  const query = new URLSearchParams(search)
  const redirect = safeRedirect(query.get('redirect'))
  const submission = useSubmission()
  const secondStep = useSecondStep(redirect, submission)
  // Derived before the journey hook, which has to know whether a code is being asked for.
  const hasTwoFactorChallenge = secondStep.form !== null
  // Unlike the login page, this one also hands over the state of the account, the platform and the
  // challenge, so the hook sees their current values on each render.
  useSiteJourney(pathname, search, { loading, isAuthenticated, isDesktop, hasTwoFactorChallenge })
  // Must stay below the hooks: returning before one of them would change their number between
  // renders as soon as isAuthenticated turns true.
  if (isAuthenticated) return <Navigate to={redirect} replace />

  // The desktop branch has no email form, so it draws the submission's error itself. In the other
  // branch the submission goes to NewAccountForm. Hiding by class keeps that form mounted, and
  // with it the state it holds; rendering it conditionally would reset it.
  return (
    <Card data-pell-ecran="register">
      <PellArrivalMark query={query} />
      {secondStep.form && <AuthTwoFactorForm {...secondStep.form} />}
      {/* What was typed stays for whoever comes back from the second step. */}
      <div className={secondStep.form ? 'hidden' : 'grid gap-5'}>
        <CardTitle title={t('auth.register.title')}>{t('auth.register.subtitle')}</CardTitle>
        {isWeb && (
          <>
            <AuthProviderSection
              source="register"
              redirectTo={redirect}
              query={query}
              submission={submission}
              onResolved={secondStep.follow}
            />
            <AuthLegalNotice />
            <Divider label={t('auth.github.orEmail')} />
          </>
        )}
        {isDesktop ? (
          <>
            <p className="text-muted">{t('auth.desktop.registerExplain')}</p>
            <DesktopBrowserSignInButton entry="register" redirectTo={redirect} onError={submission.setError} />
            <FormError error={submission.error} />
          </>
        ) : (
          <NewAccountForm redirect={redirect} query={query} submission={submission} />
        )}
        <p data-fairy-stop="" className="text-center text-muted">
          {t('auth.register.hasAccount')}{' '}
          <TextLink to={withAuthLinkParams('/login', query)}>{t('auth.register.loginLink')}</TextLink>
        </p>
      </div>
    </Card>
  )
}
