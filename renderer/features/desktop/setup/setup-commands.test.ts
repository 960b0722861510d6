import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { QuillonBridge } from '../../../../shared/bridge/contract.ts'
import type { HostCommand } from '../../../../shared/missions.ts'
import * as cloud from '../../../api/local-runners.ts'
import { runSetupCommands } from './setup-commands.ts'

vi.mock('../../../api/local-runners.ts')

const PLACE = { workspaceId: 'ws', orgSlug: 'acme', wsSlug: 'default', userId: 'ada' }

/** What the cloud has queued, and what it was told. */
let queue: HostCommand[]
let completed: Record<string, unknown>
let failed: Record<string, string>
let served: string

const models = vi.fn<() => Promise<unknown>>()
const login = vi.fn<() => Promise<unknown>>()
const localExecution = { start: vi.fn(async () => {}), stop: vi.fn(async () => {}) }
const sync = vi.fn(async () => ({ id: 'record', desktopHostId: 'host' }))
const desktop = {
  session: { get: async () => ({ user: { id: 'ada' }, selectedWorkspace: { id: served } }) },
  localRunners: { sync, models, login },
  localExecution,
} as unknown as QuillonBridge

let stop = () => {}
const begin = async () => {
  stop = runSetupCommands(desktop, PLACE, () => {})
  await vi.advanceTimersByTimeAsync(0)
}
const command = (type: string, payload = {}): HostCommand => ({ id: type, type, payload, status: 'queued' })

beforeEach(() => {
  vi.useFakeTimers()
  vi.clearAllMocks()
  queue = []
  completed = {}
  failed = {}
  served = 'ws'
  vi.mocked(cloud.listDesktopCommands).mockImplementation(async () => [...queue])
  vi.mocked(cloud.claimDesktopCommand).mockImplementation(async (_org, _ws, _host, id) => {
    const claimed = queue.find((one) => one.id === id)!
    queue = queue.filter((one) => one !== claimed)
    return claimed
  })
  vi.mocked(cloud.completeDesktopCommand).mockImplementation(async (_org, _ws, _host, id, result) => {
    completed[id] = result
  })
  vi.mocked(cloud.failDesktopCommand).mockImplementation(async (_org, _ws, _host, id, error) => {
    failed[id] = error
  })
})
afterEach(() => {
  stop()
  vi.useRealTimers()
})

it('carries out what is for the page, and takes nothing but a plain yes for running missions', async () => {
  queue = [
    command('run_command'),
    command('refresh_catalog'),
    command('set_accepts_missions', { acceptsMissions: 'true' }),
  ]
  await begin()
  expect(completed).toEqual({ refresh_catalog: {}, set_accepts_missions: { acceptsMissions: false } })
  expect(queue.map(({ type }) => type)).toEqual(['run_command'])
  expect(localExecution.start).not.toHaveBeenCalled()
  expect(localExecution.stop).toHaveBeenCalledOnce()
})

it('tells finished work again when the connection was lost, and never as a failure', async () => {
  queue = [command('set_accepts_missions', { acceptsMissions: true })]
  vi.mocked(cloud.completeDesktopCommand).mockRejectedValueOnce(new TypeError('Failed to fetch'))
  await begin()
  expect(completed).toEqual({})
  await vi.advanceTimersByTimeAsync(3000)
  expect(completed).toEqual({ set_accepts_missions: { acceptsMissions: true } })
  expect(failed).toEqual({})
  expect(localExecution.start).toHaveBeenCalledOnce()
})

it('signs an app in only when it has no ready model, and reports why it could not', async () => {
  const codex = command('connect_local_runner', { provider: 'codex' })
  models.mockResolvedValue({ models: [{ provider: 'codex', ready: true }] })
  queue = [codex]
  await begin()
  expect(completed).toEqual({ connect_local_runner: { provider: 'codex', connected: true } })
  expect(login).not.toHaveBeenCalled()

  models.mockResolvedValue({ models: [] })
  login.mockResolvedValueOnce({ started: true }).mockRejectedValueOnce(new Error('x'.repeat(600)))
  queue = [codex]
  await vi.advanceTimersByTimeAsync(3000)
  expect(completed['connect_local_runner']).toEqual({ provider: 'codex', loginStarted: true, connected: false })
  queue = [codex]
  await vi.advanceTimersByTimeAsync(3000)
  expect(failed['connect_local_runner']).toBe('x'.repeat(500))
})

it('stops where it is when this computer serves another workspace meanwhile', async () => {
  queue = [command('set_accepts_missions', { acceptsMissions: true }), command('refresh_catalog')]
  localExecution.start.mockImplementationOnce(async () => {
    served = 'other'
  })
  await begin()
  await vi.advanceTimersByTimeAsync(9000)
  expect({ completed, failed }).toEqual({ completed: {}, failed: {} })
  expect(queue.map(({ type }) => type)).toEqual(['refresh_catalog'])
})
