/*
 * Fills the project of each place with work in progress: two project drafts at different stages
 * and a run that has stopped for a person's input. Both drafts come from the shared plan helpers,
 * so their rounds, readiness and phases take the shape those helpers produce. The run is then
 * altered in place: its cards get stages, two of them get details, and the status comes last. The
 * projects have to exist beforehand, because the run starts from a lookup by id.
 */
import { drafts } from '../projects/project-drafts.ts'
import { advance, ask, startRun } from '../work/orchestration.ts'
import { nextRound, plannedPhases } from '../work/prepared-plan.ts'
import { addToProject, projects } from '../projects/projects.ts'
import type { Seed } from '../server/seeds.ts'
import { agentUserId } from './agents.ts'
import { daysFromNow, PEOPLE } from './ids.ts'
import { PLACES, seedId } from './plan.ts'
import { sayIn } from '../server/words.ts'

/** Projects that are still being thought about, and one that an agent drives. */
export const needs = ['directory', 'projects']

const seed: Seed = (cloud) => {
  for (const [at, place] of PLACES.entries()) {
    const { language, workspaceId } = place
    const say = sayIn(language)
    const common = { workspaceId, ownerId: PEOPLE.ada, recommendedRounds: 3, maxRounds: 5, aiProcessing: false }
    const first = nextRound([], language, false)
    const name = say('Repair workshop', 'Atelier de réparation')
    // The draft's readiness is taken from its one round, so the two agree. Ids count from 1 here
    // and from 11 for the second draft, which keeps them apart for up to ten places.
    drafts(cloud).add({
      ...common,
      id: seedId(30, at + 1),
      framing: {
        name,
        description: say(
          'Customers bring back what broke instead of buying anew.',
          'Les clients rapportent ce qui est cassé au lieu de racheter.',
        ),
        contextDocuments: [],
      },
      refinementRounds: [first],
      currentReadiness: first.readiness,
      roadmap: null,
      status: 'refining',
      updatedAt: daysFromNow(-2, 16),
    })
    const festival = say('Summer festival stand', "Stand du festival d'été")
    // No rounds are kept here. The round made with true just lends its readiness to a draft that
    // already has a roadmap.
    drafts(cloud).add({
      ...common,
      id: seedId(30, at + 11),
      framing: { name: festival, description: '', contextDocuments: [] },
      refinementRounds: [],
      currentReadiness: nextRound([], language, true).readiness,
      roadmap: { phases: plannedPhases(festival, language) },
      status: 'roadmap',
      updatedAt: daysFromNow(-6),
    })

    const project = projects(cloud).get(place.app.id)!
    const run = startRun(cloud, project, {
      objective: say('No draft is lost when the connection is.', 'Aucun brouillon ne se perd quand le réseau tombe.'),
      acceptanceCriteria: [
        say('Drafts survive a restart', 'Les brouillons survivent à un redémarrage'),
        say('Everything is sent within a minute', "Tout est envoyé en moins d'une minute"),
      ],
      orchestratorUserId: agentUserId(place, 'patch'),
      teamUserIds: [agentUserId(place, 'quill'), PEOPLE.nora, PEOPLE.marc],
      concurrency: 3,
      lockedCardIds: [],
      milestoneCardIds: [],
    })
    // Stages go to the first four cards by position, and a shorter run is tolerated here. The
    // assignments below are stricter: Object.assign throws on a missing target, so cards 1 and 3
    // must exist.
    for (const [index, stage] of (['accepted', 'review', 'running', 'human_pending'] as const).entries())
      if (run.cards[index]) run.cards[index].stage = stage
    // One card waits for a look at it, another for a person's own work.
    Object.assign(run.cards[1]!, {
      humanMilestone: true,
      reviewSummary: say('Works on all four phones.', 'Marche sur les quatre téléphones.'),
    })
    // The person who gets the card is added to the project as a member before the card is
    // assigned.
    const reader = language === 'fr' ? PEOPLE.lea : PEOPLE.ada
    addToProject(cloud, project, reader, 'member')
    Object.assign(run.cards[3]!, { assigneeUserId: reader })
    ask(cloud, run)
    advance(run, { status: 'waiting_input' }, { kind: 'waiting_input' })
  }
}
export default seed
