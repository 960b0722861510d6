import { spawn } from 'node:child_process'
import { existsSync, mkdirSync, readFileSync, readdirSync, rmSync, statSync, writeFileSync } from 'node:fs'
import path from 'node:path'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { attachments } from '../../../cloud/projects/card-talk.ts'
import { aiJobs, hostCommands, queueAiJob, queueHostCommand } from '../../../cloud/agents/desktop-hosts.ts'
import { files } from '../../../cloud/server/files.ts'
import { changeMission, type MissionRow } from '../../../cloud/agents/missions.ts'
import { WORKSPACE } from '../../../cloud/seed/ids.ts'
import { PROJECTS } from '../../../cloud/seed/plan.ts'
import { LONG_ANSWER, startRealTool } from '../../../tests/support/real-tools.ts'
import type { LocalExecutionRecord } from '../../../shared/bridge/localExecution.ts'
import { executionHost, type ExecutionHost } from '../../../tests/support/execution-host.ts'
import { identifyRunner } from './left-runner.ts'
import type { LocalExecutionOptions } from './service.ts'

let host: ExecutionHost
beforeEach(async () => {
  host = await executionHost()
})
afterEach(() => host.dispose())

const until = (check: () => unknown) => vi.waitFor(check, { timeout: 10_000, interval: 20 })
const events = ({ id }: MissionRow, name: string) =>
  host.inCloud(id).progress.filter(({ event }) => event === name).length
/** A process that has ended but that nobody asked after has no command line any more. */
const isAlive = (pid: number) => existsSync(`/proc/${pid}`) && readFileSync(`/proc/${pid}/cmdline`, 'utf8') !== ''
/** A tool that works until it is ended, with or without a child that ignores polite requests. */
const endless = (child = '') =>
  host.codex.play(`${child} echo \${!:-$$} > '${pidFile()}'; progress Working; exec sleep 60`)
const endlessWithChild = () => endless("(trap '' TERM; while :; do sleep 1; done) &")
const pidFile = () => host.codex.file('pid')
const atWork = async (mission: MissionRow) => {
  await until(() => expect(host.inCloud(mission.id).progress.map(({ data }) => data['message'])).toContain('Working'))
  return Number(readFileSync(pidFile(), 'utf8'))
}

