/*
 * Opens the list of snapshots against faked answers and follows it through a failed reload, a
 * failed restore and one that works, checking what stays on the screen and where the focus ends.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { answer, fakeCloud } from '../../../../tests/support/api-calls.ts'
import type { CockpitLayout } from '../../../api/cockpit-views.ts'
import { text } from '../../../core/i18n.ts'
import { CockpitHistoryButton } from './CockpitHistoryButton.tsx'

fakeCloud()
/**
 * Widget ids come from the snapshot's id, such as "two-0" and "two-1", so no two of these layouts
 * are the same.
 */
const snapshot = (id: string, widgets: number) => ({
  id,
  createdAt: '2026-12-01T10:00:00.000Z',
  layout: { items: Array.from({ length: widgets }, (_, n) => ({ i: `${id}-${n}`, widgetType: 'todos' })) },
})

it('says that an older list may have changed, and stays open until a layout is back', async () => {
  const restore = vi.fn<(id: string) => Promise<boolean>>()
  // Without retries the failed answer shows at once.
  const client = new QueryClient({ defaultOptions: { queries: { retry: false } } })
  // One client for every render, so the list loaded first is still in the cache when loading fails
  // later.
  const over = (layout: CockpitLayout) => (
    <QueryClientProvider client={client}>
      <CockpitHistoryButton place={{ orgSlug: 'acme', wsSlug: 'main' }} viewId="v" layout={layout} restore={restore} />
    </QueryClientProvider>
  )
  const { rerender } = render(over({ items: [] }))
  // The first restore fails. The second makes the snapshot's layout the present one before it
  // answers, which takes the pressed row out of the list.
  restore.mockResolvedValueOnce(false).mockImplementationOnce(async () => {
    rerender(over(snapshot('one', 1).layout as CockpitLayout))
    return true
  })
  const history = screen.getByRole('button', { name: text('cockpit.history.button') })
  const choices = () => screen.findAllByRole('button', { name: new RegExp(`^${text('cockpit.history.restore')}`) })
  answer({ body: [snapshot('one', 1), snapshot('two', 2)] })
  fireEvent.click(history)
  expect(await choices()).toHaveLength(2)
  fireEvent.click(history)

  // Opening again loads again. This time it fails, and the rows from before must still be there
  // beside the message.
  answer({ status: 500 })
  fireEvent.click(history)
  await screen.findByText(text('cockpit.history.loadError'))
  const [first] = await choices()
  first!.focus()
  fireEvent.click(first!)
  // A browser takes the focus from what is disabled, and the keyboard would begin at the top of the page again.
  expect([first!.getAttribute('aria-busy'), first!.matches(':disabled')]).toEqual(['true', false])
  // Pressed while the first restore is running: the calls below must show just one.
  fireEvent.click(first!)
  await waitFor(() => expect(restore.mock.calls).toEqual([['one']]))
  await waitFor(() => expect(first!.getAttribute('aria-busy')).toBe('false'))
  // Now the restore works: the dialog closes, and the focus must be on the history button although
  // the pressed row has gone.
  fireEvent.click(first!)
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())
  expect(document.activeElement).toBe(history)
})
