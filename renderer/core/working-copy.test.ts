import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { runSignOutReset } from './sign-out.ts'
import {
  createWorkingCopy,
  endWorkingCopy,
  openWorkingCopy,
  type CopyState,
  type Kept,
  type Ways,
} from './working-copy.ts'

class Refusal extends Error {
  readonly meaning: 'overtaken' | 'gone' | 'refused'
  constructor(meaning: Refusal['meaning']) {
    super(meaning)
    this.meaning = meaning
  }
}

/** A record that several people write, and a line that loses requests or answers. */
const cloud = {
  text: 'old',
  revision: 1,
  isGone: false,
  isLocked: false,
  line: 'good' as 'good' | 'down' | 'mute',
  saves: 0,
}
let kept: Kept<string, number> | null
const colleague = (text: string) => Object.assign(cloud, { text, revision: cloud.revision + 1 })

async function request<Answer>(work: () => Answer): Promise<Answer> {
  if (cloud.line === 'down') throw new Error('no request arrived')
  if (cloud.isGone) throw new Refusal('gone')
  const answer = work()
  if (cloud.line === 'mute') throw new Error('no answer arrived')
  return answer
}
const ways: Ways<string, number> = {
  read: () => request(() => ({ text: cloud.text, revision: cloud.revision })),
  write: (text, over) =>
    request(() => {
      if (text === 'not allowed') throw new Refusal('refused')
      if (cloud.isLocked || over.revision !== cloud.revision) throw new Refusal('overtaken')
      cloud.saves++
      return colleague(text)
    }),
  meaningOf: (failure) => (failure instanceof Refusal ? failure.meaning : 'unanswered'),
  print: (text) => text.trim(),
  keep: { read: () => kept, write: (next) => (kept = structuredClone(next)) },
  pause: 700,
}
const open = (more: Partial<typeof ways> = {}) =>
  createWorkingCopy({ text: cloud.text, revision: cloud.revision }, { ...ways, ...more })
type Copy = ReturnType<typeof open>
const type = (copy: Copy, text: string) => copy.edit(() => text)
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)
const line = (how: typeof cloud.line) => () => void (cloud.line = how)

beforeEach(() => {
  vi.useFakeTimers()
  kept = null
  Object.assign(cloud, { text: 'old', revision: 1, isGone: false, isLocked: false, line: 'good', saves: 0 })
})
afterEach(() => vi.useRealTimers())

type Step = string | number | ((copy: Copy) => unknown)

/** What somebody types, how long they wait, and what happens meanwhile; then what shows and what the cloud has. */
test.each<[rule: string, steps: Step[], state: CopyState, mine: string, theirs: string]>([
  ['is saved after a pause', ['a', 600, 'ab', 700], 'same', 'ab', 'ab'],
  [
    'is not saved when the old text is back',
    ['a', 'old ', 700, () => expect(cloud.saves).toBe(0)],
    'same',
    'old ',
    'old',
  ],
  ['is tried again without a line', [line('down'), 'a', 800, line('good'), 5000], 'same', 'a', 'a'],
  ['goes on after a lost answer', [line('mute'), 'a', 800, line('good'), 'ab', 700], 'same', 'ab', 'ab'],
  ['can be taken back after a lost answer', [line('mute'), 'a', 800, line('good'), 'old', 700], 'same', 'old', 'old'],
  ['is asked about when somebody else has written', [() => colleague('B'), 'a', 700], 'contested', 'a', 'B'],
  ['waits for that decision', [() => colleague('B'), 'a', 700, 'ab', 9000], 'contested', 'ab', 'B'],
  ['stays if its writer says so', [() => colleague('B'), 'a', 700, (copy) => copy.settle(true)], 'same', 'a', 'a'],
  ['goes if its writer says so', [() => colleague('B'), 'a', 700, (copy) => copy.settle(false)], 'same', 'B', 'B'],
  [
    'goes for what the other has written by then',
    [() => colleague('B'), 'a', 700, () => colleague('BC'), (copy) => copy.settle(false)],
    'same',
    'BC',
    'BC',
  ],
  ['is no question if both wrote the same', [() => colleague('a'), 'a', 700], 'same', 'a', 'a'],
  ['outlives its record', [() => (cloud.isGone = true), 'a', 700, 'ab', 9000], 'gone', 'ab', 'old'],
  [
    'goes on once its record is back',
    [() => (cloud.isGone = true), 'a', 700, () => (cloud.isGone = false), 'ab', 700],
    'same',
    'ab',
    'ab',
  ],
  ['waits while the record is locked', [() => (cloud.isLocked = true), 'a', 700], 'locked', 'a', 'old'],
  [
    'goes on once it is unlocked',
    [() => (cloud.isLocked = true), 'a', 700, () => (cloud.isLocked = false), 5000],
    'same',
    'a',
    'a',
  ],
  ['that is refused waits for other words', ['not allowed', 90_000], 'failed', 'not allowed', 'old'],
  [
    'is confirmed before somebody acts on it',
    [() => colleague('B'), (copy) => copy.confirm()],
    'contested',
    'old',
    'B',
  ],
  [
    'is not confirmed by the same words in a record that is locked by now',
    [() => colleague('old'), () => (cloud.isLocked = true), (copy) => copy.confirm()],
    'locked',
    'old',
    'old',
  ],
  ['gives way to news where nothing was typed', [(copy) => copy.hear({ text: 'B', revision: 2 })], 'same', 'B', 'old'],
])('what is typed %s', async (_, steps, state, mine, theirs) => {
  const copy = open()
  for (const step of steps) {
    if (typeof step === 'string') type(copy, step)
    else if (typeof step === 'number') await pass(step)
    else void step(copy)
  }
  await pass(0)
  expect([copy.standing.get().state, copy.text(), cloud.text]).toEqual([state, mine, theirs])
  // What the cloud lacks outlives the window.
  expect(kept?.text).toBe(mine.trim() === theirs || state === 'same' ? undefined : mine)
})

