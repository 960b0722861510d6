/*
 * Draws the root page beside a component that may navigate at the same moment, and reads the path
 * where both end up. One case leaves the resolver alone, the other is quicker than it.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { render, screen } from '@testing-library/react'
import { useEffect } from 'react'
import { MemoryRouter, useLocation, useNavigate } from 'react-router'
import { expect, it } from 'vitest'
import { AuthContext, type AuthState } from '../../contexts/auth.tsx'
import RootResolver from './RootResolver.tsx'

/** Somebody who presses a link while the first page is being drawn. */
function Quick({ to }: { to: string | undefined }) {
  const navigate = useNavigate()
  const { pathname } = useLocation()
  // `Quick` stands before the resolver, so its effect runs first and the resolver finds a path
  // other than `/`.
  useEffect(() => {
    if (to) void navigate(to)
    // oxlint-disable-next-line react-hooks/exhaustive-deps -- pressed once
  }, [to])
  return <output>{pathname}</output>
}

it.each([
  [undefined, '/o/acme/w/studio'],
  ['/o/acme/w/studio/projects/p', '/o/acme/w/studio/projects/p'],
])('leads to the last workspace, unless somebody has gone elsewhere by then: %s', async (to, end) => {
  const user = { id: 'ada', preferences: { lastOrgSlug: 'acme', lastWsSlug: 'studio' } }
  render(
    <QueryClientProvider client={new QueryClient()}>
      <AuthContext value={{ user } as unknown as AuthState}>
        <MemoryRouter>
          <Quick to={to} />
          <RootResolver />
        </MemoryRouter>
      </AuthContext>
    </QueryClientProvider>,
  )
  // The router begins at `/` and moves on in an effect, so the path is waited for.
  expect(await screen.findByText(end)).toBeTruthy()
})
