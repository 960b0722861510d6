/*
 * Runs the checks of what the page sends through two tables: inputs with the value that should
 * come back, and inputs with the message of their refusal. The two tests after them call handlers
 * on mocked services, one for the order and the errors of a logout, one for the title of a folder
 * dialog.
 */
import { describe, expect, it, vi } from 'vitest'
import { AccountWork } from './cloud/account-work.ts'
import { assertBrowserLoginInput, assertLoginInput, assertProjectsListInput, cloudHandlers } from './cloud/handlers.ts'
import { assertMissionRunId } from './execution/handlers.ts'
import { assertLocalExecutionSettings } from './execution/input.ts'
import { assertRunProcessInput } from './processes/handlers.ts'
import {
  assertCreateLocalRepositoryInput,
  assertReadAgentConfigInput,
  repositoryHandlers,
} from './repositories/handlers.ts'
import {
  assertLocalRunnerConfigureInput,
  assertLocalRunnerModelsInput,
  assertLocalRunnerProvider,
  assertLocalRunnerSharedModelsInput,
  assertLocatableRunnerProvider,
} from './runners/input.ts'

/**
 * Gives all checks one shape, whatever they return, so that a single table can hold them.
 */
type Check = (input: unknown) => unknown
/**
 * The spaces in parentDirectory are there to be trimmed: ' /a ' comes back as '/a'.
 */
const folder = { parentDirectory: ' /a ', directoryName: 'b', workspaceId: 'w', projectId: 'p', projectName: 'P' }
/**
 * Leaves only the model's name to vary between the rows.
 */
const model = (value: unknown) => ({ workspaceId: 'w', sharedModels: [{ provider: 'codex', value }] })

