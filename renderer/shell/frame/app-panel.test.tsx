/*
 * Drives `useAppPanel` through a memory router whose second route loads lazily, to check which
 * address a panel joins while a navigation is pending. The test holds the load back with a
 * deferred promise.
 */
import { act, render, screen } from '@testing-library/react'
import { lazy, Suspense, type ComponentType } from 'react'
import { MemoryRouter, Route, Routes, useLocation, useNavigate } from 'react-router'
import { expect, it } from 'vitest'
import { deferred } from '../../../tests/support/deferred.ts'
import { useAppPanel } from './app-panel.ts'

it('opens a panel over the screen that is still loading, not over the one before', async () => {
  const { promise, resolve } = deferred<{ default: ComponentType }>()
  const Next = lazy(() => promise)
  // Each render of `Frame` replaces this, so the steps below call the newest functions.
  let frame!: ReturnType<typeof useFrame>
  function useFrame() {
    const { pathname, search } = useLocation()
    return { ...useAppPanel(), address: pathname + search, go: useNavigate() }
  }
  function Frame() {
    frame = useFrame()
    return (
      <Suspense>
        <Routes>
          <Route path="/here" element="Here" />
          <Route path="/next" element={<Next />} />
        </Routes>
      </Suspense>
    )
  }
  render(<Frame />, {
    wrapper: ({ children }) => <MemoryRouter initialEntries={['/here']}>{children}</MemoryRouter>,
  })
  await act(async () => frame.go('/next'))
  screen.getByText('Here')
  // The screen is still "Here", but `go` reads the history's location, already `/next`. With the
  // rendered location the panel would lead back to `/here`.
  await act(async () => frame.openPanel('notifications'))
  await act(async () => resolve({ default: () => 'Next' }))
  screen.getByText('Next')
  expect(frame.address).toBe('/next?appPanel=notifications')
  await act(async () => frame.closePanel())
  expect(frame.address).toBe('/next')
})
