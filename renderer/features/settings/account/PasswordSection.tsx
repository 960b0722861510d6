/*
 * Changes the password of an account that has one and then logs out; an account without one sees a
 * notice instead. A submission passes the length and match checks, then the request, a success
 * message and the logout, while a failure ends as an error line in the form. The new password of a
 * failed attempt is remembered, so that the next try can recognise a change that had gone through
 * although its answer never arrived.
 */
import { useRef, useState } from 'react'
import { changePassword } from '../../../api/account.ts'
import type { SessionUser } from '../../../api/session-user.ts'
import { useAuth } from '../../../contexts/auth.tsx'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { useErrorLine } from '../../../ui/behaviour/useErrorLine.ts'
import { Button } from '../../../ui/Button.tsx'
import { Input } from '../../../ui/Input.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { PasswordRequiredNotice } from './PasswordRequiredNotice.tsx'

/**
 * Compared with `length`: seven characters are refused here without a request, eight go on to the
 * next check.
 */
const SHORTEST = 8
/**
 * The blank form, used at the start and again after a success. Its keys are also the names that
 * `field` accepts.
 */
const EMPTY = { current: '', next: '', again: '' }

interface Props {
  user: SessionUser
  /** How many tokens of outside programs end with the old password. */
  activeTokens: number
}

/** Another password ends every session, this one too. */
export function PasswordSection({ user, activeTokens }: Props) {
  const t = useText()
  const { logout } = useAuth()
  const { addNotification } = useNotifications()
  const [typed, setTyped] = useState(EMPTY)
  const { message: error, show: setError } = useErrorLine(t('settings.changePassword'))
  const [isSaving, setSaving] = useState(false)
  /** The new password of an attempt that failed, perhaps only because its answer got lost. */
  const tried = useRef('')
  // Has to stay below the hooks, since React needs the same hooks in the same order in each
  // render.
  if (!user.hasPassword) return <PasswordRequiredNotice messageKey="settings.passwordRequiredMessage" />

  // Resolves once the new password holds and rejects with the failure of the real request
  // otherwise. Say the first try from `a` to `b` loses its answer: it fails and `tried` becomes
  // `b`. The second try is refused, as `a` is no longer current, but changing `b` to `b` works, so
  // the change counts as done.
  const change = async () => {
    const { current, next } = typed
    try {
      await changePassword(current, next)
    } catch (failure) {
      // Where the new one is taken for the current one, it holds already.
      const holds =
        tried.current === next &&
        (await changePassword(next, next).then(
          () => true,
          () => false,
        ))
      // Set after the comparison, so that a first failure only remembers the password and the
      // extra request waits for a repeat with the same one.
      tried.current = next
      // Passes on the refusal of the real change; that of the extra request has been reduced to
      // `false`.
      if (!holds) throw failure
    }
  }
  const save = async () => {
    if (isSaving) return
    // Both checks return before the saving flag is set, so a refused input leaves the form ready
    // for the next try.
    if (typed.next.length < SHORTEST) return setError(t('auth.resetPassword.tooShort'))
    if (typed.next !== typed.again) return setError(t('settings.passwordMismatch'))
    setSaving(true)
    setError(null)
    try {
      await change()
      // Empties the three fields as soon as the change holds, without waiting for the logout.
      setTyped(EMPTY)
      addNotification({ type: 'success', message: t('settings.passwordChanged') })
      await logout()
    } catch (failure) {
      setError(safeErrorMessage(failure, t('api.auth.changePasswordFailed')))
    }
    setSaving(false)
  }
  // Gives an Input its shared props. `name` picks both the value that is read and the one that is
  // written, so the three fields live in one state object.
  const field = (name: keyof typeof EMPTY, autoComplete: string) => ({
    type: 'password',
    autoComplete,
    'data-voice-dictation-exclude': 'true',
    value: typed[name],
    onChange: (event: { target: { value: string } }) => setTyped({ ...typed, [name]: event.target.value }),
  })
  return (
    <form
      className="grid max-w-110 gap-4"
      onSubmit={(event) => {
        event.preventDefault()
        void save()
      }}
    >
      <Input {...field('current', 'current-password')} label={t('settings.currentPassword')} required />
      <div className="grid gap-1.5">
        <Input
          {...field('next', 'new-password')}
          label={t('settings.newPassword')}
          aria-describedby="password-rule"
          required
        />
        <p id="password-rule" className="text-xs leading-4.5 text-muted">
          {t('settings.passwordRule')}
        </p>
      </div>
      <Input {...field('again', 'new-password')} label={t('settings.confirmNewPassword')} required />
      {error && (
        <Callout tone="error" role="alert">
          {error}
        </Callout>
      )}
      <Callout>
        {activeTokens > 0
          ? t('settings.passwordChangeRevokesTokens', { count: activeTokens })
          : t('settings.passwordChangeRevokes')}
      </Callout>
      <div>
        <Button type="submit" aria-busy={isSaving}>
          {isSaving && <Spinner />}
          {t(isSaving ? 'settings.changingPassword' : 'settings.changePassword')}
        </Button>
      </div>
    </form>
  )
}
