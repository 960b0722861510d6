/*
 * Checks that an answer finishing its way does not disturb a note begun in the meantime. A small
 * parent holds the state that ReplyForm expects from outside, and a promise settled by hand keeps
 * the sending open while the test changes modes.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import { useRef, useState } from 'react'
import { expect, it, vi } from 'vitest'
import { deferred } from '../../../../tests/support/deferred.ts'
import { loadTexts, text } from '../../../core/i18n.ts'
import type { Conversation } from './data.ts'
import { ReplyForm, type Writing } from './ReplyForm.tsx'

// The buttons are found by their translated names, so the texts must be loaded before the test
// runs.
await loadTexts('feedback')

function Form({ conversation }: { conversation: Conversation }) {
  const [writing, setWriting] = useState<Writing>({ mode: 'reply', resolves: false })
  const field = useRef<HTMLTextAreaElement>(null)
  const follows = useRef(true)
  return (
    <ReplyForm
      id={'a'}
      admin={true}
      conversation={conversation}
      writing={writing}
      field={field}
      onWriting={setWriting}
      followsRef={follows}
    />
  )
}

it('leaves whoever has begun a note for the team in it when an answer arrives', async () => {
  const sending = deferred<boolean>()
  // This act never runs the function it is given, so nothing is posted; only its result matters
  // here.
  const conversation = { isBusy: false, error: '', act: vi.fn(() => sending.promise), reload: vi.fn() }
  render(<Form conversation={conversation as unknown as Conversation} />)
  const field = () => screen.getByRole<HTMLTextAreaElement>('textbox')
  const type = (value: string) => fireEvent.change(field(), { target: { value } })
  const choose = (mode: 'feedback.reply' | 'feedback.internalNote') =>
    fireEvent.click(screen.getByRole('button', { name: text(mode) }))
  type('An answer')
  fireEvent.submit(field().form!)
  choose('feedback.internalNote')
  type('Only for us')
  // Wrapped in act so that the updates after the awaited result are done before anything is
  // checked.
  await act(async () => sending.resolve(true))
  expect([field().value, field().form!.dataset['internal']]).toEqual(['Only for us', 'true'])
  choose('feedback.reply')
  // The sent answer has been taken out of its own draft.
  expect(field().value).toBe('')
})
