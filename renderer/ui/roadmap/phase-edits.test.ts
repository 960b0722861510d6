import { expect, it } from 'vitest'
import type { RoadmapPhase } from '../../api/roadmap.ts'
import { addDeliverable, movePhase, newPhase, phasesToSave, updateDeliverable, updatePhase } from './phase-edits.ts'

const phase = (id: string, ...titles: string[]) =>
  ({
    id,
    name: id,
    description: '',
    estimatedDuration: '',
    deliverables: titles.map((title) => ({ id: `d-${id}-${title}`, title, priority: 'high', effort: 3 })),
    budget: 100,
  }) as RoadmapPhase

it('keeps what it does not know, and the list that it was given', () => {
  const phases = [phase('a', 'x', 'y'), phase('b')]
  const before = structuredClone(phases)
  expect(updatePhase(phases, 'b', { name: 'Later' })[1]).toMatchObject({ name: 'Later', budget: 100 })
  expect(updateDeliverable(phases, 'a', 'd-a-x', { title: 'z' })[0]?.deliverables[0]).toMatchObject({
    title: 'z',
    effort: 3,
  })
  expect(phases).toEqual(before)
})

it('moves a phase past its neighbour, and not beyond the ends', () => {
  const ids = (phases: RoadmapPhase[]) => phases.map(({ id }) => id).join('')
  const phases = [phase('a'), phase('b'), phase('c')]
  expect(ids(movePhase(phases, 'a', 1))).toBe('bac')
  expect(ids(movePhase(phases, 'c', -1))).toBe('acb')
  expect(ids(movePhase(phases, 'a', -1))).toBe('abc')
  expect(ids(movePhase(phases, 'c', 1))).toBe('abc')
})

it('gives everything that is added an id of its own, and saves none without a title', () => {
  let phases = [phase('a', 'x')]
  phases = [...phases, newPhase(phases, 'New')]
  phases = [...phases, newPhase(phases, 'New')]
  phases = addDeliverable(phases, 'a')
  phases = addDeliverable(phases, phases[1]?.id ?? '', 'Named')
  const ids = phases.flatMap(({ id, deliverables }) => [id, ...deliverables.map((one) => one.id)])
  expect(new Set(ids).size).toBe(6)
  expect(phasesToSave(phases).map(({ deliverables }) => deliverables.map(({ title }) => title))).toEqual([
    ['x'],
    ['Named'],
    [],
  ])
})
