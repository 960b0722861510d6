/*
 * Follows a stop from each side it can come from, the cloud, the user, sign-out and a failing
 * disk, down to the processes on the machine. A scripted runner starts a real child process, and
 * the tests check that it is dead as well as what the records and the cloud say. Several cases
 * place the stop in a narrow moment, by hanging a request, holding back an answer or starting two
 * things at once, because that is where a run could start again or still report something.
 */
import { mkdirSync, rmSync } from 'node:fs'
import { setImmediate as nextTurn } from 'node:timers/promises'
import { afterEach, beforeEach, describe, expect, it } from 'vitest'
import { changeMission } from '../../../cloud/agents/missions.ts'
import { executionHost, isAlive, until, type ExecutionHost } from '../../../tests/support/execution-host.ts'
import type { LocalExecutionOptions } from './service.ts'

let host: ExecutionHost
beforeEach(async () => {
  host = await executionHost()
})
afterEach(() => host.dispose())

/** What a tool leaves running when it is only asked politely to end. */
const CHILD = "(trap '' TERM; while :; do sleep 1; done) &"

describe('stopping', () => {
  it('by the cloud ends everything that the tool started, and only then confirms', async () => {
    host.endless(CHILD)
    const mission = host.mission()
    await host.open().start()
    const child = await host.atWork(mission)
    changeMission(host.server.cloud, mission.id, { status: 'cancelled' })
    await until(() => expect(host.events(mission, 'local_runner_stopped')).toBe(1))
    // Checked at once, without polling: when the cloud has the word that the runner stopped, the
    // child must already be gone.
    expect(isAlive(child)).toBe(false)
    // The record is polled on its own, as the confirmation may be written down only after the
    // event has reached the cloud.
    await until(async () =>
      expect(await host.record(mission.id)).toMatchObject({ status: 'cancelled', cancellationAckPending: false }),
    )
  })

  it('by the user fails the mission, also while it is being stopped for new guidance', async () => {
    host.endless()
    const mission = host.mission()
    const service = host.open()
    await service.start()
    const child = await host.atWork(mission)
    // The word of the checkpoint gets no answer, so that the stop falls between its two steps.
    const calls = host.watch()
    host.fault(`/${mission.id}/events`, { kind: 'hang' })
    host.inCloud(mission.id).pendingGuidance.push({ guidanceId: 'g1', content: 'Faster' })
    // Waits until the checkpoint's request is really hanging. Stopping earlier would test a plain
    // stop instead of one that overtakes guidance.
    await until(() => expect(calls.map(({ value }) => value?.kind)).toContain('hang'))
    const { executions } = await service.stopRun(mission.id)
    expect(executions).toMatchObject([{ status: 'failed', resumeAvailable: false }])
    // A single start shows that the pending guidance did not bring the runner back after the user
    // had stopped it.
    expect([isAlive(child), host.codex.starts()]).toEqual([false, 1])
    expect(host.inCloud(mission.id).summaryText).toContain('Local mission was stopped after')
  })

  it('at sign-out returns once the tool is gone; nothing more goes to the cloud, and it stays off', async () => {
    host.endless()
    const mission = host.mission()
    const service = host.open()
    await service.start()
    const child = await host.atWork(mission)
    // A second mission waits in the cloud, so a service that went on after sign-out would have
    // something to take up. The single start below shows that it does not.
    host.mission()
    await service.signOut()
    // Watching begins after sign-out has returned, as ending the first mission in the cloud is
    // still part of signing out.
    const calls = host.watch()
    expect([isAlive(child), host.inCloud(mission.id).status]).toEqual([false, 'failed'])
    // Leaves time for a forgotten timer or loop to make a call; without the pause, an empty list
    // would prove little.
    await new Promise((done) => setTimeout(done, 500))
    const { settings, active } = await host.open().snapshot()
    expect([settings.enabled, active, calls, host.codex.starts()]).toEqual([false, false, [], 1])
  })

  it('at sign-out hands in what was finished when somebody said one more thing', async () => {
    // The first run finishes, and any later one works until it is stopped. The thanks thus start a
    // second run that never gets to a result of its own.
    host.codex.play('progress Working; [ "$run" = 0 ] && finish; sleep 60')
    const mission = host.mission()
    const service = host.open()
    await service.start()
    await until(() => expect(host.events(mission, 'local_runner_event')).toBe(2))
    host.inCloud(mission.id).pendingGuidance.push({ guidanceId: 'thanks', content: 'Thanks!' })
    // The third event comes from the second run, so sign-out falls while the first result is held
    // back and the follow-up is at work.
    await until(() => expect(host.events(mission, 'local_runner_event')).toBe(3))
    await service.signOut()
    const summaryText = 'All done.\n\nWhat was said afterwards was not followed.'
    expect(host.inCloud(mission.id)).toMatchObject({ status: 'completed', summaryText })
  })

  it('wins over a start that has only begun', async () => {
    const service = host.open()
    // Both begin in the same turn, with sign-out last. The service has to end up off, although
    // switching it on was asked for first.
    await Promise.all([service.setSettings({ enabled: true }), service.signOut()])
    const isOff = { active: false, settings: { enabled: false } }
    expect(await service.snapshot()).toMatchObject(isOff)
    // This one waits for the file, which is being written.
    const begun = [service.setSettings({ claudeModel: 'opus' }), service.start()]
    // Gives the two calls one turn of the event loop, so that sign-out meets them half done rather
    // than not begun.
    await nextTurn()
    await Promise.all([...begun, service.signOut()])
    expect(await service.snapshot()).toMatchObject(isOff)
  })

  it('leaves nothing that would still tell the cloud of this computer', async () => {
    let answer: ((catalog: object) => void) | undefined
    const runners = { hostSyncCatalog: () => new Promise((done) => (answer = done)) }
    const service = host.open({ runners: runners as unknown as LocalExecutionOptions['runners'] })
    const starting = service.start()
    await until(() => expect(answer).toBeDefined())
    await service.signOut()
    const calls = host.watch()
    // The start was stuck on this answer when sign-out came. Once it goes on, it must notice that
    // it is no longer wanted before it tells the cloud of any runner.
    answer!({ providers: [], models: [] })
    await starting
    await new Promise((done) => setTimeout(done, 200))
    expect(calls).toEqual([])
  })

  it('ends runs even when the setting cannot be saved', async () => {
    host.endless()
    const mission = host.mission()
    const service = host.open()
    await service.start()
    const child = await host.atWork(mission)
    rmSync(host.filePath)
    // A folder in place of the file makes saving fail, so the stop rejects. The child must be gone
    // all the same: ending runs may not depend on the write.
    mkdirSync(host.filePath)
    await expect(service.stop()).rejects.toThrow()
    expect(isAlive(child)).toBe(false)
    rmSync(host.filePath, { recursive: true })
  })
})
