/*
 * Drives the import dialog through a small host that owns its text and its open state, with a fake
 * cloud giving the answers. The one test follows a failed import across closing and opening again,
 * then sees its error go away.
 */
import { act, fireEvent, render, screen, within } from '@testing-library/react'
import { useState } from 'react'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import { answer, fakeCloud } from '../../../../tests/support/api-calls.ts'
import { NotificationProvider } from '../../../contexts/notifications.tsx'
import { text } from '../../../core/i18n.ts'
import { ImportProjectModal } from './ImportProjectModal.tsx'

fakeCloud()

/**
 * Holds the text outside the dialog, so it can outlive a close, and has a button to open the
 * dialog again.
 */
function Host() {
  const [isOpen, setOpen] = useState(true)
  const [written, write] = useState('')
  return (
    <MemoryRouter>
      <NotificationProvider>
        <button onClick={() => setOpen(true)}>Open</button>
        <ImportProjectModal
          isOpen={isOpen}
          orgSlug={'acme'}
          wsSlug={'studio'}
          written={written}
          onWrite={write}
          onClose={() => setOpen(false)}
        />
      </NotificationProvider>
    </MemoryRouter>
  )
}

it('keeps a text whose import fails after its dialog was left, and forgets an error once the text changes', async () => {
  render(<Host />)
  const field = () => screen.getByRole<HTMLTextAreaElement>('textbox')
  const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }))
  const file = JSON.stringify({ project: { name: 'Copy' }, columns: [{ name: 'To do' }], cards: [] })
  fireEvent.change(field(), { target: { value: file } })
  answer({ status: 500, body: {} })
  press(text('common.import'))
  // Escape comes while the import is still under way, which is the case where dismiss must not
  // empty the text. The empty act below lets the failure arrive.
  fireEvent.keyDown(document.activeElement ?? document.body, { key: 'Escape' })
  await act(async () => {})
  press('Open')
  expect(field().value).toBe(file)

  press(text('common.import'))
  const dialog = within(screen.getByRole('dialog'))
  await dialog.findByRole('alert')
  // One added space is enough, since each accepted change clears the problem.
  fireEvent.change(field(), { target: { value: `${file} ` } })
  expect(dialog.queryByRole('alert')).toBeNull()
})
