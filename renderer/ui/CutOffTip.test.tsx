/*
 * Checks when `CutOffTip` shows the whole of a shortened text, and that Escape takes it away. As
 * jsdom has no layout, the widths and `innerText` are made up, and fake timers stand in for the
 * wait.
 */
import { act, fireEvent, render } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { CutOffTip } from './CutOffTip.tsx'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

/**
 * Undefined while no tip is in the document.
 */
const tip = () => document.querySelector('.quillon-tooltip')?.getAttribute('data-words')

it('shows a shortened text whole once the pointer rests on it or on its button', () => {
  // With 80 px of room, a content of 300 px is cut off; the element `short` has 80 in 80 and fits.
  vi.spyOn(Element.prototype, 'clientWidth', 'get').mockReturnValue(80)
  vi.spyOn(Element.prototype, 'scrollWidth', 'get').mockImplementation(function (this: Element) {
    return this.id === 'short' ? 80 : 300
  })
  // jsdom draws nothing, so it knows no text as it is drawn.
  Object.defineProperty(HTMLElement.prototype, 'innerText', {
    configurable: true,
    get(this: HTMLElement) {
      return this.textContent
    },
  })
  const { getByTestId } = render(
    <>
      <button>
        <span data-testid="icon" />
        <span className="truncate" data-testid="long">
          A name that has
          {'\n'}no room
        </span>
      </button>
      <span id="short" className="truncate" data-testid="short">
        A name
      </span>
      <span title="Known" className="truncate" data-testid="titled">
        Has a tip already
      </span>
      <CutOffTip />
    </>,
  )
  // Expects no tip right after the pointer arrives, so one from the element before must be gone by
  // then, and reads it again after 400 ms.
  const rest = (name: string) => {
    fireEvent.pointerOver(getByTestId(name), { pointerType: 'mouse', buttons: 0 })
    expect(tip()).toBeUndefined()
    act(() => void vi.advanceTimersByTime(400))
    return tip()
  }
  // `icon` has no words and gets those of the text in its button. `titled` is cut off as well, but
  // its `title` keeps the tip away. The line break comes out as a space.
  expect(['long', 'icon', 'short', 'titled'].map(rest)).toEqual([
    'A name that has no room',
    'A name that has no room',
    undefined,
    undefined,
  ])
  // The last round ended without a tip, so one is called up again for Escape to close.
  rest('long')
  fireEvent.keyDown(document.body, { key: 'Escape' })
  expect(tip()).toBeUndefined()
})
