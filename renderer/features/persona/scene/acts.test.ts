/*
 * Drives the acts with a hand-set clock and a fake scroll position to check the closing sequence
 * at a button, gesture by gesture.
 */
import { expect, it } from 'vitest'
import { FAIRY_BEAT } from '../motion/pose.ts'
import { createActs } from './acts.ts'
import { createSceneState } from './state.ts'

it('closes with three gestures at a button near the end of a page, once', () => {
  document.body.innerHTML = '<main style="overflow-y: auto"><button></button></main>'
  const page = document.querySelector('main')!
  // Gives the page 500 pixels of scroll, so 400 is a share of 0.8, short of the 0.82 that counts
  // as the end, and 420 is 0.84, past it.
  Object.defineProperties(page, { scrollHeight: { value: 1000 }, clientHeight: { value: 500 } })
  const el = document.querySelector('button')!
  const state = createSceneState(0, false)
  state.stop = { el, cta: true, left: 0, docTop: 0, width: 100, height: 30 }
  const acts = createActs()
  /** What she has done after so many beats. */
  const pass = (beats: number) => {
    // The extra millisecond carries a gesture of exactly that length past its end, so apply clears
    // it before choose picks the next.
    state.now += beats * FAIRY_BEAT * 1000 + 1
    state.activeAt = state.now
    acts.apply(state, undefined, { x: 0, y: 0 })
    acts.choose(state)
    return state.act?.id
  }
  page.scrollTop = 400
  expect(pass(1)).toBeUndefined()
  page.scrollTop = 420
  expect([1, 2, 2, 3, 1].map(pass)).toEqual(['point', 'spin', 'invite', undefined, undefined])
})