describe('what the page sends', () => {
  // Each row holds the check, the input and what is left of it. Trimming depends on the field: the
  // email ' a@b ' loses its spaces, the password ' x ' keeps them. startedBy 'agent' comes back as
  // 'user', so the page cannot pass its command off as an agent's. Settings are mended rather than
  // refused here: 'bypass' turns into 'acceptEdits', an empty codexModel into null, and the
  // unknown key is dropped.
  const good: [Check, unknown, unknown][] = [
    [assertLoginInput, { email: ' a@b ', password: ' x ', apiUrl: '' }, { email: 'a@b', password: ' x ' }],
    [assertBrowserLoginInput, undefined, {}],
    [assertBrowserLoginInput, { entry: 'register' }, { entry: 'register' }],
    [assertProjectsListInput, {}, undefined],
    [assertRunProcessInput, { command: ' ls ', repoId: 7, startedBy: 'agent' }, { command: 'ls', startedBy: 'user' }],
    [assertCreateLocalRepositoryInput, folder, { ...folder, parentDirectory: '/a' }],
    [assertLocalRunnerModelsInput, { forceRefresh: false }, {}],
    [assertLocalRunnerSharedModelsInput, model('a.b:c/d+e-[f]'), model('a.b:c/d+e-[f]')],
    [
      assertLocalRunnerConfigureInput,
      { provider: 'anythingllm', baseUrl: 'http://[::1]:3001', apiKey: ' 12345678 ' },
      { provider: 'anythingllm', baseUrl: 'http://[::1]:3001', apiKey: '12345678' },
    ],
    [
      assertLocalExecutionSettings,
      { enabled: 'yes', runtimeMode: 'server', claudePermissionMode: 'bypass', codexModel: '', other: 1 },
      { claudePermissionMode: 'acceptEdits', codexModel: null },
    ],
  ]
  // toEqual treats a property that is undefined as absent, so a check may leave such properties in
  // its result.
  it.each(good)('%o takes %j as %j', (check, input, expected) => expect(check(input)).toEqual(expected))

  // Several rows differ from a good one by little: an API key of 7 characters is refused where 8
  // pass above, and 'Codex' fails for its capital. A bad shared model is reported as codexModel,
  // after its provider, not as sharedModels.
  const bad: [Check, unknown, string][] = [
    [assertLoginInput, 'x', 'Invalid IPC input.'],
    [assertLoginInput, { email: 'a', password: '  ' }, 'Invalid password.'],
    [assertBrowserLoginInput, { entry: 'logout' }, 'entry must be "login" or "register"'],
    [assertProjectsListInput, { workspaceId: null }, 'Invalid workspaceId.'],
    [assertCreateLocalRepositoryInput, { ...folder, remoteUrl: 1 }, 'remoteUrl must be a string.'],
    [assertMissionRunId, '../run', 'Invalid missionRunId.'],
    [assertMissionRunId, 'a'.repeat(201), 'Invalid missionRunId.'],
    [assertReadAgentConfigInput, { itemIds: Array(201).fill('a'), selectionId: 's' }, 'itemIds must be a list'],
    [assertReadAgentConfigInput, { itemIds: ['a'.repeat(501)], selectionId: 's' }, 'itemIds must be a list'],
    [assertReadAgentConfigInput, { itemIds: [], selectionId: ' ' }, 'Invalid selectionId.'],
    [assertReadAgentConfigInput, { itemIds: [] }, 'selectionId or repositoryId is required.'],
    [assertLocalRunnerModelsInput, { forceRefresh: 1 }, 'forceRefresh must be a boolean.'],
    [assertLocalRunnerProvider, {}, 'Invalid local runner provider.'],
    [assertLocalRunnerProvider, { provider: 'Codex' }, 'Invalid localRunnerProvider.'],
    [assertLocatableRunnerProvider, { provider: 'lmstudio' }, 'This runner is not a local executable.'],
    [assertLocalRunnerConfigureInput, { provider: 'ollama', baseUrl: 'http://evil.test' }, 'Invalid local API URL.'],
    [assertLocalRunnerConfigureInput, { provider: 'ollama', baseUrl: 'ftp://localhost' }, 'Invalid local API URL.'],
    [assertLocalRunnerConfigureInput, { provider: 'ollama', apiKey: '1234567' }, 'Invalid local API key.'],
    [assertLocalRunnerSharedModelsInput, { workspaceId: 'w' }, 'Invalid sharedModels.'],
    [assertLocalRunnerSharedModelsInput, model(''), 'Invalid sharedModels item.'],
    [assertLocalRunnerSharedModelsInput, model('a'.repeat(121)), 'Invalid codexModel.'],
    [assertLocalRunnerSharedModelsInput, model('-a'), 'Invalid codexModel.'],
    [assertLocalExecutionSettings, { codexReasoningEffort: 'huge' }, 'Invalid codexReasoningEffort.'],
    [assertLocalExecutionSettings, { localRunnerOptions: [] }, 'Invalid localRunnerOptions.'],
  ]
  // With a string, toThrow asks only that the message contains it, so a row may give just a part.
  it.each(bad)('%o refuses %j: %s', (check, input, message) => expect(() => check(input)).toThrow(message))
})

it('ends the session whatever else fails, and then says what did', async () => {
  const done: string[] = []
  // The name is noted before the failure, so done also shows the steps that threw.
  const step =
    (name: string, fails = false) =>
    async () => {
      done.push(name)
      if (fails) throw new Error(`${name} failed`)
    }
  const account = new AccountWork()
  // Two steps fail, so the test can tell which error the caller gets and that neither stops the
  // steps behind it.
  account.endsWith(step('runs', true), step('commands', true), step('missions'))
  account.finishChanges = step('last changes')
  const handlers = cloudHandlers({
    execution: { onWorkspaceChanged: vi.fn() },
    missions: {} as never,
    cloud: { account, logout: step('session') } as never,
  })
  // The first failure wins: 'commands failed' comes later and is not the one reported.
  await expect(handlers['session.logout']()).rejects.toThrow('runs failed')
  // The last changes are finished after the runs have ended and before the commands do; the
  // session goes last, although two steps failed before it.
  expect(done).toEqual(['runs', 'last changes', 'commands', 'missions', 'session'])
})

it('names the dialogs of the system in the language of the user', async () => {
  // Answers undefined, as if no folder was chosen, which repos.add turns into null.
  const choose = vi.fn(async () => undefined)
  const getSession = vi.fn(async () => ({ language: 'en' as const }))
  const handlers = repositoryHandlers({ cloud: { getSession }, dialogs: { choose } } as never)
  expect(await handlers['repos.add']()).toBeNull()
  expect(choose).toHaveBeenCalledWith(expect.objectContaining({ title: 'Authorize a local repository' }))
})