describe('a mission', () => {
  it('runs after the one before it, in the repository of its project', async () => {
    host.codex.play('sleep 0.2; echo work > result.txt; finish')
    const [first, second] = [host.mission(), host.mission()]
    await host.open().start()
    await until(() => expect(host.inCloud(second.id).status).toBe('completed'))
    expect(host.codex.log().map((line) => line.split(' ')[0])).toEqual(['start', 'end', 'start', 'end'])
    expect(host.inCloud(first.id).completion).toMatchObject({
      resolutionStatus: 'done',
      filesChanged: ['created result.txt'],
    })
    expect(await host.record(first.id)).toMatchObject({ status: 'completed', repositoryPath: host.repository })
  })

  it('is delivered after a restart when the cloud did not take its result, and its tool runs once', async () => {
    const mission = host.mission()
    host.fault(`/${mission.id}/complete`, { kind: 'refuse', status: 503, times: 1_000 })
    const first = host.open()
    await first.start()
    await until(async () => expect(await host.record(mission.id)).toMatchObject({ status: 'delivery_pending' }))
    await first.dispose()
    const second = host.open()
    await second.start()
    expect(await host.record(mission.id)).toMatchObject({ status: 'delivery_pending', lastError: expect.any(String) })
    host.server.cloud.faults.clear()
    await until(() => expect(host.inCloud(mission.id).status).toBe('completed'))
    await until(async () => expect(await host.record(mission.id)).toMatchObject({ status: 'completed' }))
    expect(host.codex.starts()).toBe(1)
  })

  it('ends with a refusal when the cloud wants its result no more', async () => {
    const mission = host.mission()
    host.fault(`/${mission.id}/complete`, { kind: 'refuse', status: 503 })
    host.fault(`/${mission.id}/complete`, { kind: 'refuse', status: 410, body: { message: 'Gone.' } })
    await host.open().start()
    await until(async () =>
      expect(await host.record(mission.id)).toMatchObject({
        status: 'failed',
        lastError: 'Quillon Cloud refused this result: Gone.',
      }),
    )
  })

  it('leaves no trace when another computer was faster, and says why it cannot run here', async () => {
    const lost = host.mission()
    host.fault(`/${lost.id}/claim`, { kind: 'refuse', status: 400, body: { message: 'Mission is not queued' } })
    await host.open({ pollIntervalMs: 60_000 }).start()
    await until(() => expect(host.codex.starts()).toBe(0))
    await until(async () => expect(await host.record(lost.id)).toBeUndefined())
    expect(host.inCloud(lost.id)).toMatchObject({ status: 'queued', progress: [] })

    changeMission(host.server.cloud, lost.id, { status: 'cancelled' })
    const blocked = host.mission({ project: { id: 'x', name: 'X', githubRepoFullName: 'acme/elsewhere' } })
    const reason = 'No authorized local repository is linked to this Quillon project.'
    await until(() => expect(host.inCloud(blocked.id)).toMatchObject({ status: 'failed', summaryText: reason }))
    await until(async () =>
      expect(await host.record(blocked.id)).toMatchObject({ status: 'blocked', lastError: reason }),
    )
  })

  it('without a repository works in a private folder of its own', async () => {
    host.codex.play('pwd > note.txt; finish')
    const mission = host.mission({ project: { id: 'x', name: 'X', githubRepoFullName: null } })
    await host.open().start()
    await until(() => expect(host.inCloud(mission.id).status).toBe('completed'))
    const folder = path.join(path.dirname(host.filePath), 'isolated-mission-workspaces', mission.id)
    expect(readFileSync(path.join(folder, 'note.txt'), 'utf8')).toBe(`${folder}\n`)
    expect(statSync(folder).mode & 0o777).toBe(0o700)
  })

  it('is never started for an id that would name another folder', async () => {
    host.mission({ id: '..', project: { id: 'x', name: 'X', githubRepoFullName: null } })
    const service = host.open()
    await service.start()
    expect((await service.snapshot()).queue).toEqual([])
    expect(host.codex.starts()).toBe(0)
  })

  it('goes on while the cloud takes no events or knows no session for a moment', async () => {
    const mission = host.mission()
    host.fault(`/${mission.id}/events`, { kind: 'refuse', status: 401 })
    host.fault(`/${mission.id}/events`, { kind: 'refuse', status: 503, times: 1_000 })
    await host.open().start()
    await until(() => expect(host.inCloud(mission.id).status).toBe('completed'))
  })

  it('fails when the cloud refuses its progress', async () => {
    host.codex.play('progress Working; finish')
    const mission = host.mission()
    host.fault(`/${mission.id}/events`, { kind: 'refuse', status: 403, times: 10, body: { message: 'Not yours.' } })
    await host.open().start()
    await until(() => expect(host.inCloud(mission.id)).toMatchObject({ status: 'failed', summaryText: 'Not yours.' }))
  })
})

it('carries out two missions with the real Codex, one after the other', async () => {
  const codex = await startRealTool('codex')
  const project = { id: PROJECTS.mobile.id, name: 'Mobile', githubRepoFullName: null }
  const { id } = await host.repos.addRepository(codex.repository)
  await host.repos.linkProject(id, { workspaceId: WORKSPACE, projectId: project.id, projectName: project.name })
  codex.play(({ results }) =>
    results ? { answer: LONG_ANSWER } : { tool: 'exec_command', input: { cmd: 'date +%s%N > "$(date +%s%N).txt"' } },
  )
  const [first, second] = [host.mission({ project }), host.mission({ project })]
  await host.open({ runners: codex.registry }).start()
  await vi.waitFor(() => expect(host.inCloud(second.id).status).toBe('completed'), { timeout: 60_000, interval: 50 })
  const [one, two] = [host.inCloud(first.id), host.inCloud(second.id)]
  expect(one).toMatchObject({
    resolutionStatus: 'done',
    completion: { objectiveMet: true, usage: { provider: 'codex' } },
  })
  expect(one.completion!.filesChanged).toEqual([expect.stringMatching(/^created \d+\.txt$/)])
  const types = one.progress.flatMap(({ data }) => data['rawType'] ?? [])
  expect([one.progress[0]!.event, types[0], types.at(-1)]).toEqual([
    'local_runner_started',
    'thread.started',
    'turn.completed',
  ])
  expect(Date.parse(two.progress[0]!.createdAt)).toBeGreaterThanOrEqual(Date.parse(one.progress.at(-1)!.createdAt))
  codex.dispose()
}, 300_000)

