import { act, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { Document } from '../../../api/documents.ts'
import { RefusedError } from '../../../api/errors.ts'
import { NotificationProvider, useNotifications } from '../../../contexts/notifications.tsx'
import { text } from '../../../core/i18n.ts'
import { FORBIDDEN_EVENT } from '../../../core/session-probe.ts'
import { runSignOutReset } from '../../../core/sign-out.ts'
import type { EditedText } from '../../../ui/editor/types.ts'
import { useWriting } from './useWriting.ts'

const document = { id: 'd', title: 'Plan', content: '', contentFormat: 'tiptap_json', contentRevision: 1 } as Document
const onUpdate = vi.fn(async () => Promise.reject(new RefusedError('gone', 404)))

function Screen({ canEdit }: { canEdit: boolean }) {
  const writing = useWriting({ orgSlug: 'o', wsSlug: 'w', canEdit, document, onUpdate, onDocumentUpdated() {} })
  return (
    <textarea onChange={({ currentTarget }) => writing.change({ json: () => currentTarget.value } as EditedText)} />
  )
}
const Messages = () => useNotifications().notifications.map(({ id, message }) => <p key={id}>{message}</p>)
const page = (isOpen: boolean, canEdit = true) => (
  <NotificationProvider>
    {isOpen && <Screen canEdit={canEdit} />}
    <Messages />
  </NotificationProvider>
)
function write() {
  const { rerender } = render(page(true))
  fireEvent.change(screen.getByRole('textbox'), { target: { value: '{"type":"doc"}' } })
  return (isOpen = false) => act(async () => rerender(page(isOpen, !isOpen)))
}
beforeEach(() => {
  vi.useFakeTimers()
  onUpdate.mockClear()
  sessionStorage.clear()
})
afterEach(() => vi.useRealTimers())

it('what is written in a document that somebody deletes can be copied for as long as its writer likes', async () => {
  const leave = write()
  await leave()
  await act(() => vi.advanceTimersByTimeAsync(60_000))
  expect(screen.getByText(text('docView.leftGone', { title: 'Plan' }))).toBeTruthy()
})

it('the words of whoever has signed out are neither sent nor offered to anybody', async () => {
  const leave = write()
  act(() => runSignOutReset('ada'))
  await leave()
  expect([screen.queryByText(/Plan/), onUpdate.mock.calls]).toEqual([null, []])
})

it('whoever may no longer write keeps their words within reach, and sees what they may do', async () => {
  const ask = vi.fn()
  window.addEventListener(FORBIDDEN_EVENT, ask, { once: true })
  onUpdate.mockRejectedValueOnce(new RefusedError('not yours', 403))
  const change = write()
  await act(() => vi.advanceTimersByTimeAsync(2000))
  expect(ask).toHaveBeenCalled()
  await change(true)
  await act(() => vi.advanceTimersByTimeAsync(60_000))
  expect(screen.getByText(text('forms.refusedWords', { title: 'Plan' }))).toBeTruthy()
})
