import { act, renderHook, waitFor } from '@testing-library/react'
import type { ReactNode } from 'react'
import { MemoryRouter, useLocation, useNavigate } from 'react-router'
import { expect, it } from 'vitest'
import { appPanelNavigation } from '../core/app-panel.ts'
import { useCollapseDuplicateHistory, useUpdateSearchParams, useUrlPanelStack } from './url-state.ts'

function usePage() {
  useCollapseDuplicateHistory()
  return {
    location: useLocation(),
    go: useNavigate(),
    update: useUpdateSearchParams(),
    updateElsewhere: useUpdateSearchParams(),
    panels: useUrlPanelStack('docPanels', { resolveEntry: (entry) => (entry.type === 'doc' ? entry : null) }),
  }
}
const openPage = (...addresses: string[]) => {
  const wrapper = ({ children }: { children: ReactNode }) => (
    <MemoryRouter initialEntries={addresses}>{children}</MemoryRouter>
  )
  return renderHook(usePage, { wrapper }).result
}
const addressOf = ({ pathname, search }: { pathname: string; search: string }) => pathname + search

it('adds up the changes of one turn, and goes nowhere for none', async () => {
  const page = openPage('/a?tab=1#x')
  act(() => {
    page.current.update((query) => query.set('view', 'list'))
    page.current.updateElsewhere((query) => query.delete('tab'))
  })
  await waitFor(() => expect(addressOf(page.current.location)).toBe('/a?view=list'))
  const { key } = page.current.location
  act(() => void page.current.update((query) => query.set('view', 'list')))
  expect(page.current.location).toMatchObject({ key, hash: '#x' })
})

it('changes the address as it is when an answer comes late, and never one of another screen', async () => {
  const page = openPage('/a')
  const { update } = page.current
  await act(async () => page.current.go('/a?panel=1'))
  await act(async () => update((query) => query.set('card', '2')))
  expect(addressOf(page.current.location)).toBe('/a?panel=1&card=2')
  await act(async () => page.current.go('/b'))
  await act(async () => update((query) => query.set('card', '3')))
  expect(addressOf(page.current.location)).toBe('/b')
})

it('changes nothing of a screen that somebody is leaving, and builds on what they go to', async () => {
  const page = openPage('/a')
  await act(async () => {
    void page.current.go('/a?view=list')
    expect(page.current.update((query) => query.set('card', '1'))).toBe(true)
  })
  expect(addressOf(page.current.location)).toBe('/a?view=list&card=1')
  await act(async () => {
    void page.current.go('/b')
    expect(page.current.update((query) => query.set('card', '2'))).toBe(false)
  })
  expect(addressOf(page.current.location)).toBe('/b')
})

it('keeps panels in the address: opening one is a step back, closing it is none', async () => {
  const page = openPage('/first', '/a')
  const open = [{ type: 'doc', id: 'd:1' }, { type: 'other', id: 'o' }] // prettier-ignore
  act(() => void page.current.panels.setStack(open, { type: 'PUSH', entry: open[0]! }))
  await waitFor(() => expect(page.current.panels.stack).toEqual([open[0]]))
  act(() => void page.current.panels.setStack([], { type: 'CLOSE_ALL' }))
  await waitFor(() => expect(addressOf(page.current.location)).toBe('/a'))
  await act(async () => page.current.go(-1))
  await waitFor(() => expect(addressOf(page.current.location)).toBe('/first'))
})

it('goes back to the page before when an application panel was opened and closed', async () => {
  const page = openPage('/first', '/second')
  for (const panel of ['notifications', null]) {
    const { to, ...options } = appPanelNavigation(page.current.location, panel)
    await act(async () => page.current.go(to, options))
  }
  expect(addressOf(page.current.location)).toBe('/second')
  await act(async () => page.current.go(-1))
  await waitFor(() => expect(addressOf(page.current.location)).toBe('/first'))
})
