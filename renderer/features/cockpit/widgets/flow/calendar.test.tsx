/*
 * Renders the calendar widget against faked replies and follows one month change through success,
 * failure and retry. Each reply is set before the render or click that needs it. Query retries are
 * off, so the failed read surfaces at once.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { answer, fakeCloud } from '../../../../../tests/support/api-calls.ts'
import { text } from '../../../../core/i18n.ts'
import { EMPTY_PILOTAGE_DASHBOARD } from '../../empty-dashboard.ts'
import CalendarWidget from './calendar.widget.tsx'

fakeCloud()

it('calls a month free only once it was read', async () => {
  const place = { orgSlug: 'acme', wsSlug: 'main', wsBase: '/o/acme/w/main' }
  answer({ body: { overdue: 0, entries: [] } })
  render(
    <QueryClientProvider client={new QueryClient({ defaultOptions: { queries: { retry: false } } })}>
      <CalendarWidget data={{ dashboard: EMPTY_PILOTAGE_DASHBOARD, events: [], ...place }} actions={{}} />
    </QueryClientProvider>,
  )
  // Counts the buttons whose accessible name contains the "free" wording.
  const free = () => screen.queryAllByRole('button', { name: new RegExp(text('cockpit.widgets.dueFree')) }).length
  const next = await screen.findByRole('button', { name: text('cockpit.widgets.calendar.nextMonth') })
  // 42 is the whole grid of six weeks, so an empty reply marks every day shown as free.
  expect(free()).toBe(42)
  answer({ status: 500 })
  fireEvent.click(next)
  const retry = await screen.findByRole('button', { name: new RegExp(text('common.loadingError')) })
  // After the failed read neither the day buttons nor the text may claim a free month.
  expect([free(), screen.queryByText(text('cockpit.widgets.dueFree'))]).toEqual([0, null])
  answer({ body: { overdue: 0, entries: [] } })
  fireEvent.click(retry)
  await screen.findByText(text('cockpit.widgets.dueFree'))
  expect(free()).toBe(42)
})
