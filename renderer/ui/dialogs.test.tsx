/*
 * Checks how dialogs treat the Escape key, the focus, repeated presses and their own closing, by
 * rendering them and firing events at them. The clock is faked, so opening and closing move on
 * only when a test calls `pass`; the waits are chosen to fall before or after a dialog has left
 * the screen. Open and closed are props, so a callback such as `onClose` only records the wish,
 * and a test renders again to carry it out.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { deferred } from '../../tests/support/deferred.ts'
import { ConfirmDialog } from './ConfirmDialog.tsx'
import { useEscapeLayer, useEscapeToClose } from './behaviour/escape.ts'
import { Modal } from './Modal.tsx'
import { PromptDialog } from './PromptDialog.tsx'
import { SlidePanel } from './SlidePanel.tsx'
import { useSecretCloseGuard } from './forms/useSecretCloseGuard.tsx'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/**
 * Moves the fake clock and lets promises settle on the way. Inside `act`, React has applied the
 * resulting updates and effects before the test looks.
 */
const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))
/**
 * Fired where the focus is, as a real key would be, and bubbling from there. The result is false
 * if a handler prevented the default.
 */
const escape = (init: KeyboardEventInit = {}) =>
  fireEvent.keyDown(document.activeElement ?? document.body, { key: 'Escape', ...init })

describe('the Escape stack', () => {
  // One log for all the layers. It is emptied in place before each test because the closures below
  // hold this very array.
  const closed: string[] = []
  // Each letter in `open` switches one layer on, so the order of the renders is the order of
  // opening, whatever the order of the hooks.
  function Layers({ open, dropdown = false }: { open: string; dropdown?: boolean }) {
    useEscapeLayer(open.includes('a'), () => closed.push('a'))
    useEscapeLayer(open.includes('b'), () => closed.push('b'))
    useEscapeLayer(open.includes('c'), () => closed.push('c'))
    useEscapeToClose(dropdown, () => closed.push('dropdown'))
    return null
  }
  beforeEach(() => void (closed.length = 0))

  it('closes what was opened last, also after one below it has gone', () => {
    const { rerender } = render(<Layers open="a" />)
    rerender(<Layers open="ab" />)
    rerender(<Layers open="abc" />)
    // Takes away the middle layer; c must still be the top one.
    rerender(<Layers open="ac" />)
    escape()
    rerender(<Layers open="a" />)
    // The dropdown uses the other hook but must join the same stack: opened after a, it gets the
    // Escape and a does not.
    rerender(<Layers open="a" dropdown />)
    escape()
    expect(closed).toEqual(['c', 'dropdown'])
  })

  it('leaves keys alone that are not meant for it', () => {
    const { rerender } = render(<Layers open="" />)
    expect(escape()).toBe(true) // nobody has prevented it
    rerender(<Layers open="a" />)
    // While an input method is composing, Escape belongs to it and must not close a layer.
    escape({ isComposing: true })
    const field = document.body.appendChild(document.createElement('input'))
    // The field handles the key itself. The layer has to respect a default that was already
    // prevented, so nothing is logged.
    field.addEventListener('keydown', (event) => event.preventDefault())
    fireEvent.keyDown(field, { key: 'Escape' })
    field.remove()
    expect(closed).toEqual([])
  })
})

it('moves the focus into a panel, keeps Tab there, and gives it back to what opened the panel', async () => {
  const opener = document.body.appendChild(document.createElement('button'))
  opener.focus()
  const panel = (open: boolean) => (
    <SlidePanel open={open} onClose={() => {}} title="Agent">
      <input aria-label="Name" />
    </SlidePanel>
  )
  const { rerender } = render(panel(true))
  // The focus moves in a little after the render, so some time has to pass first.
  await pass(20)
  const name = screen.getByLabelText('Name')
  expect(screen.getByRole('dialog').contains(document.activeElement)).toBe(true)
  name.focus()
  // A fired Tab does not move the focus by itself, so the move to Close comes from the panel. The
  // field is the last stop and Close the first, so Tab wraps round.
  fireEvent.keyDown(name, { key: 'Tab' })
  expect(document.activeElement).toBe(screen.getByRole('button', { name: 'Close' }))
  rerender(panel(false))
  // Long enough for the panel to leave the screen; only then is the focus given back.
  await pass(400)
  expect(document.activeElement).toBe(opener)
  opener.remove()
})

