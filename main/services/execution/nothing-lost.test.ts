/*
 * Runs the execution service against a simulated cloud and a scripted Codex, then breaks one thing
 * at a time: the cloud hangs or refuses, the disk is full, or the account, the address or the
 * folder changes. The tests inject the trouble through `host.fault`, a spy on
 * `JsonFileStore.prototype.write` or a change to the folders, and check what the cloud and the
 * file hold in the end. Several also count the starts of Codex, because a late delivery must come
 * from the kept result and not from a second run. `beforeEach` makes a new host for each test.
 */
import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs'
import path from 'node:path'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { organizations } from '../../../cloud/server/directory.ts'
import { executionHost, until, type ExecutionHost } from '../../../tests/support/execution-host.ts'
import { JsonFileStore } from '../stores/json-file-store.ts'

let host: ExecutionHost
beforeEach(async () => {
  host = await executionHost()
})
afterEach(async () => {
  // The spies come off before the host is disposed, so that a test which failed midway does not
  // leave `write` rejecting during the clean-up or in the next test.
  vi.restoreAllMocks()
  await host.dispose()
})

/**
 * Reads the file itself instead of asking the service, so it shows what a later start would find.
 * It throws while the file is missing, which is why the tests call it inside `until`.
 */
const stored = () => (JSON.parse(readFileSync(host.filePath, 'utf8')) as { executions: object[] }).executions
/** A mission whose tool works until it is told to finish. */
async function missionAtWork() {
  const word = host.codex.file('word')
  // The shell loop keeps the run open until the file `word` exists, and `finish()` creates that
  // file. A test can thus put its fault in place before the tool ends.
  host.codex.play(`progress Working; while [ ! -e '${word}' ]; do sleep 0.05; done; finish`)
  const mission = host.mission()
  const service = host.open()
  await service.start()
  await until(() => expect(host.events(mission, 'local_runner_event')).toBe(1))
  return { mission, service, finish: () => writeFileSync(word, '') }
}

describe('a result', () => {
  it('is on the disk while the cloud hangs, and outlives a quit', async () => {
    host.codex.play('progress Working; echo work > result.txt; finish')
    const mission = host.mission()
    // A thousand hangs outlast the first service, so this path answers again only after
    // `faults.clear()`.
    host.fault(`/${mission.id}/events`, { kind: 'hang', times: 1_000 })
    const service = host.open()
    await service.start()
    await until(() => expect(stored()).toMatchObject([{ status: 'delivery_pending' }]))
    const startedAt = performance.now()
    await service.dispose()
    // The request that still hangs must not hold up the quit.
    expect(performance.now() - startedAt).toBeLessThan(2_000)
    host.server.cloud.faults.clear()
    await host.open().start()
    await until(() => expect(host.inCloud(mission.id).status).toBe('completed'))
    expect(host.codex.starts()).toBe(1)
  })

  it('that a full disk does not take is sent all the same, and its tool runs once', async () => {
    const { mission, service, finish } = await missionAtWork()
    // The spy sits on the prototype, so it also reaches the store of the service that is already
    // running.
    vi.spyOn(JsonFileStore.prototype, 'write').mockRejectedValue(new Error('ENOSPC: no space left on device, write'))
    // At the first try the cloud is away too.
    host.fault(`/${mission.id}/complete`, { kind: 'refuse', status: 503 })
    finish()
    // The file cannot take the new status while each write is rejected, so the test asks
    // `host.record` and not `stored()`.
    await until(async () => expect(await host.record(mission.id)).toMatchObject({ status: 'delivery_pending' }))
    expect((await service.snapshot()).error).toContain('ENOSPC')
    vi.restoreAllMocks()
    await until(() => expect(host.inCloud(mission.id).status).toBe('completed'))
    await until(() => expect(stored()).toMatchObject([{ status: 'completed' }]))
    expect(host.codex.starts()).toBe(1)
  })

  it('that waited while the disk was full at the start is sent as soon as there is room', async () => {
    const mission = host.mission()
    host.fault(`/${mission.id}/complete`, { kind: 'refuse', status: 503, times: 1_000 })
    const first = host.open()
    await first.start()
    await until(() => expect(stored()).toMatchObject([{ status: 'delivery_pending' }]))
    await first.dispose()
    host.server.cloud.faults.clear()
    vi.spyOn(JsonFileStore.prototype, 'write').mockRejectedValue(new Error('ENOSPC: no space left on device, write'))
    // `start()` resolves although nothing can be saved: the service is active and carries the disk
    // error in its state.
    expect(await host.open().start()).toMatchObject({ active: true, error: expect.stringContaining('ENOSPC') })
    vi.restoreAllMocks()
    await until(() => expect(host.inCloud(mission.id).status).toBe('completed'))
  })

  it('reaches an organization that has got a new address meanwhile', async () => {
    const { mission, finish } = await missionAtWork()
    // The slug changes while the tool is at work, so the address known at the start is out of date
    // when the result is due.
    organizations(host.server.cloud).find(({ slug }) => slug === 'acme')!.slug = 'acme-works'
    finish()
    await until(() => expect(host.inCloud(mission.id).status).toBe('completed'))
    expect((await host.cloud.getSession()).selectedWorkspace?.orgSlug).toBe('acme-works')
  })
})

