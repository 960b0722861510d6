import { act, render, screen, waitFor } from '@testing-library/react'
import { useLayoutEffect } from 'react'
import { MemoryRouter, Route, Routes, useLocation } from 'react-router'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { AuthProvider, useAuth, type AuthState } from '../contexts/auth.tsx'
import { storeCsrfToken } from '../core/csrf.ts'
import { text } from '../core/i18n.ts'
import { UNAUTHORIZED_EVENT } from '../core/session-probe.ts'
import { RequireAuth } from './RequireAuth.tsx'

/** What the cloud says about the session. */
let me: { status: number; body?: object }
let signingIn: object
const ada = { id: 'ada', name: 'Ada', email: 'ada@acme.test', preferences: { lastOrgSlug: 'acme', lastWsSlug: 'main' } }

let auth: AuthState
let address: string
function Watch() {
  const state = useAuth()
  const { pathname, search, hash } = useLocation()
  useLayoutEffect(() => {
    auth = state
    address = pathname + search + hash
  })
  return null
}
const open = (at: string) =>
  render(
    <MemoryRouter initialEntries={[at]}>
      <AuthProvider>
        <Watch />
        <Routes>
          <Route path="/login" element={<p>Sign in</p>} />
          <Route
            path="*"
            element={
              <RequireAuth>
                <p>Screen</p>
                <input />
              </RequireAuth>
            }
          />
        </Routes>
      </AuthProvider>
    </MemoryRouter>,
  )

beforeEach(() => {
  storeCsrfToken('t')
  me = { status: 200, body: { user: ada } }
  signingIn = ada
  vi.spyOn(window, 'fetch').mockImplementation(async (input) => {
    const { pathname } = new URL(new Request(input).url)
    if (pathname === '/auth/login') return Response.json({ user: signingIn, csrfToken: 't' })
    return pathname.startsWith('/auth/me') ? Response.json(me.body ?? {}, { status: me.status }) : Response.json({})
  })
})
afterEach(() => {
  vi.restoreAllMocks()
  localStorage.clear()
})

it('comes back to the very address after the session expired, and to the home after a sign-out', async () => {
  const here = '/o/acme/w/main/projects/p1?view=list#c'
  open(here)
  await screen.findByText('Screen')
  act(() => void window.dispatchEvent(new Event(UNAUTHORIZED_EVENT)))
  await waitFor(() => expect(address).toBe(`/login?redirect=${encodeURIComponent(here)}`))
  expect(auth.expiredSessionEmail).toBe('ada@acme.test')

  await act(async () => auth.login('ada@acme.test', 'p', here))
  expect(address).toBe(here)
  await act(async () => auth.logout())
  expect(address).toBe('/login')
  await act(async () => auth.login('ada@acme.test', 'p', '/.//elsewhere.test'))
  expect(address).toBe('/o/acme/w/main')
})

it('gives way to the sign-in for good when a preference is changed after the session ended', async () => {
  open('/settings')
  await screen.findByText('Screen')
  me = { status: 401 }
  await act(async () => auth.updatePreferences({ productUpdatesEmailEnabled: false }).catch(() => {}))
  expect([address, auth.user]).toEqual(['/login?redirect=%2Fsettings', null])
})

it('shows nothing to a person that another one left on the screen', async () => {
  open('/settings')
  await screen.findByText('Screen')
  const field = () => screen.getByRole<HTMLInputElement>('textbox')
  field().value = 'of Ada'
  await act(async () => auth.refreshUser())
  expect(field().value).toBe('of Ada')
  // A sign-in in the browser can end long after somebody else has signed in here.
  signingIn = { ...ada, id: 'lea' }
  await act(async () => auth.login('lea@acme.test', 'p', '/settings'))
  expect(field().value).toBe('')
})

it('never takes a silent cloud for a sign-out', async () => {
  me = { status: 503 }
  open('/settings')
  await screen.findByText(text('auth.sessionUnreachable.description'))
  expect(address).toBe('/settings')
  me = { status: 200, body: { user: ada } }
  act(() => screen.getByRole('button').click())
  await screen.findByText('Screen')
})
