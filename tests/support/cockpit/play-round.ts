import { isSame } from '../../../renderer/core/is-same.ts'
import type { CockpitView } from '../../../renderer/api/cockpit-views.ts'
import { createScriptedCloud, type Fate } from './scripted-cloud.ts'
import { invite } from './visitor.ts'
import { createWitness } from './witness.ts'

export interface Rules {
  people: string[]
  /** Each person changes something every five seconds, and every answer comes soon. */
  isCalm?: boolean
  /** A colleague's changes are not shown while somebody edits. */
  newsWait?: boolean
  restores?: boolean
}

export interface World {
  rules: Rules
  chance: ReturnType<typeof chanceFrom>
  fate(isLayout: boolean): Fate
  /** Nobody does anything any more, and every answer comes. */
  isOver(): boolean
}

/** The same numbers for the same seed, so that a round that fails can be played again. */
function chanceFrom(seed: number) {
  let state = seed
  const next = () => {
    state = (state + 0x6d2b79f5) | 0
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state)
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32
  }
  return { upTo: (end: number) => Math.floor(next() * end), onceIn: (times: number) => next() * times < 1 }
}

const viewOf = (id: string): CockpitView => ({
  id,
  name: id,
  layout: { items: [{ i: 'first', widgetType: 'note' }] },
  isDefault: false,
  visibility: 'shared',
  projectId: null,
  order: 0,
  createdById: 'ada',
  updatedAt: '2027-01-01T00:00:00.000Z',
})

/** Lets people work at random while the cloud answers as it likes, then waits until all is quiet. */
export async function playRound(seed: number, pass: (ms: number) => Promise<void>, rules: Rules) {
  const chance = chanceFrom(seed)
  const witness = createWitness()
  const cloud = createScriptedCloud([viewOf('studio'), viewOf('week')], witness.stored)
  let isOver = false

  function fate(isLayout: boolean): Fate {
    const slowest = rules.isCalm ? 70 : 400
    const ways = { there: 1 + chance.upTo(slowest), back: 1 + chance.upTo(slowest) }
    if (isOver || rules.isCalm || !chance.onceIn(4)) return { ...ways, ends: 'answered' }
    const ends = ['refused', 'request lost', 'answer lost', 'silence', 'late'] as const
    // Only a layout's token keeps it from arriving after newer changes.
    return { ...ways, ends: ends[chance.upTo(isLayout ? 5 : 4)]! }
  }

  for (const view of cloud.views.values()) cloud.keep(view.id, view.layout!)
  const visitors = rules.people.map((person) =>
    invite(person, cloud, witness, { rules, chance, fate, isOver: () => isOver }),
  )
  for (let step = 0; step < 40; step++) {
    visitors[chance.upTo(visitors.length)]!.act()
    await pass(chance.upTo(rules.isCalm || chance.onceIn(5) ? 5_000 : 400))
  }
  isOver = true
  await pass(120_000)
  for (const visitor of visitors) void visitor.read()
  await pass(5_000)

  for (const visitor of visitors)
    for (const { isRestoring, saveStatus, ...view } of visitor.all()) {
      const { updatedAt: _token, ...there } = cloud.views.get(view.id)!
      if (isRestoring || saveStatus !== 'idle' || !isSame(view, there))
        witness.faults.push(`${view.id} shows otherwise`)
    }
  const conflicts = visitors.reduce((sum, visitor) => sum + visitor.conflicts(), 0)
  return { ...witness.ends([...cloud.views.values()].map(({ layout }) => layout)), conflicts }
}
