/*
 * Checks when a saved checklist is sent a second time after news of the same card. Each case
 * records the patches that were sent and plays the news as window events. The answer to the first
 * save mostly carries second 10, and the news is judged by its distance from that.
 */
import { expect, it } from 'vitest'
import type { Card, CardPatch } from '../../../api/cards.ts'
import { saveWithSteps } from './lasting-steps.ts'

/**
 * Always the steps a, b and c; the string names those that are done, so 'ab' leaves only c open.
 */
const steps = (done: string) => ['a', 'b', 'c'].map((id, order) => ({ id, title: id, done: done.includes(id), order }))
const at = (seconds: number, done: string, id = 'card-1') =>
  ({ id, checklist: steps(done), updatedAt: new Date(seconds * 1000).toISOString() }) as Card
const tell = (card: Card) => window.dispatchEvent(new CustomEvent('ws:card:updated', { detail: { card } }))

// News at 10.3 is 300 ms after the answer and within the 2,000 ms that count as the same moment;
// 14 is 4,000 ms after it and too late.
it.each([
  ['a tick that a colleague dropped at the same moment is made again', [at(10.3, 'b')], 'ab'],
  ['what the colleague did later is meant', [at(14, 'b')], null],
  ['an older word and the own echo change nothing', [at(9, ''), at(10, 'a')], null],
  ['another card is another card', [at(10.3, 'b', 'card-2')], null],
])('%s', async (_, news, again) => {
  // The news may overtake the answer to the save, and both orders must end alike.
  for (const isBeforeAnswer of [true, false]) {
    const sent: CardPatch[] = []
    // oxlint-disable-next-line no-await-in-loop -- one after the other
    await saveWithSteps(at(1, ''), { checklist: steps('a') }, async (patch) => {
      sent.push(patch)
      if (isBeforeAnswer && sent.length === 1) news.forEach(tell)
      return at(10, 'a')
    })
    if (!isBeforeAnswer) news.forEach(tell)
    expect(sent.slice(1)).toEqual(again ? [{ checklist: steps(again) }] : [])
  }
})

it('takes news without steps for no news of them', async () => {
  const sent: CardPatch[] = []
  // Step a is missing here, so this save adds it. News without a checklist must not look as if
  // that step had been lost.
  const before = { ...at(1, ''), checklist: steps('').slice(1) }
  await saveWithSteps(before, { checklist: steps('') }, async (patch) => {
    sent.push(patch)
    return at(10, '')
  })
  const { checklist: _, ...news } = at(10.3, '')
  tell(news as Card)
  expect(sent).toHaveLength(1)
})

it('leaves a tick alone that its own maker took back', async () => {
  const sent: CardPatch[] = []
  const save = (answer: Card) => async (patch: CardPatch) => {
    sent.push(patch)
    return answer
  }
  await saveWithSteps(at(1, ''), { checklist: steps('a') }, save(at(10, 'a')))
  await saveWithSteps(at(10, 'a'), { checklist: steps('') }, save(at(10.5, '')))
  // The first save ticked a and the second cleared it. This echo must not bring the tick back.
  tell(at(10.5, ''))
  expect(sent).toHaveLength(2)
})
