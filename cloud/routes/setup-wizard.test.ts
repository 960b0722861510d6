import { expect, it } from 'vitest'
import { testCloud } from '../../tests/support/test-cloud.ts'
import { comments } from '../projects/card-talk.ts'

const local = testCloud()

it('sets up a workspace whose agents work on its first card at once', async () => {
  const ada = local.as('ada')
  const { body: place } = await ada('POST', '/orgs/acme/workspaces', { name: 'Fresh', slug: 'fresh' })
  const at = '/orgs/acme/workspaces/fresh'
  const { actions, agentBlueprints } = (await ada('POST', `${at}/setup-wizard/draft`, {})).body
  const blockIds = actions.map(({ blockId }: { blockId: string }) => blockId)
  const apply = async () => (await ada('POST', `${at}/setup-wizard/apply`, { agentBlueprints, blockIds })).body.results
  expect(await apply()).toEqual(blockIds.map(() => expect.objectContaining({ status: 'success' })))
  await apply()
  const [workflow, ...others] = (await ada('GET', `${at}/pipelines`)).body
  expect([workflow.name, others]).toEqual(['Do, check, deliver', []])
  expect((await ada('GET', at)).body).toMatchObject({ id: place.id, defaultPipelineId: workflow.id })

  const [project] = (await ada('GET', `${at}/projects`)).body
  const { id: cardId } = (await ada('POST', `${at}/projects/${project.id}/cards`, { title: 'First' })).body
  const preview = (await ada('POST', `${at}/pipelines/resolve-preview`, { cardId })).body
  expect(preview).toMatchObject({ resolvedPipelineId: workflow.id, canLaunch: true })
  expect((await ada('POST', `${at}/pipelines/${workflow.id}/run`, { cardId })).status).toBe(200)
  await expect.poll(() => comments(local.server.cloud).filter(({ taskId }) => taskId === cardId)).toHaveLength(1)
})
