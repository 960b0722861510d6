import { act, fireEvent, render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import type { Document } from '../../../api/documents.ts'
import { NotificationProvider } from '../../../contexts/notifications.tsx'
import { Title } from './Title.tsx'
import { keepUnsavedText } from '../../../ui/editor/unsaved-text.ts'
import { beginTitle, titleDraft } from './title-draft.ts'

it('the name with which a document begins is there to be typed over, and nothing that somebody has typed', async () => {
  const document = { id: 'd', title: 'New document' } as Document
  beginTitle(document)
  const save = async () => Promise.reject(new Error('down'))
  render(<Title document={document} canEdit save={save} onDone={undefined} />, { wrapper: NotificationProvider })
  const chosen = () => {
    const { value, selectionStart, selectionEnd } = screen.getByRole<HTMLTextAreaElement>('textbox')
    return value.slice(selectionStart, selectionEnd)
  }
  expect(chosen()).toBe('New document')
  fireEvent.change(screen.getByRole('textbox'), { target: { value: 'Plan' } })
  await act(async () => fireEvent.blur(screen.getByRole('textbox')))
  fireEvent.click(screen.getByRole('button', { name: 'Plan' }))
  expect(chosen()).toBe('')
})

it('a new document keeps the name that somebody else has given it first', () => {
  const document = { id: 'e', title: 'New document' } as Document
  beginTitle(document)
  const save = vi.fn(async () => {})
  const title = (name: string) => (
    <Title document={{ ...document, title: name }} canEdit save={save} onDone={undefined} />
  )
  const { rerender } = render(title('New document'), { wrapper: NotificationProvider })
  rerender(title('Opening hours'))
  fireEvent.blur(screen.getByRole('textbox'))
  expect(screen.getByRole('button').textContent).toBe('Opening hours')
  expect(save).not.toHaveBeenCalled()
})

it('stores no title that was left behind over the one that somebody else has given since', () => {
  keepUnsavedText(titleDraft('f'), { text: 'Plan', base: 'New document' })
  const save = vi.fn(async () => {})
  const document = { id: 'f', title: 'Opening hours' } as Document
  const { unmount } = render(<Title document={document} canEdit save={save} onDone={undefined} />, {
    wrapper: NotificationProvider,
  })
  unmount()
  expect(save).not.toHaveBeenCalled()
})
