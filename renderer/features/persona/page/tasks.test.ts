/*
 * Drives the task runner by hand, with times in milliseconds instead of a real clock, and checks
 * what it sends out and where it puts her. Elements get made-up boxes, because visibleShare would
 * give 0 for one without a size and no task would begin.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createTaskRunner } from './tasks.ts'

/** Each element stands as far to the right as it says. */
function boxOf(this: HTMLElement) {
  const left = Number(this.dataset['left'] ?? 0)
  return { left, right: left + 100, width: 100, top: 300, bottom: 340, height: 40 } as DOMRect
}
beforeEach(() => void vi.spyOn(HTMLElement.prototype, 'getBoundingClientRect').mockImplementation(boxOf))
afterEach(() => {
  vi.restoreAllMocks()
  document.body.replaceChildren()
})

it('writes an example to its end, though the field is no longer empty', () => {
  document.body.innerHTML = '<input data-pell-write />'
  const field = document.querySelector('input')!
  const heard: (number | null)[] = []
  const onType = ({ detail }: CustomEvent<{ p: number | null }>) => {
    heard.push(detail.p)
    field.value = 'An example'
  }
  window.addEventListener('quillon:pell-type', onType as EventListener)
  const say = vi.fn()
  const tasks = createTaskRunner(say)
  tasks.look(0, false)
  // The task takes 3.1 seconds, so 1550 is half. At 3200 it is over, and its end sends 1 and then
  // null.
  for (const now of [0, 1550, 3200]) tasks.step(now, true)
  window.removeEventListener('quillon:pell-type', onType as EventListener)
  expect(heard).toEqual([0, 0.5, 1, null])
  expect(say).toHaveBeenCalledOnce()
})

it('carries a card from where it lies to where it belongs', () => {
  document.body.innerHTML = '<i data-pell-depart data-left="0"></i><i data-pell-livre data-left="400"></i>'
  const tasks = createTaskRunner(vi.fn())
  tasks.look(0, false)
  // The card waits until 0.3 and needs 0.58 more, so it is halfway at 0.59 and there at 0.88,
  // before the task ends.
  const ways = [0, 1464, 2400].map((now) => {
    tasks.step(now, true)
    const { task, el, progress } = tasks.current!
    return Math.round(task.place!(el, progress).x)
  })
  expect(ways).toEqual([50, 250, 450])
})
