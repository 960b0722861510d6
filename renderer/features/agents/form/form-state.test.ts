/*
 * Checks the way from a stored agent to form values and on to the changes that are sent. Reading
 * falls back to known values, building trims and leaves out what doesn't apply, and a last filter
 * drops what nobody chose. The helpers make a record, lay edits over its form values and return
 * the payload.
 */
import { expect, it } from 'vitest'
import type { Agent } from '../../../api/agents.ts'
import { agentToFormState, buildAgentUpdatePayload, validateAgentForm, withoutGuesses } from './form-state.ts'

/**
 * Values are unknown and the result is cast, so a test can store null or words that the types
 * don't have.
 */
const agent = (fields: Partial<Record<keyof Agent, unknown>> = {}) =>
  ({ id: 'a', name: 'Quill', slug: 'quill', status: 'active', autonomyMode: 'supervised', ...fields }) as Agent

const local = (localRunner: object) => agent({ executionMode: 'local_desktop', localRunner })
/**
 * Without edits this is the payload of the untouched form, which the tests below pass to
 * withoutGuesses as `shown`.
 */
const sent = (record: Agent, changes = {}) =>
  buildAgentUpdatePayload({ ...agentToFormState(record), ...changes }, record)

it('reads agents of every age', () => {
  expect(agentToFormState(agent({ mcpOnly: true })).executionMode).toBe('external_mcp')
  expect(agentToFormState(agent()).executionMode).toBe('cloud')
  // None of these words is known to the form, and 'yes' isn't true, so trust reads as false.
  const odd = { provider: 'other', targetMode: 'somewhere', options: { reasoningEffort: 'max', trustWorkspace: 'yes' } }
  expect(agentToFormState(local(odd))).toMatchObject({
    localRunnerProvider: 'codex',
    localRunnerTargetMode: 'any_compatible',
    localRunnerReasoningEffort: '',
    localRunnerTrustWorkspace: false,
  })
})

it('sends the same for what differs only in blanks', () => {
  const record = agent({ rules: ['Ask first.'] })
  const typed = { name: ' Quill ', rules: ['Ask first. ', '  '], skills: [''] }
  // Texts are compared, so the order of the keys counts as well as their values.
  expect(JSON.stringify(sent(record, typed))).toBe(JSON.stringify(sent(record)))
})

it('sends where a local agent runs, and only of a local one', () => {
  const claude = local({ provider: 'claude', model: 'opus', options: { permissionMode: 'plan', trustWorkspace: true } })
  // Trust is stored but goes out only for 'cursor'; the permission mode goes out only while the
  // stored and the chosen provider are both 'claude'.
  expect(sent(claude).localRunnerOptions).toEqual({ permissionMode: 'plan' })
  expect(sent(claude, { localRunnerProvider: 'cursor' }).localRunnerOptions).toEqual({ trustWorkspace: true })
  // The record names no target mode, which reads as 'any_compatible', so the host id gives way to
  // null.
  expect(sent(claude, { localRunnerHostId: 'h' }).localRunnerHostId).toBeNull()
  expect(sent(claude, { executionMode: 'cloud' })).not.toHaveProperty('localRunnerProvider')
  expect(sent(claude, { executionMode: 'external_mcp' })).toMatchObject({ mcpOnly: true })
})

it('leaves words of a newer cloud as they are stored, unless somebody chooses others', () => {
  const newer = { ...local({ provider: 'next' }), autonomyMode: 'guided', aiProfileMode: 'pool' } as unknown as Agent
  const save = (changes: object) => withoutGuesses(sent(newer, changes), sent(newer), newer)
  // The provider 'next' reads as 'codex', and that one guess takes the options with it, as the
  // runner keys form a group.
  const unsaid = ['autonomyMode', 'aiProfileMode', 'aiProfileId', 'localRunnerProvider', 'localRunnerOptions']
  const renamed = save({ name: 'Plume' })
  expect(renamed.name).toBe('Plume')
  expect(Object.keys(renamed).filter((key) => unsaid.includes(key))).toEqual([])
  const chosen = { autonomyMode: 'approval', localRunnerProvider: 'claude' }
  expect(save(chosen)).toMatchObject(chosen)
})

it('leaves what came empty as it is stored, unless somebody fills it', () => {
  const holes = { description: null, rules: null, autonomyMode: null, executionMode: null, localRunner: null }
  const empty = agent(holes)
  const save = (changes: object) => withoutGuesses(sent(empty, changes), sent(empty), empty)
  // The name is sent because it was stored and isn't a guess. The other keys hold defaults that
  // fill gaps, so they go.
  expect(save({ name: 'Plume' })).toEqual({ name: 'Plume' })
  // Only the execution mode was edited, but mcpOnly comes along as its partner.
  expect(save({ rules: ['Ask first.'], executionMode: 'external_mcp' })).toEqual({
    name: 'Quill',
    rules: ['Ask first.'],
    executionMode: 'external_mcp',
    mcpOnly: true,
  })
})

it('clears a stored AI account, but never for want of a choice', () => {
  expect(
    sent(agent({ aiProfileMode: 'profile', aiProfileId: 'p' }), { aiProfileMode: 'server' }).aiProfileId,
  ).toBeNull()
  // Leaving the key out keeps what is stored, while null would clear it.
  expect(sent(agent({ aiProfileMode: 'profile' }))).not.toHaveProperty('aiProfileId')
})

// Each row holds edits to a cloud agent without a model, then the expected problem. The last
// passes because only a cloud agent needs an AI account.
it.each([
  [{ name: ' ' }, 'name'],
  [{ executionMode: 'local_desktop' }, 'agent.localRunner.model.required'],
  [
    { executionMode: 'local_desktop', localRunnerModel: 'small', localRunnerTargetMode: 'specific_host' },
    'agent.localRunner.location.required',
  ],
  [{ aiProfileMode: 'profile' }, 'agent.aiSourceHint.noProfile'],
  [{ aiProfileMode: 'profile', executionMode: 'external_mcp' }, null],
])('says what is missing: %o', (changes, problem) => {
  expect(validateAgentForm({ ...agentToFormState(agent()), ...(changes as object) })).toBe(problem)
})
