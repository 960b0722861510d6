import { expect, it } from 'vitest'
import { followPlace } from './image-place.ts'

it.each([
  ['typed after it', 'Hello', 'Hello you', [2, 2], [2, 2]],
  ['typed at it', 'Hello', 'Hexllo', [2, 2], [2, 2]],
  ['typed before it', 'Hello', 'Oh, Hello', [2, 4], [6, 8]],
  ['removed before it', 'Oh, Hello', 'Hello', [6, 6], [2, 2]],
  ['typed over the selection', 'Hello you', 'Hello me', [6, 9], [8, 8]],
  ['the text was replaced', 'Hello', 'Bye', [5, 5], [3, 3]],
  ['the text was emptied', 'Hello', '', [1, 3], [0, 0]],
])('finds the place of an image again: %s', (_, before, after, [start, end], [newStart, newEnd]) => {
  expect(followPlace({ start: start!, end: end! }, before, after)).toEqual({ start: newStart, end: newEnd })
})
