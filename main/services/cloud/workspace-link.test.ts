/*
 * Drives the workspace link through a fake socket client whose events are fired by hand, to check
 * that giving up leads to another connect and that closing ends this.
 */
import { EventEmitter } from 'node:events'
import { afterEach, expect, it, vi } from 'vitest'
import { openWorkspaceLink } from './workspace-link.ts'

/** The client as it stands after its last attempt: it still counts as active, and does nothing any more. */
const client = Object.assign(new EventEmitter(), {
  io: new EventEmitter(),
  active: true,
  connect: vi.fn(),
  disconnect: vi.fn(),
  off: () => client,
})
vi.mock('socket.io-client', () => ({ io: () => client }))
afterEach(() => void vi.useRealTimers())

it('comes back after hours without a network, unless it was closed', async () => {
  const link = await openWorkspaceLink({
    apiUrl: 'http://localhost:1',
    workspaceId: 'w',
    fetchToken: async () => ({ token: 't' }),
    onProblem() {},
    onDropped() {},
    onMissionUpdated() {},
  })
  vi.useFakeTimers()
  client.io.emit('reconnect_failed')
  vi.advanceTimersByTime(60_000)
  expect(client.connect).toHaveBeenCalledOnce()
  // This schedules a second retry, which `close()` has to clear: the count staying at one shows
  // that it did.
  client.io.emit('reconnect_failed')
  link.close()
  vi.advanceTimersByTime(60_000)
  expect(client.connect).toHaveBeenCalledOnce()
})
