import { lazy, Suspense, type ReactNode } from 'react'
import { Navigate, Route, Routes } from 'react-router'
import { useAuth } from './contexts/auth.tsx'
import { ADDRESSES, type Guard } from './core/addresses.ts'
import { offered, type Screen } from './core/features.ts'
import { useText } from './core/i18n.ts'

function NotBuiltYet() {
  const t = useText()
  return (
    <main className="grid h-full place-content-center gap-1 text-center">
      <h1 className="text-lg font-semibold">{t('notBuilt.title')}</h1>
      <p className="text-muted">{t('notBuilt.body')}</p>
    </main>
  )
}

function Loading() {
  const t = useText()
  return <main className="grid h-full place-items-center text-muted">{t('common.loading')}</main>
}

function Guarded({ guard, children }: { guard: Guard; children: ReactNode }) {
  const { user, loading } = useAuth()
  if (guard === 'public') return children
  if (loading) return <Loading />
  return user ? children : <Navigate to="/login" replace />
}

const WORKSPACE_PATH = '/o/:orgSlug/w/:wsSlug'
const absolute = (guard: Guard, path: string) => (guard === 'workspace' ? `${WORKSPACE_PATH}/${path}` : path)

function buildRoutes() {
  const screens = new Map<string, Screen>(offered('screens').map((screen) => [screen.path, screen]))
  const named = ADDRESSES.map(([guard, path]) => ({ guard, path, screen: screens.get(path) }))
  const known = new Set(ADDRESSES.map(([, path]) => path))
  const added = offered('screens')
    .filter(({ path }) => !known.has(path))
    .map((screen) => ({ guard: screen.guard ?? ('framed' as const), path: screen.path, screen }))
  return [...named, ...added].map(({ guard, path, screen }) => {
    const Component = screen ? lazy(screen.load) : NotBuiltYet
    return { path: absolute(guard, path), guard, Component }
  })
}

export function createRouteTable() {
  const routes = buildRoutes()
  return function RouteTable() {
    return (
      <Suspense fallback={<Loading />}>
        <Routes>
          {routes.map(({ path, guard, Component }) => (
            <Route
              key={path}
              path={path}
              element={
                <Guarded guard={guard}>
                  <Component />
                </Guarded>
              }
            />
          ))}
        </Routes>
      </Suspense>
    )
  }
}