test('one save runs at a time, and what is typed meanwhile follows it', async () => {
  const sent: string[] = []
  const write: typeof ways.write = async (text, over) => {
    sent.push(text)
    await new Promise((done) => setTimeout(done, 2000))
    return ways.write(text, over)
  }
  const copy = open({ write })
  type(copy, 'a')
  await pass(700)
  type(copy, 'ab')
  type(copy, 'abc')
  await pass(1900)
  expect(sent).toEqual(['a'])
  await pass(4000)
  expect([sent, copy.standing.get().state]).toEqual([['a', 'abc'], 'same'])
})

describe('after a closed window', () => {
  const close = () => window.dispatchEvent(new Event('pagehide'))

  test.each<[string, () => void, CopyState]>([
    ['it goes on', () => {}, 'same'],
    ['it is asked about if somebody else has written since', () => colleague('B'), 'contested'],
  ])('%s', async (_, meanwhile, state) => {
    cloud.line = 'down'
    const lost = open()
    type(lost, 'a')
    type(lost, 'ab')
    close()
    lost.edit = () => {}
    cloud.line = 'good'
    meanwhile()
    const left = kept
    vi.clearAllTimers()
    kept = left
    const copy = open()
    expect([copy.text(), copy.standing.get().shown.text]).toEqual(['ab', 'ab'])
    await pass(700)
    expect(copy.standing.get().state).toBe(state)
  })

  test('a save that was on its way is nobody else’s', async () => {
    const copy = open({ write: (text, over) => ways.write(text, over).then(() => new Promise(() => {})) })
    type(copy, 'a')
    await pass(700)
    type(copy, 'ab')
    close()
    const again = open()
    await pass(700)
    expect([again.standing.get().state, cloud.text]).toEqual(['same', 'ab'])
  })
})

test('what could not be saved on leaving is told, but to nobody who signs in later', async () => {
  const tellLeft = vi.fn()
  const copy = open({ tellLeft })
  const leave = copy.open()
  cloud.isGone = true
  type(copy, 'a')
  leave()
  await pass(0)
  expect(tellLeft).toHaveBeenCalledWith(expect.objectContaining({ state: 'gone' }), 'a')

  cloud.isGone = false
  const other = open({ tellLeft })
  const leaveOther = other.open()
  type(other, 'secret')
  kept = null
  runSignOutReset()
  leaveOther()
  await pass(90_000)
  expect([tellLeft.mock.calls.length, cloud.text, kept]).toEqual([1, 'old', null])
})

test.each<[string, Partial<typeof cloud>, number, CopyState[]]>([
  ['once the record is gone', { isGone: true }, 0, ['failed', 'gone']],
  ['once nobody can change the record', { isLocked: true }, 0, ['failed', 'locked']],
  ['once, though they leave in the middle of a new attempt', { isGone: true }, 5000, ['gone']],
])('whoever was told that their words wait hears %s', async (_, end, stays, told) => {
  const tellLeft = vi.fn()
  const copy = open({ tellLeft })
  const leave = copy.open()
  cloud.line = 'down'
  type(copy, 'a')
  void copy.save()
  if (!stays) leave()
  await pass(0)
  Object.assign(cloud, { line: 'good', ...end })
  if (stays) {
    vi.advanceTimersByTime(stays)
    leave()
  }
  await pass(30_000)
  cloud.isGone = true
  await pass(90_000)
  expect(tellLeft.mock.calls.map(([{ state }]) => state)).toEqual(told)
})

test('a lost answer is told only where the words are not there', async () => {
  const tellLeft = vi.fn()
  const copy = open({ tellLeft })
  const states = new Set<CopyState>()
  copy.standing.subscribe(() => states.add(copy.standing.get().state))
  for (const [how, text, told] of [
    ['mute', 'a', 0],
    ['down', 'ab', 1],
  ] as const) {
    const leave = copy.open()
    type(copy, text)
    cloud.line = how
    leave()
    if (how === 'mute') cloud.line = 'good'
    // oxlint-disable-next-line no-await-in-loop -- one visit after the other
    await pass(0)
    expect([tellLeft.mock.calls.length, states.has('failed'), cloud.text]).toEqual([told, told === 1, 'a'])
  }
})

test('two changes that don’t meet need no question', async () => {
  const merge = (base: string, mine: string, theirs: string) =>
    mine.startsWith(base) ? theirs + mine.slice(base.length) : undefined
  const copy = open({ merge })
  colleague('older')
  type(copy, 'old!')
  await pass(700)
  expect([cloud.text, copy.standing.get().shown]).toEqual(['older!', { text: 'older!', version: 1 }])
})

test('whoever comes back to a record whose copy has ended writes in a new one', async () => {
  openWorkingCopy('record', { text: 'old', revision: 1 }, ways)
  endWorkingCopy('record')
  type(openWorkingCopy('record', { text: 'old', revision: 1 }, ways), 'a')
  await pass(700)
  expect(cloud.text).toBe('a')
})
