/*
 * Checks in which order a card's changes are sent, what is in them, and what is shown meanwhile.
 * The fake cloud leaves each save open until the test calls `answer`, so further changes pile up
 * behind it. `cloud` has a patch as soon as it is sent, `stored` only once it is answered.
 */
import { expect, it } from 'vitest'
import type { Card, CardPatch } from '../../../api/cards.ts'
import { patchChange } from '../logic/patches.ts'
import { createCardSaver } from './card-saver.ts'
import { checklistChange } from './checklist.ts'
import { checklistChanges } from '../logic/checklist.ts'

const steps = (...done: boolean[]) =>
  done.map((isDone, at) => ({ id: `${at}`, title: `${at}`, done: isDone, order: at }))
const doneIn = ({ checklist }: Pick<CardPatch, 'checklist'>) => checklist?.map(({ done }) => done)

/** A cloud that answers when it is told to, and the saver of a card with three steps. */
function slowCloud() {
  let cloud = {
    checklist: steps(false, false, false),
    labelIds: [],
    priority: null,
    customFields: {},
  } as never as Card
  /** What the page knows of it. */
  let stored = cloud
  const sent: CardPatch[] = []
  // One is enough, because the saver has no more than one save under way.
  let settle: (error?: Error) => void = () => {}
  const saver = createCardSaver({
    stored: () => stored,
    send: (patch) =>
      new Promise<void>((done, fail) => {
        sent.push(patch)
        const before = cloud
        cloud = { ...cloud, ...patch } as Card
        settle = (error) => {
          if (error) {
            cloud = before
            return fail(error)
          }
          stored = cloud
          done()
        }
      }),
  })
  const answer = async (error?: Error) => {
    settle(error)
    // Lets the saver take up the result and send the next change, which puts a new `settle` in
    // place for the next `answer`.
    await new Promise((done) => setTimeout(done))
  }
  return {
    saver,
    sent,
    answer,
    // Every change that is not saved yet, laid over the stored card, oldest first.
    shown: () => saver.changes.get().reduce((card, change) => change.show(card), stored),
    /** An agent's change, which an event tells at once. */
    tell: (patch: CardPatch) => (stored = cloud = { ...cloud, ...patch } as Card),
  }
}
const tick = (id: string) => checklistChange(checklistChanges.change(id, { done: true }))
const set = (patch: CardPatch) => patchChange(patch, [])

it('keeps every tick of a slow cloud, and that of an agent meanwhile', async () => {
  const { saver, sent, answer, shown, tell } = slowCloud()
  for (const id of ['0', '1']) void saver.save(tick(id))
  expect(doneIn(shown())).toEqual([true, true, false])
  tell({ checklist: steps(true, false, true) })
  await answer()
  await answer()
  // The first tick went out before the agent's. The second is made to the list as it stands after
  // the agent's tick, true, false, true, so it sends three times true instead of undoing step 2.
  expect(sent.map(doneIn)).toEqual([
    [true, false, false],
    [true, true, true],
  ])
  expect(doneIn(shown())).toEqual([true, true, true])
})

it('sends only the newest of what waits, and one field after the other', async () => {
  const { saver, sent, answer } = slowCloud()
  const saves = [{ priority: 'low' }, { labelIds: ['a'] }, { labelIds: ['a', 'b'] }, { customFields: { x: 1 } }, { customFields: { y: 2 } }] as const // prettier-ignore
  const all = saves.map((patch) => saver.save(set(patch as CardPatch)))
  // Five answers for four saves: the last one settles a promise that is already settled, which
  // does nothing.
  for (const _ of saves) await answer() // oxlint-disable-line no-await-in-loop
  await Promise.all(all)
  // The first goes out at once. The two `labelIds` wait side by side and leave as one, with the
  // newer value, while the two custom fields are sent apart.
  expect(sent).toEqual([saves[0], saves[2], saves[3], saves[4]])
})

it('takes back what was refused with all that rests on it, and nothing else', async () => {
  const { saver, answer, shown } = slowCloud()
  const results = Promise.allSettled([{ labelIds: ['a'] }, { priority: 'high' as const }, { labelIds: ['a', 'b'] }].map((patch) => saver.save(set(patch)))) // prettier-ignore
  await answer(new Error('refused'))
  // The third change has the name of the refused one and goes with it unsent, though the priority
  // stood between them. The priority still waits, and so is still shown.
  expect(shown()).toMatchObject({ labelIds: [], priority: 'high' })
  await answer()
  expect((await results).map(({ status }) => status)).toEqual(['rejected', 'fulfilled', 'rejected'])
})
