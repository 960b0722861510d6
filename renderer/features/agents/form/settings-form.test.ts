import { act, renderHook, waitFor } from '@testing-library/react'
import { expect, it } from 'vitest'
import type { Agent } from '../../../api/agents.ts'
import type { AgentRecord } from '../agent-record.ts'
import { agentToFormState, buildAgentUpdatePayload } from './form-state.ts'
import { useSettingsForm } from './settings-form.ts'

it('stores a choice that is taken back after it was saved', async () => {
  let agent = { id: 'a', name: 'Quill', autonomyMode: 'supervised' } as Agent
  const record = {
    reload: async () => {},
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

it('keeps the rule that somebody else adds at the same time', async () => {
  let known = { id: 'b', name: 'Quill', rules: ['Ask first.', 'Be loud.'] } as Agent
  let inCloud: Agent = { ...known, rules: ['Ask first.', 'Be loud.', 'Be brief.'] }
  const record = {
    reload: async () => void (known = inCloud),
    change: async (changesOf: (newest: Agent) => object) => void (known = inCloud = { ...known, ...changesOf(known) }),
  } as unknown as AgentRecord
  const options = { name: 'agent', read: agentToFormState, changesOf: buildAgentUpdatePayload, canSave: () => true }
  const { result, rerender } = renderHook(() => useSettingsForm(known, record, { ...options, delay: 1 }))
  act(() => result.current.change({ rules: ['Ask first.', 'Name sources.'] }))
  await waitFor(() => expect(inCloud.rules).toEqual(['Ask first.', 'Name sources.', 'Be brief.']))
  rerender()
  await waitFor(() => expect(result.current.form.rules).toEqual(inCloud.rules))
})

it('asks before a description replaces what somebody else has written of the same agent', async () => {
  const text = (description: string) => ({ id: 'c', name: 'Quill', description }) as Agent
  let known = text('Old')
  let inCloud = text('Theirs')
  const record = {
    reload: async () => void (known = inCloud),
    change: async (changesOf: (newest: Agent) => object) => void (known = inCloud = { ...known, ...changesOf(known) }),
  } as unknown as AgentRecord
  const options = { name: 'agent', read: agentToFormState, changesOf: buildAgentUpdatePayload, canSave: () => true }
  const { result, rerender } = renderHook(() => useSettingsForm(known, record, { ...options, delay: 1 }))
  act(() => result.current.change({ description: 'Mine' }))
  await waitFor(() => expect(result.current.state).toBe('error'))
  rerender()
  expect([inCloud.description, result.current.form.description]).toEqual(['Theirs', 'Mine'])
  act(() => result.current.retry())
  await waitFor(() => expect(inCloud.description).toBe('Mine'))
})
