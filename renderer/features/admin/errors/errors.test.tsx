/*
 * Runs the errors tab and the error panel against a mocked API, with the real query cache between
 * them. The cases turn on timing: a list that shrinks under the current page, an answer that comes
 * after a newer question, a read that overlaps a save, and a note that changed elsewhere. Deferred
 * promises hold an answer back until the test lets it go, so the overlaps do not depend on luck.
 * One table of plain cases covers what counts as details of an occurrence.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, fireEvent, render, screen, waitFor, within } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { beforeEach, expect, it, vi } from 'vitest'
import { deferred } from '../../../../tests/support/deferred.ts'
import type { AdminErrorIssueDetail, AdminErrorIssueFilters, AdminErrorIssuePage } from '../../../api/error-issues.ts'
import { AdminProvider } from '../../../contexts/admin-tab.tsx'
import { NotificationProvider } from '../../../contexts/notifications.tsx'
import { PanelStackProvider } from '../../../contexts/panel-stack.tsx'
import { loadTexts, text } from '../../../core/i18n.ts'
import AdminErrorIssuePanel from './AdminErrorIssuePanel.tsx'
import AdminErrorsTab from './AdminErrorsTab.tsx'
import { hasDetails } from './occurrences.ts'

/**
 * Vitest lifts vi.mock above the imports, so the functions its factory uses have to be created in
 * a hoisted block as well.
 */
const cloud = vi.hoisted(() => ({
  list: vi.fn<(filters: AdminErrorIssueFilters) => Promise<AdminErrorIssuePage>>(),
  fetch: vi.fn<() => Promise<AdminErrorIssueDetail>>(),
  update: vi.fn<(id: string, changes: object) => Promise<AdminErrorIssueDetail>>(),
}))
vi.mock('../../../api/error-issues.ts', () => ({
  listAdminErrorIssues: cloud.list,
  fetchAdminErrorIssue: cloud.fetch,
  updateAdminErrorIssue: cloud.update,
}))
// The texts have to be there before the first render, and before text() is used to find elements
// by their wording.
await loadTexts('admin')

const time = '2026-01-01T10:00:00.000Z'
const issue = (id: string, more: Partial<AdminErrorIssueDetail> = {}): AdminErrorIssueDetail => ({
  id,
  status: 'open',
  source: 'http',
  sampleMessage: `Error ${id}`,
  occurrenceCount: 1,
  affectedUserCount: 0,
  affectedWorkspaceCount: 0,
  firstSeenAt: time,
  lastSeenAt: time,
  regressedAt: null,
  resolvedAt: null,
  resolvedBy: null,
  note: null,
  affectedWorkspaces: [],
  affectedUsers: [],
  events: [],
  ...more,
})
/**
 * The limit equals the page size the list asks for, so the total alone decides the number of
 * pages: 51 makes two, 50 makes one.
 */
const pageOf = (ids: string[], total: number): AdminErrorIssuePage => ({
  items: ids.map((id) => issue(id)),
  total,
  page: 1,
  limit: 50,
  openSeenLast24h: 0,
  sourceCounts: {},
  statusCounts: { open: total, resolved: 0, ignored: 0 },
})

let client: QueryClient
beforeEach(() => {
  localStorage.clear()
  // Drops queued answers and implementations too, so that a rejection set by one test does not
  // reach the next.
  vi.resetAllMocks()
  // A fresh cache for each test, since two of them read the same id. Without retries, a rejected
  // read fails at once.
  client = new QueryClient({ defaultOptions: { queries: { retry: false } } })
})
const show = (part: React.ReactNode) =>
  render(
    <QueryClientProvider client={client}>
      <MemoryRouter initialEntries={['/super-admin?tab=errors']}>
        <NotificationProvider>
          <AdminProvider>
            <PanelStackProvider>{part}</PanelStackProvider>
          </AdminProvider>
        </NotificationProvider>
      </MemoryRouter>
    </QueryClientProvider>,
  )
const button = (name: string) => screen.findByRole('button', { name })

