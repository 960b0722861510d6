import { notifyManager, QueryClient, QueryObserver } from '@tanstack/react-query'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { liveList } from './live-list.ts'

const KEY = ['cards', 'acme', 'web']
const ANSWER_MS = 500
type Cards = readonly string[]

/** A cloud that takes half a second, and answers with what it held when it was asked. */
let held: Cards = []
let asked = 0
let isDown = false
let refusal: Error | undefined
let answerMs = ANSWER_MS
let queries: QueryClient
let stop: () => void
const shown: Cards[] = []

const list = () => liveList<Cards>(queries, KEY)
const latest = () => queries.getQueryData<Cards>(KEY)
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)
const look = (visibility: 'hidden' | 'visible') => {
  vi.spyOn(document, 'hidden', 'get').mockReturnValue(visibility === 'hidden')
  document.dispatchEvent(new Event('visibilitychange'))
}

function observe() {
  const observer = new QueryObserver(queries, {
    queryKey: KEY,
    queryFn: async () => {
      asked++
      const answer = held
      await new Promise((done) => setTimeout(done, answerMs))
      if (isDown) throw new Error('down')
      if (refusal) throw refusal
      return answer
    },
  })
  // As `useQuery` does: what is drawn is what holds a moment later.
  const draw = notifyManager.batchCalls(() => {
    const { data } = observer.getCurrentResult()
    if (data && String(data) !== String(shown.at(-1))) shown.push(data)
  })
  stop = observer.subscribe(draw)
}

beforeEach(async () => {
  vi.useFakeTimers()
  held = ['a']
  isDown = false
  refusal = undefined
  answerMs = ANSWER_MS
  queries = new QueryClient({ defaultOptions: { queries: { retry: false, staleTime: Infinity } } })
  observe()
  await pass(ANSWER_MS)
  asked = 0
  shown.length = 0
})
afterEach(() => {
  stop()
  vi.useRealTimers()
  vi.restoreAllMocks()
})

it('shows answers while events are quicker than they are, and misses none', async () => {
  for (let event = 0; event < 100; event++) {
    held = [`${event}`]
    list().refresh()
    await pass(100)
    // Nothing that is shown is older than two seconds.
    if (event > 20) expect(Number(latest()![0])).toBeGreaterThanOrEqual(event - 20)
  }
  expect(asked).toBeLessThanOrEqual(10)
  await pass(2000)
  expect(latest()).toEqual(['99'])
  const before = asked
  await pass(60_000)
  expect(asked).toBe(before)
})

it('answers a quiet event soon, and a person at once', async () => {
  held = ['b']
  list().refresh()
  await pass(250 + ANSWER_MS)
  expect(latest()).toEqual(['b'])
  void list().reload()
  await pass(100)
  held = ['c']
  await Promise.all([list().reload(), pass(ANSWER_MS)])
  expect([latest(), asked]).toEqual([['c'], 3])
})

it('does not wait for ever for an answer that got lost', async () => {
  answerMs = 300_000
  list().refresh()
  await pass(1000)
  answerMs = ANSWER_MS
  held = ['b']
  list().refresh()
  await pass(31_000)
  expect(latest()).toEqual(['b'])

  queries.clear()
  answerMs = 300_000
  observe()
  await pass(1000)
  answerMs = ANSWER_MS
  void list().reload()
  await pass(ANSWER_MS)
  expect(latest()).toEqual(['b'])
})

it('asks anew when somebody else had asked before the event', async () => {
  void queries.refetchQueries({ queryKey: KEY })
  held = ['b']
  list().refresh()
  await pass(2 * ANSWER_MS)
  expect([latest(), asked]).toEqual([['b'], 2])
})

it('loads nothing while the window is hidden, and once when it is seen again', async () => {
  look('hidden')
  for (let event = 0; event < 5; event++) {
    list().refresh()
    await pass(1000)
  }
  expect(asked).toBe(0)
  look('visible')
  await pass(5000)
  expect(asked).toBe(1)
})

it('reads what nobody looks at only when somebody does', async () => {
  stop()
  list().refresh()
  await pass(5000)
  expect([asked, queries.getQueryState(KEY)!.isInvalidated]).toEqual([0, true])
})

it('keeps what an event told over an older answer', async () => {
  void list().reload()
  await pass(100)
  held = ['a', 'b']
  list().change((cards) => [...cards.filter((card) => card !== 'b'), 'b'])
  expect(latest()).toEqual(['a', 'b'])
  await pass(5000)
  expect(shown).toEqual([['a'], ['a', 'b']])
  expect(asked).toBe(2)
})

const move = (card: string) => (cards: Cards) => [...cards.filter((other) => other !== card), card]
const after = (ms: number, act: () => void) => () => new Promise<void>((done) => setTimeout(done, ms)).then(act)

it('reads nothing again after an event that brought its whole record', async () => {
  const { refresh, change } = list()
  refresh()
  await pass(300)
  change((cards) => [...cards.filter((card) => card !== 'b'), 'b'], { isWhole: true })
  await pass(5000)
  expect([latest(), asked]).toEqual([['a', 'b'], 1])
})

it('keeps an own change over every answer until the cloud has it', async () => {
  held = ['a', 'b', 'c']
  await Promise.all([list().reload(), pass(ANSWER_MS)])
  shown.length = 0
  void list().reload()
  void list().attempt(
    move('a'),
    after(1200, () => void (held = move('a')(held))),
  )
  await pass(600)
  void list().reload()
  await pass(5000)
  expect(shown).toEqual([['b', 'c', 'a']])
})

it('takes back only the change that was refused', async () => {
  const refuse = () => {
    throw new Error('refused')
  }
  held = ['a', 'b', 'c']
  await Promise.all([list().reload(), pass(ANSWER_MS)])
  isDown = true
  const refused = expect(list().attempt(move('a'), after(300, refuse))).rejects.toThrow('refused')
  void list().attempt(move('b'), async () => {})
  expect(latest()).toEqual(['c', 'a', 'b'])
  await pass(300)
  await refused
  expect(latest()).toEqual(['a', 'c', 'b'])
  await pass(5000)
  // The failed load is still told.
  expect([latest(), queries.getQueryState(KEY)!.status]).toEqual([['a', 'c', 'b'], 'error'])
})

it('reads again by itself after a failure, but not what its person may no longer see', async () => {
  held = ['b']
  isDown = true
  list().refresh()
  await pass(2000)
  expect([latest(), asked]).toEqual([['a'], 1])
  isDown = false
  await pass(10_000)
  expect([latest(), asked]).toEqual([['b'], 2])
  refusal = Object.assign(new Error('closed'), { status: 403 })
  list().refresh()
  await pass(120_000)
  expect(asked).toBe(3)
})

it('leaves what never came to its "Try again", which would come and go by itself otherwise', async () => {
  isDown = true
  void queries.resetQueries({ queryKey: KEY })
  await pass(1000)
  void list().reload()
  await pass(120_000)
  expect([latest(), asked]).toEqual([undefined, 2])
})
