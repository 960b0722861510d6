import { existsSync } from 'node:fs'
import path from 'node:path'
import { afterEach, beforeEach, expect, it } from 'vitest'
import type { LocalExecutionSettings } from '../../../../shared/bridge/localExecution.ts'
import type { LocalMission, MissionEvent } from '../../../../shared/missions.ts'
import { LOCAL_NATIVE_TOOL_IDS } from '../../../../shared/runners.ts'
import { toolComputer } from '../../../../tests/support/tool-computer.ts'
import { ClaudeRuntimeService } from '../claude/runtime.ts'
import { CodexRuntimeService } from '../codex/runtime.ts'
import { CursorRuntimeService } from '../cursor/runtime.ts'
import { LocalRunnerLocationStore } from '../locations/location-store.ts'
import { LocalRunnerRegistryService } from './registry.ts'

/** A Codex that can be asked and writes down that it ran. */
const CODEX = `case "$1" in
  --help) echo '  exec  Run without a person';;
  --version) echo 'codex-cli 1.0';;
  exec) cat > /dev/null; touch ran; echo '{"type":"item.completed","item":{"type":"agent_message","text":"Hi"}}';;
esac`

/**
 * `codexModel` and `codexReasoningEffort` are the two values that end up in the target, since the
 * mission below names no model of its own.
 */
const settings: LocalExecutionSettings = {
  enabled: true,
  runtimeMode: 'auto',
  localRunnerProvider: null,
  localRunnerModel: null,
  localRunnerOptions: {},
  codexModel: 'gpt-5-codex',
  codexReasoningEffort: 'high',
  claudeModel: null,
  claudePermissionMode: 'acceptEdits',
  cursorModel: null,
}
/**
 * Without an `agent` there is no runner block, so `resolveMissionRunner` falls back to Codex.
 */
const mission: LocalMission = {
  id: 'm1',
  objective: 'Greet',
  project: { name: 'Site' },
  toolPolicy: { state: 'ready', hash: 'd'.repeat(64), allowedToolIds: [...LOCAL_NATIVE_TOOL_IDS] },
}

let world: ReturnType<typeof toolComputer>
let locations: LocalRunnerLocationStore
let registry: LocalRunnerRegistryService
beforeEach(() => {
  world = toolComputer({ OPENAI_API_KEY: 'test' })
  // The runtimes and the registry share this one store, so a path set through `locations` in a
  // test reaches both.
  locations = new LocalRunnerLocationStore(path.join(world.home, 'locations.json'))
  const { computer } = world
  registry = new LocalRunnerRegistryService({
    codex: new CodexRuntimeService({ locations, computer }),
    claude: new ClaudeRuntimeService({ locations, computer }),
    cursor: new CursorRuntimeService({ locations, computer }),
    locations,
  })
})
afterEach(() => world.dispose())

/**
 * Does what precedes a run and freezes its result: `target` and `compilation` stay as they were at
 * this moment, however the computer changes before `run` is called.
 */
async function claim() {
  const target = await registry.resolveExecutionTarget(mission, settings)
  const compilation = await registry.compileMissionTools(mission, target, '1.0')
  const events: MissionEvent[] = []
  // Nothing disposes of the run's control, so a second call joins the first one under the same
  // mission id and receives the same signal.
  const run = () =>
    registry.runMission({
      target,
      compilation,
      mission,
      repository: { id: 'repo_1', path: world.repository },
      desktopVersion: '1.0',
      signal: registry.beginMissionRun(mission.id, 60_000).signal,
      onEvent: (event) => events.push(event),
    })
  return { run, events, target }
}
/**
 * The `exec` branch of the script touches `ran` in its working directory, so the file in the
 * repository proves that Codex was started there.
 */
const hasRun = () => existsSync(path.join(world.repository, 'ran'))

it('carries out a mission with the runner for which the cloud accepted it', async () => {
  world.addTool('codex', CODEX)
  const { run, events, target } = await claim()
  expect(target).toMatchObject({ provider: 'codex', localRunnerModel: 'gpt-5-codex', codexReasoningEffort: 'high' })
  expect(await run()).toMatchObject({ provider: 'codex', summary: 'Hi', resolutionStatus: 'partial' })
  expect(hasRun()).toBe(true)
  // The names are already the generic ones: `toGenericCodexEvent` has turned `codex_event` into
  // `local_runner_event` on the way.
  expect(events.map(({ event }) => event)).toEqual(['local_runner_started', 'local_runner_event'])
  expect(events[1]!.data).toMatchObject({ message: 'Hi', provider: 'codex' })
  expect(world.leftovers()).toEqual([])
})