describe('stopping', () => {
  it('by the cloud ends everything that the tool started, and only then confirms', async () => {
    endlessWithChild()
    const mission = host.mission()
    await host.open().start()
    const child = await atWork(mission)
    changeMission(host.server.cloud, mission.id, { status: 'cancelled' })
    await until(() => expect(events(mission, 'local_runner_stopped')).toBe(1))
    expect(isAlive(child)).toBe(false)
    await until(async () =>
      expect(await host.record(mission.id)).toMatchObject({ status: 'cancelled', cancellationAckPending: false }),
    )
  })

  it('by the user fails the mission, also while it is being stopped for new guidance', async () => {
    endless()
    const mission = host.mission()
    const service = host.open()
    await service.start()
    const child = await atWork(mission)
    // The word of the checkpoint gets no answer, so that the stop falls between its two steps.
    const calls = host.watch()
    host.fault(`/${mission.id}/events`, { kind: 'hang' })
    host.inCloud(mission.id).pendingGuidance.push({ guidanceId: 'g1', content: 'Faster' })
    await until(() => expect(calls.map(({ value }) => value?.kind)).toContain('hang'))
    const { executions } = await service.stopRun(mission.id)
    expect(executions).toMatchObject([{ status: 'failed', resumeAvailable: false }])
    expect([isAlive(child), host.codex.starts()]).toEqual([false, 1])
    expect(host.inCloud(mission.id).summaryText).toContain('Local mission was stopped after')
  })

  it('at sign-out returns once the tool is gone; nothing more goes to the cloud, and it stays off', async () => {
    endless()
    const mission = host.mission()
    const service = host.open()
    await service.start()
    const child = await atWork(mission)
    host.mission()
    await service.signOut()
    const calls = host.watch()
    expect([isAlive(child), host.inCloud(mission.id).status]).toEqual([false, 'failed'])
    await new Promise((done) => setTimeout(done, 500))
    const { settings, active } = await host.open().snapshot()
    expect([settings.enabled, active, calls, host.codex.starts()]).toEqual([false, false, [], 1])
  })

  it('wins over a start that has only begun', async () => {
    const service = host.open()
    await Promise.all([service.setSettings({ enabled: true }), service.signOut()])
    expect(await service.snapshot()).toMatchObject({ active: false, settings: { enabled: false } })
  })

  it('leaves nothing that would still tell the cloud of this computer', async () => {
    let answer: ((catalog: object) => void) | undefined
    const runners = { hostSyncCatalog: () => new Promise((done) => (answer = done)) }
    const service = host.open({ runners: runners as unknown as LocalExecutionOptions['runners'] })
    const starting = service.start()
    await until(() => expect(answer).toBeDefined())
    await service.signOut()
    const calls = host.watch()
    answer!({ providers: [], models: [] })
    await starting
    await new Promise((done) => setTimeout(done, 200))
    expect(calls).toEqual([])
  })

  it('ends runs even when the setting cannot be saved', async () => {
    endless()
    const mission = host.mission()
    const service = host.open()
    await service.start()
    const child = await atWork(mission)
    rmSync(host.filePath)
    mkdirSync(host.filePath)
    await expect(service.stop()).rejects.toThrow()
    expect(isAlive(child)).toBe(false)
    rmSync(host.filePath, { recursive: true })
  })
})

