import { Fragment, type ReactNode } from 'react'
import { Navigate, useLocation } from 'react-router'
import { useAuth } from '../contexts/auth.tsx'
import { FullScreenLoader } from './FullScreenLoader.tsx'
import { SessionUnreachableScreen } from './SessionUnreachableScreen.tsx'

/** Lets signed-in people through and sends the others to sign in, from where they come back here. */
export function RequireAuth({ children }: { children: ReactNode }) {
  const { user, loading, sessionUnreachable, retrySession } = useAuth()
  const location = useLocation()
  if (loading) return <FullScreenLoader late="loader.session" onRetry={() => void retrySession()} />
  // Whatever the screens hold belongs to one person.
  if (user) return <Fragment key={user.id}>{children}</Fragment>
  if (sessionUnreachable) return <SessionUnreachableScreen onRetry={retrySession} />
  const target = encodeURIComponent(location.pathname + location.search + location.hash)
  return <Navigate to={`/login?redirect=${target}`} replace state={{ from: location }} />
}
