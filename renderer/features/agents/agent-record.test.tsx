import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { renderHook, waitFor } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import type { Agent, AgentChanges } from '../../api/agents.ts'
import { useAgentRecord } from './agent-record.ts'

const cloud = vi.hoisted(() => ({ agent: { id: 'a', rules: ['One.'] } as Agent, answer: Promise.resolve() }))
vi.mock('../../api/agents.ts', () => ({
  listAgents: async () => {
    const agents = [cloud.agent]
    await cloud.answer
    return agents
  },
  updateAgent: async (_org: string, _ws: string, _id: string, changes: AgentChanges) =>
    (cloud.agent = { ...cloud.agent, ...changes } as Agent),
}))

async function open() {
  const client = new QueryClient()
  const opened = renderHook(() => useAgentRecord('acme', 'main', 'a'), {
    wrapper: ({ children }) => <QueryClientProvider client={client}>{children}</QueryClientProvider>,
  })
  await waitFor(() => expect(opened.result.current.agent).toBeDefined())
  return opened
}

it('keeps what somebody else has changed also when a screen saves as it closes', async () => {
  const { result, unmount } = await open()
  const record = result.current
  cloud.agent = { ...cloud.agent, rules: ['One.', 'Theirs.'] }
  unmount()
  await record.read()
  await record.change(({ rules = [] }) => ({ rules: [...rules, 'Mine.'] }))
  expect(cloud.agent.rules).toEqual(['One.', 'Theirs.', 'Mine.'])
})

it('goes on from what was saved, whatever another form had read before it', async () => {
  const { change, read } = (await open()).result.current
  cloud.answer = new Promise((done) => setTimeout(done, 50))
  await Promise.all([change(() => ({ description: 'Mine.' })), read()])
  const known = vi.fn(() => ({ name: 'Quill' }))
  await change(known)
  expect(known).toHaveBeenCalledWith(expect.objectContaining({ description: 'Mine.' }))
})
