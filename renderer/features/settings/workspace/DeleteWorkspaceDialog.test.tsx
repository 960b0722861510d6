/*
 * Checks that the delete button goes back to disabled when a later look at the projects fails,
 * although an earlier one found none.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { render, screen, waitFor } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import { answer, fakeCloud } from '../../../../tests/support/api-calls.ts'
import { AuthContext, type AuthState } from '../../../contexts/auth.tsx'
import { NotificationProvider } from '../../../contexts/notifications.tsx'
import { text } from '../../../core/i18n.ts'
import { DeleteWorkspaceDialog } from './DeleteWorkspaceDialog.tsx'

fakeCloud()

it('deletes nothing while nobody can say whether projects are left', async () => {
  // TanStack Query repeats a failed query several times with growing pauses by default, and the
  // alert would then come too late for findByRole.
  const client = new QueryClient({ defaultOptions: { queries: { retry: false } } })
  const dialog = (isOpen: boolean) => (
    <QueryClientProvider client={client}>
      <MemoryRouter>
        <NotificationProvider>
          <AuthContext value={{} as AuthState}>
            <DeleteWorkspaceDialog
              isOpen={isOpen}
              orgSlug="acme"
              workspace={{ slug: 'studio', name: 'Studio' }}
              siblings={[]}
              onClose={() => {}}
              onDeleted={() => {}}
            />
          </AuthContext>
        </NotificationProvider>
      </MemoryRouter>
    </QueryClientProvider>
  )
  const isOffered = () =>
    !screen.getByRole('button', { name: text('wsSettings.confirm.deleteLabel') }).matches(':disabled')
  // The first look finds no projects, the second one fails.
  answer({ body: [] }, { status: 500 })
  const { rerender } = render(dialog(true))
  await waitFor(() => expect(isOffered()).toBe(true))
  // Closing switches the query off and opening switches it on again, which makes it ask a second
  // time within the same mounted dialog.
  rerender(dialog(false))
  rerender(dialog(true))
  await screen.findByRole('alert')
  // The empty list of the first look is still held here, so a check of its length alone would
  // offer the deletion.
  expect(isOffered()).toBe(false)
})