describe('Modal', () => {
  const onClose = vi.fn()
  const onAfterClose = vi.fn()
  const dialog = (isOpen: boolean) => (
    <Modal isOpen={isOpen} onClose={onClose} onAfterClose={onAfterClose} title="Board">
      <input aria-label="Name" />
    </Modal>
  )
  beforeEach(() => void vi.clearAllMocks())

  it('ignores the click that opened it, and gives the focus back when it has gone', async () => {
    const opener = document.body.appendChild(document.createElement('button'))
    opener.focus()
    const { rerender } = render(dialog(true))
    await pass(20)
    const backdrop = screen.getByRole('dialog').previousElementSibling!
    expect(screen.getByRole('dialog').contains(document.activeElement)).toBe(true)
    // Only 20 ms after opening, a click on the backdrop may still belong to the one that opened
    // the dialog, so it does not count. The same click 120 ms later does.
    fireEvent.click(backdrop)
    expect(onClose).not.toHaveBeenCalled()
    await pass(120)
    fireEvent.click(backdrop)
    expect(onClose).toHaveBeenCalledOnce()

    rerender(dialog(false))
    // Still on screen 100 ms into closing, but inert, so its field can no longer be used.
    await pass(100)
    // A second Enter finds no form.
    expect(screen.getByLabelText('Name').closest('[inert]')).not.toBeNull()
    rerender(dialog(true)) // opened again while it leaves: it stays
    await pass(200)
    // Those 200 ms would have been enough to finish closing, so the reopening must have called it
    // off.
    expect(onAfterClose).not.toHaveBeenCalled()
    rerender(dialog(false))
    await pass(150)
    expect(screen.queryByRole('dialog')).toBeNull()
    expect(document.activeElement).toBe(opener)
    expect(onAfterClose).toHaveBeenCalledOnce()
    opener.remove()
  })

  it('keeps Tab inside, past what only the arrow keys reach', async () => {
    render(
      <Modal isOpen onClose={onClose} title="Board">
        <input aria-label="Name" />
        <button tabIndex={-1}>An option</button>
      </Modal>,
    )
    await pass(20)
    // The option stands after the field but has a `tabIndex` of -1. The field is therefore the
    // last stop, and going back from the start must land there, not on the option.
    const [field, close] = [screen.getByLabelText('Name'), screen.getByRole('button', { name: 'Close' })]
    const tab = (shiftKey: boolean) => fireEvent.keyDown(document.activeElement!, { key: 'Tab', shiftKey })
    tab(true) // from the dialog itself, which had the focus
    expect(document.activeElement).toBe(field)
    tab(false)
    expect(document.activeElement).toBe(close)
    tab(true)
    expect(document.activeElement).toBe(field)
  })

  it('gives the focus back past a dialog that led to it, and to the dialog below when its opener is gone', async () => {
    // The letters in `open` name the dialogs shown. "b" replaces A with B, while "ac" lays C over
    // A and removes the button that was pressed.
    function Steps() {
      const [open, setOpen] = useState('')
      const next = (to: string) => () => setOpen(to)
      return (
        <>
          <button onClick={next('a')}>begin</button>
          <Modal isOpen={open.includes('a')} onClose={next('')} title="A">
            {open !== 'ac' && <button onClick={next('b')}>on to b</button>}
            {open === 'a' && <button onClick={next('ac')}>c, and I go</button>}
          </Modal>
          <Modal isOpen={open.includes('b')} onClose={next('')} title="B">
            B
          </Modal>
          <Modal isOpen={open.includes('c')} onClose={next('a')} title="C">
            C
          </Modal>
        </>
      )
    }
    render(<Steps />)
    const press = async (name: string) => {
      const button = screen.getByText(name)
      // A fired click does not move the focus as a real one does, and the dialog has to find its
      // opener focused.
      button.focus()
      fireEvent.click(button)
      await pass(200)
    }
    await press('begin')
    await press('on to b')
    escape()
    await pass(200)
    // The button that opened B left together with A, so the focus goes back one step further, to
    // what opened A.
    expect(document.activeElement).toBe(screen.getByText('begin'))

    await press('begin')
    await press('c, and I go')
    escape()
    await pass(200)
    // A is still open, but the button that led to C was unmounted, so any place inside A will do.
    expect(screen.getByRole('dialog', { name: 'A' }).contains(document.activeElement)).toBe(true)
  })
})

