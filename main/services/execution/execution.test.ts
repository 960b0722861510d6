/*
 * Drives whole missions through the service that `host.open()` gives, with a cloud and a Codex
 * that the test controls. A test queues missions, scripts the tool in shell with `codex.play`,
 * makes chosen cloud calls fail with `host.fault` and starts the service. The work goes on in the
 * background, so `until` repeats an expectation until it holds. Outcomes are read on both sides:
 * `inCloud` shows what the cloud was told, `record` what the computer keeps for itself.
 */
import { readFileSync, readdirSync, statSync, writeFileSync } from 'node:fs'
import path from 'node:path'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { agents } from '../../../cloud/agents/agents.ts'
import { runnerHosts } from '../../../cloud/agents/desktop-hosts.ts'
import { changeMission } from '../../../cloud/agents/missions.ts'
import { attachments } from '../../../cloud/projects/card-talk.ts'
import { cards } from '../../../cloud/projects/cards.ts'
import { PEOPLE } from '../../../cloud/seed/ids.ts'
import { CARDS } from '../../../cloud/seed/plan.ts'
import { files } from '../../../cloud/server/files.ts'
import { queueCardMission } from '../../../cloud/work/agent-work.ts'
import { executionHost, until, type ExecutionHost } from '../../../tests/support/execution-host.ts'

let host: ExecutionHost
beforeEach(async () => {
  host = await executionHost()
})
afterEach(() => host.dispose())

