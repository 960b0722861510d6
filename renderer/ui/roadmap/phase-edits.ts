import type { RoadmapDeliverable, RoadmapPhase } from '../../api/roadmap.ts'

type Phases = readonly RoadmapPhase[]

/** Two items that are added within the same millisecond stay two. */
function freshId(prefix: string, taken: readonly { id: string }[]) {
  let number = Date.now()
  while (taken.some(({ id }) => id === prefix + number)) number++
  return prefix + number
}

export const newPhase = (phases: Phases, name: string): RoadmapPhase => ({
  id: freshId('phase-', phases),
  name,
  description: '',
  estimatedDuration: '',
  deliverables: [],
})

/** Cards name their deliverable alone, so its id is its own in the whole roadmap. */
export const newDeliverable = (phases: Phases, title = ''): RoadmapDeliverable => ({
  id: freshId(
    'd-',
    phases.flatMap(({ deliverables }) => deliverables),
  ),
  title,
  priority: 'medium',
})

export const updatePhase = (phases: Phases, phaseId: string, fields: Partial<RoadmapPhase>) =>
  phases.map((phase) => (phase.id === phaseId ? { ...phase, ...fields } : phase))

export const removePhase = (phases: Phases, phaseId: string) => phases.filter(({ id }) => id !== phaseId)

/** Swaps it with its neighbour. */
export function movePhase(phases: Phases, phaseId: string, by: -1 | 1): RoadmapPhase[] {
  const from = phases.findIndex(({ id }) => id === phaseId)
  const [moved, neighbour] = [phases[from], phases[from + by]]
  if (!moved || !neighbour) return [...phases]
  return phases.with(from, neighbour).with(from + by, moved)
}

const changeDeliverables = (
  phases: Phases,
  phaseId: string,
  change: (deliverables: RoadmapDeliverable[]) => RoadmapDeliverable[],
) => phases.map((phase) => (phase.id === phaseId ? { ...phase, deliverables: change(phase.deliverables) } : phase))

export const addDeliverable = (phases: Phases, phaseId: string, title?: string) =>
  changeDeliverables(phases, phaseId, (deliverables) => [...deliverables, newDeliverable(phases, title)])

export const updateDeliverable = (
  phases: Phases,
  phaseId: string,
  deliverableId: string,
  fields: Partial<RoadmapDeliverable>,
) =>
  changeDeliverables(phases, phaseId, (deliverables) =>
    deliverables.map((deliverable) => (deliverable.id === deliverableId ? { ...deliverable, ...fields } : deliverable)),
  )

export const removeDeliverable = (phases: Phases, phaseId: string, deliverableId: string) =>
  changeDeliverables(phases, phaseId, (deliverables) => deliverables.filter(({ id }) => id !== deliverableId))

export const countDeliverables = (phases: Phases) =>
  phases.reduce((sum, { deliverables }) => sum + deliverables.length, 0)

/** What is to be saved: a deliverable that was begun and never named is none. */
export const phasesToSave = (phases: Phases): RoadmapPhase[] =>
  phases.map((phase) => ({ ...phase, deliverables: phase.deliverables.filter(({ title }) => title.trim()) }))