it('puts new guidance and its attachment before the runner: one checkpoint, one resume', async () => {
  const folder = path.dirname(host.codex.file('x'))
  host.codex.play(`if [ "$run" = 0 ]; then progress Working; sleep 60; fi; ls -l "${folder}" > /dev/null; finish`)
  const mission = host.mission({ pendingGuidance: [{ guidanceId: 'old', content: 'Known from the start' }] })
  await host.open().start()
  await until(() => expect(events(mission, 'local_runner_event')).toBe(1))

  const { cloud } = host.server
  const file = files(cloud).add({ name: 'plan.png', type: 'image/png', bytes: Buffer.from('pixels') })
  const shown = { originalName: 'x/My plan.png', mimeType: 'image/png' }
  const cardId = mission.card!.id
  const { id } = attachments(cloud).add({ ...shown, size: 6, cardId, fileId: file.id, commentId: null } as never)
  const guidance = {
    guidanceId: 'new',
    content: 'Like this',
    attachments: [
      { ...shown, id },
      { ...shown, id: 'gone' },
    ],
  }
  host.inCloud(mission.id).pendingGuidance.push(guidance)
  await until(() => expect(host.inCloud(mission.id).status).toBe('completed'))

  expect([events(mission, 'local_guidance_checkpoint'), host.codex.starts()]).toEqual([1, 2])
  const staged = path.join(path.dirname(host.filePath), 'isolated-mission-workspaces', 'guidance-attachments')
  expect(host.codex.prompt(1)).toContain(path.join(staged, mission.id, '1-My_plan.png'))
  expect(host.codex.prompt(1)).toContain('Like this')
  await until(() => expect(readdirSync(staged)).toEqual([]))
  await until(async () => expect(await host.record(mission.id)).toMatchObject({ status: 'completed' }))
})

describe('after a crash', () => {
  /** A mission whose program was killed: running in the cloud and in the file, with a process of its tool alive. */
  async function crashed() {
    endless()
    const mission = host.mission()
    const service = host.open()
    await service.start()
    await atWork(mission)
    expect(await host.record(mission.id)).toMatchObject({ runnerProcess: { groupId: expect.any(Number) } })
    const stored = JSON.parse(readFileSync(host.filePath, 'utf8')) as { executions: LocalExecutionRecord[] }
    await service.dispose()
    changeMission(host.server.cloud, mission.id, { status: 'running', summaryText: null })
    const left = spawn('sleep', ['60'], { detached: true, stdio: 'ignore' })
    stored.executions[0]!.runnerProcess = await identifyRunner(left.pid!)
    writeFileSync(host.filePath, JSON.stringify(stored))
    const starts = host.codex.starts()
    host.codex.play('finish')
    return { mission, left: new Promise((done) => left.once('exit', done)), starts }
  }

  it('ends the old runner, tells the cloud once, and goes on', async () => {
    const { mission, left, starts } = await crashed()
    await host.open().start()
    await left
    await until(() => expect(host.inCloud(mission.id).status).toBe('completed'))
    expect([host.codex.starts() - starts, events(mission, 'local_runner_interrupted')]).toEqual([1, 1])
    expect(host.codex.prompt(starts)).toContain('interrupted')
  })

  it('never starts a second runner, whoever resumes', async () => {
    const { mission, starts } = await crashed()
    host.codex.play('sleep 0.5; finish')
    const service = host.open()
    await Promise.all([service.start(), service.resumeRun(mission.id), service.resumeRun(mission.id)])
    await until(() => expect(host.inCloud(mission.id).status).toBe('completed'))
    expect(host.codex.starts() - starts).toBe(1)
  })

  it('forgets that a run was given up once the user takes it up again', async () => {
    const { mission } = await crashed()
    host.fault(`/${mission.id}/fail`, { kind: 'refuse', status: 503 })
    const service = host.open()
    await service.markRunFailed(mission.id)
    await service.resumeRun(mission.id)
    await until(async () => expect(await host.record(mission.id)).toMatchObject({ status: 'completed' }))
    await service.start()
    expect(await host.record(mission.id)).toMatchObject({ status: 'completed' })
  })

  it('keeps to the word of a user who stops a mission that is only being taken up again', async () => {
    const { mission, starts } = await crashed()
    const resolveExecutionTarget = vi.fn(() => new Promise<never>(() => {}))
    const service = host.open({ runners: Object.assign(host.runners(), { resolveExecutionTarget }) })
    const starting = service.start()
    await until(() => expect(resolveExecutionTarget).toHaveBeenCalled())
    const { executions } = await service.stopRun(mission.id)
    expect(executions).toMatchObject([{ status: 'failed', resumeAvailable: false }])
    await starting
    expect([host.inCloud(mission.id).status, host.codex.starts() - starts]).toEqual(['failed', 0])
  })

  it.each([
    ['cancelled', { status: 'cancelled', cancellationAckPending: false }],
    ['completed', { status: 'completed' }],
    ['failed', { status: 'failed' }],
  ] as const)('takes over that the cloud has %s the mission, and ends its runner', async (status, record) => {
    const { mission, left, starts } = await crashed()
    changeMission(host.server.cloud, mission.id, { status })
    await host.open().start()
    await left
    await until(async () => expect(await host.record(mission.id)).toMatchObject(record))
    expect(host.codex.starts()).toBe(starts)
    expect(events(mission, 'local_runner_stopped')).toBe(status === 'cancelled' ? 1 : 0)
  })

  it('gives up on a run when the user says so, and tells the cloud later if it must', async () => {
    const { mission, left } = await crashed()
    host.fault(`/${mission.id}/fail`, { kind: 'refuse', status: 503 })
    const service = host.open()
    await service.markRunFailed(mission.id)
    await left
    expect(await host.record(mission.id)).toMatchObject({ status: 'failed', failureDeliveryPending: true })
    await service.start()
    expect(host.inCloud(mission.id)).toMatchObject({
      status: 'failed',
      summaryText: expect.stringContaining('by the user'),
    })
  })
})

