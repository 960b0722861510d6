/*
 * Finishes a GitHub sign-in when the browser returns with its result in the address fragment. The
 * result is read once into state, and the page renders from that state alone. A success completes
 * the session as soon as the account state has loaded, a second step shows the code form, and an
 * error offers the way back. If completing the session fails, the state turns into an error and
 * the same error card appears.
 */
import { CircleX } from 'lucide-react'
import { useEffect, useEffectEvent, useState } from 'react'
import { useNavigate } from 'react-router'
import { useAuth } from '../../../contexts/auth.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { textFor, useText } from '../../../core/i18n.ts'
import { ButtonLink } from '../../../ui/ButtonLink.tsx'
import { AuthTwoFactorForm } from '../components/AuthTwoFactorForm.tsx'
import { Busy } from '../components/Busy.tsx'
import { Card, CardTitle } from '../components/Card.tsx'
import { Mark } from '../components/Mark.tsx'
import type { PageProps } from '../frame/shown-address.ts'
import {
  backPath,
  forgetSecondStep,
  keepSecondStep,
  readFragment,
  readSecondStep,
  type GitHubReturnState,
} from '../logic/github-return.ts'
import { useSubmission } from '../logic/submission.ts'

/**
 * Stands in when neither the fragment nor a kept second step yields a result. It has no errorCode,
 * so the card shows the default error text, and its source leads back to the login side.
 */
const LOST: GitHubReturnState = { status: 'error', redirectTo: '/', source: 'login' }

export function AuthGitHubCompletePage({ address: { pathname, search, hash } }: PageProps) {
  const t = useText()
  const navigate = useNavigate()
  const { loading, completeServerAuth, completeTwoFactor } = useAuth()
  // The initializer reads the fragment for the first render only, so the outcome survives when
  // clearAddress later removes the fragment.
  const [outcome, setOutcome] = useState(() => readFragment(hash) ?? readSecondStep() ?? LOST)
  const [code, setCode] = useState('')
  const { submitting, error, submit } = useSubmission()
  const { status, redirectTo } = outcome

  const clearAddress = useEffectEvent(() => {
    // The step is kept before the fragment goes. After a reload there is no fragment left to read,
    // and readSecondStep is then the only source of the challenge.
    if (status === '2fa') keepSecondStep(outcome)
    // The token leaves the address bar and the history.
    if (hash) void navigate(pathname + search, { replace: true })
  })
  useEffect(() => clearAddress(), [])

  const complete = useEffectEvent(() =>
    completeServerAuth(redirectTo).catch((failure: unknown) =>
      setOutcome({
        status: 'error',
        redirectTo,
        source: 'login',
        errorCode: 'github_auth_failed',
        errorMessage: safeErrorMessage(failure, t('auth.github.complete.errorDefault')),
      }),
    ),
  )
  // A failed completion sets the status to error, so this effect does not start a second attempt
  // by itself.
  useEffect(() => {
    if (!loading && status === 'success') void complete()
  }, [loading, status])

  if (outcome.status === 'success')
    return <Busy title={t('auth.github.complete.loadingTitle')}>{t('auth.github.complete.loadingSuccess')}</Busy>

  const back = backPath(outcome.source, redirectTo)
  if (outcome.status === '2fa') {
    // The kept step is forgotten only after the code was accepted. When completeTwoFactor rejects,
    // the line after it is skipped and the same challenge stays available for another try.
    const confirm = async () => {
      await completeTwoFactor(outcome.twoFactorToken, code.trim(), redirectTo)
      forgetSecondStep()
    }
    return (
      <Card>
        <AuthTwoFactorForm
          code={code}
          submitting={submitting}
          error={error}
          email={outcome.email}
          onCodeChange={setCode}
          onSubmit={() => void submit(confirm, 'auth.login.2fa.errorDefault')}
          onBack={() => {
            forgetSecondStep()
            void navigate(back, { replace: true })
          }}
        />
      </Card>
    )
  }

  const { errorCode, errorMessage = '', source } = outcome
  // The message from the outcome is wrapped in an Error so that it passes through safeErrorMessage
  // like a thrown failure. With errorCode 'github_auth_failed' the card looks up
  // 'auth.github.errors.github_auth_failed' and gives this text as the fallback.
  const fallback = safeErrorMessage(new Error(errorMessage), t('auth.github.complete.errorDefault'))
  return (
    <Card role="alert">
      <Mark icon={<CircleX />} hue="failure" />
      <CardTitle title={t('auth.github.complete.errorTitle')}>
        {errorCode ? textFor(`auth.github.errors.${errorCode}`, fallback) : fallback}
      </CardTitle>
      <ButtonLink to={back} size="lg" className="w-full">
        {t(source === 'register' ? 'auth.github.complete.backToRegister' : 'auth.github.complete.backToLogin')}
      </ButtonLink>
      <p className="text-center text-muted">{t('auth.github.complete.retryHint')}</p>
    </Card>
  )
}
