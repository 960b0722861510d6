import { beforeEach, expect, it, vi } from 'vitest'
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
