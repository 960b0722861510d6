import { render } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { fadeIn } from './fade-in.ts'

const animate = vi.spyOn(Element.prototype, 'animate')
afterEach(() => void animate.mockClear())

const list = (count: number) => (
  <ul ref={fadeIn}>
    {Array.from({ length: count }, (_, at) => (
      <li key={at} />
    ))}
  </ul>
)
const ends = () =>
  animate.mock.calls.map(([, options]) => {
    const { delay = 0, duration } = options as KeyframeAnimationOptions
    return delay + Number(duration)
  })

it.each([3, 40, 1000])('has %i rows in sight within 600 ms', (count) => {
  render(list(count))
  expect(ends().length).toBeGreaterThan(0)
  expect(Math.max(...ends())).toBeLessThanOrEqual(600)
})

it('lets rows that come while somebody scrolls be there at once', () => {
  const { rerender } = render(list(3))
  rerender(list(9))
  expect(ends()).toHaveLength(3)
})
