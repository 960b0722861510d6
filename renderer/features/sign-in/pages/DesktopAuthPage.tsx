/*
 * Confirms the signed-in account before the browser moves on to the cloud's desktop start address.
 * The link must bring callbackUrl and state, which are handed on with the same values. A visitor
 * without an account goes to the login page first, with this whole address as the redirect. Both
 * buttons set isLeaving, which keeps the busy card up until the page is left.
 */
import { ShieldAlert, ShieldCheck } from 'lucide-react'
import { useState } from 'react'
import { Navigate, useNavigate } from 'react-router'
import { useAuth } from '../../../contexts/auth.tsx'
import { CLOUD_API_BASE_URL } from '../../../core/cloud-address.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Busy } from '../components/Busy.tsx'
import { Card, CardTitle } from '../components/Card.tsx'
import { Mark } from '../components/Mark.tsx'
import type { PageProps } from '../frame/shown-address.ts'

/** In the browser: which account does the program on this computer get? */
export function DesktopAuthPage({ address: { pathname, search } }: PageProps) {
  const t = useText()
  const navigate = useNavigate()
  const { user, loading, logout } = useAuth()
  const [isLeaving, setLeaving] = useState(false)
  const query = new URLSearchParams(search)
  const [callbackUrl, state] = [query.get('callbackUrl'), query.get('state')]
  // Encoding keeps the page's own query inside the one redirect value: '/p?callbackUrl=a&state=b'
  // becomes '%2Fp%3FcallbackUrl%3Da%26state%3Db'. Unencoded, '&state=b' would be read as a
  // parameter of the login page.
  const signIn = `/login?redirect=${encodeURIComponent(pathname + search)}`

  // Tested before the account, so an incomplete link ends here and does not send anyone through a
  // sign-in first. An empty value counts as missing.
  if (!callbackUrl || !state)
    return (
      <Card role="alert">
        <Mark icon={<ShieldAlert />} hue="failure" />
        <CardTitle title={t('desktopAuth.title')}>{t('desktopAuth.incompleteLink')}</CardTitle>
      </Card>
    )
  // isLeaving has to be tested before user: logout takes the user away, and the redirect below
  // would then run beside the navigation in changeAccount.
  if (loading || isLeaving) return <Busy title={t('desktopAuth.title')}>{t('desktopAuth.validating')}</Busy>
  if (!user) return <Navigate to={signIn} replace />

  const handOver = () => {
    setLeaving(true)
    // The cloud alone decides whether the address is one of a desktop.
    window.location.assign(`${CLOUD_API_BASE_URL}/auth/desktop/start?${new URLSearchParams({ callbackUrl, state })}`)
  }
  const changeAccount = async () => {
    setLeaving(true)
    await logout()
    await navigate(signIn, { replace: true })
  }
  return (
    <Card>
      <Mark icon={<ShieldCheck />} />
      <CardTitle title={t('desktopAuth.title')}>
        {t('desktopAuth.confirmAccount')} <strong className="font-semibold wrap-anywhere text-ink">{user.email}</strong>
      </CardTitle>
      <div className="grid gap-2">
        <Button size="lg" className="w-full" onClick={handOver}>
          {t('desktopAuth.continue')}
        </Button>
        <Button variant="ghost" className="w-full" onClick={() => void changeAccount()}>
          {t('desktopAuth.otherAccount')}
        </Button>
      </div>
    </Card>
  )
}