describe('a mission', () => {
  it('runs after the one before it, in the repository of its project', async () => {
    host.codex.play('sleep 0.2; echo work > result.txt; finish')
    const [first, second] = [host.mission(), host.mission()]
    await host.open().start()
    await until(() => expect(host.inCloud(second.id).status).toBe('completed'))
    // The sleep gives a second run time to overlap the first; the log would then begin with two
    // starts.
    expect(host.codex.log().map((line) => line.split(' ')[0])).toEqual(['start', 'end', 'start', 'end'])
    expect(host.inCloud(first.id).completion).toMatchObject({
      resolutionStatus: 'done',
      filesChanged: ['created result.txt'],
    })
    expect(await host.record(first.id)).toMatchObject({ status: 'completed', repositoryPath: host.repository })
  })

  it('of a seeded agent on a card has all the tools that Codex cannot be kept from', async () => {
    const { cloud } = host.server
    const agent = agents(cloud).find(({ localRunner }) => localRunner?.provider === 'codex')!
    const run = () => queueCardMission(cloud, agent, cards(cloud).get(CARDS.checkout.id)!, PEOPLE.ada).id
    const isDone = (id: string) =>
      until(() => expect(host.inCloud(id)).toMatchObject({ status: 'completed', resolutionStatus: 'done' }))
    // Queued once before the service starts and once after this computer shows up among the runner
    // hosts: the same agent must get through both times.
    const first = run()
    await host.open().start()
    await isDone(first)
    // By now the computer has declared its own Codex, which is another one than those of the seed.
    await until(() =>
      expect(runnerHosts(cloud).find(({ desktopHostId }) => desktopHostId === host.desktopHostId)).toBeTruthy(),
    )
    await isDone(run())
  })

  it('is delivered after a restart when the cloud did not take its result, and its tool runs once', async () => {
    const mission = host.mission()
    // So many refusals outlast the attempts of both services, and the result cannot arrive before
    // the faults are cleared.
    host.fault(`/${mission.id}/complete`, { kind: 'refuse', status: 503, times: 1_000 })
    const first = host.open()
    await first.start()
    await until(async () => expect(await host.record(mission.id)).toMatchObject({ status: 'delivery_pending' }))
    // The first service has to be gone before the second opens, because each keeps the runs in
    // memory and counts on being the file's one writer.
    await first.dispose()
    const second = host.open()
    await second.start()
    expect(await host.record(mission.id)).toMatchObject({ status: 'delivery_pending', lastError: expect.any(String) })
    host.server.cloud.faults.clear()
    await until(() => expect(host.inCloud(mission.id).status).toBe('completed'))
    await until(async () => expect(await host.record(mission.id)).toMatchObject({ status: 'completed' }))
    // One start over both lifetimes: the second service sent the stored result and did not do the
    // work again.
    expect(host.codex.starts()).toBe(1)
  })

  it('ends with a refusal when the cloud wants its result no more', async () => {
    const mission = host.mission()
    host.fault(`/${mission.id}/complete`, { kind: 'refuse', status: 503 })
    // After the 503 the result is sent again; the 410 is final and turns the record into a failure
    // with the cloud's own message.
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

    // Only the claim was refused, so the cloud still has this mission queued; cancelled, it cannot
    // be taken up beside the next one.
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
    // `pwd` writes the folder the tool was started in, so the note proves both where it ran and
    // where it wrote.
    expect(readFileSync(path.join(folder, 'note.txt'), 'utf8')).toBe(`${folder}\n`)
    expect(statSync(folder).mode & 0o777).toBe(0o700)
  })

  it('that cannot be read keeps no other waiting', async () => {
    host.mission({ project: null as never })
    const mission = host.mission()
    vi.spyOn(console, 'warn').mockImplementation(() => {})
    await host.open().start()
    await until(() => expect(host.inCloud(mission.id).status).toBe('completed'))
  })

  it('is never started for an id that would name another folder', async () => {
    // Without a repository the id becomes a folder name: `..` below `isolated-mission-workspaces`
    // would be the folder that holds the service's own file.
    host.mission({ id: '..', project: { id: 'x', name: 'X', githubRepoFullName: null } })
    const service = host.open()
    await service.start()
    expect((await service.snapshot()).queue).toEqual([])
    expect(host.codex.starts()).toBe(0)
  })

  it('goes on while the cloud takes no events or knows no session for a moment', async () => {
    const mission = host.mission()
    host.fault(`/${mission.id}/events`, { kind: 'refuse', status: 401 })
    // Events go to another address than the result, so a mission can complete although hardly one
    // of its events is taken.
    host.fault(`/${mission.id}/events`, { kind: 'refuse', status: 503, times: 1_000 })
    await host.open().start()
    await until(() => expect(host.inCloud(mission.id).status).toBe('completed'))
  })

  it('fails when the cloud refuses its progress', async () => {
    host.codex.play('progress Working; finish')
    const mission = host.mission()
    // Unlike the 401 and 503 above, a 403 is an answer about the mission itself, and its message
    // becomes the summary of the failure.
    host.fault(`/${mission.id}/events`, { kind: 'refuse', status: 403, times: 10, body: { message: 'Not yours.' } })
    await host.open().start()
    await until(() => expect(host.inCloud(mission.id)).toMatchObject({ status: 'failed', summaryText: 'Not yours.' }))
  })
})

it('puts new guidance and its attachment before the runner: one checkpoint, one resume', async () => {
  const folder = path.dirname(host.codex.file('x'))
  // Run 0 leaves a file, reports and then sleeps, so the guidance finds it at work; run 1 skips
  // all that, writes the second file and finishes.
  host.codex.play(
    `if [ "$run" = 0 ]; then echo first > first.txt; progress Working; sleep 60; fi; echo then > then.txt; ls -l "${folder}" > /dev/null; finish`,
  )
  // Guidance that the first prompt could already hold must not cause a checkpoint, or the count
  // below would be two.
  const mission = host.mission({ pendingGuidance: [{ guidanceId: 'old', content: 'Known from the start' }] })
  await host.open().start()
  await until(() => expect(host.events(mission, 'local_runner_event')).toBe(1))

  const { cloud } = host.server
  const file = files(cloud).add({ name: 'plan.png', type: 'image/png', bytes: Buffer.from('pixels') })
  const shown = { originalName: 'x/My plan.png', mimeType: 'image/png' }
  const cardId = mission.card!.id
  const { id } = attachments(cloud).add({ ...shown, size: 6, cardId, fileId: file.id, commentId: null } as never)
  // The second attachment has no counterpart in the cloud; the mission has to go on without it.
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

  expect([host.events(mission, 'local_guidance_checkpoint'), host.codex.starts()]).toEqual([1, 2])
  const staged = path.join(path.dirname(host.filePath), 'isolated-mission-workspaces', 'guidance-attachments')
  // `x/My plan.png` has lost its folder part, its space has become an underscore and `1-` stands
  // in front.
  expect(host.codex.prompt(1)).toContain(path.join(staged, mission.id, '1-My_plan.png'))
  expect(host.codex.prompt(1)).toContain('Like this')
  await until(() => expect(readdirSync(staged)).toEqual([]))
  // Changes are measured from the folder as it was when the mission began, so the file of the
  // stopped run counts too.
  const done = { status: 'completed', diffSummary: 'created first.txt\ncreated then.txt' }
  await until(async () => expect(await host.record(mission.id)).toMatchObject(done))
})

