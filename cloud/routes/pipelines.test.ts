/*
 * Checks how a workflow goes from draft to publication: what a draft leaves untouched, which
 * places it may name, and which steps keep it from being published. Each test saves a draft over
 * the client and publishes it, while the server's stores are used directly to arrange memberships
 * or to find an archived agent.
 */
import { beforeEach, expect, it } from 'vitest'
import { testClient } from '../../tests/support/client-calls.ts'
import { testCloud } from '../../tests/support/test-cloud.ts'
import { agents } from '../agents/agents.ts'
import { projectMembers, projects } from '../projects/projects.ts'
import { PEOPLE } from '../seed/ids.ts'
import { PLACES, PROJECTS, seedId } from '../seed/plan.ts'

const AT = ['acme', 'default'] as const
const local = testCloud()
const client = testClient(local, () => import('../../renderer/api/pipelines.ts'))
beforeEach(() => client.signIn())

it('leaves a workflow where it may be used when a draft says nothing of it, and refuses places of others', async () => {
  const { of } = client
  const id = seedId(18, 10)
  const { steps, availableScopes } = await of.getPipeline(...AT, id)
  const places = { projectIds: [PROJECTS.refonte.id] }
  // This project is not yet one of the workflow's places, so it is checked and the save fails.
  await expect(of.savePipelineDraft(...AT, { pipelineId: id, ...places } as never)).rejects.toThrow()
  // Each save takes the place of the one before.
  for (const name of ['First', 'Changed']) await of.savePipelineDraft(...AT, { pipelineId: id, name, steps } as never)
  // Neither save mentioned scopes, yet they survive, because a first draft starts from the
  // published definition.
  expect(await of.publishPipelineDraft(...AT, id)).toMatchObject({
    name: 'Changed',
    availabilityMode: 'scopes',
    availableScopes,
    steps,
  })
})

it('tells nobody the name of a project that they don’t see, and lets them edit what is used there', async () => {
  const { cloud } = local.server
  const { id: projectId, name } = projects(cloud).change(PLACES[0].web.id, { accessMode: 'restricted' })
  // Restricting the project is not enough while Ada has a member row, so that goes as well.
  const own = projectMembers(cloud).find((row) => row.projectId === projectId && row.userId === PEOPLE.ada)
  projectMembers(cloud).remove(own!.id)
  const { of } = client
  const id = seedId(18, 3)
  const { availableProjects } = await of.getPipeline(...AT, id)
  // The id stays readable so that an editor can send it back; only the name is withheld.
  expect(availableProjects).toEqual([{ id: projectId, name: expect.not.stringContaining(name) as string }])
  // Names the hidden project again, which is accepted because the workflow is used there already.
  await of.savePipelineDraft(...AT, { pipelineId: id, name: 'Changed', projectIds: [projectId] } as never)
  expect(await of.publishPipelineDraft(...AT, id)).toMatchObject({ name: 'Changed', availableProjects })
})

it('refuses steps of those who have left', async () => {
  const { of } = client
  const id = seedId(18, 10)
  const archived = agents(local.server.cloud).find(({ archivedAt }) => Boolean(archivedAt))!
  const steps = [
    { type: 'agent_execution', label: 'A', objective: 'Do it', agentMode: 'explicit', agentId: archived.id },
    { type: 'approval_gate', label: 'B', approverIds: [PEOPLE.ada, PEOPLE.tom] },
  ]
  // Saving takes steps that can't be published; they are judged only when publishing.
  await of.savePipelineDraft(...AT, { pipelineId: id, steps } as never)
  // Both problems come back at once, with step indices that count from zero.
  await expect(of.publishPipelineDraft(...AT, id)).rejects.toMatchObject({
    issues: [
      { stepIndex: 0, field: 'agentId' },
      { stepIndex: 1, field: 'approverIds' },
    ],
  })
})
