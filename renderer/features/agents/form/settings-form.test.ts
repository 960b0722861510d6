/*
 * These tests drive useSettingsForm through its whole autosave cycle, from a change to a save to
 * the server value coming back through a rerender. The agent lives in a plain variable outside
 * React, and a fake record reads and changes it, so the hook sees a stored change once rerender
 * hands it in. The cases cover a choice taken back, a list changed on both sides, a text written
 * on both sides, and a draft left over from a failed save. Each uses its own agent id, because
 * drafts are kept under a name that contains the id.
 */
import { act, renderHook, waitFor } from '@testing-library/react'
import { expect, it } from 'vitest'
import type { Agent } from '../../../api/agents.ts'
import { openQuestion } from '../../../ui/compare/which-stays.ts'
import type { AgentRecord } from '../agent-record.ts'
import { agentToFormState, buildAgentUpdatePayload } from './form-state.ts'
import { useSettingsForm } from './settings-form.ts'

it('stores a choice that is taken back after it was saved', async () => {
  let agent = { id: 'a', name: 'Quill', autonomyMode: 'supervised' } as Agent
  const record = {
    read: async () => {},
    change: async (changesOf: (newest: Agent) => object) => {
      // The variable is replaced rather than mutated, and the running form does not learn of it
      // until the next rerender.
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
    // Without this the hook would still compare with the old agent, and going back to 'supervised'
    // would look like no change at all.
    rerender()
    await waitFor(() => expect(result.current.state).toBe('idle'))
  }
})

/** A form over an agent that somebody else has changed in the cloud since it was read. */
function openOvertaken(read: Partial<Agent>, theirs: Partial<Agent>) {
  // What this window knows, and below it what the cloud holds; they differ from the start by what
  // theirs contains.
  let known = { name: 'Quill', ...read } as Agent
  let inCloud: Agent = { ...known, ...theirs }
  const record = {
    read: async () => void (known = inCloud),
    // The changes are laid over known, not inCloud, so a save that skipped read would lose the
    // other person's part.
    change: async (changesOf: (newest: Agent) => object) => void (known = inCloud = { ...known, ...changesOf(known) }),
  } as unknown as AgentRecord
  const options = { name: 'agent', read: agentToFormState, changesOf: buildAgentUpdatePayload, canSave: () => true }
  const form = renderHook(() => useSettingsForm(known, record, { ...options, delay: 1 }))
  return { ...form, inCloud: () => inCloud }
}

it('keeps the rule that somebody else adds at the same time', async () => {
  const { result, rerender, inCloud } = openOvertaken(
    { id: 'b', rules: ['Ask first.', 'Be loud.'] },
    { rules: ['Ask first.', 'Be loud.', 'Be brief.'] },
  )
  // Against the list first read, this drops 'Be loud.' and adds 'Name sources.'; 'Be brief.' was
  // never seen here and has to survive the merge.
  act(() => result.current.change({ rules: ['Ask first.', 'Name sources.'] }))
  await waitFor(() => expect(inCloud().rules).toEqual(['Ask first.', 'Name sources.', 'Be brief.']))
  rerender()
  await waitFor(() => expect(result.current.form.rules).toEqual(inCloud().rules))
})

it('asks before a description replaces what somebody else has written of the same agent', async () => {
  const { result, rerender, inCloud } = openOvertaken({ id: 'c', description: 'Old' }, { description: 'Theirs' })
  act(() => result.current.change({ description: 'Mine' }))
  await waitFor(() => expect(result.current.state).toBe('error'))
  rerender()
  // The refused save has touched neither side: the cloud keeps their text and the form keeps the
  // person's own.
  expect([inCloud().description, result.current.form.description]).toEqual(['Theirs', 'Mine'])
  act(() => result.current.retry())
  const { texts, onChoose } = openQuestion.get()!
  expect(texts).toMatchObject([{ mine: 'Mine', theirs: 'Theirs' }])
  // True lets the person's own text win, and the save that was held back goes through.
  act(() => onChoose(true))
  await waitFor(() => expect(inCloud().description).toBe('Mine'))
})

it('lays what waited on this computer over what somebody else has changed meanwhile', async () => {
  let inCloud = { id: 'd', name: 'Quill', description: 'Old' } as Agent
  let isReached = false
  const record = {
    read: async () => {},
    change: async (changesOf: (newest: Agent) => object) => {
      if (!isReached) throw new Error('offline')
      inCloud = { ...inCloud, ...changesOf(inCloud) }
    },
  } as unknown as AgentRecord
  const options = { name: 'agent', read: agentToFormState, changesOf: buildAgentUpdatePayload, canSave: () => true }
  const open = () => renderHook(() => useSettingsForm(inCloud, record, { ...options, delay: 1 }))
  const first = open()
  act(() => first.result.current.change({ name: 'Plume' }))
  await waitFor(() => expect(first.result.current.state).toBe('error'))
  // The form goes away with its change unsaved, so the name can come back only from the kept
  // draft.
  first.unmount()

  inCloud = { ...inCloud, description: 'Theirs' }
  isReached = true
  const { result, rerender } = open()
  await waitFor(() => expect(inCloud).toMatchObject({ name: 'Plume', description: 'Theirs' }))
  rerender()
  await waitFor(() => expect(result.current.form).toMatchObject({ name: 'Plume', description: 'Theirs' }))
})
