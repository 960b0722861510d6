import type { KeyboardEvent } from 'react'
import { expect, test, vi } from 'vitest'
import type { Steps } from '../model/links.ts'
import { onCanvasKey } from './keys.ts'

/** What is left of three steps after a key, pressed on one of them. */
function press(key: string, focused: string, chosen: string[]) {
  let steps: Steps = ['a', 'b', 'c'].map((label) => ({ type: 'action', label }))
  const canvas = document.createElement('div')
  canvas.innerHTML = `<div class="react-flow__node" data-id="${focused}"></div>`
  const event = { key, currentTarget: canvas, target: canvas.firstChild, preventDefault() {} }
  onCanvasKey(event as unknown as KeyboardEvent<HTMLElement>, {
    canEdit: true,
    steps,
    nodes: [],
    edges: [],
    chosen,
    chosenLink: undefined,
    edit: (change) => void (steps = change(steps)),
    choose() {},
    enterPanel() {},
  })
  return steps.map(({ label }) => label).join('')
}

// What had the focus is looked for with the next picture, which may come after the test.
vi.stubGlobal('CSS', { escape: String })

test('Delete takes what is chosen, and nothing while somebody is already on another step', () => {
  expect(press('Delete', '1', ['1', '2'])).toBe('a')
  expect(press('Delete', '1', ['0'])).toBe('abc')
})
