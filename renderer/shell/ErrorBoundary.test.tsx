import { fireEvent, render, screen } from '@testing-library/react'
import { Link, MemoryRouter } from 'react-router'
import { expect, it, vi } from 'vitest'
import { reportClientError } from '../core/crash-reports.ts'
import { text } from '../core/i18n.ts'
import { RouteErrorBoundary } from './ErrorBoundary.tsx'

vi.mock('../core/crash-reports.ts', () => ({ reportClientError: vi.fn() }))

it('keeps a crash to its screen until somebody tries again or goes elsewhere', () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  let broken = true
  const Screen = () => {
    if (broken) throw new Error('boom')
    return <Link to="/elsewhere">Fine</Link>
  }
  const page = (
    <MemoryRouter>
      <Link to="/elsewhere">Leave</Link>
      <RouteErrorBoundary>
        <Screen />
      </RouteErrorBoundary>
    </MemoryRouter>
  )
  const retry = () => fireEvent.click(screen.getByText(text('errorBoundary.retry')))
  const { unmount } = render(page)
  retry()
  expect(reportClientError).toHaveBeenCalledTimes(2)
  broken = false
  retry()
  screen.getByText('Fine')
  unmount()

  broken = true
  render(page)
  broken = false
  fireEvent.click(screen.getByText('Leave'))
  screen.getByText('Fine')
})
