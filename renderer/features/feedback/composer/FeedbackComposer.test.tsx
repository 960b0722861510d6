import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import { MemoryRouter, useNavigate } from 'react-router'
import { beforeEach, expect, it, vi } from 'vitest'
import { answer, fakeCloud, sent } from '../../../../tests/support/api-calls.ts'
import { NotificationProvider, useNotifications } from '../../../contexts/notifications.tsx'
import { loadTexts, text } from '../../../core/i18n.ts'
import FeedbackComposer from './FeedbackComposer.tsx'
import { isScreenshot, pastedPicture } from './screenshot.ts'

vi.stubGlobal('__QUILLON_VERSION__', '9.9.9')
await loadTexts('feedback')
fakeCloud()
beforeEach(() => sessionStorage.clear())

function Frame() {
  const navigate = useNavigate()
  return (
    <>
      <button onClick={() => void navigate('/settings')}>settings</button>
      {useNotifications().notifications.map(({ id, message }) => (
        <p key={id}>{message}</p>
      ))}
    </>
  )
}
function show() {
  const onClose = vi.fn()
  const draw = (open: boolean) => (
    <MemoryRouter initialEntries={['/o/acme/w/default/team']}>
      <NotificationProvider>
        <Frame />
        <FeedbackComposer open={open} onClose={onClose} />
      </NotificationProvider>
    </MemoryRouter>
  )
  const { rerender } = render(draw(true))
  return { onClose, setOpen: (open: boolean) => rerender(draw(open)) }
}
const field = () => screen.getByRole<HTMLTextAreaElement>('textbox', { name: text('feedback.comment') })
const type = (value: string) => fireEvent.change(field(), { target: { value } })
const submit = () => fireEvent.submit(field().form!)
const partsOf = (at: number) => {
  const { body } = sent[at]!
  if (body?.kind !== 'formData') throw new Error('This is no form.')
  return Object.fromEntries(body.entries.map((entry) => [entry.name, entry.kind === 'field' ? entry.value : entry]))
}

it('sends the same words under the same key until they have arrived, and other words under another', async () => {
  answer({ status: 500 }, { status: 429 }, { status: 409 }, { body: { id: 'new' } })
  const { onClose } = show()
  type(' The board jumps ')
  submit()
  await screen.findByText(text('feedback.requestError'))
  submit()
  await screen.findByText(text('feedback.rateLimited'))
  type('The board jumps!')
  submit()
  await screen.findByText(text('feedback.conflict'))
  submit()
  await screen.findByText(text('feedback.sent'))
  const keys = sent.map((_, at) => partsOf(at)['requestKey'])
  expect([keys[0] === keys[1], keys[1] === keys[2], keys[2] === keys[3]]).toEqual([true, false, true])
  expect(partsOf(0)).toMatchObject({ body: 'The board jumps', emailUpdates: 'false' })
  expect(JSON.parse(partsOf(0)['context'] as string)).toEqual({
    path: '/o/acme/w/default/team',
    platform: 'cloud',
    version: '9.9.9',
    locale: 'en',
  })
  expect([onClose.mock.calls.length, field().value]).toEqual([1, ''])
})

it('keeps what was begun, with the screen where it was begun, and says when a closed one fails', async () => {
  answer({ status: 500 })
  const { setOpen } = show()
  type('First')
  setOpen(false)
  fireEvent.click(screen.getByText('settings'))
  setOpen(true)
  expect(field().value).toBe('First')
  submit()
  setOpen(false)
  await waitFor(() => expect(screen.getByText(/did not work/)).toBeTruthy())
  expect(JSON.parse(partsOf(0)['context'] as string).path).toBe('/o/acme/w/default/team')
  setOpen(true)
  type('')
  setOpen(false)
  setOpen(true)
  type('Second')
  submit()
  await waitFor(() => expect(sent).toHaveLength(2))
  expect(JSON.parse(partsOf(1)['context'] as string).path).toBe('/settings')
})

it('takes pictures of three kinds up to 4 MiB, and words before a picture', () => {
  const sizes = [4_194_304, 4_194_305].map((size) => isScreenshot({ type: 'image/webp', size }))
  expect([...sizes, isScreenshot({ type: 'image/gif', size: 1 })]).toEqual([true, false, false])
  const picture = new File(['x'], 'cells.png', { type: 'image/png' })
  expect(pastedPicture({ files: [picture], getData: () => '' })).toBe(picture)
  expect(pastedPicture({ files: [picture], getData: () => 'A1\tB1' })).toBeUndefined()
})
