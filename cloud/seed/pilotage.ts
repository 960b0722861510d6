/*
 * Builds a cockpit for each place out of the tables of lines. Sprint and priorities come first
 * because the missions store their ids; to-dos, decisions and insights follow, and the event
 * history comes last, since it needs the ids of what it tells about. Runs and proposals are read
 * from the cloud, not created here.
 */
import type { Cloud } from '../server/cloud.ts'
import {
  addCockpitEvent,
  briefings,
  cockpitMissions,
  decisions,
  insights,
  missionAttentions,
  priorities,
  proposalEvent,
  sprints,
  standingOrders,
  todos,
} from '../pilotage/pilotage.ts'
import { missions } from '../agents/missions.ts'
import { proposals } from '../agents/proposals.ts'
import type { Seed } from '../server/seeds.ts'
import { agentUserId, type SeedAgent } from './agents.ts'
import { daysFromNow, PEOPLE } from './ids.ts'
import { DECISIONS, HISTORY, INSIGHTS, MISSIONS, ORDERS, TODOS } from './pilotage-lines.ts'
import { PLACES, seedId, type SeedPlace } from './plan.ts'
import type { Both, Who } from './project-lines.ts'
import { pickIn } from '../server/words.ts'

function sowCockpit(cloud: Cloud, place: SeedPlace, number: number) {
  const { workspaceId, cards } = place
  const say = pickIn(place.language)
  // People are tried first, and any other key is taken for an agent of this place. A key found in
  // both would mean the person.
  const idOf = (who: Who) => (who in PEOPLE ? PEOPLE[who as keyof typeof PEOPLE] : agentUserId(place, who as SeedAgent))
  // Computed from place and position, so a mission can be referred to before it has been added.
  // The first place uses group 50, the next 51, which keeps their missions apart.
  const missionId = (at: number) => seedId(50 + number, at)

  const sprint = sprints(cloud).add({
    workspaceId,
    name: say(['Sprint 14', 'Sprint 14']),
    goal: say(['Everybody can buy in three steps.', 'On achète en trois étapes.']),
    startsAt: daysFromNow(-8),
    totalDays: 14,
    isOver: false,
  })
  // The first three have to be the active ones: missions are dealt out over positions 0 to 2, so
  // the deferred and the completed priority stay without any.
  const wanted: ['active' | 'deferred' | 'completed', ...Both][] = [
    ['active', 'Sell more with less', 'Vendre plus avec moins'],
    ['active', 'An app that never loses anything', 'Une application qui ne perd rien'],
    ['active', 'Customers who stay', 'Des clients qui restent'],
    ['deferred', 'A second language', 'Une deuxième langue'],
    ['completed', 'Safe sign-in', 'Une connexion sûre'],
  ]
  const priorityIds = wanted.map(
    ([status, ...label], position) => priorities(cloud).add({ workspaceId, status, position, label: say(label) }).id,
  )

  for (const [at, line] of MISSIONS.entries()) {
    const isDone = line.status === 'done'
    // A card decides the linked project before the line's own project does; the relaunch has no
    // card and gets the web project. The run ids come from existing missions of agents whose card
    // is named in runsOn, and without that key the list is empty. Blocked missions were last
    // changed two days ago, the others zero to three days ago by position.
    cockpitMissions(cloud).add({
      id: missionId(at),
      workspaceId,
      objective: say(line.text),
      status: line.status,
      statusMode: line.isProjected ? 'projected' : 'manual',
      blockedReason: line.reason ? say(line.reason) : null,
      module: line.module ? say(line.module) : null,
      position: at,
      priorityId: priorityIds[at % 3] ?? null,
      sprintId: line.isInSprint === false ? null : sprint.id,
      linkedCardId: line.card ? cards[line.card].id : null,
      linkedProjectId: line.card ? cards[line.card].project.id : line.project ? place[line.project].id : null,
      resolutionText: isDone ? say(['Done, and everybody knows.', 'Terminé, et tout le monde le sait.']) : null,
      assignees: line.who.map((who, order) => ({ userId: idOf(who), role: order ? 'contributor' : 'lead' })),
      blockedByIds: (line.blockedBy ?? []).map(missionId),
      runIds: missions(cloud)
        .filter(({ card }) => (line.runsOn ?? []).some((key) => cards[key].id === card?.id))
        .map(({ id }) => id),
      trashedAt: line.trashedDaysAgo ? daysFromNow(-line.trashedDaysAgo) : null,
      createdAt: daysFromNow(-30 + at),
      updatedAt: daysFromNow(line.status === 'blocked' ? -2 : -(at % 4)),
    })
    for (const [kind, status, ...title] of line.asks ?? [])
      missionAttentions(cloud).add({
        workspaceId,
        missionId: missionId(at),
        kind,
        status,
        title: say(title),
        details: null,
        resolutionText: status === 'resolved' ? say(['Yes.', 'Oui.']) : null,
      })
  }

  const todoIds = TODOS.map(
    ([status, mission, ...label], at) =>
      todos(cloud).add({
        workspaceId,
        label: say(label),
        status,
        missionId: mission === null ? null : missionId(mission),
        assigneeIds: at % 3 ? [[PEOPLE.ada, PEOPLE.marc, PEOPLE.lea][at % 3]!] : [],
        blockedReason: status === 'blocked' ? say(['Waits for an answer.', 'Attend une réponse.']) : null,
        createdAt: daysFromNow(-at),
      }).id,
  )
  const decisionIds = DECISIONS.map(
    ([status, title, impact], at) =>
      decisions(cloud).add({
        workspaceId,
        title: say(title),
        impact: impact && say(impact),
        status,
        decidedBy: status === 'proposed' ? null : { name: 'Ada Lindqvist' },
        decidedAt: status === 'proposed' ? null : daysFromNow(-at),
        createdAt: daysFromNow(-at - 2),
      }).id,
  )
  // Position, agent and action are taken out here so that the spread below carries just type,
  // severity and target type into the row.
  for (const [{ at, agent, action, ...more }, title, description, impact] of INSIGHTS) {
    // Compared with undefined because 0 is a valid position: the first insight is about the
    // checkout, mission 0.
    const targetId = at === undefined ? (agent ? agentUserId(place, agent) : undefined) : missionId(at)
    insights(cloud).add({
      ...more,
      workspaceId,
      title: say(title),
      description: say(description),
      confidence: more.severity,
      reasoning: say(['Read from the events of the last week.', 'Lu dans les événements de la semaine passée.']),
      source: 'activity',
      ...(impact && { estimatedImpact: say(impact) }),
      ...(targetId && { targetId }),
      ...(action && { action: { ...action, label: say(['Get a briefing', 'Obtenir une synthèse']) } }),
    })
  }
  // The position doubles as the age of the last run in days, so the first order has none yet and
  // the third ran two days ago.
  for (const [at, [agent, schedule, enabled, ...text]] of ORDERS.entries())
    standingOrders(cloud).add({
      workspaceId,
      agentUserId: agentUserId(place, agent),
      objective: say(text),
      schedule,
      enabled,
      lastRunAt: at ? daysFromNow(-at, 7) : null,
    })
  // Uses the workspace id as its own id, which ties one briefing to each workspace.
  briefings(cloud).add({
    id: workspaceId,
    summary: say([
      'Two objectives stand still, everything else moves.',
      'Deux objectifs sont à l’arrêt, le reste avance.',
    ]),
    highlights: [say(['The pictures have moved.', 'Les images ont déménagé.'])],
    concerns: [say(['The checkout waits for a decision.', 'Le panier attend une décision.'])],
    suggestedActions: [say(['Choose the payment provider.', 'Choisir le prestataire de paiement.'])],
    generatedAt: daysFromNow(-4, 8),
  })

  // Ids and names are parallel lists in the order of the tables, so one index finds both the
  // record and its title.
  const targets = {
    todo: { ids: todoIds, names: TODOS.map(([, , ...label]) => label) },
    decision: { ids: decisionIds, names: DECISIONS.map(([, title]) => title) },
    mission: { ids: MISSIONS.map((_, at) => missionId(at)), names: MISSIONS.map(({ text }) => text) },
  }
  const waiting = proposals(cloud).filter((row) => row.workspaceId === workspaceId && row.status === 'pending')
  // Six rounds through the 14 lines give 84 events.
  for (let at = 0; at < HISTORY.length * 6; at++) {
    const [eventType, who, metadata] = HISTORY[at % HISTORY.length]!
    // The gaps grow with the square of the position: the events lie 4 minutes, 38 minutes and, at
    // position 10, about 19 hours back. The last one, at 83, is some 44 days old.
    const createdAt = new Date(Date.now() - (at * at * 9 + at * 25 + 4) * 60_000).toISOString()
    const [kind] = eventType.split('_')
    // With no pending proposal the remainder is NaN and the lookup undefined, so the event falls
    // through and is told about a mission instead.
    const proposal = kind === 'proposal' && waiting[at % waiting.length]
    if (proposal) {
      addCockpitEvent(cloud, { ...proposalEvent(proposal, 'proposal_created', proposal.actorId), createdAt })
      continue
    }
    const targetType = kind === 'todo' || kind === 'decision' ? kind : 'mission'
    const { ids, names } = targets[targetType]
    const about = (at * 5) % ids.length
    addCockpitEvent(cloud, {
      workspaceId,
      eventType,
      actorId: idOf(who),
      targetType,
      targetId: ids[about]!,
      metadata: { [targetType === 'mission' ? 'objective' : 'title']: say(names[about]!), ...metadata },
      createdAt,
    })
  }
}

/**
 * The agent missions and pending proposals read above must already be in the cloud; otherwise the
 * run lists stay empty and proposal events turn into mission events.
 */
export const needs = ['agents', 'chat', 'directory', 'missions']

const sow: Seed = (cloud) => {
  for (const [number, place] of PLACES.entries()) sowCockpit(cloud, place, number)
}
export default sow
