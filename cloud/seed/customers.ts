/*
 * Gives three customer organizations a project with cards, an agent and a list of finished or
 * failed missions. work finds the organization by its slug, takes its first workspace and acts as
 * that workspace's owner, so organizations, workspaces and owners have to be stored beforehand.
 * Inside work the order follows the ids: cards need the project, and missions need both the
 * project and the agent. large is separate and adds plain accounts in bulk.
 */
import { addAgent } from '../agents/agents.ts'
import { addMission } from '../agents/missions.ts'
import { recordEvent } from '../projects/card-talk.ts'
import { addCard } from '../projects/cards.ts'
import { addProject } from '../projects/projects.ts'
import { accounts } from '../server/accounts.ts'
import type { Cloud } from '../server/cloud.ts'
import { organizations, workspaces } from '../server/directory.ts'
import type { Seed } from '../server/seeds.ts'
import { daysFromNow, PEOPLE } from './ids.ts'

export const needs = ['directory', 'platform']

/** What customers work on, so that whoever helps them finds something. In one place agents fail again and again. */
const WORK = [
  {
    slug: 'harbour-tea',
    project: 'Spring blends',
    cards: [
      'Taste the first flush',
      'Order tins',
      'Write the labels',
      'Photograph the cups',
      'Ask the port for a stall',
    ],
    agent: 'Steep',
    missions: ['Compare the prices of three tin makers', 'Translate the labels into German'],
    failures: 1,
  },
  {
    slug: 'brightwater-clinic',
    project: 'New appointment desk',
    cards: ['List what callers ask for', 'Choose the opening hours', 'Train the first two people'],
    agent: 'Ripple',
    missions: Array.from({ length: 9 }, (_, at) => `Move the appointments of week ${at + 1}`),
    failures: 7,
  },
  {
    slug: 'atelier-nord',
    project: 'Shop window',
    cards: ['Draw the winter window', 'Find a joiner', 'Borrow a ladder', 'Light it'],
    agent: 'Lumen',
    missions: ['Find lamps that need no wires'],
    failures: 0,
  },
]

function work(cloud: Cloud, { slug, ...place }: (typeof WORK)[number]) {
  // The slug is the link to rows stored elsewhere. Both `!` take a match for granted, so a slug in
  // WORK without an organization, or an organization without a workspace, stops the seed with a
  // TypeError.
  const organization = organizations(cloud).find((row) => row.slug === slug)!
  const workspace = workspaces(cloud).of('organizationId', organization.id)[0]!
  const { id: workspaceId, ownerId: creatorId } = workspace
  const isFrench = accounts(cloud).get(creatorId)?.language === 'fr'
  const project = addProject(cloud, { workspaceId, name: place.project }, creatorId, isFrench)
  for (const [at, title] of place.cards.entries()) {
    // Even positions are done and odd ones open, so five cards give three done and two open.
    const card = addCard(cloud, { projectId: project.id, title, creatorId, status: at % 2 ? 'open' : 'done' })
    const event = { projectId: project.id, cardId: card.id, actorId: creatorId, summary: title }
    recordEvent(cloud, { ...event, type: 'task_created', createdAt: daysFromNow(-at - 1, 9) })
  }
  const agent = addAgent(cloud, { workspaceId, slug: place.agent.toLowerCase(), name: place.agent })
  for (const [at, objective] of place.missions.entries()) {
    // Failures come first in the list, and the list runs from newest to oldest, so the failed
    // missions are the most recent. With nine missions and seven failures, missions 0 to 6 fail,
    // dated 1 to 13 days back in steps of two, and the two that succeeded lie 15 and 17 days back.
    const isFailed = at < place.failures
    const createdAt = daysFromNow(-at * 2 - 1, 10)
    addMission(cloud, {
      workspaceId,
      objective,
      createdAt,
      updatedAt: createdAt,
      agentUserId: agent.userId,
      launcherUserId: creatorId,
      status: isFailed ? 'failed' : 'completed',
      resolutionStatus: isFailed ? null : 'done',
      summaryText: isFailed ? 'The calendar did not answer.' : 'Done, with a note on each card.',
      project: { id: project.id, name: project.name, githubRepoFullName: null },
      toolExecutions: [
        {
          id: `${slug}-${at}`,
          toolId: 'calendar.update',
          status: isFailed ? 'execution_error' : 'executed',
          durationMs: 1800,
          createdAt,
        },
      ],
    })
  }
}

const seed: Seed = (cloud) => {
  for (const place of WORK) work(cloud, place)
}
export default seed

export const SIGNED_UP = 10_000

/** Everybody who ever signed up, for the administration's lists. */
export const large: Seed = (cloud) => {
  // marc's account supplies the fields that the guests do not set themselves, so it must be stored
  // before this runs.
  const model = accounts(cloud).get(PEOPLE.marc)!
  // The remainder by 700 spreads the sign-ups over 700 days, 14 or 15 guests to a day. Guest 699
  // lies 699 days back, guest 700 falls on today and guest 701 on yesterday again, so ids do not
  // follow the order of sign-up.
  for (let at = 1; at <= SIGNED_UP; at++)
    accounts(cloud).add({
      ...model,
      id: `user-signed-up-${at}`,
      name: `Guest ${at}`,
      email: `guest-${at}@example.test`,
      createdAt: daysFromNow(-(at % 700)),
    })
}