it('tells the cloud why a mission cannot begin, but not how this computer names its folders', async () => {
  await host.open().start()
  const full = "ENOSPC: no space left on device, open '/home/ada/.config/Quillon/local-execution.json'"
  const { write } = JsonFileStore.prototype
  // This is an ordinary function because `this` must be the store that is being written. Only
  // values with `executions` are refused; the others go to the real `write`, which was taken from
  // the prototype before the spy replaced it.
  vi.spyOn(JsonFileStore.prototype, 'write').mockImplementation(async function (this: unknown, value) {
    if ('executions' in value) throw new Error(full)
    await write.call(this, value)
  })
  const mission = host.mission()
  await until(() => expect(host.inCloud(mission.id).status).toBe('failed'))
  expect(host.inCloud(mission.id).summaryText).toBe("ENOSPC: no space left on device, open '[local-path]'")
  expect(host.codex.starts()).toBe(0)
})

it('tells of a failure under the account that owes it, and shows it to nobody else', async () => {
  host.endless()
  const mission = host.mission()
  const service = host.open()
  await service.start()
  await host.atWork(mission)
  // The hanging call keeps the failure from arriving, so signing out leaves it owed to the cloud.
  host.fault(`/${mission.id}/fail`, { kind: 'hang' })
  await service.signOut()
  expect(await service.snapshot()).toMatchObject({ queue: [], workspace: null })
  await host.cloud.logout()
  expect(await host.record(mission.id)).toBeUndefined()

  await host.signIn('lea')
  await host.cloud.selectWorkspace(mission.workspaceId)
  const calls = host.watch()
  await service.start()
  expect(await host.record(mission.id)).toBeUndefined()
  await expect(service.markRunFailed(mission.id)).rejects.toThrow('belongs to another account')
  // Shows that the second account did call the cloud, so the mission is not still `running` merely
  // because nothing was sent at all.
  expect(calls.length).toBeGreaterThan(0)
  expect(host.inCloud(mission.id).status).toBe('running')
  await service.signOut()

  await host.signIn()
  await host.cloud.selectWorkspace(mission.workspaceId)
  await service.start()
  // There is no `until` here: the owed failure must have arrived by the time `start()` resolves.
  expect(host.inCloud(mission.id).status).toBe('failed')
  expect(await host.record(mission.id)).toMatchObject({ status: 'failed', failureDeliveryPending: false })
})

describe('the folder of a mission', () => {
  it('is no private one when the linked repository has been renamed or unplugged', async () => {
    renameSync(host.repository, `${host.repository}-renamed`)
    const mission = host.mission()
    await host.open().start()
    await until(() => expect(host.inCloud(mission.id).status).toBe('failed'))
    expect(host.inCloud(mission.id).summaryText).toBe(
      'The local repository "repository", which is linked to this Quillon project, is missing on this computer.',
    )
    expect(host.codex.starts()).toBe(0)
  })

  it('without a repository keeps what was made in it', async () => {
    const root = path.join(path.dirname(host.filePath), 'isolated-mission-workspaces')
    const attachments = 'guidance-attachments/crashed'
    for (const name of ['old', 'empty', attachments]) mkdirSync(path.join(root, name), { recursive: true })
    writeFileSync(path.join(root, 'old', 'report.md'), 'Findings')
    writeFileSync(path.join(root, attachments, '1-plan.png'), 'pixels')
    await host.open().start()
    // Only the paths that still exist pass the filter. The empty folder and the attachments are
    // gone, although the latter held a file, while the report is kept.
    const left = ['old/report.md', 'empty', attachments].filter((name) => existsSync(path.join(root, name)))
    expect(left).toEqual(['old/report.md'])
  })
})
