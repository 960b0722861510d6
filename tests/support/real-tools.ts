/** Real coding-agent tools, each with a repository, a home and a model server of its own. */
import { execFileSync } from 'node:child_process'
import { existsSync, mkdirSync, mkdtempSync, readdirSync, renameSync, rmSync, writeFileSync } from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { vi } from 'vitest'
import { ClaudeRuntimeService } from '../../main/services/runners/claude/runtime.ts'
import { CodexRuntimeService } from '../../main/services/runners/codex/runtime.ts'
import { thisComputer } from '../../main/services/runners/commands/computer.ts'
import { CursorRuntimeService } from '../../main/services/runners/cursor/runtime.ts'
import { LocalRunnerRegistryService } from '../../main/services/runners/registry/registry.ts'
import type { MissionMcpLease } from '../../main/services/cloud/records.ts'
import type { LocalExecutionSettings } from '../../shared/bridge/localExecution.ts'
import type { LocalMission, MissionEvent } from '../../shared/missions.ts'
import { LOCAL_NATIVE_TOOL_IDS } from '../../shared/runners.ts'
import { type ModelStep, type ModelTurn, startFakeModel } from './fake-model.ts'

const TOOLS = {
  codex: { package: '@openai/codex', version: '0.177.3' },
  claude: { package: '@anthropic-ai/claude-code', version: '2.1.358' },
}
type Command = keyof typeof TOOLS

/** The path of a tool, which is installed into the user's cache when it is missing there. */
function installTool(command: Command): string {
  const tool = TOOLS[command]
  const cache = path.join(process.env['XDG_CACHE_HOME'] || path.join(os.homedir(), '.cache'), 'quillon-tools')
  const folder = path.join(cache, `${command}-${tool.version}`)
  if (!existsSync(folder)) {
    // Under another name until it is whole.
    const unfinished = `${folder}.${process.pid}`
    mkdirSync(unfinished, { recursive: true })
    const options = ['--no-audit', '--no-fund', '--loglevel=error']
    execFileSync('npm', ['install', '--prefix', unfinished, ...options, `${tool.package}@${tool.version}`])
    if (existsSync(folder)) rmSync(unfinished, { recursive: true })
    else renameSync(unfinished, folder)
  }
  return path.join(folder, 'node_modules', '.bin', command)
}

const SETTINGS: LocalExecutionSettings = {
  enabled: true,
  runtimeMode: 'auto',
  localRunnerProvider: null,
  localRunnerModel: null,
  localRunnerOptions: {},
  codexModel: null,
  codexReasoningEffort: null,
  claudeModel: 'claude-opus-5',
  claudePermissionMode: 'acceptEdits',
  cursorModel: null,
}

/** Puts the tool on the search path, and points it at the model server as its users would. */
function configure(command: Command, { bin, home, url }: { bin: string; home: string; url: string }) {
  const tool = installTool(command)
  const settings = command === 'codex' ? `-c 'openai_base_url="${url}/v1"' -c analytics.enabled=false` : ''
  writeFileSync(path.join(bin, command), `#!/bin/sh\nexec '${tool}' ${settings} "$@"\n`, { mode: 0o755 })
  const env = { ANTHROPIC_BASE_URL: url, CLAUDE_CODE_DISABLE_NONESSENTIAL_TRAFFIC: '1', DISABLE_AUTOUPDATER: '1' }
  mkdirSync(path.join(home, '.claude'))
  writeFileSync(path.join(home, '.claude', 'settings.json'), JSON.stringify({ env }))
}

/** A computer with this one tool, on which missions run as the program runs them. */
export async function startRealTool(command: Command) {
  const work = mkdtempSync(path.join(os.tmpdir(), 'real-tool-'))
  const folder = (name: string) => path.join(work, name)
  const [bin, home, repository, temp] = ['bin', 'home', 'repository', 'temp'].map(folder) as [
    string,
    string,
    string,
    string,
  ]
  for (const each of [bin, home, repository, temp]) mkdirSync(each)
  execFileSync('git', ['init', '-q', repository])
  let script: (turn: ModelTurn) => ModelStep = () => ({ answer: 'OK' })
  const model = await startFakeModel((turn) => script(turn))
  configure(command, { bin, home, url: model.url })

  const env = {
    PATH: `${bin}${path.delimiter}${process.env['PATH']}`,
    HOME: home,
    TMPDIR: temp,
    SHELL: '/bin/sh',
    OPENAI_API_KEY: 'sk-test-openai',
    ANTHROPIC_API_KEY: 'sk-test-anthropic',
  }
  for (const name of ['CODEX_HOME', 'XDG_CONFIG_HOME', 'XDG_DATA_HOME', 'XDG_CACHE_HOME', 'CLAUDE_CONFIG_DIR'])
    vi.stubEnv(name, undefined)
  for (const [name, value] of Object.entries(env)) vi.stubEnv(name, value)
  const computer = { ...thisComputer, env: process.env, homeDir: home }
  const registry = new LocalRunnerRegistryService({
    codex: new CodexRuntimeService({ computer }),
    claude: new ClaudeRuntimeService({ computer }),
    cursor: new CursorRuntimeService({ computer }),
  })

  return {
    repository,
    model,
    /** From the choice of the runner to its result, as local execution does it. */
    async run(play: typeof script, options: { toolIds?: string[]; gateway?: MissionMcpLease } = {}) {
      script = play
      const { toolIds = [...LOCAL_NATIVE_TOOL_IDS], gateway } = options
      const mission: LocalMission = {
        id: 'mission-1',
        objective: 'Write hello.txt',
        project: { name: 'Atlas' },
        agent: { localRunner: { provider: command } },
        toolPolicy: { state: 'ready', hash: gateway?.policyHash ?? 'a'.repeat(64), allowedToolIds: toolIds },
      }
      const events: MissionEvent[] = []
      const target = await registry.resolveExecutionTarget(mission, SETTINGS)
      const compilation = await registry.compileMissionTools(mission, target, '1.0.0')
      const result = await registry.runMission({
        target,
        compilation,
        ...(gateway && { gateway }),
        mission,
        repository: { id: 'repo_1', path: repository },
        desktopVersion: '1.0.0',
        onEvent: async (event) => void events.push(event),
      })
      return { result, events }
    },
    leftovers: () => readdirSync(temp).filter((name) => name.startsWith('quillon-')),
    dispose() {
      model.close()
      vi.unstubAllEnvs()
      rmSync(work, { recursive: true, force: true, maxRetries: 5 })
    },
  }
}

/** Long, with what could break it on its way: a secret in quotation marks and letters of two bytes. */
export const LONG_ANSWER = `**Summary**\n${'Écrit à la fin de l’été. '.repeat(640)}token: "x"\n\nQUILLON_RESULT: ${JSON.stringify(
  {
    resolutionStatus: 'done',
    objectiveMet: true,
    outputVariables: { note: 'token: "x"', place: 'à côté' },
    summary: 'Wrote hello.txt',
    verification: { status: 'passed', summary: 'Read it back, token: "x"' },
    remainingWork: [],
    completedSubtaskIds: [],
    completedChecklistItemIds: [],
  },
)}`
