/*
 * These tests check what a newly opened execution service does with a run that its predecessor
 * left unfinished. crashed() builds that situation: the file and the cloud both call the mission
 * running while processes of its old runner are alive. A test then changes one side, such as the
 * cloud status, the tool or the file, opens a service on the same file and looks at the cloud, the
 * record and the processes. Starts of the tool are compared with the count that crashed() returns,
 * so the first run never counts.
 */
import { spawn } from 'node:child_process'
import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { changeMission } from '../../../cloud/agents/missions.ts'
import { FRENCH_WORKSPACE } from '../../../cloud/seed/ids.ts'
import type { LocalExecutionRecord } from '../../../shared/bridge/localExecution.ts'
import type { LocalRepository } from '../../../shared/bridge/repos.ts'
import { executionHost, until, type ExecutionHost } from '../../../tests/support/execution-host.ts'
import { RUN_MARK } from '../../programs/process-list.ts'
import { identifyRunner } from './left-runner.ts'

let host: ExecutionHost
beforeEach(async () => {
  host = await executionHost()
})
afterEach(() => host.dispose())

describe('after a crash', () => {
  /** A mission whose program was killed: running in the cloud and in the file, with a process of its tool alive. */
  async function crashed() {
    host.endless()
    const mission = host.mission()
    const service = host.open()
    await service.start()
    await host.atWork(mission)
    // Shows that a real run records a process group, which is the shape that is put into the file
    // by hand below.
    expect(await host.record(mission.id)).toMatchObject({ runnerProcess: { groupId: expect.any(Number) } })
    // Read before dispose(), because an orderly end may change the record, and a crash would have
    // left it as it is now.
    const stored = JSON.parse(readFileSync(host.filePath, 'utf8')) as { executions: LocalExecutionRecord[] }
    await service.dispose()
    // The cloud is put back too, so that no trace of the orderly end remains on either side.
    changeMission(host.server.cloud, mission.id, { status: 'running', summaryText: null })
    const mark = 'crashed'
    // On POSIX systems a detached child leads its own process group, so its pid can serve as the
    // groupId below.
    const start = () =>
      spawn('sleep', ['60'], { detached: true, stdio: 'ignore', env: { ...process.env, [RUN_MARK]: mark } })
    // Both processes carry the same mark, but only the group of the first is recorded. A test that
    // awaits `left` therefore also needs the second one to be ended, which its recorded group
    // alone would not reach.
    const [left, apart] = [start(), start()]
    stored.executions[0]!.runnerProcess = await identifyRunner({ groupId: left.pid!, mark })
    writeFileSync(host.filePath, JSON.stringify(stored))
    const starts = host.codex.starts()
    host.codex.play('finish')
    // The listeners are attached before any new service exists, so an exit cannot be missed.
    const gone = Promise.all([left, apart].map((one) => new Promise((done) => one.once('exit', done))))
    return { mission, pid: left.pid!, left: gone, starts }
  }

  it('ends the old runner, tells the cloud once, and goes on', async () => {
    const { mission, left, starts } = await crashed()
    await host.open().start()
    await left
    await until(() => expect(host.inCloud(mission.id).status).toBe('completed'))
    expect([host.codex.starts() - starts, host.events(mission, 'local_runner_interrupted')]).toEqual([1, 1])
    expect(host.codex.prompt(starts)).toContain('interrupted')
  })

  it('ends the old runner before any other, also when another workspace shares the folder', async () => {
    const { pid, starts } = await crashed()
    const [{ id }] = (await host.repos.stored()) as [LocalRepository]
    const project = { id: 'p2', name: 'Site', githubRepoFullName: null }
    await host.repos.linkProject(id, { workspaceId: FRENCH_WORKSPACE, projectId: project.id, projectName: 'Site' })
    await host.cloud.selectWorkspace(FRENCH_WORKSPACE)
    // `kill -0` sends no signal and only asks whether the process exists. The file 'met' appears
    // only if the old runner is still alive when the new one begins; the semicolon lets the run
    // finish either way.
    host.codex.play(`kill -0 ${pid} && touch '${host.codex.file('met')}'; finish`)
    const other = host.mission({ workspaceId: FRENCH_WORKSPACE, project, card: null })
    await host.open().start()
    await until(() => expect(host.inCloud(other.id).status).toBe('completed'))
    // The single start belongs to the other mission, so the crashed one was not resumed from the
    // workspace selected now.
    expect([host.codex.starts() - starts, existsSync(host.codex.file('met'))]).toEqual([1, false])
  })

  it('tells the cloud when the tool is no longer the one that the mission was claimed with', async () => {
    const { mission, starts } = await crashed()
    // Only the version text in the script changes, which is enough to make it a different tool
    // from the one claimed with.
    host.addTool('codex', host.codex.script.replace('9.9.9', '10.0.0'))
    await host.open().start()
    await until(() => expect(host.inCloud(mission.id).status).toBe('failed'))
    expect(host.inCloud(mission.id).summaryText).toContain('changed since this mission was claimed')
    expect(host.codex.starts()).toBe(starts)
  })

  it('hands in what was finished before, when nothing can go on', async () => {
    const { mission } = await crashed()
    const stored = JSON.parse(readFileSync(host.filePath, 'utf8')) as { executions: LocalExecutionRecord[] }
    const completionPayload = { summary: 'All done.', resolutionStatus: 'done', objectiveMet: true } as never
    // The record still says running but already holds a result, as when a finished run was taken
    // up again for a further message.
    Object.assign(stored.executions[0]!, { completionPayload })
    writeFileSync(host.filePath, JSON.stringify(stored))
    host.addTool('codex', 'exit 1')
    await host.open().start()
    await until(() => expect(host.inCloud(mission.id).status).toBe('completed'))
    // The old summary has to come first; the reason after the colon is left open.
    expect(host.inCloud(mission.id).summaryText).toMatch(/^All done\.\n\nWhat was said afterwards was not followed: /)
  })

  it('never starts a second runner, whoever resumes', async () => {
    const { mission, starts } = await crashed()
    // The pause keeps the first runner alive long enough for the competing calls to overlap with
    // it.
    host.codex.play('sleep 0.5; finish')
    const service = host.open()
    await Promise.all([service.start(), service.resumeRun(mission.id), service.resumeRun(mission.id)])
    await until(() => expect(host.inCloud(mission.id).status).toBe('completed'))
    expect(host.codex.starts() - starts).toBe(1)
  })

  it('forgets that a run was given up once the user takes it up again', async () => {
    const { mission } = await crashed()
    // A 503 counts as transient, so the failure stays owed to the cloud instead of being settled.
    host.fault(`/${mission.id}/fail`, { kind: 'refuse', status: 503 })
    const service = host.open()
    await service.markRunFailed(mission.id)
    await service.resumeRun(mission.id)
    await until(async () => expect(await host.record(mission.id)).toMatchObject({ status: 'completed' }))
    // A failureDeliveryPending left over from giving up would be sent now and would overwrite the
    // completed status.
    await service.start()
    expect(await host.record(mission.id)).toMatchObject({ status: 'completed' })
  })

  it('keeps to the word of a user who stops a mission that is only being taken up again', async () => {
    const { mission, starts } = await crashed()
    // This promise never settles, which holds the recovery at a point where no runner has been
    // started yet.
    const resolveExecutionTarget = vi.fn(() => new Promise<never>(() => {}))
    const service = host.open({ runners: Object.assign(host.runners(), { resolveExecutionTarget }) })
    const starting = service.start()
    await until(() => expect(resolveExecutionTarget).toHaveBeenCalled())
    const { executions } = await service.stopRun(mission.id)
    expect(executions).toMatchObject([{ status: 'failed', resumeAvailable: false }])
    // start() has to return although the target is never resolved; otherwise the test would time
    // out here.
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
    // Only a cancelled mission is owed the word that its runner has stopped.
    expect(host.events(mission, 'local_runner_stopped')).toBe(status === 'cancelled' ? 1 : 0)
  })

  it('lets go of a cancelled mission that the user gives up first', async () => {
    const { mission } = await crashed()
    changeMission(host.server.cloud, mission.id, { status: 'cancelled' })
    // The service is not started here, so giving up has to learn of the cancellation by itself.
    // The cloud's cancelled then wins over the user's failed.
    await host.open().markRunFailed(mission.id)
    expect(await host.record(mission.id)).toMatchObject({ status: 'cancelled' })
    expect(host.events(mission, 'local_runner_stopped')).toBe(1)
  })

  it('gives up on a run when the user says so, and tells the cloud later if it must', async () => {
    const { mission, left } = await crashed()
    host.fault(`/${mission.id}/fail`, { kind: 'refuse', status: 503 })
    const service = host.open()
    await service.markRunFailed(mission.id)
    await left
    expect(await host.record(mission.id)).toMatchObject({ status: 'failed', failureDeliveryPending: true })
    await service.start()
    // Read without polling: the owed failure must have arrived by the time start() resolves.
    expect(host.inCloud(mission.id)).toMatchObject({
      status: 'failed',
      summaryText: expect.stringContaining('by the user'),
    })
  })
})
