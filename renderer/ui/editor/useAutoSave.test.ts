/*
 * Runs the hook on fake timers against a cloud whose answers are given by hand, so that a test can
 * stop at any moment between typing, sending and the reply. Each test types, moves the clock,
 * settles calls by their index and compares the texts sent with the status shown.
 */
import { act, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { readUnsavedText } from './unsaved-text.ts'
import { useAutoSave } from './useAutoSave.ts'

/** A cloud that answers when it is told to. */
function createCloud() {
  // In the order of sending, so `calls[1]` is the second save. It doesn't exist before the hook
  // has really sent it.
  const calls: { text: string; answer(): Promise<void>; refuse(): Promise<void> }[] = []
  const save = (text: string) =>
    new Promise<void>((done, fail) => {
      calls.push({
        text,
        // Settling inside `act` lets the hook's state updates finish before the next expectation.
        answer: () => act(async () => done()),
        refuse: () => act(async () => fail(new Error('no'))),
      })
    })
  return { save, calls, texts: () => calls.map(({ text }) => text) }
}

const open = (delay = 700) => {
  const cloud = createCloud()
  const { result } = renderHook(() => useAutoSave(cloud.save, delay, { key: 'k', base: 'stored' }))
  const type = (text: string) => act(() => result.current.triggerSave(text))
  // A function, since `result.current` is replaced with each render and a copy taken here would go
  // stale.
  return { ...cloud, saving: () => result.current, type }
}
/**
 * The async form also lets promises proceed between the timers.
 */
const wait = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))

beforeEach(() => void vi.useFakeTimers())
// All tests use the key `k`, so a text kept by one must not be found by the next.
afterEach(() => {
  vi.useRealTimers()
  sessionStorage.clear()
})

it('saves the newest text after a pause, and says so for a while', async () => {
  const { calls, texts, saving, type } = open()
  type('a')
  await wait(600)
  type('ab')
  await wait(600)
  // 1200 ms have passed since `a`, but only 600 since `ab`, which started the pause of 700 anew.
  // The next 100 complete it.
  expect(texts()).toEqual([])
  await wait(100)
  expect(saving().status).toBe('saving')
  await calls[0]!.answer()
  expect([texts(), saving().status]).toEqual([['ab'], 'saved'])
  await wait(1600)
  expect(saving().status).toBe('fading')
  await wait(400)
  expect(saving().status).toBe('idle')
})

it('sends what was typed during a save right after it, and nothing between', async () => {
  const { calls, texts, saving, type } = open()
  type('a')
  await wait(700)
  type('ab')
  type('abc')
  // Typing resets the status even though the first save is still on its way.
  expect(saving().status).toBe('idle')
  await calls[0]!.answer()
  expect([texts(), saving().status]).toEqual([['a', 'abc'], 'saving'])
  await calls[1]!.answer()
  // The pause begun by `abc` runs out here and must not send it twice. 700 ms is also less than
  // the 1600 for which `saved` stands.
  await wait(700)
  expect([texts(), saving().status]).toEqual([['a', 'abc'], 'saved'])
})

it('keeps a refused text for the next attempt, also over a reload', async () => {
  const { calls, texts, saving, type } = open()
  type('a')
  await wait(700)
  await calls[0]!.refuse()
  // Far longer than the pause: a refused text is not sent again by itself.
  await wait(10_000)
  expect([texts(), saving().status]).toEqual([['a'], 'error'])
  expect(readUnsavedText('k')).toEqual({ text: 'a', base: 'stored' })

  // Not awaited yet, as the promise can't settle before the second call is answered.
  let isSaved: Promise<boolean>
  act(() => void (isSaved = saving().flush()))
  await calls[1]!.answer()
  expect([texts(), await isSaved!]).toEqual([['a', 'a'], true])
  expect(readUnsavedText('k')).toBeNull()
})

it('says that it could not save to whoever wants to close', async () => {
  const { calls, saving, type } = open()
  expect(await saving().flush()).toBe(true)
  type('a')
  const isSaved = saving().flush()
  await calls[0]!.refuse()
  expect(await isSaved).toBe(false)
})

it('sends an undone change only if the change may be stored', async () => {
  const { calls, texts, saving, type } = open()
  type('a')
  // Still within the pause, so nothing was sent and nothing needs to be undone in the cloud.
  act(() => saving().triggerUnchanged('stored'))
  await wait(700)
  expect(texts()).toEqual([])

  type('ab')
  await wait(700)
  // `ab` is already on its way, so `stored` has to follow and overwrite it.
  act(() => saving().triggerUnchanged('stored'))
  await calls[0]!.answer()
  expect(texts()).toEqual(['ab', 'stored'])

  await calls[1]!.refuse()
  // A refusal doesn't prove that nothing arrived, so the stored text is sent once more.
  act(() => saving().triggerUnchanged('stored'))
  await wait(700)
  expect(texts()).toEqual(['ab', 'stored', 'stored'])
})

it('forgets what waits when it is told to, but not what is on its way', async () => {
  const { calls, texts, saving, type } = open()
  type('a')
  await wait(700)
  type('ab')
  // Drops `ab`, which was waiting; `a` was sent before and still ends as `saved`.
  act(() => saving().cancel())
  await calls[0]!.answer()
  await wait(700)
  expect([texts(), saving().status]).toEqual([['a'], 'saved'])
})
