import { cockpitMissions, sprints } from '../pilotage/pilotage.ts'
import { recordEvent } from '../projects/card-talk.ts'
import { addCard } from '../projects/cards.ts'
import type { Seed } from '../server/seeds.ts'
import { sayIn } from '../server/words.ts'
import { daysFromNow, PEOPLE } from './ids.ts'
import { PLACES, seedId } from './plan.ts'

/** The last three months: what was finished and put away, and the sprints before the current one. */
export const needs = ['directory', 'pilotage', 'projects']

const CUSTOMERS = [
  'Atelier Brume',
  'Maison Calder',
  'Dune & Fils',
  'Ferme des Aulnes',
  'Halden',
  'Oriel Books',
  'Petit Large',
  'Quai Neuf',
  'Ravel Optique',
  'Sorrel Garden',
  'Tovik',
  'Vent d’Est',
]
const WORK = [
  ['Import the products of', 'Importer les produits de'],
  ['First training for', 'Première formation pour'],
  ['Open the shop of', 'Ouvrir la boutique de'],
  ['Answer the first questions of', 'Répondre aux premières questions de'],
] as const
const DAYS = 88
const SPRINT_DAYS = 14

const seed: Seed = (cloud) => {
  for (const place of PLACES) {
    const say = sayIn(place.language)
    const count = CUSTOMERS.length * WORK.length
    for (let at = 0; at < count; at++) {
      const [en, fr] = WORK[at % WORK.length]!
      const assigneeId = [PEOPLE.ada, PEOPLE.lea, PEOPLE.marc][at % 3]!
      const ended = Math.round(DAYS - (at * (DAYS - 1)) / count)
      // Most take some weeks, a few much longer.
      const took = 9 + ((at * 7) % 23) + (at % 11 === 0 ? 20 : 0)
      const endedAt = daysFromNow(-ended, 9 + (at % 8))
      const card = addCard(cloud, {
        projectId: place.customers.id,
        creatorId: PEOPLE.ada,
        title: `${say(en, fr)} ${CUSTOMERS[Math.floor(at / WORK.length)]!}`,
        status: 'done',
        accepted: true,
        archived: true,
        assigneeIds: [assigneeId],
        createdAt: daysFromNow(-ended - took, 9),
        updatedAt: endedAt,
      })
      recordEvent(cloud, {
        projectId: card.projectId,
        cardId: card.id,
        actorId: assigneeId,
        type: 'task_status_changed',
        summary: card.title,
        createdAt: endedAt,
      })
    }
    for (let ago = 5; ago > 0; ago--)
      sprints(cloud).add({
        workspaceId: place.workspaceId,
        name: `Sprint ${14 - ago}`,
        goal: '',
        startsAt: daysFromNow(-8 - ago * SPRINT_DAYS),
        totalDays: SPRINT_DAYS,
        isOver: true,
      })
  }
}

const MODULES = 12
const WAITING = 12

/** Twelve missions behind one, two that wait for each other, and as many modules as a chart can't tell apart. */
export const large: Seed = (cloud) => {
  const [place] = PLACES
  const idOf = (at: number) => seedId(80, at)
  for (let at = 0; at < WAITING + 3; at++)
    cockpitMissions(cloud).add({
      id: idOf(at),
      workspaceId: place.workspaceId,
      objective: at ? `Move catalogue part ${at}` : 'Agree on the new catalogue',
      status: at % 4 === 1 ? 'blocked' : 'in_progress',
      statusMode: 'manual',
      blockedReason: null,
      module: `Catalogue ${1 + (at % MODULES)}`,
      position: 100 + at,
      priorityId: null,
      sprintId: null,
      linkedCardId: null,
      linkedProjectId: null,
      resolutionText: null,
      assignees: [{ userId: PEOPLE.ada, role: 'lead' }],
      blockedByIds: at === 0 ? [] : at <= WAITING ? [idOf(0)] : [idOf(at === WAITING + 1 ? at + 1 : at - 1)],
      runIds: [],
      trashedAt: null,
      createdAt: daysFromNow(-20),
      updatedAt: daysFromNow(-1),
    })
}
export default seed
