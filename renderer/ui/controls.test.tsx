/*
 * Exercises small controls through what a user or a screen reader meets: events, roles, attributes
 * and visible text. Pure helpers such as glows and placeTooltip are called directly with numbers.
 * Tests that replace timers or globals put those back afterwards, because later tests in the same
 * run share them.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { Checkbox } from './Checkbox.tsx'
import { copyToClipboard } from './behaviour/clipboard.ts'
import { FailureText } from './FailureText.tsx'
import { IconButton } from './IconButton.tsx'
import { glows } from './LogoLoader.tsx'
import { PremiumCard } from './PremiumCard.tsx'
import { ProgressBar } from './ProgressBar.tsx'
import { SlidePanel, useSlidePanelCloseGuard } from './SlidePanel.tsx'
import { Tooltip } from './Tooltip.tsx'
import { placeTooltip } from './behaviour/tooltip-placement.ts'
import { useSwipeDismiss } from './behaviour/useSwipeDismiss.ts'

it('checks a box without pressing the row around it', () => {
  // The row listens for both the press and the click, so the checkbox has to keep each of them
  // from bubbling.
  const [row, onChange] = [vi.fn(), vi.fn()]
  render(
    <div role="presentation" onClick={row} onPointerDown={row}>
      <Checkbox checked onChange={onChange} />
    </div>,
  )
  const box = screen.getByRole('checkbox', { name: 'Select' })
  fireEvent.pointerDown(box)
  fireEvent.click(box)
  // The box is rendered as checked, so a click reports the opposite value.
  expect(onChange).toHaveBeenCalledWith(false)
  expect(row).not.toHaveBeenCalled()
})

it('keeps an icon button a button, pressed only when it says so', () => {
  // Asks for a submit button on purpose: the type must stay "button", or a click could send a
  // surrounding form.
  const { rerender } = render(<IconButton icon={<i />} label="Star" type="submit" selected={false} />)
  const star = screen.getByRole('button', { name: 'Star' })
  expect([star.getAttribute('type'), star.ariaPressed]).toEqual(['button', 'false'])
  // Without selected the attribute is missing altogether; "false" would announce a toggle that is
  // off.
  rerender(<IconButton icon={<i />} label="Star" />)
  expect(screen.getByRole('button').hasAttribute('aria-pressed')).toBe(false)
})

// Columns are done, total, bar width and count. No total gives 0% and not a division by zero, a
// negative count is raised to 0, and a surplus isn't capped: 5 of 4 is 125%.
it.each([
  [0, 0, '0%', '0/0'],
  [-2, 4, '0%', '0/4'],
  [1, 3, '33%', '1/3'],
  [5, 4, '125%', '5/4'],
])('shows %i of %i as %s', (done, total, width, count) => {
  const { container } = render(<ProgressBar done={done} total={total} />)
  expect(container.querySelector<HTMLElement>('[style]')!.style.width).toBe(width)
  expect(container.textContent).toBe(count)
})

it('glows in step with its size', () => {
  expect(glows(72)).toEqual({ outer: { inset: 6, blur: 17 }, inner: { inset: 14, blur: 10 } })
  // Fits scaling in proportion with rounding: a blur of 17 × 32 / 72 is about 7.6 and becomes 8,
  // an inset of 14 × 32 / 72 about 6.2 and becomes 6.
  expect(glows(32)).toMatchObject({ outer: { blur: 8 }, inner: { inset: 6 } })
})

// Columns are the failure, the sentence shown and whether a technical detail is offered. Raw
// errors are folded away behind the fallback, blank ones offer nothing, a known code is worded
// wherever it stands and wins over the raw error, and an unknown code gets the fallback alone.
it.each([
  [{ error: 'connect ECONNREFUSED' }, 'It failed.', true],
  [{ error: '  ' }, 'It failed.', false],
  [{ error: 'AI_TEMPORARILY_UNAVAILABLE' }, 'The AI is not available right now. Try again in a moment.', false],
  [
    { code: 'AI_TEMPORARILY_UNAVAILABLE', error: 'raw' },
    'The AI is not available right now. Try again in a moment.',
    false,
  ],
  [{ code: 'NEVER_HEARD_OF' }, 'It failed.', false],
])('words the failure %j', (failure, said, folded) => {
  const { container } = render(<FailureText {...failure} fallback="It failed." />)
  expect(container.querySelector('p')!.textContent).toBe(said)
  expect(Boolean(screen.queryByText('Technical detail'))).toBe(folded)
})

it('opens a card by key, but leaves the keys of the controls in it alone', () => {
  const [open, menu] = [vi.fn(), vi.fn()]
  render(
    <PremiumCard onClick={open} onContextMenu={menu}>
      Codex <input aria-label="Note" />
    </PremiumCard>,
  )
  // This key press bubbles from the input up to the card, which must tell it from one of its own.
  fireEvent.keyDown(screen.getByRole('textbox'), { key: 'Enter' })
  expect(open).not.toHaveBeenCalled()
  const card = screen.getByRole('button', { name: /Codex/ })
  fireEvent.keyDown(card, { key: 'Enter' })
  // Shift+F10 is the usual key for a context menu, so it must reach onContextMenu and not open the
  // card.
  fireEvent.keyDown(card, { key: 'F10', shiftKey: true })
  expect(open).toHaveBeenCalledOnce()
  expect(menu).toHaveBeenCalledOnce()
})

// Each place adds 50 ms, so 3 gives 150; place 200 would wait 10 seconds and is held at 500 ms.
it.each([
  [3, '150ms'],
  [200, '500ms'],
])('has card %i of a list enter after %s', (index, delay) => {
  const { container } = render(<PremiumCard index={index}>Codex</PremiumCard>)
  expect((container.firstChild as HTMLElement).style.animationDelay).toBe(delay)
})

describe('Tooltip', () => {
  beforeEach(() => void vi.useFakeTimers())
  afterEach(() => void vi.useRealTimers())
  // Wrapped in act so that state set by a timer is rendered before the next expectation.
  const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))

  it('shows after a moment, describes what its name does not say, and goes with Escape', async () => {
    render(
      <Tooltip text="Runs on this computer">
        <button>Start</button>
      </Tooltip>,
    )
    const button = screen.getByRole('button')
    // The tooltip listens on the element it wraps around its child, hence the parent.
    fireEvent.mouseEnter(button.parentElement!)
    // Nothing after 90 ms and a tooltip after 110 puts the delay between the two.
    await pass(90)
    expect(screen.queryByRole('tooltip')).toBeNull()
    await pass(20)
    expect(button.getAttribute('aria-describedby')).toBe(screen.getByRole('tooltip').id)
    fireEvent.keyDown(button, { key: 'Escape' })
    expect(screen.queryByRole('tooltip')).toBeNull()
    expect(button.hasAttribute('aria-describedby')).toBe(false)
  })

  it('stays away for a finger, and for a text that is not cut off', async () => {
    render(
      <>
        <Tooltip text="Start">
          <button>Start</button>
        </Tooltip>
        <Tooltip text="Whole" onlyWhenTruncated>
          <span>Whole</span>
        </Tooltip>
      </>,
    )
    const [touched, whole] = [screen.getByRole('button').parentElement!, screen.getByText('Whole').parentElement!]
    // Browsers send mouse events after a touch as well, so the press that comes first has to mark
    // the following mouseenter as a finger's.
    fireEvent.pointerDown(touched, { pointerType: 'touch' })
    fireEvent.mouseEnter(touched)
    fireEvent.mouseEnter(whole)
    await pass(200)
    expect(screen.queryByRole('tooltip')).toBeNull()
  })

  it('stands where there is room, and points at its anchor', () => {
    const page = { width: 400, height: 300 }
    const tip = { width: 100, height: 24 }
    // An anchor of 40 × 20 with its corner at the given place.
    const at = (left: number, top: number) => ({ left, top, right: left + 40, bottom: top + 20, width: 40, height: 20 })
    // Top is 100 − 24 − 6 for a gap of 6; left centres the tip on 120, so the arrow sits at its
    // middle, 50.
    expect(placeTooltip(at(100, 100), tip, page, 'top')).toEqual({ top: 70, left: 70, side: 'top', arrow: 50 })
    // Above it would start at −20, so it moves below: 30 + 6 = 36.
    expect(placeTooltip(at(100, 10), tip, page, 'top')).toMatchObject({ top: 36, side: 'bottom' })
    // Below it would end at 320 on a page of 300, so it goes above: 270 − 24 − 6 = 240.
    expect(placeTooltip(at(100, 270), tip, page, 'bottom')).toMatchObject({ top: 240, side: 'top' })
    // Centred it would reach 420, so it is pushed back to 400 − 100 − 8 = 292; the arrow still
    // points at the anchor's centre, 370 − 292 = 78.
    expect(placeTooltip(at(350, 100), tip, page, 'top')).toMatchObject({ left: 292, arrow: 78 })
    // To the right it would end at 496 of 400, and the fallback is the top.
    expect(placeTooltip(at(350, 100), tip, page, 'right')).toMatchObject({ side: 'top' })
  })
})

it('asks the form in a panel before it closes, and closes without asking when told to', () => {
  const onClose = vi.fn()
  // Returning false refuses the close.
  const guard = vi.fn(() => false)
  function Form() {
    // The hook registers the guard and returns a close that passes it by, which is why discard
    // works although the guard still refuses.
    return <button onClick={useSlidePanelCloseGuard(guard)}>discard</button>
  }
  const panel = (form: boolean) => (
    <SlidePanel open onClose={onClose} title="Agent">
      {form && <Form />}
    </SlidePanel>
  )
  const { rerender } = render(panel(true))
  fireEvent.click(screen.getByRole('button', { name: 'Close' }))
  fireEvent.keyDown(document.body, { key: 'Escape' })
  expect(guard).toHaveBeenCalledTimes(2)
  expect(onClose).not.toHaveBeenCalled()
  fireEvent.click(screen.getByText('discard'))
  expect(onClose).toHaveBeenCalledOnce()
  // Once the form is unmounted its guard is gone too, and Escape closes the panel at once.
  rerender(panel(false))
  fireEvent.keyDown(document.body, { key: 'Escape' })
  expect(onClose).toHaveBeenCalledTimes(2)
})

it('lets a sheet be dragged away downwards, and only past a third', () => {
  const onDismiss = vi.fn()
  function Sheet() {
    const { offset, onTouchStart } = useSwipeDismiss({ axis: 'y', distance: 260, onDismiss })
    return (
      <div data-testid="sheet" onTouchStart={onTouchStart}>
        {offset}
      </div>
    )
  }
  render(<Sheet />)
  const sheet = screen.getByTestId('sheet')
  const touch = (clientX: number, clientY: number) => ({ touches: [{ clientX, clientY }] })
  const drag = (x: number, y: number) => {
    fireEvent.touchStart(sheet, touch(0, 0))
    // Moves and the end go to the window, where the hook follows a drag that began on the sheet.
    fireEvent.touchMove(window, touch(x, y))
    // Read before the finger lifts, because the end sets the offset back to 0.
    const moved = sheet.textContent
    fireEvent.touchEnd(window)
    return moved
  }
  // A pull of 78 out of 260 follows the finger but doesn't dismiss, while 80 does below. A drag
  // that is more sideways than down, or goes up, moves nothing.
  expect([drag(0, 78), drag(40, 30), drag(0, -80)]).toEqual(['78', '0', '0'])
  expect(onDismiss).not.toHaveBeenCalled()
  expect(drag(10, 80)).toBe('80')
  expect(onDismiss).toHaveBeenCalledOnce()
  expect(sheet.textContent).toBe('0')
})

it('copies in a second way where the clipboard refuses, and tells the first reason when both fail', async () => {
  const refused = new Error('not allowed')
  vi.stubGlobal('navigator', { clipboard: { writeText: () => Promise.reject(refused) } })
  const input = document.body.appendChild(document.createElement('input'))
  input.focus()
  // Succeeds only while a focused field holds "text", which proves that the second way fills and
  // focuses one; "other" makes it fail.
  document.execCommand = vi.fn(() => (document.activeElement as HTMLTextAreaElement).value === 'text')
  await copyToClipboard('text')
  // The helper field must leave no trace: the focus is back and the textarea is gone.
  expect(document.activeElement).toBe(input)
  expect(document.querySelector('textarea')).toBeNull()
  await expect(copyToClipboard('other')).rejects.toBe(refused)
  // Without a clipboard there is no refusal to pass on, so the error names the missing API.
  vi.stubGlobal('navigator', {})
  await expect(copyToClipboard('other')).rejects.toThrow('Clipboard API unavailable')
  vi.unstubAllGlobals()
  input.remove()
})
