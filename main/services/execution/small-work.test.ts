/*
 * Runs the whole execution service against a simulated cloud and a scripted runner, and looks at
 * the short jobs it does beside missions: commands from agents and AI replies. Work is queued in
 * the cloud first, the service picks it up by itself, and the tests poll the cloud's own rows
 * until they show an end. Faults put on the completing request check that a disturbed report
 * changes nothing about the outcome.
 */
import { existsSync } from 'node:fs'
import { afterEach, beforeEach, describe, expect, it } from 'vitest'
import { aiJobs, hostCommands, queueAiJob, queueHostCommand } from '../../../cloud/agents/desktop-hosts.ts'
import { WORKSPACE } from '../../../cloud/seed/ids.ts'
import { executionHost, until, type ExecutionHost } from '../../../tests/support/execution-host.ts'

let host: ExecutionHost
beforeEach(async () => {
  host = await executionHost()
})
afterEach(() => host.dispose())

describe('small work', () => {
  const command = (type: string, payload: Record<string, unknown> = {}) =>
    queueHostCommand(host.server.cloud, { workspaceId: WORKSPACE, desktopHostId: host.desktopHostId, type, payload })
  // The expectation inside throws while the command is still queued or running, and that is what
  // makes the polling go on. Either end is accepted here, so each caller has to check which one it
  // got.
  const ended = (id: string) =>
    until(() => {
      const row = hostCommands(host.server.cloud).get(id)!
      expect(['completed', 'failed']).toContain(row.status)
      return row
    }) as Promise<{ status: string; error: string | null; result: { process: { id: string } } }>

  it('runs the commands of agents within their limits, and never reports one that ran as failed', async () => {
    await host.open().start()
    // Queued before all others and looked at last: by then three later commands have ended, so
    // this one was passed over rather than merely not reached yet.
    const foreign = command('set_accepts_missions')
    const risky = command('run_command', { command: 'cargo add x' })
    expect(await ended(risky.id)).toMatchObject({ status: 'failed', error: expect.stringContaining('needs approval') })
    const status = command('run_command', { command: 'git status' })
    const place = `/orgs/acme/workspaces/default/desktop/local-runners/${host.desktopHostId}/commands`
    // Disturbs the report of a command that has already run. It still has to end as completed,
    // because a failure would tell the agent that nothing happened.
    host.server.cloud.faults.add({ path: `${place}/${status.id}/complete`, kind: 'lose' })
    expect(await ended(status.id)).toMatchObject({ status: 'completed', result: { process: { startedBy: 'agent' } } })
    expect(await ended(command('stop_process', { processId: 'x' }).id)).toMatchObject({ error: 'Process not found.' })
    expect(hostCommands(host.server.cloud).get(foreign.id)!.status).toBe('queued')
  })

  it('answers a chat beside a long mission, and sends an answer again that got lost', async () => {
    // The first start works for a minute and later ones finish at once. The mission has to take
    // that first start, which is why the job is queued only after its progress has arrived.
    host.codex.play('if [ "$run" = 0 ]; then progress Working; sleep 60; fi; finish')
    const mission = host.mission()
    await host.open().start()
    await until(() => expect(host.events(mission, 'local_runner_event')).toBe(1))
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
    // Still running, so the chat neither waited for the mission nor ended it.
    expect(host.inCloud(mission.id).status).toBe('running')
    expect(existsSync(host.filePath)).toBe(true)
  })
})
