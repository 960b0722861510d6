import { Suspense, useState, type ComponentType } from 'react'
import { Outlet, Route, Routes } from 'react-router'
import { absolutePath, type Guard } from './core/addresses.ts'
import { allAddresses, offered } from './core/features.ts'
import { useText } from './core/i18n.ts'
import { lazyRoute } from './core/lazy-route.ts'
import { loadOnce } from './core/loaded.ts'
import { FullScreenLoader } from './shell/FullScreenLoader.tsx'
import { Notice } from './shell/Notice.tsx'
import { usePreloading } from './shell/preloading.ts'
import { RequireAuth } from './shell/RequireAuth.tsx'

function NotBuiltYet() {
  const t = useText()
  return <Notice title={t('notBuilt.title')} text={t('notBuilt.body')} />
}

/** Asked for as soon as somebody is known to be signed in. */
export const loadFrame = loadOnce(() => import('./frame.tsx'))
const Frame = lazyRoute(loadFrame)

const GUARDS: Record<Guard, ComponentType> = {
  public: Outlet,
  signedIn: () => (
    <RequireAuth>
      <Outlet />
    </RequireAuth>
  ),
  framed: () => (
    <RequireAuth>
      <Frame guard="framed" />
    </RequireAuth>
  ),
  workspace: () => (
    <RequireAuth>
      <Frame guard="workspace" />
    </RequireAuth>
  ),
  admin: () => (
    <RequireAuth>
      <Frame guard="admin" />
    </RequireAuth>
  ),
}

/** Every address with its screen. Screens with the same code are one component, which stays between them. */
function buildRoutes() {
  const screens = offered('screens')
  const components = new Map(screens.map(({ load }) => [load, lazyRoute(load)]))
  return allAddresses().map((address) => {
    const screen = screens.find(({ path }) => path === address.path)
    return {
      guard: address.guard,
      path: absolutePath(address),
      Component: (screen && components.get(screen.load)) ?? NotBuiltYet,
    }
  })
}

export function RouteTable() {
  const [routes] = useState(buildRoutes)
  usePreloading()
  return (
    <Suspense fallback={<FullScreenLoader />}>
      <Routes>
        {Object.entries(GUARDS).map(([guard, Guarded]) => (
          <Route key={guard} element={<Guarded />}>
            {routes
              .filter((route) => route.guard === guard)
              .map(({ path, Component }) => (
                <Route key={path} path={path} element={<Component />} caseSensitive />
              ))}
          </Route>
        ))}
      </Routes>
    </Suspense>
  )
}
