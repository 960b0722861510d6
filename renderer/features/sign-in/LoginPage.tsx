/*
 * Shows a plain email and password form and hands what was typed to login of the auth context. The
 * submit handler does not navigate: once the context has a user, the next render replaces the form
 * with a redirect.
 */
import { useState } from 'react'
import { Navigate, useLocation } from 'react-router'
import { useAuth } from '../../contexts/auth.tsx'
import { useText } from '../../core/i18n.ts'
import { safeRedirect } from '../../core/safe-redirect.ts'
import { Button } from '../../ui/Button.tsx'
import { Input } from '../../ui/Input.tsx'
import { useSiteJourney } from './logic/site-journey.ts'

export default function LoginPage() {
  const t = useText()
  const { user, expiredSessionEmail, login } = useAuth()
  const { pathname, search } = useLocation()
  // Null when the query has no redirect; login and safeRedirect both receive it in that form.
  const redirect = new URLSearchParams(search).get('redirect')
  useSiteJourney(pathname, search)
  // The expired session's address only seeds the field; later changes of it do not overwrite what
  // was typed.
  const [email, setEmail] = useState(expiredSessionEmail ?? '')
  const [password, setPassword] = useState('')
  const [busy, setBusy] = useState(false)
  const [failed, setFailed] = useState(false)
  // Stands after all the hooks, since React needs the same hooks on every render. With replace,
  // the back button does not lead to the login again.
  if (user) return <Navigate to={safeRedirect(redirect)} replace />

  const submit = async () => {
    setBusy(true)
    setFailed(false)
    // The catch turns a rejection into the failed flag, so the line after it runs either way and
    // the button is released.
    await login(email, password, redirect).catch(() => setFailed(true))
    setBusy(false)
  }

  return (
    <main className="grid h-full place-items-center">
      <form
        className="grid w-80 gap-4 rounded-xl border border-line bg-surface p-6"
        onSubmit={(event) => {
          event.preventDefault()
          void submit()
        }}
      >
        <h1 className="text-xl font-semibold">{t('auth.login.title')}</h1>
        <Input
          label={t('auth.login.email')}
          type="email"
          autoComplete="username"
          value={email}
          onChange={(event) => setEmail(event.target.value)}
        />
        <Input
          label={t('auth.login.password')}
          type="password"
          autoComplete="current-password"
          value={password}
          onChange={(event) => setPassword(event.target.value)}
        />
        {failed && (
          <p role="alert" className="text-error">
            {t('auth.login.failed')}
          </p>
        )}
        <Button type="submit" disabled={busy}>
          {t('auth.login.submit')}
        </Button>
      </form>
    </main>
  )
}
