/*
 * Writes a memory under an agent's own id and reads it back under the id of the member that acts
 * for it, to pin down that the memory routes take either id and answer with the same list.
 */
import { expect, it } from 'vitest'
import { testClient } from '../../tests/support/client-calls.ts'
import { testCloud } from '../../tests/support/test-cloud.ts'

const AT = ['acme', 'default'] as const
const client = testClient(testCloud(), () => import('../../renderer/api/agents.ts'))

it('knows whose memories are meant by the agent as by the member that acts for it', async () => {
  await client.signIn('ada')
  const { of } = client
  const [agent] = await of.listAgents(...AT)
  await of.upsertAgentMemory(...AT, agent!.id, { key: 'Tone', value: 'Short.' })
  const told = await of.listAgentMemories(...AT, agent!.userId)
  expect(told).toContainEqual(expect.objectContaining({ key: 'Tone', value: 'Short.' }))
  expect(await of.listAgentMemories(...AT, agent!.id)).toEqual(told)
})
