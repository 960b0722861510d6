/*
 * Checks where the desktop program stands once its session is restored. `start` loads the modules
 * afresh with a faked bridge, draws the provider, and answers with the fragment that is left.
 */
import { cleanup, render } from '@testing-library/react'
import { HashRouter } from 'react-router'
import { afterEach, expect, it, vi } from 'vitest'
import type { QuillonBridge } from '../../shared/bridge/contract.ts'

const preferences = { lastOrgSlug: 'acme', lastWsSlug: 'main' }
const user = { id: 'ada', name: 'Ada', email: 'ada@acme.test', onboardingCompletedAt: null, preferences }
afterEach(() => {
  delete window.quillon
  vi.unstubAllGlobals()
})

/** Loads the page of the desktop program at an address, which may change before the page shows anything. */
async function start(first: string, next = first) {
  cleanup()
  // The auth module reads the fragment once, when it is evaluated. It must therefore be loaded
  // anew for each start, and after the first address is set.
  vi.resetModules()
  window.quillon = { session: { get: async () => ({ user }) }, api: {} } as unknown as QuillonBridge
  window.location.hash = first
  const [{ AuthProvider, useAuth }, { PlatformProvider }] = await Promise.all([
    import('./auth.tsx'),
    import('./platform.tsx'),
  ])
  // Set between loading and drawing, this is the move that the provider has to respect.
  window.location.hash = next
  const Screen = () => useAuth().user?.name
  const { findByText } = render(
    <HashRouter>
      <PlatformProvider kind="desktop">
        <AuthProvider>
          <Screen />
        </AuthProvider>
      </PlatformProvider>
    </HashRouter>,
  )
  await findByText('Ada')
  return window.location.hash
}

it('opens the last workspace at the start, unless somebody has gone elsewhere while the page was loading', async () => {
  expect(await start('/')).toBe('#/o/acme/w/main')
  // The fragment has not changed since loading, so the last workspace replaces even another one.
  expect(await start('/o/acme/w/lab')).toBe('#/o/acme/w/main')
  expect(await start('/o/acme/w/main', '/o/acme/w/lab/team')).toBe('#/o/acme/w/lab/team')
})