describe('small work', () => {
  const command = (type: string, payload: Record<string, unknown> = {}) =>
    queueHostCommand(host.server.cloud, { workspaceId: WORKSPACE, desktopHostId: host.desktopHostId, type, payload })
  const ended = (id: string) =>
    until(() => {
      const row = hostCommands(host.server.cloud).get(id)!
      expect(['completed', 'failed']).toContain(row.status)
      return row
    }) as Promise<{ status: string; error: string | null; result: { process: { id: string } } }>

  it('runs the commands of agents within their limits, and never reports one that ran as failed', async () => {
    await host.open().start()
    const foreign = command('set_accepts_missions')
    const risky = command('run_command', { command: 'cargo add x' })
    expect(await ended(risky.id)).toMatchObject({ status: 'failed', error: expect.stringContaining('needs approval') })
    const status = command('run_command', { command: 'git status' })
    const place = `/orgs/acme/workspaces/default/desktop/local-runners/${host.desktopHostId}/commands`
    host.server.cloud.faults.add({ path: `${place}/${status.id}/complete`, kind: 'lose' })
    expect(await ended(status.id)).toMatchObject({ status: 'completed', result: { process: { startedBy: 'agent' } } })
    expect(await ended(command('stop_process', { processId: 'x' }).id)).toMatchObject({ error: 'Process not found.' })
    expect(hostCommands(host.server.cloud).get(foreign.id)!.status).toBe('queued')
  })

  it('answers a chat beside a long mission, and sends an answer again that got lost', async () => {
    host.codex.play('if [ "$run" = 0 ]; then progress Working; sleep 60; fi; finish')
    const mission = host.mission()
    await host.open().start()
    await until(() => expect(events(mission, 'local_runner_event')).toBe(1))
    const job = queueAiJob(host.server.cloud, {
      workspaceId: WORKSPACE,
      desktopHostId: host.desktopHostId,
      callbackType: 'chat_reply_v1',
      candidate: { provider: 'codex' },
      input: { system: 'Be kind.', user: 'Hello' },
    })
    const place = '/orgs/acme/workspaces/default/desktop/local-ai/jobs'
    host.server.cloud.faults.add({ path: `${place}/${job.id}/complete`, kind: 'refuse', status: 503 })
    await until(() => expect(aiJobs(host.server.cloud).get(job.id)).toMatchObject({ status: 'completed' }))
    expect(host.inCloud(mission.id).status).toBe('running')
    expect(existsSync(host.filePath)).toBe(true)
  })
})
