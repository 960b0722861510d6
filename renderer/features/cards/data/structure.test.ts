import { expect, it, vi } from 'vitest'
import { deferred } from '../../../../tests/support/deferred.ts'
import type { CardAiStructure } from '../../../api/card-structure.ts'
import type { Card } from '../../../api/cards.ts'
import { sortedChecklist } from '../logic/checklist.ts'
import {
  applySteps,
  DEFAULT_DOCUMENT_SELECTION,
  missingSubtasks,
  newStructure,
  screenBefore,
  stepsToReplace,
  structureAfter,
} from '../logic/structure.ts'
import { createStructureSaver } from './structure.ts'

const CARD = {
  title: 'Checkout',
  description: '',
  checklist: [
    { id: 'b', title: 'Second', done: false, order: 1 },
    { id: 'a', title: 'First', done: true, order: 0 },
  ],
} as unknown as Card
const begun = newStructure(CARD, { subtaskTitles: ['Draw it'], scopeId: null, columnName: 'To do' })
const round = { roundNumber: 1, questions: [], answers: {}, readiness: null }
const step = { context: begun.context, selection: DEFAULT_DOCUMENT_SELECTION }

it('goes from the card over questions to a proposal, and back', () => {
  expect(begun.context).toMatchObject({ title: 'Checkout', checklist: ['First', 'Second'], depth: 3, columnId: null })
  // Without a round there is nothing to answer.
  expect(structureAfter(begun, { type: 'answered', answers: { q: 'yes' } })).toBe(begun)
  const refining = structureAfter(structureAfter(begun, { type: 'refine', ...step }), {
    type: 'refined',
    state: { status: 'ready_for_proposal', refinementRounds: [round] },
  })
  const answered = structureAfter(refining, { type: 'answered', answers: { q: 'yes' } })
  expect(answered).toMatchObject({ status: 'ready_for_proposal', refinementRounds: [{ answers: { q: 'yes' } }] })
  const proposal = { description: 'Plan', checklist: [], subtasks: [] }
  const proposed = structureAfter(answered, { type: 'proposed', proposal })
  expect([proposed.status, screenBefore('result', proposed)]).toEqual(['proposal', 'refinement'])
  const anew = structureAfter(proposed, { type: 'generate', ...step })
  expect(anew).toMatchObject({ proposal: null, status: 'proposal', refinementRounds: [] })
  expect(screenBefore('result', anew)).toBe('context')
})

it('leaves a step that the card has already as done as it is', () => {
  const chosen = ['First', 'Third'].map((title, order) => ({ title, done: false, order }))
  const replaced = stepsToReplace(CARD, chosen).map(({ id }) => id)
  expect(replaced).toEqual(['b'])
  const applied = (steps: typeof chosen, gone: string[]) => applySteps(steps, gone)(sortedChecklist(CARD))
  expect(applied(chosen, replaced)).toMatchObject([
    { id: 'a', done: true },
    { title: 'Third', done: false },
  ])
  expect(applied(chosen.slice(1), replaced).map(({ title }) => title)).toEqual(['First', 'Third'])
  // One of which the person wasn't told stays, such as a colleague's of just now.
  expect(applied(chosen, []).map(({ title }) => title)).toEqual(['Second', 'First', 'Third'])
})

it('leaves out the subtasks that a broken attempt has written', () => {
  expect(missingSubtasks([{ title: 'Draw it ' }], [{ title: 'Draw it' }, { title: 'Show it' }])).toEqual([
    { title: 'Show it' },
  ])
})

it('saves the newest record after the one on its way, also when that one fails', async () => {
  const saver = createStructureSaver()
  const record = (depth: number): CardAiStructure => ({ ...begun, context: { ...begun.context, depth } })
  const records = [1, 2, 3].map(record)
  const ends = [deferred(), deferred()]
  let at = 0
  const save = vi.fn<(saved: CardAiStructure) => Promise<void>>(() => ends[at++]!.promise)
  for (const one of records) saver.save(one, save)
  ends[0]!.reject(new Error('offline'))
  await vi.waitFor(() => expect(save).toHaveBeenCalledTimes(2))
  expect(save.mock.lastCall).toEqual([records[2]])
  expect(saver.draft.get()).toBe(records[2])
  ends[1]!.resolve()
  await vi.waitFor(() => expect(saver.draft.get()).toBeNull())
  expect(save).toHaveBeenCalledTimes(2)
})
