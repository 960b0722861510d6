/*
 * Sets a new password with the token from the mailed link. One status drives the page: the form
 * while asking or sending, a failure card for a link that no longer works, and a success card that
 * moves on to the login. save checks the two entries locally before it calls the server and turns
 * the answer into the next status. The redirect put aside when the mail was requested is picked up
 * at the end.
 */
import { CircleCheck, Link2Off } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useNavigate } from 'react-router'
import { resetPassword } from '../../../api/account.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { ButtonLink } from '../../../ui/ButtonLink.tsx'
import { Input } from '../../../ui/Input.tsx'
import { Card, CardTitle } from '../components/Card.tsx'
import { FormError } from '../components/FormError.tsx'
import { Mark } from '../components/Mark.tsx'
import { SubmitButton } from '../components/SubmitButton.tsx'
import { TextLink } from '../components/TextLink.tsx'
import type { PageProps } from '../frame/shown-address.ts'
import { takePendingAuthRedirect } from '../logic/pending-redirect.ts'

/**
 * Milliseconds the success card can be read before the login page replaces it.
 */
const MOVE_ON_MS = 3000
/** A used link may have been used by this very page: a browser sends a call again by itself when its answer gets lost. */
type Status = 'asking' | 'sending' | 'done' | 'usedLink' | 'uselessLink'

/**
 * Gives the first problem only, with the mismatch ahead of the length: 'abc' and 'abd' report the
 * mismatch, 'abc' twice is too short, and 'abcdefgh' twice passes with exactly 8. undefined means
 * the password may be sent.
 */
function complaint(password: string, confirmation: string): TextKey | undefined {
  if (password !== confirmation) return 'auth.resetPassword.mismatch'
  return password.length < 8 ? 'auth.resetPassword.tooShort' : undefined
}

function Done() {
  const t = useText()
  const navigate = useNavigate()
  // The redirect is taken here, after the change succeeded, so a failed attempt leaves it in place
  // for the next one. Leaving the card early clears the timer.
  useEffect(() => {
    const redirect = takePendingAuthRedirect()
    // The encoding keeps a target with its own query in one piece: '/a?b=1' gives
    // '/login?redirect=%2Fa%3Fb%3D1'. Without a pending redirect the plain login page follows.
    const target = redirect ? `/login?redirect=${encodeURIComponent(redirect)}` : '/login'
    const timer = setTimeout(() => void navigate(target, { replace: true }), MOVE_ON_MS)
    return () => clearTimeout(timer)
  }, [navigate])
  return (
    <Card role="status">
      <Mark icon={<CircleCheck />} hue="success" />
      <CardTitle title={t('auth.resetPassword.successTitle')}>
        {t('auth.resetPassword.successMessage')}
        <br />
        {t('auth.resetPassword.successRedirect')}
      </CardTitle>
    </Card>
  )
}

const BackToLogin = () => (
  <p className="text-center">
    <TextLink to="/login">{useText()('auth.resetPassword.backToLogin')}</TextLink>
  </p>
)

export function ResetPasswordPage({ address }: PageProps) {
  const t = useText()
  const token = new URLSearchParams(address.search).get('token') ?? ''
  const [password, setPassword] = useState('')
  const [confirmation, setConfirmation] = useState('')
  const [error, setError] = useState('')
  // A link without a token, or with an empty one, starts at the failure card, so the form is not
  // offered and no request is made.
  const [status, setStatus] = useState<Status>(token ? 'asking' : 'uselessLink')
  const isSending = status === 'sending'

  // Failures end in a status or an error text here. Nothing is left for the form to catch, so it
  // can call this with void.
  const save = async () => {
    const problem = complaint(password, confirmation)
    // Also clears the message of an earlier attempt when the entries are now in order.
    setError(problem ? t(problem) : '')
    if (problem) return
    setStatus('sending')
    try {
      await resetPassword(token, password)
      setStatus('done')
    } catch (failure) {
      // The code decides between three outcomes. An invalid token may already have done its work,
      // so that card adds a sentence saying so; an expired one shows the same card without it.
      const { code } = failure as { code?: unknown }
      // The link works once. Whether an attempt without an answer has used it, nobody can tell.
      if (code === 'PASSWORD_RESET_TOKEN_INVALID') return setStatus('usedLink')
      // Any other failure returns to the form with a message. The link may still work, and both
      // entries are kept in state for another try.
      const isUseless = code === 'PASSWORD_RESET_TOKEN_EXPIRED'
      if (!isUseless) setError(safeErrorMessage(failure, t('auth.resetPassword.genericError')))
      setStatus(isUseless ? 'uselessLink' : 'asking')
    }
  }

  if (status === 'done') return <Done />
  // Both statuses lead to a new request, because the token in this address cannot be used again.
  if (status === 'uselessLink' || status === 'usedLink')
    return (
      <Card>
        <Mark icon={<Link2Off />} hue="failure" />
        <CardTitle title={t('auth.resetPassword.invalidLink')}>
          {t('auth.resetPassword.invalidLinkDescription')}
          {status === 'usedLink' && ` ${t('auth.resetPassword.mayBeDone')}`}
        </CardTitle>
        <ButtonLink to="/forgot-password" size="lg" className="w-full">
          {t('auth.resetPassword.requestNew')}
        </ButtonLink>
        <BackToLogin />
      </Card>
    )
  // Shared by both inputs so they stay alike. 'new-password' tells the browser and password
  // managers to offer a fresh password instead of filling in the stored one.
  const field = { type: 'password', autoComplete: 'new-password', required: true }
  return (
    <Card data-pell-ecran="reset">
      <CardTitle title={t('auth.resetPassword.title')}>{t('auth.resetPassword.subtitle')}</CardTitle>
      <form
        className="grid gap-4"
        onSubmit={(event) => {
          // Keeps the browser from sending the form itself, which would reload the page in the
          // middle of save.
          event.preventDefault()
          void save()
        }}
      >
        <Input
          {...field}
          label={t('auth.resetPassword.newPassword')}
          placeholder={t('auth.resetPassword.passwordPlaceholder')}
          value={password}
          onChange={({ target }) => setPassword(target.value)}
        />
        <Input
          {...field}
          label={t('auth.resetPassword.confirmPassword')}
          placeholder={t('auth.resetPassword.confirmPlaceholder')}
          value={confirmation}
          onChange={({ target }) => setConfirmation(target.value)}
        />
        <FormError error={error} />
        <SubmitButton
          label={t('auth.resetPassword.submit')}
          busyLabel={t('auth.resetPassword.submitting')}
          busy={isSending}
          disabled={!password || !confirmation}
        />
      </form>
      <BackToLogin />
    </Card>
  )
}
