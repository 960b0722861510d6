/*
 * Checks the local set-up against a mocked cloud and a hand-made desktop bridge. The tests call
 * `open()`, wait for the background reading to fill the state, run actions, and look at the
 * resulting state or at the calls made. They cover which errors stay on screen, the separate path
 * for AnythingLLM, the order in which a model is proposed, and an agent that was created although
 * its answer failed. Passing null as the desktop stands for working through the cloud alone.
 */
import { expect, it, vi } from 'vitest'
import type { QuillonBridge } from '../../../../shared/bridge/contract.ts'
import * as activation from '../../../api/activation.ts'
import { type Agent, listAgents } from '../../../api/agents.ts'
import { UserFacingError } from '../../../core/errors.ts'
import { chosenOf, createLocalSetup } from './local-setup.ts'

// Vitest hoists these calls above the imports, so `local-setup.ts` already receives the mocks when
// it loads. Without a factory, the mocked functions return undefined until a test says otherwise.
vi.mock('../../../api/activation.ts')
vi.mock('../../../api/agents.ts')
vi.mock('../../../api/projects.ts', () => ({ listWorkspaceProjects: async () => [{ id: 'shop', name: 'Shop' }] }))

const place = { orgSlug: 'acme', wsSlug: 'default', workspaceId: 'w', userId: 'ada' }

it('says that the cloud is out of reach only while it is, and why an action failed until the next one', async () => {
  const known = { desktop: { hosts: [], models: [], connectionCommands: [] } }
  vi.mocked(activation.fetchActivation).mockResolvedValue(known as unknown as activation.WorkspaceActivation)
  const setup = createLocalSetup(place, null)
  setup.open()
  // Queued after `open()` yet consumed by `poll()`: the poll calls `fetchActivation`
  // synchronously, while `open()` gets there only some promise turns later.
  vi.mocked(activation.fetchActivation).mockRejectedValueOnce(new UserFacingError('Offline.'))
  await setup.poll()
  expect(setup.state.get().error).toBe('Offline.')
  await setup.poll()
  expect(setup.state.get().error).toBe('')

  // An action's error must outlive both the reading that ends the action and the successful poll
  // after it.
  vi.mocked(activation.connectLocalApp).mockRejectedValueOnce(new UserFacingError('Refused.'))
  await setup.connect('codex')
  await setup.poll()
  expect(setup.state.get().error).toBe('Refused.')
})

it('asks for the address and the key of AnythingLLM, which has no sign-in', async () => {
  const host = { id: 'here', displayName: 'Here', status: 'online', acceptsMissions: true, apps: [] }
  const known = { desktop: { hosts: [host], models: [], connectionCommands: [] } }
  vi.mocked(activation.fetchActivation).mockResolvedValue(known as unknown as activation.WorkspaceActivation)
  // The earlier test called this mock too; its count has to start at zero for the check that it is
  // not called here.
  vi.mocked(activation.connectLocalApp).mockClear()
  const configure = vi.fn(async () => ({}))
  const desktop = {
    session: { get: async () => ({ user: { id: 'ada' }, selectedWorkspace: { id: 'w' } }) },
    localRunners: { sync: async () => ({ id: 'here' }), models: async () => ({ models: [] }), configure },
    localExecution: { getSettings: async () => ({}) },
    repos: { list: async () => [] },
  } as unknown as QuillonBridge
  const setup = createLocalSetup(place, desktop)
  setup.open()
  // The host must be known first, because the action compares it with the id that `sync` returns.
  await vi.waitFor(() => expect(setup.state.get().hostId).toBe('here'))
  await setup.connect('anythingllm')
  expect(setup.state.get().isAnythingLlmOpen).toBe(true)
  const connection = { baseUrl: 'http://127.0.0.1:3001', apiKey: '12345678' }
  await setup.connectAnythingLlm(connection)
  expect(configure).toHaveBeenCalledExactlyOnceWith({ provider: 'anythingllm', ...connection })
  expect(activation.connectLocalApp).not.toHaveBeenCalled()
  expect(setup.state.get()).toMatchObject({ isAnythingLlmOpen: false, busy: null, error: '' })
})

it.each([
  ['that missions run with here', 'usual', 'usual'],
  ['that its maker recommends', null, 'newest'],
])('proposes the model %s', async (_, localRunnerModel, proposed) => {
  const offer = { provider: 'codex', hosts: [{ hostId: 'here', selectable: true }] } as const
  // The cloud has them by their names.
  const models = ['legacy', 'newest', 'usual'].map((value) => ({ ...offer, value, label: value }))
  const known = { desktop: { hosts: [{ id: 'here' }], models, connectionCommands: [] } }
  vi.mocked(activation.fetchActivation).mockResolvedValue(known as unknown as activation.WorkspaceActivation)
  const desktop = {
    session: { get: async () => ({ user: { id: 'ada' }, selectedWorkspace: { id: 'w' } }) },
    localRunners: { sync: async () => ({ id: 'here' }), models: async () => ({ models: [models[1], models[0]] }) },
    localExecution: { getSettings: async () => ({ localRunnerProvider: 'codex', localRunnerModel }) },
    repos: { list: async () => [] },
  } as unknown as QuillonBridge
  const setup = createLocalSetup(place, desktop)
  setup.open()
  await vi.waitFor(() => expect(chosenOf(setup.state.get(), 'w').model?.value).toBe(proposed))
})

it('makes one agent, though the answer about it gets lost', async () => {
  const runner = { provider: 'ollama', model: 'qwen', hostId: 'here' } as const
  const host = { id: 'here', displayName: 'Here', status: 'online', acceptsMissions: true, apps: [] }
  const model = { provider: 'ollama', value: 'qwen', label: 'Qwen', hosts: [{ hostId: 'here', selectable: true }] }
  const known = { desktop: { hosts: [host], models: [model], connectionCommands: [] } }
  vi.mocked(activation.fetchActivation).mockResolvedValue(known as unknown as activation.WorkspaceActivation)
  const agents: Agent[] = []
  // Hands out a copy, so a list already returned does not grow when another agent is pushed.
  vi.mocked(listAgents).mockImplementation(async () => [...agents])
  // The agent exists before the error is thrown, just as when only the answer is lost on the way.
  vi.mocked(activation.createLocalAgent).mockImplementation(async (_org, _ws, { name }) => {
    agents.push({ id: `made-${agents.length}`, name, localRunner: runner } as Agent)
    throw new UserFacingError('No answer.')
  })
  const setup = createLocalSetup(place, null)
  setup.open()
  // With no desktop and no pending brief, the first host and the first project are taken, and
  // `createAgent` does nothing until both are there.
  await vi.waitFor(() => expect(setup.state.get().projectId).toBe('shop'))
  await setup.createAgent()
  // The id comes from the agent found in the list, since the creating call returned none.
  expect(setup.state.get()).toMatchObject({ created: { agentId: 'made-0', projectId: 'shop' }, error: '' })
  expect(agents).toHaveLength(1)
})
