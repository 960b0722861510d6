/*
 * Plays one person's requests against a single test cloud that both tests share, so each test
 * makes a workspace under a slug of its own. The first test drafts a setup, applies it, puts a
 * card in the new project and follows an agent's proposal until it leaves a comment. The second
 * prepares a workflow in the source workspace by writing to the table directly, then imports that
 * workspace and compares what arrived.
 */
import { expect, it } from 'vitest'
import { testCloud } from '../../tests/support/test-cloud.ts'
import type { PipelineStep } from '../../renderer/api/pipeline-steps.ts'
import { pipelines } from '../pipelines/pipelines.ts'
import { comments } from '../projects/card-talk.ts'
import { PEOPLE } from '../seed/ids.ts'

const local = testCloud()

it('sets up a workspace whose agents work on its first card at once', async () => {
  const ada = local.as('ada')
  const { body: place } = await ada('POST', '/orgs/acme/workspaces', { name: 'Fresh', slug: 'fresh' })
  const at = '/orgs/acme/workspaces/fresh'
  const { actions, agentBlueprints } = (await ada('POST', `${at}/setup-wizard/draft`, {})).body
  // The draft is asked without answers, so it offers no sources to connect by hand. That matters
  // below: apply drops manual actions, and the results would then be fewer than the block ids.
  const blockIds = actions.map(({ blockId }: { blockId: string }) => blockId)
  const apply = async () => (await ada('POST', `${at}/setup-wizard/apply`, { agentBlueprints, blockIds })).body.results
  expect(await apply()).toEqual(blockIds.map(() => expect.objectContaining({ status: 'success' })))
  // A second run must find the workflow by its name instead of adding another, which is why the
  // list of others is expected to be empty.
  await apply()
  const [workflow, ...others] = (await ada('GET', `${at}/pipelines`)).body
  expect([workflow.name, others]).toEqual(['Do, check, deliver', []])
  expect((await ada('GET', at)).body).toMatchObject({ id: place.id, defaultPipelineId: workflow.id })

  const [project] = (await ada('GET', `${at}/projects`)).body
  const { id: cardId } = (await ada('POST', `${at}/projects/${project.id}/cards`, { title: 'First' })).body
  const preview = (await ada('POST', `${at}/pipelines/resolve-preview`, { cardId })).body
  expect(preview).toMatchObject({ resolvedPipelineId: workflow.id, canLaunch: true })
  expect((await ada('POST', `${at}/pipelines/${workflow.id}/run`, { cardId })).status).toBe(200)
  // They ask before they change something, as their page says.
  const asked = async () => (await ada('GET', `${at}/agent-runtime/proposals`)).body[0]?.id
  // The agent's work goes on after the run request has been answered, so the proposal has to be
  // waited for. Until there is one, the id is undefined.
  await expect.poll(asked).toBeDefined()
  await ada('POST', `${at}/agent-runtime/proposals/${await asked()}/approve`)
  await expect.poll(() => comments(local.server.cloud).filter(({ taskId }) => taskId === cardId)).toHaveLength(1)
})

it('makes a workspace like another one: its agents and workflows, without its projects', async () => {
  const ada = local.as('ada')
  const { body: source } = await ada('GET', '/orgs/acme/workspaces/default')
  const steps: PipelineStep[] = [
    { type: 'action', actionType: 'assign_card', assigneeUserIds: [PEOPLE.ada, PEOPLE.nora] },
    { type: 'approval_gate', approverIds: [PEOPLE.nora] },
    { type: 'notification', channels: ['email'], message: 'Hello', emailAccountId: 'nora-mail', emailTo: ['a@b.test'] },
  ]
  const { cloud } = local.server
  const [known] = pipelines(cloud).filter((row) => row.workspaceId === source.id)
  // The copied row brings the workspace and all other fields along; the keys after the spread
  // replace its id, name, availability and steps.
  pipelines(cloud).add({ ...known!, id: undefined, name: 'Tells', availabilityMode: 'workspace', steps })
  const like = { name: 'Alike', slug: 'alike', setupMode: 'import', copyFromWorkspaceId: source.id }
  await ada('POST', '/orgs/acme/workspaces', like)
  const of = async (slug: string, part: string) => (await ada('GET', `/orgs/acme/workspaces/${slug}${part}`)).body
  const names = (rows: { name: string }[]) => rows.map(({ name }) => name).toSorted()
  // System agents are taken out of the source's list but not out of the new one, so the comparison
  // also fails if the copy should list any.
  const agentsThere = (await of('default', '/agents')).filter(({ isSystem }: { isSystem: boolean }) => !isSystem)
  const own = await of('alike', '/agents')
  expect(names(own)).toEqual(names(agentsThere))
  expect(names(await of('alike', '/tool-access/profiles').then(({ profiles }) => profiles))).toContain('Trusted')
  expect(await of('alike', '/projects')).toEqual([])
  const workflows = await of('alike', '/pipelines')
  expect(workflows.length).toBeGreaterThan(0)
  expect((await of('alike', '')).defaultPipelineId ?? workflows[0].id).toBeTypeOf('string')
  // Nora's id must not come along: of Ada and Nora as assignees Ada stays, and the gate that had
  // Nora alone passes to Ada, who made the workspace. The mail account and its recipients are
  // gone, while channel and message remain.
  expect(workflows.find(({ name }: { name: string }) => name === 'Tells').steps).toEqual([
    { type: 'action', actionType: 'assign_card', assigneeUserIds: [PEOPLE.ada] },
    { type: 'approval_gate', approverIds: [PEOPLE.ada] },
    { type: 'notification', channels: ['email'], message: 'Hello' },
  ])
  // They name the agents of their own workspace.
  const text = JSON.stringify(workflows)
  // Searching the serialized workflows finds a leftover id at any depth, whichever kind of step
  // holds it.
  for (const { id, userId } of agentsThere) for (const known of [id, userId]) expect(text).not.toContain(known)
})