it('leads to the last page that is left, and lets no older search answer for a newer one', async () => {
  // One error more than a page holds, so a second page exists with a single entry.
  let total = 51
  const slow = deferred<AdminErrorIssuePage>()
  cloud.list.mockImplementation(async ({ q, page = 1 }) => {
    if (q === 'old') return slow.promise
    if (q) return pageOf(['found'], 1)
    return { ...pageOf(page === 1 ? ['first'] : total > 50 ? ['last'] : [], total), page }
  })
  show(<AdminErrorsTab />)
  await screen.findByText('Error first')
  expect(cloud.list.mock.calls[0]![0]).toMatchObject({ status: 'open', severity: 'error', sort: 'lastSeen', page: 1 })
  fireEvent.click(await button(text('admin.errors.nextPage')))
  await screen.findByText('Error last')
  // The entry on page 2 is gone. The next answer gives ceil(50 / 50) = 1 page, page 2 lies beyond
  // it, and the hook steps back to page 1 instead of showing the empty notice.
  total = 50
  await act(() => client.invalidateQueries())
  await screen.findByText('Error first')
  expect(screen.queryByText(text('admin.errors.emptyTitle'))).toBeNull()

  const search = screen.getByRole('searchbox')
  fireEvent.change(search, { target: { value: 'old' } })
  // Waits until the older search has really been sent. Typing on sooner would clear its timer, and
  // there would be no late answer to test.
  await waitFor(() => expect(cloud.list.mock.lastCall![0].q).toBe('old'))
  fireEvent.change(search, { target: { value: ' new ' } })
  await screen.findByText('Error found')
  // The spaces around the typed word are trimmed before it becomes a filter, and the page goes
  // back to 1.
  expect(cloud.list.mock.lastCall![0]).toMatchObject({ q: 'new', page: 1 })
  // The filters are part of the query key, so this late answer belongs to the old search and must
  // not replace what is shown.
  await act(async () => slow.resolve(pageOf(['overtaken'], 1)))
  expect(screen.queryByText('Error overtaken')).toBeNull()
})

it('keeps a note that was saved while the error was being read again, and takes a decision at its word', async () => {
  cloud.fetch.mockResolvedValueOnce(issue('a'))
  show(<AdminErrorIssuePanel id="a" data={undefined} onClose={() => {}} />)
  const note = await screen.findByRole<HTMLTextAreaElement>('textbox')
  const reading = deferred<AdminErrorIssueDetail>()
  // The first read from here on stays pending, and later ones answer with no note, as the server
  // stood before the save.
  cloud.fetch.mockReturnValueOnce(reading.promise).mockResolvedValue(issue('a'))
  void act(() => void client.invalidateQueries())
  cloud.update.mockImplementation(async (_, changes) => issue('a', changes))
  fireEvent.change(note, { target: { value: 'A cause ' } })
  await waitFor(() => expect(cloud.update).toHaveBeenCalledWith('a', { note: 'A cause' }), { timeout: 3000 })
  // This answer left before the save and carries a null note. Saving cancels the running query, so
  // it must not wipe the field.
  await act(async () => reading.resolve(issue('a')))
  // The trailing space stays in the field though the stored note is trimmed: saving must not
  // rewrite what is being typed.
  expect(note.value).toBe('A cause ')

  // With reads failing, the new status can come only from the answer to the update itself. That
  // answer has a null note, which must not displace the held one.
  cloud.fetch.mockRejectedValue(new Error('out of reach'))
  fireEvent.click(await button(text('admin.errors.ignore')))
  await screen.findByText(text('admin.errors.ignoredHint'))
  expect(note.value).toBe('A cause ')
  cloud.update.mockRejectedValue(new Error('raw words of a server'))
  fireEvent.click(await button(text('admin.errors.reopen')))
  const alert = await screen.findByRole('alert')
  expect(within(alert).getByText(text('admin.errors.updateError'))).toBeTruthy()
})

it.each([
  [{}, false],
  [{ context: {} }, false],
  [{ context: 0 }, true],
  [{ stack: 'at x' }, true],
  [{ message: 'Another' }, true],
  [{ traceId: 't' }, true],
])('knows whether an occurrence with %j has details', (more, expected) =>
  expect(hasDetails({ context: null, stack: null, message: 'Sample', ...more }, 'Sample')).toBe(expected),
)

it('stores no note over what a colleague has written since, before its writer has seen that', async () => {
  cloud.fetch.mockResolvedValueOnce(issue('a'))
  show(<AdminErrorIssuePanel id="a" data={undefined} onClose={() => {}} />)
  const note = await screen.findByRole<HTMLTextAreaElement>('textbox')
  // The panel was opened with an empty note; from now on a read brings a different one, which has
  // to stop the save before any update is sent.
  cloud.fetch.mockResolvedValue(issue('a', { note: 'Theirs' }))
  fireEvent.change(note, { target: { value: 'Mine' } })
  await screen.findByText(text('common.saveError'), undefined, { timeout: 3000 })
  expect(cloud.update).not.toHaveBeenCalled()
  expect(note.value).toBe('Mine')
})
