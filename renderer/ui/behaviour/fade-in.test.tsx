/*
 * Works out when the fades of a list end, from the options passed to a spied
 * `Element.prototype.animate`, first with the bare `fadeIn` ref and then through `List`.
 */
import { render } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { fadeIn } from './fade-in.ts'
import { List } from '../rows/List.tsx'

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

// More than 60 rows fade as one element, the others one by one. For 40 the step is (600 - 220) /
// 40 = 9.5 ms, so the last ends at 39 × 9.5 + 220 = 590.5 ms.
it.each([3, 40, 1000])('has %i rows in sight within 600 ms', (count) => {
  render(list(count))
  expect(ends().length).toBeGreaterThan(0)
  expect(Math.max(...ends())).toBeLessThanOrEqual(600)
})

it('lets rows that come while somebody scrolls be there at once', () => {
  const { rerender } = render(list(3))
  rerender(list(9))
  // React doesn't call an unchanged ref function again, so the six new rows get no animation.
  expect(ends()).toHaveLength(3)
})

it('fades in the rows that a list opens with, and none that a filter brings', () => {
  const rows = Array.from({ length: 1000 }, (_, at) => ({ id: String(at) }))
  const filtered = (place: string) => (
    <List label="Runs" rows={rows} nameOf={({ id }) => id} rowHeight={40} place={place} fadesIn>
      {({ id }) => id}
    </List>
  )
  const { rerender } = render(filtered('all'))
  const first = ends()
  expect(first.length).toBeGreaterThan(1)
  expect(Math.max(...first)).toBeLessThanOrEqual(600)
  rerender(filtered('failed'))
  expect(ends()).toHaveLength(first.length)
})
