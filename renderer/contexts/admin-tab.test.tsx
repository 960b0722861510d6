/*
 * Runs the provider in a memory router and reads tab, address and navigation from one hook, so
 * that each step can be checked against the address.
 */
import { act, renderHook, waitFor } from '@testing-library/react'
import type { ReactNode } from 'react'
import { MemoryRouter, useLocation, useNavigate } from 'react-router'
import { expect, it } from 'vitest'
import { AdminProvider, useAdmin } from './admin-tab.tsx'

it('keeps the tab in the address, drops an unknown one, and the panels of the tab that was left', async () => {
  const { result } = renderHook(() => ({ ...useAdmin(), ...useLocation(), go: useNavigate() }), {
    wrapper: ({ children }: { children: ReactNode }) => (
      <MemoryRouter initialEntries={['/before', '/super-admin?tab=bogus&x=1']}>
        <AdminProvider>{children}</AdminProvider>
      </MemoryRouter>
    ),
  })
  await waitFor(() => expect(result.current.search).toBe('?x=1'))
  expect(result.current.adminTab).toBe('dashboard')
  act(() => result.current.setAdminTab('errors'))
  // Puts a panel of the errors tab in the address, which the switch to 'users' must then remove.
  await act(async () => result.current.go('/super-admin?tab=errors&adminPanel=p'))
  act(() => result.current.setAdminTab('users'))
  expect(result.current).toMatchObject({ search: '?tab=users', adminTab: 'users' })
})
