import { act, fireEvent, render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import type { Document } from '../../../api/documents.ts'
import { NotificationProvider } from '../../../contexts/notifications.tsx'
import { Title } from './Title.tsx'
import { beginTitle } from './title-draft.ts'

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
