import { expect, it, vi } from 'vitest'
import type { LocalAiJobResult } from '../../../shared/missions.ts'
import { CloudHttpError } from '../cloud/http.ts'
import type { WorkspaceCalls } from './calls.ts'
import type { ExecutionFile } from './file.ts'
import { AiJobs, runEligibleHostCommands } from './host-work.ts'

const stopped = new Error('Local execution was stopped by the user.')

it('tells what an agent command brought though a stop came meanwhile, and claims no further one', async () => {
  const stop = new AbortController()
  const calls = {
    workspace: { id: 'studio' },
    // The same command is offered at every look, so nothing but the stop keeps it from being
    // claimed twice.
    hostCommands: async () => [{ id: 'a', type: 'list_processes' }],
    claimHostCommand: vi.fn(async () => ({ id: 'a', type: 'list_processes' })),
    completeHostCommand: vi.fn(async () => {}),
    failHostCommand: vi.fn(async () => {}),
  }
  const serve = (listInWorkspace: () => Promise<never[]>) =>
    runEligibleHostCommands(calls as unknown as WorkspaceCalls, { listInWorkspace } as never, stop.signal)
  // The stop comes after the claim, while the command is at work.
  await serve(async () => {
    stop.abort(stopped)
    return []
  })
  expect(calls.completeHostCommand).toHaveBeenCalledWith('a', { processes: [] })
  await expect(serve(async () => [])).rejects.toThrow(stopped)
  expect(calls.claimHostCommand).toHaveBeenCalledTimes(1)
})

/** One small job, whose runner works until the test ends it. */
async function oneJob(calls: Partial<WorkspaceCalls>) {
  const stop = new AbortController()
  const delivered: unknown[] = []
  const file = {
    settings: async () => ({ enabled: true }),
    aiDeliveries: async () => delivered,
    recordPendingLocalAiJobDelivery: async (delivery: unknown) => void delivered.push(delivery),
  }
  // Replaced when the runner is called. `oneJob` must wait for that call before it returns, or the
  // test would get this empty function.
  let finish: (result: LocalAiJobResult) => void = () => {}
  const runLocalAiJob = vi.fn(
    (_job: unknown, signal?: AbortSignal) =>
      new Promise<LocalAiJobResult>((done, fail) => {
        finish = done
        signal!.addEventListener('abort', () => fail(signal!.reason as Error))
      }),
  )
  const jobs = new AiJobs({ file: file as unknown as ExecutionFile, runners: { runLocalAiJob }, reportError() {} })
  // The caller's calls come last and so replace the defaults.
  const all = { workspace: { id: 'studio' }, aiJobs: async () => [{ id: 'j' }], claimAiJob: async () => ({}), ...calls }
  await jobs.runEligibleLocalAiJobs(all as unknown as WorkspaceCalls, stop.signal)
  await vi.waitFor(() => expect(runLocalAiJob).toHaveBeenCalled())
  return { stop, delivered, jobs, finish }
}

it('tells the cloud of a small job that a stop cut short', async () => {
  const failAiJob = vi.fn(async () => {})
  const { stop, jobs } = await oneJob({ hostId: async () => 'host', failAiJob })
  stop.abort(stopped)
  await jobs.idle()
  expect(failAiJob).toHaveBeenCalledWith('j', stopped.message)
})

it('keeps the result of a small job whose session has ended meanwhile', async () => {
  let hasSession = true
  const ask = async () => {
    if (!hasSession) throw new CloudHttpError('Quillon session required.', 401)
    return 'host'
  }
  // Once the session is gone `hostId` fails as well, so the kept delivery can name its host only
  // if that was asked before.
  const { delivered, jobs, finish } = await oneJob({ hostId: ask, completeAiJob: async () => void (await ask()) })
  hasSession = false
  finish({ text: 'Hello' })
  await jobs.idle()
  expect(delivered[0]).toMatchObject({ jobId: 'j', desktopHostId: 'host', result: { text: 'Hello' } })
})
