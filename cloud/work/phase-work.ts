/*
 * Turns the phases of a roadmap into cards on a project's board. `phasesIn` reads edited phases
 * from a request body and fills gaps with defaults, which stand before the spread so that given
 * values win. `playPhase` then adds the cards of one phase with a pause before each, telling both
 * the project's listeners and the event log as it goes.
 */
import type { RoadmapDeliverable, RoadmapPhase } from '../../renderer/api/roadmap.ts'
import { recordEvent } from '../projects/card-talk.ts'
import { placeInColumn } from '../projects/card-places.ts'
import { addCard, toCard } from '../projects/cards.ts'
import type { Cloud } from '../server/cloud.ts'
import type { EventLog } from '../server/event-log.ts'
import { recordsOf } from '../server/input.ts'
import { columnsOfScope, defaultScopeOf, tellProject, type ProjectRow } from '../projects/projects.ts'

/**
 * Each deliverable becomes one card for each of these parts, so two deliverables make six cards.
 */
const PARTS = {
  en: ['Agree on what it has to do', 'Build a first version', 'Try it with two people'],
  fr: ["Se mettre d'accord sur le besoin", 'Construire une première version', "L'essayer avec deux personnes"],
}

const PHASE = { id: 'text', name: 'text', description: 'text', estimatedDuration: 'text' } as const
const DELIVERABLE = { id: 'text', title: 'text', description: 'text', priority: ['low', 'medium', 'high'] } as const

/** The phases that somebody edited; what they left out gets its usual value. */
export const phasesIn = (body: Record<string, unknown>): RoadmapPhase[] | undefined =>
  recordsOf<RoadmapPhase>(body, 'phases', { ...PHASE, deliverables: 'records' })?.map((phase) => ({
    id: crypto.randomUUID(),
    name: '',
    description: '',
    estimatedDuration: '',
    ...phase,
    deliverables: (recordsOf<RoadmapDeliverable>({ ...phase }, 'deliverables', DELIVERABLE) ?? []).map(
      (deliverable) => ({ id: crypto.randomUUID(), title: '', priority: 'medium', ...deliverable }),
    ),
  }))

/** Creates the cards of a phase one after the other, as the planning model does, and reports each. */
export async function playPhase(
  cloud: Cloud,
  log: EventLog,
  work: { project: ProjectRow; phase: RoadmapPhase; userId: string; language: 'fr' | 'en' },
) {
  const { project, phase, userId, language } = work
  log.add('phase_started', { phaseName: phase.name })
  // All cards go to the first column of the default scope; a board without columns gives null
  // below, and the cards are still made.
  const [first] = columnsOfScope(cloud, defaultScopeOf(cloud, project.id)?.id)
  for (const { id, title, priority } of phase.deliverables)
    for (const part of PARTS[language]) {
      await cloud.pause(0.3)
      // English drops the space before the colon: "Login : Build a first version" becomes "Login:
      // Build a first version".
      const taskTitle = `${title} : ${part}`.replace(' :', language === 'fr' ? ' :' : ':')
      const row = addCard(cloud, {
        projectId: project.id,
        creatorId: userId,
        title: taskTitle,
        priority,
        roadmapDeliverableId: id,
      })
      placeInColumn(cloud, row, first?.id ?? null)
      recordEvent(cloud, {
        projectId: project.id,
        cardId: row.id,
        actorId: userId,
        type: 'task_created',
        summary: taskTitle,
      })
      // Sent after the card has been placed and its event recorded, so listeners who look it up
      // find both done.
      tellProject(cloud, project.id, 'card:created', { card: toCard(cloud, row) })
      log.add('task_created', { taskTitle })
    }
}
