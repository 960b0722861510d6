/*
 * Takes an outbox through failures, reloads, a second window and a sign-out, with browser storage
 * as what lasts between two loads. A fresh module registry stands for a reload; clearing
 * sessionStorage too stands for another window, because the window's id is kept there while the
 * entries are in localStorage. Answers are mostly held back, so that a case can look at the
 * entries while one is on its way. The last case puts an attempt of `makeOnce`, which is kept in
 * sessionStorage, through the same reload.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { QuillonBridge } from '../../../shared/bridge/contract.ts'
import { deferred } from '../../../tests/support/deferred.ts'

/** As after a reload: what the page kept in memory is gone. */
const loadAnew = async () => {
  vi.resetModules()
  return (await import('./outbox.ts')).outbox<string>('test')
}
/**
 * A real timer without delay fires after the promise steps already queued, and long before the
 * four seconds after which an entry stops waiting for the one before.
 */
const settle = () => new Promise((done) => setTimeout(done))
beforeEach(() => {
  localStorage.clear()
  sessionStorage.clear()
})
afterEach(() => {
  // With a bridge left behind, the next outbox would count as the only window and take over every
  // entry.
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
  // Equal input finds the failed entry and sets it waiting under its old key, so the cloud can
  // tell that it is the same attempt.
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
  // Every change writes the whole list anew, so both adding and dropping have to carry along the
  // stored `moved` of the other window.
  other.drop(other.note('theirs'))
  expect((await loadAnew()).entries.get()).toEqual([])
  expect(localStorage.getItem('quillon.draft.unsent:test')).toContain('moved')
})

it('never drops what another window has left, and takes it over at once in the program, which has only one', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  ;(await loadAnew()).note('left')
  sessionStorage.clear()
  const other = await loadAnew()
  // Ten minutes are more than the 90 seconds, but `other` chose its entries when it was loaded.
  // `left` was not among them and has to stay stored.
  vi.setSystemTime(Date.now() + 600_000)
  other.drop(other.note('mine'))
  expect(localStorage.getItem('quillon.draft.unsent:test')).toContain('left')

  // The age of `left` is 0 again, so only the bridge can be the reason why it is taken over.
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
  // Imported after the box, from the same registry: another instance of this module would not
  // change the era that the box compares.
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
  // The answer arrives in a new era: dropping `one` must not write the list back, and `two`, which
  // waited for this answer, must not go out.
  answer.resolve()
  await settle()
  expect([sent, localStorage.length]).toEqual([['one'], 0])
})

it('delivers what was left without its field, and tells of what is turned down while nobody looks at that', async () => {
  const first = await loadAnew()
  const { outbox } = await import('./outbox.ts')
  first.add('no sender')
  outbox<string>('card-comment:1').add('See you', ['acme'])

  vi.resetModules()
  const later = await import('./outbox.ts')
  const told: string[] = []
  later.hearLeftFailures(({ words, sendAgain }) => {
    told.push(words)
    // The entry is marked as failed before listeners hear of it; otherwise this call would do
    // nothing.
    sendAgain()
  })
  const send = vi
    .fn<(entry: { input: string; at?: unknown }) => Promise<unknown>>()
    .mockRejectedValueOnce(new Error('locked'))
    .mockResolvedValue({})
  const load = vi.fn(async () => ({ default: send }))
  // No kind fits `test`, which is passed over, and no box is of the kind `new-card`, so only one
  // sender is loaded.
  await later.deliverLeft([{ kind: 'card-comment', load }, { kind: 'new-card', load }]) // prettier-ignore
  await settle()
  await settle()
  expect(told).toEqual(['See you'])
  expect(send.mock.calls.map(([{ input, at }]) => [input, at])).toEqual([
    ['See you', ['acme']],
    ['See you', ['acme']],
  ])
  expect(load).toHaveBeenCalledTimes(1)

  const box = later.outbox<string>('card-comment:1')
  box.open()
  box.add('Here')
  box.deliver(() => Promise.reject(new Error('no')), 'common.error')
  await settle()
  expect([told.length, box.entries.get()]).toMatchObject([1, [{ input: 'Here', state: 'failed' }]])
})

it('knows a form that is sent again after a reload, whose first sending has made what it is for', async () => {
  const views: { id: string }[] = []
  const send = async () => {
    const { makeOnce } = await import('./made-once.ts')
    const make = async () => {
      const view = { id: `view ${views.length}` }
      views.push(view)
      // Its answer never comes: the window is loaded anew.
      return views.length === 1 ? new Promise<typeof view>(() => {}) : view
    }
    return makeOnce(['view', 'Plan'], make, { list: async () => [...views], isIt: () => true })
  }
  void send()
  await vi.waitFor(() => expect(views).toHaveLength(1))
  vi.resetModules()
  // The list of ids from before, still empty, was stored ahead of `make`, so `view 0` counts as
  // made by the lost sending. That ends the attempt; the next call starts with `view 0` among the
  // ids from before and makes `view 1`.
  expect(await send()).toEqual({ id: 'view 0' })
  expect((await send()).id).toBe('view 1')
})
