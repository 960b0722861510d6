import { act, render } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { AnimatedNumber } from './AnimatedNumber.tsx'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it('ends on the figure, also on one that changed and changed back while it counted', () => {
  const { container, rerender } = render(<AnimatedNumber value={10} />)
  const shown = () => Number(container.querySelector('[aria-hidden]')!.textContent)
  const pass = (ms: number) => act(() => void vi.advanceTimersByTime(ms))
  pass(2000)
  expect(shown()).toBe(10)
  rerender(<AnimatedNumber value={90} />)
  pass(300)
  expect(shown()).toBeGreaterThan(10)
  expect(shown()).toBeLessThan(90)
  rerender(<AnimatedNumber value={10} />)
  pass(2000)
  expect(shown()).toBe(10)
})
