import { act, renderHook, waitFor } from '@testing-library/react'
import { expect, it } from 'vitest'
import type { Agent } from '../../../api/agents.ts'
import type { AgentRecord } from '../agent-record.ts'
import { agentToFormState, buildAgentUpdatePayload } from './form-state.ts'
import { useSettingsForm } from './settings-form.ts'

it('stores a choice that is taken back after it was saved', async () => {
  let agent = { id: 'a', name: 'Quill', autonomyMode: 'supervised' } as Agent
  const record = {
    change: async (changesOf: (newest: Agent) => object) => {
      agent = { ...agent, ...changesOf(agent) }
    },
  } as unknown as AgentRecord
  const options = {
    name: 'agent',
    read: agentToFormState,
    changesOf: buildAgentUpdatePayload,
    canSave: () => true,
    delay: 1,
  }
  const { result, rerender } = renderHook(() => useSettingsForm(agent, record, options))
  for (const autonomyMode of ['autonomous', 'supervised'] as const) {
    act(() => result.current.change({ autonomyMode }))
    await waitFor(() => expect(agent.autonomyMode).toBe(autonomyMode))
    rerender()
    await waitFor(() => expect(result.current.state).toBe('idle'))
  }
})
