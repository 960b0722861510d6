import { expect, it } from 'vitest'
import { answer, AT, fakeCloud } from '../../tests/support/api-calls.ts'
import { listCards, updateCard } from './cards.ts'
import { getProjectRoadmap, saveProjectRoadmap } from './roadmap.ts'

fakeCloud()

const IN = [...AT, 'p'] as const
const step = { id: 's', title: 'Sand the deck', done: false, order: 0 }
const phase = {
  ...{ id: 'f', name: 'Build', description: '', estimatedDuration: '' },
  deliverables: [{ id: 'd', title: 'Deck' }],
}

it('shows a list that came without some of its rows, and never saves it in the place of the stored one', async () => {
  const rename = () => updateCard(...IN, 'c', { title: 'New' })
  const tick = () => updateCard(...IN, 'c', { checklist: [{ ...step, done: true }] })
  answer({ body: [{ id: 'c', checklist: [null, step] }] })
  expect((await listCards(...IN))[0]!.checklist).toEqual([step])
  await expect(tick()).rejects.toThrow()
  answer({ body: {} })
  await rename()
  answer({ body: [{ id: 'c', checklist: [step] }] })
  await listCards(...IN)
  answer({ body: {} })
  await tick()
  answer({ body: [{ id: 'c', checklist: [step, { ...step, title: null }] }] })
  await listCards(...IN)
  await expect(tick()).rejects.toThrow()

  const save = async () => saveProjectRoadmap(...IN, { phases: [phase], expectedRevision: 1 })
  answer({ body: { phases: [{ ...phase, deliverables: [...phase.deliverables, null] }] } })
  expect(await getProjectRoadmap(...IN)).toEqual({ phases: [phase] })
  await expect(save()).rejects.toThrow()
})
