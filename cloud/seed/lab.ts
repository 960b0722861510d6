import { addAgent } from '../agents/agents.ts'
import { addDocument } from '../documents/documents.ts'
import { noFirstView } from '../pilotage/cockpit-views.ts'
import { cockpitMissions } from '../pilotage/pilotage.ts'
import { addCard } from '../projects/cards.ts'
import { addProject } from '../projects/projects.ts'
import type { Cloud } from '../server/cloud.ts'
import { memberships, workspaces } from '../server/directory.ts'
import type { Seed } from '../server/seeds.ts'
import { daysFromNow, LAB_WORKSPACE, ORG, PEOPLE } from './ids.ts'
import { seedId } from './plan.ts'

export const needs = ['agents', 'directory', 'projects']

const ROLES = { ada: 'owner', lea: 'admin', marc: 'member', victor: 'viewer' } as const
const PHASES = ['Explore', 'Try with ten people', 'Build', 'Release', 'Learn', 'Hand over', 'Look back']
/** The phases of each project and how many of them are behind it. The last one is still to be planned. */
const PROJECTS: [name: string, phases: number, executed: number][] = [
  ['Solar sails', 5, 2],
  ['Quiet engines', 4, 1],
  ['Paper batteries', 7, 4],
  ['Glass that mends itself', 3, 0],
  ['Maps for the blind', 4, 3],
  ['Wooden towers', 5, 1],
  ['Salt water farms', 3, 2],
  ['Letters to Mars', 2, 0],
  ['Moss walls', 0, 0],
]
const AGENTS = [
  ['Prism', 'autonomous', 'active'],
  ['Flint', 'supervised', 'active'],
  ['Willow', 'approval', 'active'],
  ['Ember', 'supervised', 'paused'],
  ['Cobalt', 'approval', 'active'],
] as const
const DOCUMENTS = ['What the wind tunnel said', 'Sources of salt', 'Notes from the workshop', 'Costs of a sail']
const MISSIONS: [objective: string, project: number, trashedDaysAgo: number | null][] = [
  ['Fold the sail in under a minute', 0, null],
  ['Find three people who would live in a tower', 5, null],
  ['Paint the engine', 1, 2],
  ['Print the maps on cloth', 4, 9],
  ['Ask for a second greenhouse', 6, 21],
]

function sowProject(cloud: Cloud, at: number) {
  const [name, phaseCount, executed] = PROJECTS[at]!
  const deliverableId = (phase: number, number: number) => `lab-${phase}-${number}`
  const project = addProject(
    cloud,
    {
      id: seedId(60, at),
      workspaceId: LAB_WORKSPACE,
      name,
      createdAt: daysFromNow(-80 + at),
      updatedAt: daysFromNow(-at),
      roadmap: {
        revision: 1,
        phases: PHASES.slice(0, phaseCount).map((phase, number) => ({
          id: `lab-phase-${number}`,
          name: phase,
          description: '',
          estimatedDuration: `${2 + (number % 3)} weeks`,
          deliverables: [0, 1].map((one) => ({ id: deliverableId(number, one), title: `${phase} ${one + 1}` })),
        })),
      },
      tracking: { currentPhaseIndex: executed, executedPhases: Array.from({ length: executed }, (_, phase) => phase) },
    },
    PEOPLE.ada,
    false,
  )
  for (let phase = 0; phase < phaseCount; phase++)
    for (const number of [0, 1]) {
      const isDone = phase < executed || (phase === executed && number === 0)
      addCard(cloud, {
        projectId: project.id,
        creatorId: PEOPLE.ada,
        title: `${PHASES[phase]} ${number + 1}`,
        status: isDone ? 'done' : 'open',
        accepted: isDone,
        dueDate: isDone ? null : daysFromNow(phase * 9 - 12).slice(0, 10),
        roadmapDeliverableId: deliverableId(phase, number),
      })
    }
}

/** A workspace whose people have arranged no view of their cockpit, with more roadmaps than its home shows. */
const seed: Seed = (cloud) => {
  workspaces(cloud).add({
    id: LAB_WORKSPACE,
    name: 'Lab',
    slug: 'lab',
    locale: 'en',
    organizationId: ORG,
    ownerId: PEOPLE.ada,
    isPersonal: false,
    defaultPipelineId: null,
    setupCompleted: true,
    setupDismissed: false,
  })
  noFirstView(cloud, LAB_WORKSPACE)
  for (const [name, roleSlug] of Object.entries(ROLES))
    memberships(cloud).add({ workspaceId: LAB_WORKSPACE, userId: PEOPLE[name as keyof typeof ROLES], roleSlug })

  for (const at of PROJECTS.keys()) sowProject(cloud, at)
  for (const [at, [name, autonomyMode, status]] of AGENTS.entries())
    addAgent(cloud, {
      id: seedId(62, at),
      userId: seedId(61, at),
      workspaceId: LAB_WORKSPACE,
      slug: name.toLowerCase(),
      name,
      autonomyMode,
      status,
    })
  for (const [at, title] of DOCUMENTS.entries())
    addDocument(cloud, {
      workspaceId: LAB_WORKSPACE,
      contextType: 'workspace',
      contextId: LAB_WORKSPACE,
      ownerId: PEOPLE.ada,
      title,
      docType: at % 2 ? 'note' : 'document',
      reviewStatus: at === 1 ? 'pending_review' : null,
      updatedAt: daysFromNow(-2 - at),
    })
  for (const [at, [objective, project, trashedDaysAgo]] of MISSIONS.entries())
    cockpitMissions(cloud).add({
      id: seedId(63, at),
      workspaceId: LAB_WORKSPACE,
      objective,
      status: at ? 'to_launch' : 'in_progress',
      statusMode: 'manual',
      position: at,
      linkedProjectId: seedId(60, project),
      assignees: [{ userId: PEOPLE.lea, role: 'lead' }],
      blockedByIds: [],
      runIds: [],
      trashedAt: trashedDaysAgo === null ? null : daysFromNow(-trashedDaysAgo),
      createdAt: daysFromNow(-30),
      updatedAt: daysFromNow(-3),
    })
}
export default seed

/** More documents and agents than anybody reads, for the panels of the home. */
export const large: Seed = (cloud) => {
  for (let at = 0; at < 5000; at++)
    addDocument(cloud, {
      workspaceId: LAB_WORKSPACE,
      contextType: 'workspace',
      contextId: LAB_WORKSPACE,
      ownerId: PEOPLE.ada,
      title: `Measurement ${at + 1}`,
      docType: 'note',
      updatedAt: daysFromNow(-5 - (at % 300)),
    })
  for (let at = 0; at < 195; at++)
    addAgent(cloud, { workspaceId: LAB_WORKSPACE, slug: `helper-${at}`, name: `Helper ${at + 1}` })
}