it('starts nothing when the executable was replaced after the claim, or the run was stopped before', async () => {
  world.addTool('codex', CODEX)
  const { run } = await claim()
  // The added line is only a shell comment. The script behaves as before, yet its changed content
  // is enough to refuse the run.
  world.addTool('codex', `${CODEX}\n# Something else`)
  await expect(run()).rejects.toThrow('The local runner probe changed after claim')
  // This works because the refused run above left its control registered; for an unknown id
  // `abort` does nothing. The second call finds the signal already aborted, so the first reason
  // stays.
  registry.abortMissionRun(mission.id, 'Stopped by a test.')
  registry.abortMissionRun(mission.id, 'Stopped again.')
  // The executable still differs from the claimed one, but `runMission` looks at the signal before
  // it probes, hence the stop reason and not the probe message.
  await expect(run()).rejects.toThrow('Stopped by a test.')
  expect(hasRun()).toBe(false)
  expect(world.leftovers()).toEqual([])
})

it('finds a tool that was installed meanwhile as soon as the user asks for it', async () => {
  const stateOfCodex = async () => (await registry.locationDiagnostic('codex')).state
  expect(await stateOfCodex()).toBe('missing')
  const file = world.addTool('codex', CODEX)
  // Still missing although the file now exists, because the earlier search result is reused until
  // it is invalidated.
  expect(await stateOfCodex()).toBe('missing')
  registry.invalidateDiscovery('codex')
  expect(await registry.locationDiagnostic('codex')).toEqual({
    provider: 'codex',
    label: 'Codex',
    commands: ['codex'],
    state: 'found',
    executablePath: file,
    source: 'automatic',
    version: 'codex-cli 1.0',
    searched: ['path', 'login_shell', 'package_managers', 'applications'],
  })
  // `toMatchObject` compares array lengths, so the two empty objects pin the list to three runners
  // while leaving the state of Claude and Cursor open.
  expect(await registry.snapshots()).toMatchObject([{ provider: 'codex', state: 'ready' }, {}, {}])
})

it('says why a located file is not the one in use', async () => {
  const file = world.addTool('codex', CODEX)
  const locate = async (located: string) => {
    await locations.set('codex', located)
    // Needed after each change of the location, or the diagnostic could answer from the previous
    // search.
    registry.invalidateDiscovery('codex')
    return registry.locationDiagnostic('codex')
  }
  const other = world.addTool('other', CODEX)
  expect(await locate(other)).toMatchObject({ source: 'manual', executablePath: other, manualPath: other })
  // This script prints `no` whatever it is asked, so the located file is rejected and the
  // automatically found Codex is used instead.
  const wrong = world.addTool('wrong', 'echo no')
  expect(await locate(wrong)).toMatchObject({ source: 'automatic', executablePath: file, manualIssue: 'rejected' })
  expect(await locate('/gone/codex')).toMatchObject({ executablePath: file, manualIssue: 'missing' })
  await expect(registry.locationDiagnostic('lmstudio')).rejects.toThrow('LM Studio is not a local executable.')
})

it('refuses jobs and settings that no runner here takes', async () => {
  const job = { id: 'j1', callbackType: 'chat_reply_v1', input: { system: ' ' } }
  const run = (provider: 'codex' | 'claude') => registry.runLocalAiJob({ ...job, candidate: { provider } })
  // No local API family was given and the provider is not Codex, so the registry itself refuses.
  // The Codex job below passes that check and fails later, on its missing prompt.
  await expect(run('claude')).rejects.toThrow('Claude Code cannot run this workspace job.')
  await expect(run('codex')).rejects.toThrow('Local chat reply job is missing a prompt.')
  await expect(registry.login('gemini')).rejects.toThrow('Gemini CLI does not require a local sign-in flow.')
  await expect(registry.configureLocalApiRunner('codex', {})).rejects.toThrow('does not support local API')
  expect(world.leftovers()).toEqual([])
})
