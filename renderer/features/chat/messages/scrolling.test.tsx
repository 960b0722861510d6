/*
 * Drives the scrolling hook through a minimal list with made-up measurements, and counts how often
 * it reports the newest message as seen. The steps share one box and one following state, so each
 * builds on where the last one left the scroll position.
 */
import { act, render } from '@testing-library/react'
import { beforeEach, expect, it, vi } from 'vitest'
import { useScrolling } from './useScrolling.ts'

beforeEach(() => {
  vi.stubGlobal('ResizeObserver', class { observe() {} disconnect() {} }) // prettier-ignore
})

it('counts the newest message as seen by whoever comes back to it, not by whoever reads further up', () => {
  const onSeen = vi.fn()
  const messages = ['one']
  let scrolling!: ReturnType<typeof useScrolling>
  function List() {
    scrolling = useScrolling(messages, onSeen)
    return (
      <div ref={scrolling.box}>
        <div ref={scrolling.content} />
      </div>
    )
  }
  render(<List />)
  const box = scrolling.box.current!
  let isVisible = true
  // At 1500 the distance to the end is 2000 - 1500 - 500 = 0; at 300 it is 1200, far beyond the 96
  // that count as near.
  Object.defineProperties(box, {
    scrollHeight: { value: 2000 },
    clientHeight: { value: 500 },
    scrollTop: { value: 1500, writable: true },
    checkVisibility: { value: () => isVisible },
  })
  const countAfter = (work: () => void) => {
    onSeen.mockClear()
    act(work)
    return onSeen.mock.calls.length
  }
  const comeBack = () => void window.dispatchEvent(new Event('focus'))
  const scrollTo = (top: number) => {
    box.scrollTop = top
    scrolling.onScroll()
  }
  expect(countAfter(comeBack)).toBe(1)
  expect(countAfter(() => scrollTo(1500))).toBe(1)
  expect(countAfter(() => scrollTo(300))).toBe(0)
  expect(countAfter(comeBack)).toBe(0)
  // Back at the end it follows again, so only the hidden box can explain the zero below.
  scrollTo(1500)
  isVisible = false
  expect(countAfter(comeBack)).toBe(0)
})
