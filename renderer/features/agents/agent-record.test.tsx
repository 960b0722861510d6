import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { renderHook, waitFor } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import type { Agent, AgentChanges } from '../../api/agents.ts'
import { useAgentRecord } from './agent-record.ts'

const cloud = vi.hoisted(() => ({ agent: { id: 'a', rules: ['One.'] } as Agent }))
vi.mock('../../api/agents.ts', () => ({
  listAgents: async () => [cloud.agent],
  updateAgent: async (_org: string, _ws: string, _id: string, changes: AgentChanges) =>
    (cloud.agent = { ...cloud.agent, ...changes } as Agent),
}))

it('keeps what somebody else has changed also when a screen saves as it closes', async () => {
  const client = new QueryClient()
  const { result, unmount } = renderHook(() => useAgentRecord('acme', 'main', 'a'), {
    wrapper: ({ children }) => <QueryClientProvider client={client}>{children}</QueryClientProvider>,
  })
  await waitFor(() => expect(result.current.agent).toBeDefined())
  const record = result.current
  cloud.agent = { ...cloud.agent, rules: ['One.', 'Theirs.'] }
  unmount()
  await record.read()
  await record.change(({ rules = [] }) => ({ rules: [...rules, 'Mine.'] }))
  expect(cloud.agent.rules).toEqual(['One.', 'Theirs.', 'Mine.'])
})