describe('ConfirmDialog', () => {
  const ask = (onConfirm: () => unknown, isOpen = true, title = 'Delete “Research”?') => (
    <ConfirmDialog isOpen={isOpen} title={title} message="It has 14 cards." onConfirm={onConfirm} onCancel={() => {}} />
  )
  const confirm = () => screen.getByRole<HTMLButtonElement>('button', { name: 'Confirm' })

  it('runs its action once, however often it is pressed, and is free again afterwards', async () => {
    const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
    // Fails after two seconds, which leaves time to look at the dialog while the action is still
    // running.
    const action = vi.fn(() => new Promise((_, fail) => setTimeout(() => fail(new Error('refused')), 2_000)))
    render(ask(action))
    expect(document.activeElement).toBe(confirm())
    fireEvent.click(confirm())
    // The second press comes while the action is pending and must not start it again.
    fireEvent.click(confirm())
    // As a browser does with a button that is disabled.
    confirm().blur()
    await pass(1_900)
    expect(confirm().disabled).toBe(true)
    // The confirm button has lost the focus, but it must stay in the dialog, or keys would reach
    // the page behind.
    expect(screen.getByRole('alertdialog').contains(document.activeElement)).toBe(true)
    // 2,100 ms in all, just past the failure at 2,000: the button is enabled and has the focus
    // again.
    await pass(200)
    expect(document.activeElement).toBe(confirm())
    expect(action).toHaveBeenCalledOnce()
    expect(warn).toHaveBeenCalledWith('[Quillon] confirm dialog action failed', expect.any(Error))
  })

  it('goes on showing its question while it closes, and takes no press any more', async () => {
    const action = vi.fn()
    const { rerender } = render(ask(action))
    fireEvent.click(confirm())
    // The parent has already dropped the title, but the dialog must go on showing the last one
    // until it is gone.
    rerender(ask(action, false, ''))
    expect(screen.getByRole('heading').textContent).toBe('Delete “Research”?')
    fireEvent.click(confirm())
    expect(action).toHaveBeenCalledOnce()
    await pass(150)
    expect(screen.queryByRole('alertdialog')).toBeNull()
  })
})

it('PromptDialog hands over the trimmed text once, says what failed and starts afresh', async () => {
  // Replaced at each confirmation, so the test always settles the latest request.
  let answer: ReturnType<typeof deferred<void>>
  const onConfirm = vi.fn(() => (answer = deferred()).promise)
  const prompt = (isOpen: boolean) => (
    <PromptDialog
      isOpen={isOpen}
      title="New channel"
      initialValue="general"
      onConfirm={onConfirm}
      onCancel={() => {}}
    />
  )
  const { rerender } = render(prompt(true))
  const field = () => screen.getByRole<HTMLInputElement>('textbox')
  fireEvent.change(field(), { target: { value: '  ' } })
  // Only spaces: nothing is left after trimming, so this is not handed over.
  fireEvent.submit(field().form!)
  fireEvent.change(field(), { target: { value: ' design ' } })
  fireEvent.submit(field().form!)
  // Sent again while the first is pending; the single call expected below shows that it is
  // ignored.
  fireEvent.submit(field().form!)
  expect(onConfirm.mock.calls).toEqual([['design']])
  await act(async () => answer.reject(new Error('This name is taken.')))
  expect(screen.getByRole('alert').textContent).toBe('This name is taken.')
  expect(field().getAttribute('aria-invalid')).toBe('true')

  rerender(prompt(false))
  // Opening again brings back the initial value and drops the error, as the failure was already
  // seen.
  rerender(prompt(true))
  expect(field().value).toBe('general')
  expect(screen.queryByRole('alert')).toBeNull()

  // Left while it is sent, the words are there again if that fails.
  fireEvent.change(field(), { target: { value: 'support' } })
  fireEvent.submit(field().form!)
  rerender(prompt(false))
  // Fails after the prompt was closed, when nobody could read the error. The typed words must
  // therefore win over the initial value at the next opening.
  await act(async () => answer.reject(new Error('Out of reach.')))
  rerender(prompt(true))
  expect(field().value).toBe('support')
})

it('asks before a secret is closed that nobody copied', () => {
  const onClose = vi.fn()
  // A small host for the guard: `confirm` is the question it draws, and `reset` starts over for a
  // new secret.
  function Secret() {
    const [n, setN] = useState(0)
    const { requestClose, markCopied, reset, confirm } = useSecretCloseGuard(onClose)
    return (
      <>
        <button onClick={requestClose}>close</button>
        <button onClick={markCopied}>copied</button>
        <button onClick={() => (reset(), setN(n + 1))}>next secret</button>
        {confirm}
      </>
    )
  }
  render(<Secret />)
  const press = (name: string) => fireEvent.click(screen.getByText(name))
  press('close')
  press('Back to the secret')
  expect(onClose).not.toHaveBeenCalled()
  press('copied')
  // Once copied, the secret closes at once, without a question.
  press('close')
  expect(onClose).toHaveBeenCalledOnce()
  press('next secret')
  press('close')
  // The count is still one: `reset` has forgotten the copy, so this close asks again and waits for
  // the answer.
  expect(onClose).toHaveBeenCalledOnce()
  press('Close without it')
  expect(onClose).toHaveBeenCalledTimes(2)
})
