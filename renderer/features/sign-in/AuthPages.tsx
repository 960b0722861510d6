/*
 * Renders whichever page before the sign-in belongs to the shown address, inside one shared
 * layout. PAGES pairs each path with its page and options, ROUTES turns that into route objects,
 * and AuthPages matches the pathname against them. The address comes from useShownAddress rather
 * than from the router directly, so the match, the page's key and its params stay in step while a
 * page is leaving. During that time the wrapper is inert and takes no input.
 */
import { useEffect, type ComponentType } from 'react'
import { matchRoutes } from 'react-router'
import { useAuth } from '../../contexts/auth.tsx'
import { useText } from '../../core/i18n.ts'
import { emitPellEvent } from '../../core/persona.ts'
import { FullScreenLoader } from '../../shell/FullScreenLoader.tsx'
import { AuthLayout } from './frame/AuthLayout.tsx'
import { useShownAddress, type PageProps } from './frame/shown-address.ts'
import { AuthGitHubCompletePage } from './pages/AuthGitHubCompletePage.tsx'
import { DesktopAuthPage } from './pages/DesktopAuthPage.tsx'
import { DesktopConnectedPage } from './pages/DesktopConnectedPage.tsx'
import { ForgotPasswordPage } from './pages/ForgotPasswordPage.tsx'
import { InviteAcceptPage } from './pages/InviteAcceptPage.tsx'
import { LoginPage } from './pages/LoginPage.tsx'
import { RegisterPage } from './pages/RegisterPage.tsx'
import { ResetPasswordPage } from './pages/ResetPasswordPage.tsx'
import { UnsubscribePage } from './pages/UnsubscribePage.tsx'
import { VerifyEmailPage } from './pages/VerifyEmailPage.tsx'
import { AUTH_PATHS } from './paths.ts'

interface AuthPage {
  Page: ComponentType<PageProps>
  /** Whose words stand beside it. */
  brand?: 'register' | 'forgotPassword'
  /** Shows nothing before it is known whether somebody is signed in. */
  needsSession?: true
}

/**
 * Keyed by the entries of AUTH_PATHS, so a path added there without a page here fails the type
 * check.
 */
const PAGES: Record<(typeof AUTH_PATHS)[number], AuthPage> = {
  '/auth/github/complete': { Page: AuthGitHubCompletePage },
  '/desktop-auth': { Page: DesktopAuthPage },
  '/desktop-connected': { Page: DesktopConnectedPage },
  '/forgot-password': { Page: ForgotPasswordPage, brand: 'forgotPassword' },
  '/invite/:token': { Page: InviteAcceptPage, needsSession: true },
  '/login': { Page: LoginPage, needsSession: true },
  '/register': { Page: RegisterPage, brand: 'register', needsSession: true },
  '/reset-password': { Page: ResetPasswordPage, brand: 'forgotPassword' },
  '/unsubscribe': { Page: UnsubscribePage },
  '/verify-email': { Page: VerifyEmailPage },
}
/**
 * The options are spread into the route objects so that they come back on match.route, which
 * spares a second lookup by path.
 */
const ROUTES = AUTH_PATHS.map((path) => ({ path, ...PAGES[path] }))

/** All the pages before the sign-in: one frame stays while they change places in it. */
export default function AuthPages() {
  const t = useText()
  const { loading } = useAuth()
  const { address, isLeaving } = useShownAddress()
  // The page before stays for a moment after its address: until then the persona reads that one.
  useEffect(() => emitPellEvent('relire'), [address.pathname])
  // The routes have no children, so the first match is the only one. For '/invite/abc' it carries
  // InviteAcceptPage and params { token: 'abc' }; an unlisted path yields null and nothing is
  // rendered.
  const match = matchRoutes(ROUTES, address.pathname)?.[0]
  if (!match) return null
  // Pages without a brand borrow the login words: '/verify-email' reads auth.login.brandLine1.
  const { Page, brand = 'login', needsSession } = match.route
  // Only marked pages wait for the session; the others render while it is still loading.
  if (loading && needsSession) return <FullScreenLoader />
  return (
    <AuthLayout
      brandLine1={t(`auth.${brand}.brandLine1`)}
      brandLine2={t(`auth.${brand}.brandLine2`)}
      brandSubtitle={t(`auth.${brand}.brandSubtitle`)}
    >
      <div className="auth-page" data-leaving={isLeaving || undefined} inert={isLeaving}>
        <Page key={address.pathname} address={address} params={match.params} />
      </div>
    </AuthLayout>
  )
}
