/** Real coding-agent tools, each with a repository, a home and a model server of its own. */
import { execFileSync } from 'node:child_process'
import { existsSync, mkdirSync, mkdtempSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { AdditionalRunnerRuntimeService } from '../../main/services/runners/additional/runtime.ts'
import { ClaudeRuntimeService } from '../../main/services/runners/claude/runtime.ts'
import { CodexRuntimeService } from '../../main/services/runners/codex/runtime.ts'
import { CursorRuntimeService } from '../../main/services/runners/cursor/runtime.ts'
import { LocalRunnerRegistryService } from '../../main/services/runners/registry/registry.ts'
import type { MissionMcpLease } from '../../main/services/cloud/records.ts'
import type { LocalExecutionSettings } from '../../shared/bridge/localExecution.ts'
import type { LocalMission, MissionEvent } from '../../shared/missions.ts'
import { LOCAL_NATIVE_TOOL_IDS } from '../../shared/runners.ts'
import { toolComputer } from './tool-computer.ts'
import { type ModelStep, type ModelTurn, startFakeModel } from './fake-model.ts'

interface RealTool {
  package: string
  version: string
  /** The model that missions run with, where the tool wants one to be named. */
  model?: string
  /** What points it to the model server: variables, and settings in the home folder. */
  env?: (address: string) => Record<string, string>
  files?: (address: string) => Record<string, object>
}

const CLINE_PROVIDER = 'openai-compatible'
const TOOLS = {
  codex: { package: '@openai/codex', version: '0.177.3' },
  claude: { package: '@anthropic-ai/claude-code', version: '2.1.358' },
  cline: {
    package: 'cline',
    version: '3.0.76',
    files: (address) => ({
      '.cline/data/settings/providers.json': {
        version: 1,
        lastUsedProvider: CLINE_PROVIDER,
        modes: {},
        providers: {
          [CLINE_PROVIDER]: {
            settings: { provider: CLINE_PROVIDER, apiKey: 'sk-test', model: 'gpt-4o', baseUrl: `${address}/v1` },
            updatedAt: '2026-01-01T00:00:00.000Z',
            tokenSource: 'manual',
          },
        },
      },
    }),
  },
  copilot: {
    package: '@github/copilot',
    version: '1.0.102',
    model: 'gpt-4o',
    env: (address) => ({
      COPILOT_OFFLINE: 'true',
      COPILOT_PROVIDER_BASE_URL: `${address}/v1`,
      COPILOT_PROVIDER_API_KEY: 'sk-test',
    }),
  },
  gemini: {
    package: '@google/gemini-cli',
    version: '0.72.0',
    model: 'gemini-2.5-pro',
    env: (address) => ({ GOOGLE_GEMINI_BASE_URL: address }),
    files: () => ({ '.gemini/settings.json': { security: { auth: { selectedType: 'gemini-api-key' } } } }),
  },
  opencode: {
    package: 'opencode-ai',
    version: '1.19.5',
    model: 'local/qwen-coder',
    env: () => ({ OPENCODE_DISABLE_AUTOUPDATE: '1', OPENCODE_DISABLE_MODELS_FETCH: '1' }),
    files: (address) => ({
      '.config/opencode/opencode.json': {
        model: 'local/qwen-coder',
        provider: {
          local: {
            npm: '@ai-sdk/openai-compatible',
            options: { baseURL: `${address}/v1`, apiKey: 'sk-test' },
            models: { 'qwen-coder': {} },
          },
        },
      },
    }),
  },
  qwen: {
    package: '@qwen-code/qwen-code',
    version: '0.15.10',
    model: 'qwen3-coder',
    files: (address) => ({
      '.qwen/settings.json': {
        security: { auth: { selectedType: 'openai', apiKey: 'sk-test', baseUrl: `${address}/v1` } },
      },
    }),
  },
} satisfies Record<string, RealTool>
type Command = keyof typeof TOOLS

/** Known before a test has a home folder of its own. */
const TOOLS_FOLDER = path.join(process.env['XDG_CACHE_HOME'] || path.join(os.homedir(), '.cache'), 'quillon-tools')

/** The path of a tool, which is installed into the user's cache when it is missing there. */
function installTool(command: Command): string {
  const tool: RealTool = TOOLS[command]
  const folder = path.join(TOOLS_FOLDER, `${command}-${tool.version}`)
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

/** A computer with this one tool, pointed at a model server, on which missions run as the program runs them. */
export async function startRealTool(command: Command) {
  const tool = installTool(command)
  const { model: chosenModel, env: variables, files }: RealTool = TOOLS[command]
  const place = toolComputer({
    OPENAI_API_KEY: 'sk-test-openai',
    ANTHROPIC_API_KEY: 'sk-test-anthropic',
    GEMINI_API_KEY: 'sk-test-gemini',
    GH_TOKEN: 'sk-test-github',
    ...(command === 'qwen' && chosenModel && { QWEN_MODEL: chosenModel }),
    ...(command === 'copilot' && chosenModel && { COPILOT_MODEL: chosenModel }),
  })
  // Gemini ignores policy files below the temporary folder.
  const privateFolder = mkdtempSync(path.join(TOOLS_FOLDER, 'private-'))
  const { computer, home, repository } = place
  let script: (turn: ModelTurn) => ModelStep = () => ({ answer: 'OK' })
  const model = await startFakeModel((turn) => script(turn))
  const addresses = `-c 'openai_base_url="${model.url}/v1"' -c 'chatgpt_base_url="${model.url}/account"'`
  const settings = `${addresses} -c analytics.enabled=false -c features.enable_request_compression=false`
  const exports = Object.entries(variables?.(model.url) ?? {}).map(([name, value]) => `export ${name}='${value}'\n`)
  for (const [name, content] of Object.entries(files?.(model.url) ?? {})) {
    mkdirSync(path.dirname(path.join(home, name)), { recursive: true })
    writeFileSync(path.join(home, name), JSON.stringify(content))
  }
  place.addTool(
    command,
    `${exports.join('')}printf '%s\\n' "$@" >> '${home}/arguments'\nexec '${tool}' ${command === 'codex' ? settings : ''} "$@"`,
  )
  const env = { ANTHROPIC_BASE_URL: model.url, CLAUDE_CODE_DISABLE_NONESSENTIAL_TRAFFIC: '1', DISABLE_AUTOUPDATER: '1' }
  mkdirSync(path.join(home, '.claude'))
  writeFileSync(path.join(home, '.claude', 'settings.json'), JSON.stringify({ env }))
  const registry = new LocalRunnerRegistryService({
    codex: new CodexRuntimeService({ computer }),
    claude: new ClaudeRuntimeService({ computer }),
    cursor: new CursorRuntimeService({ computer }),
    additional: new AdditionalRunnerRuntimeService({ computer }),
    privateFolder,
  })

  return {
    repository,
    model,
    registry,
    /** What the model does in runs that somebody else starts. */
    play(next: typeof script) {
      script = next
    },
    /** From the choice of the runner to its result, as local execution does it. */
    async run(play: typeof script, options: { toolIds?: string[]; gateway?: MissionMcpLease } = {}) {
      script = play
      const { toolIds = [...LOCAL_NATIVE_TOOL_IDS], gateway } = options
      const mission: LocalMission = {
        id: 'mission-1',
        objective: 'Write hello.txt',
        project: { name: 'Atlas' },
        agent: { localRunner: { provider: command, ...(chosenModel && { model: chosenModel }) } },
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
        onEvent: (event) => events.push(event),
      })
      return { result, events }
    },
    /** Has the tool answer a chat of the workspace. */
    answerChat(play: typeof script, user: string) {
      script = play
      const candidate = { provider: command }
      return registry.runLocalAiJob({ id: 'job-1', callbackType: 'chat_reply_v1', candidate, input: { user } })
    },
    /** All that ever stood on the tool's command line, where anybody on the computer can read it. */
    commandLines: () => readFileSync(path.join(home, 'arguments'), 'utf8'),
    leftovers: place.leftovers,
    dispose() {
      model.close()
      rmSync(privateFolder, { recursive: true })
      place.dispose()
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
