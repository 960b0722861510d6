/*
 * Tries the approval rows and the dialog as a person would use them, with `send` as a mock or as a
 * promise that the test settles itself. The given answers live in a store outside the components,
 * so they outlast a single test and tie the rows, the dialog and the count of waiting proposals
 * together. The tables at the end call the helpers for names and words directly.
 */
import { act, render, screen, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it, vi } from 'vitest'
import { deferred } from '../../../tests/support/deferred.ts'
import { NotificationProvider, useNotifications } from '../../contexts/notifications.tsx'
import { UserFacingError } from '../../core/errors.ts'
import { useWaiting, type Answer } from './answers.ts'
import { Approval } from './Approval.tsx'
import type { AskedTool } from './ApprovalBody.tsx'
import { ApprovalButton } from './ApprovalButton.tsx'
import { inputRows } from './fields.ts'
import { getToolDisplayName } from './tool-name.ts'
import { wordsOf } from './words.ts'

/**
 * Each proposal needs an id of its own: nothing here resets the store of answers, and a repeated
 * id would find the answer of an earlier test.
 */
let count = 0
const ask = (toolId: string, more: Partial<AskedTool> = {}): AskedTool => ({ id: `p${count++}`, toolId, ...more })
/**
 * A row is an article named after its tool, and its buttons carry that name too, which picks one
 * row's answer among several.
 */
const row = (name: string) => within(screen.getByRole('article', { name }))
const button = (name: string, answer: string) =>
  row(name).getByRole<HTMLButtonElement>('button', { name: `${answer} ${name}` })

function Asked({ proposals, send }: { proposals: AskedTool[]; send(id: string, answer: Answer): Promise<unknown> }) {
  // The count shows what `useWaiting` leaves, while the rows are drawn from the full list. A
  // decided row therefore has to vanish by itself.
  const waiting = useWaiting(proposals)
  return (
    <>
      <output>{waiting.length}</output>
      {proposals.map((proposal) => (
        <Approval key={proposal.id} proposal={proposal} onAnswer={(answer) => send(proposal.id, answer)} />
      ))}
    </>
  )
}

it('shows all that the tool gets before the answers, and apart from what the agent says of it', () => {
  // Eighty harmless lines stand before the one that matters, so a command cut short would fail the
  // test.
  const command = `${'echo safe\n'.repeat(80)}rm -rf build`
  const description = 'Cleans up:\n\n\n| command | ls |\n{"command":"ls"}'
  render(<Asked proposals={[ask('terminal_run', { input: { command, force: true }, description })]} send={vi.fn()} />)
  const [input, quote] = [screen.getByLabelText('What the tool gets'), document.querySelector('blockquote')!]
  expect(input.textContent).toContain(command)
  // The label `force` and its value Yes are neighbours in the page, and `textContent` joins them
  // without a space.
  expect(input.textContent).toContain('forceYes')
  // What `wordsOf` makes of this description: all from the first brace on is dropped, as the input
  // is known, and the blank lines shrink to one line break.
  expect(quote.textContent).toBe('Cleans up:\n| command | ls |')
  const answer = button('Terminal Run', 'Approve')
  // The exact match says that the button follows the input and that neither contains the other.
  expect(input.compareDocumentPosition(answer)).toBe(Node.DOCUMENT_POSITION_FOLLOWING)
})

it('sends one answer for a double click, locks that row alone, and is gone once it is decided', async () => {
  const user = userEvent.setup()
  // Stays open until the test resolves it, so the row can be looked at while its answer is on its
  // way.
  const answer = deferred<void>()
  const send = vi.fn(() => answer.promise)
  const proposals = [ask('move_card'), ask('create_card')]
  render(<Asked proposals={proposals} send={send} />)
  await user.dblClick(button('Move card', 'Approve'))
  // `giveAnswer` returns early for an id whose answer is on its way, so the second click sends
  // nothing.
  expect(send.mock.calls).toEqual([[proposals[0]!.id, 'approve']])
  expect(button('Move card', 'Reject').disabled).toBe(true)
  expect(button('Create card', 'Approve').disabled).toBe(false)
  await act(async () => answer.resolve())
  expect(screen.queryByRole('article', { name: 'Move card' })).toBeNull()
  // An `output` element has the role of a status. Of two proposals one is taken, which leaves 1.
  expect(screen.getByRole('status').textContent).toBe('1')
})

