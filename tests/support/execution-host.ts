import { existsSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import path from 'node:path'
import { expect, vi } from 'vitest'
import { addMission, missions, type MissionRow } from '../../cloud/agents/missions.ts'
import { PEOPLE, WORKSPACE } from '../../cloud/seed/ids.ts'
import type { Fault } from '../../cloud/server/faults.ts'
import { CARDS, PROJECTS } from '../../cloud/seed/plan.ts'
import { startCloud } from '../../cloud/server/server.ts'
import { LocalExecutionService, type LocalExecutionOptions } from '../../main/services/execution/service.ts'
import { ProcessManagerService } from '../../main/services/processes/manager.ts'
import { RepositoryRegistryService } from '../../main/services/repositories/registry.ts'
import { ClaudeRuntimeService } from '../../main/services/runners/claude/runtime.ts'
import { CodexRuntimeService } from '../../main/services/runners/codex/runtime.ts'
import { CursorRuntimeService } from '../../main/services/runners/cursor/runtime.ts'
import { LocalRunnerRegistryService } from '../../main/services/runners/registry/registry.ts'
import { LOCAL_NATIVE_TOOL_IDS } from '../../shared/runners.ts'
import { connectTo } from './cloud-connection.ts'
import { toolComputer } from './tool-computer.ts'

/** A finished mission as Codex prints it. */
const DONE = JSON.stringify({
  type: 'item.completed',
  item: {
    type: 'agent_message',
    text: `All done.\n\nQUILLON_RESULT: ${JSON.stringify({
      resolutionStatus: 'done',
      objectiveMet: true,
      outputVariables: {},
      summary: 'All done.',
      verification: { status: 'passed', summary: 'Looked.' },
      remainingWork: [],
    })}`,
  },
})

/**
 * A stand-in for Codex that a test scripts: `play.sh` runs in the mission's folder with the number of the run as its
 * argument, and can say `progress TEXT` and `finish`. Each prompt is kept, and each start and end is logged.
 */
export function scriptedCodex(home: string) {
  const folder = path.join(home, 'played')
  mkdirSync(folder)
  mkdirSync(path.join(home, '.codex'))
  writeFileSync(path.join(home, '.codex', 'auth.json'), '{"tokens":{"access_token":"a"}}')
  const file = (name: string) => path.join(folder, name)
  writeFileSync(file('done.json'), `${DONE}\n`)
  const log = file('log')
  writeFileSync(log, '')
  const read = (name: string) => (existsSync(file(name)) ? readFileSync(file(name), 'utf8') : '')
  return {
    script: `case "$1" in
  --help) printf '  exec  Run\\n'; exit ;;
  --version) echo 'codex-cli 9.9.9'; exit ;;
  exec) ;;
  *) exit 1 ;;
esac
cat > '${folder}/prompt'
run=$(grep -c start '${log}')
cp '${folder}/prompt' "${folder}/prompt-$run"
echo "start $run $$" >> '${log}'
progress() { echo "{\\"type\\":\\"item.completed\\",\\"item\\":{\\"type\\":\\"agent_message\\",\\"text\\":\\"$1\\"}}"; }
finish() { cat '${folder}/done.json'; }
. '${folder}/play.sh'
echo "end $run" >> '${log}'`,
    /** What the tool does from its next start on. */
    play: (script: string) => writeFileSync(file('play.sh'), script),
    log: () => read('log').trim().split('\n').filter(Boolean),
    starts: () => read('log').split('start ').length - 1,
    prompt: (run: number) => read(`prompt-${run}`),
    file,
  }
}

export const until = (check: () => unknown) => vi.waitFor(check, { timeout: 10_000, interval: 20 })

/** A process that has ended but that nobody asked after has no command line any more. */
export const isAlive = (pid: number) =>
  existsSync(`/proc/${pid}`) && readFileSync(`/proc/${pid}/cmdline`, 'utf8') !== ''

/** A computer with a scripted Codex and a linked repository, signed in to a local cloud of its own. */
export async function executionHost() {
  const place = toolComputer()
  const codex = scriptedCodex(place.home)
  place.addTool('codex', codex.script)
  codex.play('echo work > result.txt; finish')

  const server = await startCloud()
  // The seeded workspace has missions of its own.
  for (const { id } of missions(server.cloud).all()) missions(server.cloud).remove(id)
  const session = connectTo(server.url)
  await session.signIn()
  await session.cloud.selectWorkspace(WORKSPACE)
  const { desktopHostId } = await session.cloud.getAuthContext()
  const repos = new RepositoryRegistryService(path.join(session.folder, 'repositories.json'))
  const repository = await repos.addRepository(place.repository)
  const project = { id: PROJECTS.relaunch.id, name: 'Atlas', githubRepoFullName: null }
  await repos.linkProject(repository.id, { workspaceId: WORKSPACE, projectId: project.id, projectName: project.name })
  const processes = new ProcessManagerService(repos)
  const filePath = path.join(session.folder, 'local-execution.json')
  let service: LocalExecutionService | undefined
  const { computer } = place
  const runners = () =>
    new LocalRunnerRegistryService({
      codex: new CodexRuntimeService({ computer }),
      claude: new ClaudeRuntimeService({ computer }),
      cursor: new CursorRuntimeService({ computer }),
    })

  const inCloud = (id: string) => missions(server.cloud).get(id)!

  return {
    ...session,
    ...place,
    codex,
    server,
    repos,
    processes,
    project,
    filePath,
    desktopHostId,
    runners,
    /** A new process of the program on the same data. */
    open(options: Partial<LocalExecutionOptions> = {}) {
      service = new LocalExecutionService({
        cloud: session.cloud,
        client: session.client,
        repos,
        runners: runners(),
        processes,
        filePath,
        desktopVersion: '1.0.0',
        pollIntervalMs: 200,
        progressEventRetryDelaysMs: [10, 20],
        ...options,
      })
      return service
    },
    mission: (more: Partial<MissionRow> = {}) =>
      addMission(server.cloud, {
        workspaceId: WORKSPACE,
        agentUserId: 'agent',
        launcherUserId: PEOPLE.ada,
        objective: 'Write result.txt',
        executionMode: 'local_desktop',
        allowedToolIds: [...LOCAL_NATIVE_TOOL_IDS],
        project,
        card: { id: CARDS.checkout.id, title: 'Write the result' },
        ...more,
      }),
    /** Makes coming calls of this computer on a mission go wrong. */
    fault: (action: string, fault: Omit<Fault, 'path'>) =>
      server.cloud.faults.add({
        ...fault,
        path: `/orgs/acme/workspaces/default/agent-runtime/local/missions${action}`,
      }),
    /** Every call that reaches the cloud from now on, with what went wrong with it. */
    watch: () => vi.spyOn(server.cloud.faults as unknown as { next(): Fault | undefined }, 'next').mock.results,
    inCloud,
    /** How often the cloud heard of something about a mission. */
    events: ({ id }: MissionRow, name: string) => inCloud(id).progress.filter(({ event }) => event === name).length,
    /** Lets the tool work until it is ended, after it has started a child. */
    endless: (child = '') =>
      codex.play(`${child} echo \${!:-$$} > '${codex.file('pid')}'; progress Working; exec sleep 60`),
    /** Waits for the endless tool, and gives its process or its child's. */
    async atWork({ id }: MissionRow) {
      await until(() => expect(inCloud(id).progress.map(({ data }) => data['message'])).toContain('Working'))
      return Number(readFileSync(codex.file('pid'), 'utf8'))
    },
    record: async (id: string) => (await service!.snapshot()).executions.find((run) => run.missionRunId === id),
    async dispose() {
      await service?.dispose()
      await processes.dispose()
      await server.close()
      place.dispose()
      rmSync(session.folder, { recursive: true, force: true })
    },
  }
}

export type ExecutionHost = Awaited<ReturnType<typeof executionHost>>
