import { expect, it, vi } from 'vitest'
import { playRound, type Rules } from '../../../../tests/support/cockpit/play-round.ts'
import { createVirtualTime } from '../../../../tests/support/cockpit/virtual-time.ts'

/** Each with chances of its own. Raise it after a change of how views are kept. */
const ROUNDS = 40

async function play(rules: Rules) {
  const total = { edits: 0, conflicts: 0 }
  for (let seed = 1; seed <= ROUNDS; seed++) {
    const time = createVirtualTime()
    vi.stubGlobal('setTimeout', time.setTimeout)
    vi.stubGlobal('clearTimeout', time.clearTimeout)
    const { faults, edits, conflicts } = await playRound(seed, time.pass, rules).finally(() => vi.unstubAllGlobals())
    expect(faults, `round ${seed}`).toEqual([])
    total.edits += edits
    total.conflicts += conflicts
  }
  return total
}

const PAIR = ['ada', 'marc']
it.each<[string, Rules]>([
  ['hurried, answers late, lost and out of order', { people: PAIR }],
  ['calm', { people: PAIR, isCalm: true }],
  ['calm, news held back while editing', { people: PAIR, isCalm: true, newsWait: true }],
])('two people, %s: what somebody made stays or is spoken of', async (_, rules) => void (await play(rules)))

it.each<[string, Rules]>([
  ['answers lost', { people: ['ada'], restores: false }],
  ['older layouts restored', { people: ['ada'], isCalm: true }],
])('one person, %s: never in conflict with themselves', async (_, rules) =>
  expect((await play(rules)).conflicts).toBe(0),
)