it('says why an answer was not taken, and lets it be given again', async () => {
  const user = userEvent.setup()
  // Fails once and then succeeds: the state `refused` has to let a second answer through, even a
  // different one.
  const send = vi.fn().mockRejectedValueOnce(new UserFacingError('The card is gone.')).mockResolvedValue(undefined)
  render(<Asked proposals={[ask('move_card')]} send={send} />)
  await user.click(button('Move card', 'Approve'))
  expect(screen.getByRole('alert').textContent).toBe('The card is gone.')
  await user.click(button('Move card', 'Reject'))
  expect(send).toHaveBeenLastCalledWith(expect.anything(), 'reject')
  expect(screen.queryByRole('article')).toBeNull()
})

it('says so elsewhere when an answer fails after its question has left the screen', async () => {
  const user = userEvent.setup()
  const answer = deferred<void>()
  // Writes the notifications into the page, where the failure can be found without a row.
  const Told = () => useNotifications().notifications.map(({ id, message }) => <p key={id}>{message}</p>)
  const page = (proposals: AskedTool[]) => (
    <NotificationProvider>
      <Told />
      <Asked proposals={proposals} send={() => answer.promise} />
    </NotificationProvider>
  )
  const { rerender } = render(page([ask('move_card')]))
  await user.click(button('Move card', 'Approve'))
  // The order matters: the answer is given, then the row leaves the screen, and only after that
  // does the promise fail.
  rerender(page([]))
  await act(async () => answer.reject(new UserFacingError('The tool has failed.')))
  expect(screen.getByText('The tool has failed.')).toBeTruthy()
})

it('offers no answer to those who may not give one', () => {
  const proposal = ask('move_card', { canReview: false, reviewRequirement: 'machine_owner' })
  render(<Asked proposals={[proposal]} send={vi.fn()} />)
  expect(screen.queryByRole('button')).toBeNull()
  expect(row('Move card').getByText(/owner of the computer/)).toBeTruthy()
})

it('asks in a dialog where a row has no room', async () => {
  const user = userEvent.setup()
  const send = vi.fn(async () => {})
  render(<ApprovalButton proposal={ask('move_card', { input: { column: 'Done' } })} onAnswer={send} />)
  await user.click(screen.getByRole('button', { name: 'Review' }))
  expect(screen.getByRole('dialog', { name: 'Move card' }).textContent).toContain('Done')
  await user.click(screen.getByRole('button', { name: 'Approve Move card' }))
  expect(send).toHaveBeenCalledWith('approve')
  // The mock has resolved, so the answer is taken and `ApprovalButton` draws neither its button
  // nor the dialog.
  expect(screen.queryByRole('button', { name: 'Review' })).toBeNull()
})

// The fallback capitalises each word of an id, so `Create card` and `Run commands` can only come
// from a known label. The other two read as the fallback makes them, also from an id in capitals.
it.each([
  ['create_card', 'Create card'],
  ['read_web_page', 'Read Web Page'],
  ['SEND_MAIL', 'Send Mail'],
  ['terminal.exec', 'Run commands'],
])('calls %s "%s"', (id, name) => {
  expect(getToolDisplayName(id)).toBe(name)
})

// With a known input the object goes, and so does the colon before it; if no words are left, the
// reason stands alone. Equal texts are said once.
it.each([
  [{ description: 'Sends it: {"to":"a"}', input: {} }, 'Sends it'],
  [{ description: '{"to":"a"}', input: {}, reasonSummary: 'They asked' }, 'They asked'],
  [{ description: 'Both', reasonSummary: 'Both', input: {} }, 'Both'],
  // Nothing else is known of it.
  [{ description: 'Sends it: {"to":"a"}' }, 'Sends it: {"to":"a"}'],
])('takes from %j the words alone', (proposal, words) => {
  expect(wordsOf(proposal)).toBe(words)
})

it('puts what matters of an input first, under names that people know', () => {
  // `to` has rank 1 and `body` rank 9. The two other keys share the last rank, 15, and keep the
  // order in which they were written, as the sort is stable.
  const rows = inputRows({ retryCount: 2, body: 'Hi', to: 'a@b.test', dry_run: true })
  expect(rows.map(({ label }) => label)).toEqual(['To', 'Message', 'retry Count', 'dry run'])
  // An input that is no object still gets a row, under a general label.
  expect(inputRows('ls')).toMatchObject([{ label: 'Details', value: 'ls' }])
})
