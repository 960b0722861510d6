import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { QuillonBridge } from '../../../shared/bridge/contract.ts'
import { deferred } from '../../../tests/support/deferred.ts'

/** As after a reload: what the page kept in memory is gone. */
const loadAnew = async () => {
  vi.resetModules()
  return (await import('./outbox.ts')).outbox<string>('test')
}
const settle = () => new Promise((done) => setTimeout(done))
beforeEach(() => {
  localStorage.clear()
  sessionStorage.clear()
})
afterEach(() => {
  delete window.quillon
  vi.useRealTimers()
})

it('sends one after the other, and knows a failed attempt by its words', async () => {
  const box = await loadAnew()
  const answers = [deferred(), deferred(), deferred()]
  const sent: string[] = []
  const send = ({ input, key }: { input: string; key: string }) => {
    sent.push(`${input} ${key}`)
    return answers[sent.length - 1]!.promise
  }
  box.add('one')
  box.add('two')
  const [first] = box.entries.get()
  box.deliver(send, 'common.error')
  await settle()
  expect(sent).toEqual([`one ${first!.key}`])
  answers[0]!.reject(new Error('lost'))
  answers[1]!.resolve()
  await settle()
  expect(box.entries.get()).toMatchObject([{ input: 'one', state: 'failed' }])
  box.add('one')
  box.deliver(send, 'common.error')
  await settle()
  expect(sent.at(-1)).toBe(`one ${first!.key}`)
  answers[2]!.resolve()
  await settle()
  expect(box.entries.get()).toEqual([])
  expect(localStorage.length).toBe(0)
})

it('has after a reload what was on its way, and leaves alone what another window sends', async () => {
  ;(await loadAnew()).note('moved')
  const mine = await loadAnew()
  expect(mine.entries.get()).toMatchObject([{ input: 'moved', state: 'waiting' }])
  sessionStorage.clear()
  const other = await loadAnew()
  expect(other.entries.get()).toEqual([])
  other.drop(other.note('theirs'))
  expect((await loadAnew()).entries.get()).toEqual([])
  expect(localStorage.getItem('quillon.draft.unsent:test')).toContain('moved')
})

it('never drops what another window has left, and takes it over at once in the program, which has only one', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  ;(await loadAnew()).note('left')
  sessionStorage.clear()
  const other = await loadAnew()
  vi.setSystemTime(Date.now() + 600_000)
  other.drop(other.note('mine'))
  expect(localStorage.getItem('quillon.draft.unsent:test')).toContain('left')

  vi.setSystemTime(Date.now() - 600_000)
  sessionStorage.clear()
  window.quillon = {} as QuillonBridge
  const reopened = await loadAnew()
  expect(reopened.entries.get()).toMatchObject([{ input: 'left', state: 'waiting' }])
  reopened.drop(reopened.entries.get()[0]!.key)
  expect(localStorage.length).toBe(0)
})

it('leaves nothing of somebody who has signed out to whoever comes next', async () => {
  const box = await loadAnew()
  const { runSignOutReset } = await import('../../core/sign-out.ts')
  const answer = deferred()
  const sent: string[] = []
  box.add('one')
  box.add('two')
  box.deliver(({ input }) => {
    sent.push(input)
    return answer.promise
  }, 'common.error')
  await settle()
  runSignOutReset()
  answer.resolve()
  await settle()
  expect([sent, localStorage.length]).toEqual([['one'], 0])
})