// Each row gives the end of run 0, the events to wait for and the poll interval. In the first the
// tool lingers after its report and a quick poll finds the thanks; in the second a poll is a
// minute away, so the thanks must be noticed when the tool ends.
it.each([
  ['while it leaves', 'finish; sleep 60', 2, 200],
  ['once it has left', 'until [ -e "$thanks" ]; do sleep 0.05; done; finish; exit', 1, 60_000],
] as const)('brings the report of a tool that somebody thanks %s', async (_, end, seen, pollIntervalMs) => {
  const thanks = host.codex.file('thanks')
  // Every run after the first fails at once, so a completed mission can only carry the report of
  // run 0.
  host.codex.play(`thanks='${thanks}'; if [ "$run" = 0 ]; then progress Working; ${end}; fi; exit 1`)
  const mission = host.mission()
  const service = host.open({ pollIntervalMs })
  await service.start()
  await until(() => expect(host.events(mission, 'local_runner_event')).toBe(seen))
  host.inCloud(mission.id).pendingGuidance.push({ guidanceId: 'thanks', content: 'Thanks!' })
  // Written after the guidance is in the cloud: in the second row the tool waits for this file,
  // and so cannot finish too early.
  writeFileSync(thanks, '')
  await until(() => expect(host.codex.starts()).toBe(2))
  await until(() => expect(host.inCloud(mission.id).status).toBe('completed'))
  expect(host.codex.prompt(1)).toMatch(/People get it together with yours[^]*All done\./)
  const { summary, ...result } = host.inCloud(mission.id).completion!
  expect(summary).toMatch(/^All done\.\n\nWhat was said afterwards was not followed: /)
  expect(result).toMatchObject({ objectiveMet: true, resolutionStatus: 'done' })
})

it('goes on with what somebody says in its last moment, and hands in its result when the cloud tells nothing', async () => {
  // Each run writes a file named after its number, and the pause after the progress leaves time to
  // add guidance before the end.
  host.codex.play('echo work > "$run.txt"; progress Working; sleep 0.5; finish')
  const guided = host.mission()
  await host.open({ pollIntervalMs: 60_000 }).start()
  await until(() => expect(host.events(guided, 'local_runner_event')).toBeGreaterThan(0))
  host.inCloud(guided.id).pendingGuidance.push({ guidanceId: 'late', content: 'In green, please' })
  await until(() => expect(host.inCloud(guided.id).status).toBe('completed'))
  expect([host.events(guided, 'local_guidance_checkpoint'), host.codex.starts()]).toEqual([1, 2])
  expect(host.codex.prompt(1)).toContain('In green, please')
  expect(host.inCloud(guided.id).completion!.filesChanged).toEqual(['created 0.txt', 'created 1.txt'])

  const other = host.mission()
  await until(() => expect(host.events(other, 'local_runner_event')).toBeGreaterThan(0))
  // The look for late guidance now gets no answer. The result is handed in all the same, and this
  // mission adds just one start to the two before.
  host.fault('', { method: 'GET', kind: 'refuse', status: 503, times: 10 })
  await until(() => expect(host.inCloud(other.id).status).toBe('completed'))
  expect(host.codex.starts()).toBe(3)
})
