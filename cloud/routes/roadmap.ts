/*
 * Reads and saves a project's roadmap, links cards to its deliverables, proposes new phases and
 * opens the next one. Saves are guarded by a revision number and card links by the link that the
 * caller expects, so stale writes are turned away. Opening a phase runs in cloud.play, and its log
 * and status stay in unlocks under the project row. The status and progress routes read them from
 * there.
 */
import type { CardLinkItem, CardLinkReply, UnlockStatus } from '../../renderer/api/roadmap.ts'
import { Refusal, type Routes } from '../server/api.ts'
import { cards, cardsOf, changeCard } from '../projects/cards.ts'
import { EventLog } from '../server/event-log.ts'
import { fieldsOf, numberIn, recordsOf } from '../server/input.ts'
import { phasesIn, playPhase } from '../work/phase-work.ts'
import { plannedPhases } from '../work/prepared-plan.ts'
import { projectOf, type ProjectRow } from '../projects/projects.ts'
import { roadmapProgress } from '../work/roadmap-progress.ts'

const LINK = { cardId: 'text', deliverableId: 'text?', expectedDeliverableId: 'text?' } as const

const routes: Routes = (api, cloud) => {
  const at = '/projects/:projectId'
  /** The last opening of a phase, for whoever comes back to it. */
  const unlocks = new WeakMap<ProjectRow, { log: EventLog; phaseName: string; status: UnlockStatus['status'] }>()

  api.workspace.get(`${at}/roadmap`, 'project.read', (call) => ({ ...projectOf(call).roadmap, phaseColumnMap: {} }))
  api.workspace.patch(`${at}/roadmap`, 'project.update', (call) => {
    const project = projectOf(call)
    const phases = phasesIn(call.body) ?? project.roadmap.phases
    // If two people have loaded revision 4, the first save makes it 5, and the second still
    // expects 4 and is refused. The comparison is strict, so a body without the number is refused
    // as well.
    if (call.body['expectedRevision'] !== project.roadmap.revision)
      throw new Refusal(409, 'ROADMAP_REVISION_CONFLICT', 'Somebody saved a newer roadmap.')
    project.roadmap = { phases, revision: project.roadmap.revision + 1 }
    return project.roadmap
  })

  api.workspace.put(`${at}/roadmap/card-links`, 'task.update', (call): CardLinkReply => {
    const { id: projectId, roadmap } = projectOf(call)
    const items = recordsOf<CardLinkItem>(call.body, 'items', LINK) ?? []
    // Deliverable ids from all phases, so that a card can be linked to any phase of this roadmap
    // but not to an id from elsewhere.
    const known = new Set(roadmap.phases.flatMap(({ deliverables }) => deliverables.map(({ id }) => id)))
    const link = ({ cardId = '', deliverableId = null, expectedDeliverableId = null }: Partial<CardLinkItem>) => {
      const card = cards(cloud).get(cardId)
      // Covers a card that is missing or in another project, and a deliverable that the roadmap
      // does not have. A null deliverable skips the second test, because it removes the link.
      if (card?.projectId !== projectId || (deliverableId && !known.has(deliverableId))) return 'rejected'
      // The card changes only if its link is still the one the caller saw. Items are handled in
      // order, so a card listed twice must expect, the second time, what the first item set.
      if (card.roadmapDeliverableId !== expectedDeliverableId) return 'conflict'
      changeCard(cloud, cardId, { roadmapDeliverableId: deliverableId })
      return 'linked'
    }
    // Each item gets its own outcome, and a rejected one does not hold up the rest.
    return { results: items.map((item) => ({ cardId: item.cardId ?? '', outcome: link(item) })) }
  })

  api.workspace.post(`${at}/generate-roadmap`, 'ai.use', async (call) => {
    const project = projectOf(call)
    const { feedback } = fieldsOf<{ feedback: string }>(call.body, { feedback: 'text' })
    await cloud.pause(2)
    // A proposal: it counts once somebody has looked it through and saved it.
    // Phases with cards in them stay: those cards would lose their place.
    const used = new Set(cardsOf(cloud, project.id).map(({ roadmapDeliverableId }) => roadmapDeliverableId))
    const kept = project.roadmap.phases.filter(({ deliverables }) => deliverables.some(({ id }) => used.has(id)))
    const names = new Set(kept.map(({ name }) => name))
    const planned = plannedPhases(project.name, call.workspace.locale, feedback)
    // Kept phases come first, and a planned phase with the same name gives way. If "Design" is
    // kept and "Design" and "Build" are planned, the proposal is the old "Design" followed by the
    // new "Build".
    return { phases: [...kept, ...planned.filter(({ name }) => !names.has(name))] }
  })
  api.workspace.get(`${at}/phase-tracking`, 'project.read', (call) => projectOf(call).tracking)
  api.workspace.get(`${at}/roadmap-progress`, 'project.read', (call) => roadmapProgress(cloud, projectOf(call)))

  api.workspace.post(`${at}/unlock-next-phase`, 'ai.use', (call) => {
    const project = projectOf(call)
    // The phase after the current one: at index 0 this opens index 1. Past the last phase the
    // lookup gives undefined, which is refused below.
    const phaseIndex = project.tracking.currentPhaseIndex + 1
    const phase = project.roadmap.phases[phaseIndex]
    if (!phase) throw new Refusal(409, 'PHASE_NOT_FOUND', 'There is no phase left.')
    // No await lies between this check and the entry set below, so two requests cannot open the
    // same phase side by side.
    if (unlocks.get(project)?.status === 'running')
      throw new Refusal(409, 'PHASE_UNLOCK_RUNNING', 'The phase is being opened already.')
    const log = new EventLog()
    // The work below changes this same object, which is how the status route comes to see
    // completed.
    const unlock = { log, phaseName: phase.name, status: 'running' as UnlockStatus['status'] }
    unlocks.set(project, unlock)
    cloud.play(async () => {
      await playPhase(cloud, log, { project, phase, userId: call.user.id, language: call.workspace.locale })
      // The tracking moves on only after the phase has been played, so until then readers still
      // see the previous phase as the current one.
      const executedPhases = [...project.tracking.executedPhases, phaseIndex]
      project.tracking = { currentPhaseIndex: phaseIndex, executedPhases }
      unlock.status = 'completed'
      const assigned = { agentsAssigned: 2, pipelinesAssigned: 1, assignmentPending: 1 }
      log.add('complete', { executedPhases, phaseIndex, ...assigned })
      log.end()
    })
    return log.serve(call.response)
  })
  api.workspace.get(`${at}/unlock-next-phase/status`, 'project.read', (call): UnlockStatus => {
    const unlock = unlocks.get(projectOf(call))
    if (!unlock) return { status: 'idle', eventIndex: 0 }
    // The index is the number of events logged so far, so a client can tell how far the work has
    // come.
    return { status: unlock.status, eventIndex: unlock.log.events.length, phaseName: unlock.phaseName }
  })
  api.workspace.get(`${at}/unlock-next-phase/progress`, 'project.read', (call) => {
    const unlock = unlocks.get(projectOf(call))
    if (!unlock) throw new Refusal(404, 'NOT_FOUND', 'No phase is being opened.')
    return unlock.log.serve(call.response, numberIn(call.query['lastIndex'], 0))
  })
}
export default routes
