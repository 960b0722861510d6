import { act, render } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { FitToHeightList } from './FitToHeightList.tsx'
import { takeTurn } from './turns.ts'

const ROOM = 100
const ROW = 30

/** Rows below each other in a room of a fixed height: jsdom has no layout. */
beforeEach(() => {
  vi.spyOn(HTMLElement.prototype, 'clientHeight', 'get').mockReturnValue(ROOM)
  vi.spyOn(Element.prototype, 'getBoundingClientRect').mockImplementation(function box(this: Element) {
    const top = Number(this.getAttribute('data-top') ?? [...(this.parentElement?.children ?? [])].indexOf(this) * ROW)
    return new DOMRect(0, this.tagName === 'UL' ? 0 : top, 300, ROW)
  })
})
afterEach(() => {
  vi.restoreAllMocks()
  vi.unstubAllGlobals()
})

it.each([
  [2, 2],
  [4, 3],
  [2000, 3],
])('shows of %i rows the %i that fit, and never draws a long list to find out', (count, fitting) => {
  const seen = vi.fn()
  const Row = () => (seen(), (<li>row</li>))
  const list = (length: number) => (
    <FitToHeightList as="ul">
      {Array.from({ length }, (_, at) => (
        <Row key={at} />
      ))}
    </FitToHeightList>
  )
  const { container, rerender } = render(list(1))
  rerender(list(count))
  expect(container.querySelectorAll('li')).toHaveLength(fitting)
  expect(seen.mock.calls.length).toBeLessThan(20)
})

it('fills the places in sight together, then the others one by one, but none that has gone', async () => {
  const idle: (() => void)[] = []
  vi.stubGlobal('requestIdleCallback', (next: () => void) => idle.push(next))
  const filled: string[] = []
  const place = (name: string, top: number) => {
    const element = document.createElement('div')
    element.dataset['top'] = String(top)
    return { element, leave: takeTurn(element, () => filled.push(name)) }
  }
  const far = window.innerHeight * 2
  place('below', far)
  const gone = place('gone', far)
  const reached = place('reached by scrolling', far)
  place('first', 0)
  place('second', 10)
  expect(filled).toEqual([])
  await act(async () => {})
  expect(filled).toEqual(['first', 'second'])
  gone.leave()
  reached.element.dataset['top'] = '0'
  while (idle.length) idle.shift()!()
  expect(filled.slice(2)).toEqual(['reached by scrolling', 'below'])
})
