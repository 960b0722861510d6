import { act, fireEvent, render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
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
