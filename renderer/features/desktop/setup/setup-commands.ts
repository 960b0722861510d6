import type { QuillonBridge } from '../../../../shared/bridge/contract.ts'
import type { HostCommand } from '../../../../shared/missions.ts'
import {
  claimDesktopCommand,
  completeDesktopCommand,
  failDesktopCommand,
  listDesktopCommands,
} from '../../../api/local-runners.ts'
import { warnFailure } from '../../../core/warnings.ts'
import { carryOut, DESKTOP_SETUP_COMMAND_TYPES, type SetupCommandResult } from './carry-out.ts'

const CYCLE_MS = 3000
const HOST_SYNC_MS = 30_000
const LONGEST_ERROR = 500
const MOST_REPORTS = 20

interface SetupPlace {
  workspaceId: string
  orgSlug: string
  wsSlug: string
  userId: string
}

/** Thrown where a cycle must end without a word. */
const OVER = new Error('The setup commands are somebody else’s now.')

/** Carries out what the cloud queues for the set-up of this computer, until the returned function is called. */
export function runSetupCommands(
  desktop: QuillonBridge,
  { workspaceId, orgSlug, wsSlug, userId }: SetupPlace,
  onDone: (result: SetupCommandResult) => void,
) {
  let isCancelled = false
  let isBusy = false
  let syncedAt = 0
  let hostId: string | undefined
  /** Work that is done and that the cloud has not heard of, with how often it was told. */
  const unreported = new Map<string, { result: SetupCommandResult; tries: number }>()

  async function check() {
    if (isCancelled) throw OVER
    const { user, selectedWorkspace } = await desktop.session.get()
    if (isCancelled || user?.id !== userId || selectedWorkspace?.id !== workspaceId) throw OVER
  }

  /** A lost connection must not turn finished work into a failure: it is told again with the next cycles. */
  async function report(host: string, commandId: string, result: SetupCommandResult) {
    const tries = (unreported.get(commandId)?.tries ?? 0) + 1
    unreported.set(commandId, { result, tries })
    try {
      await completeDesktopCommand(orgSlug, wsSlug, host, commandId, result)
      unreported.delete(commandId)
    } catch (error) {
      if (tries < MOST_REPORTS) return
      unreported.delete(commandId)
      warnFailure('desktop setup command report', error)
    }
  }

  async function take(host: string, listed: HostCommand) {
    await check()
    let command: HostCommand
    try {
      command = await claimDesktopCommand(orgSlug, wsSlug, host, listed.id)
    } catch {
      // Another window was faster, or the next cycle finds it again.
      return
    }
    let result: SetupCommandResult
    try {
      await check()
      result = await carryOut(desktop, command, check)
      await check()
      await desktop.localRunners.sync({ forceRefresh: true })
      await check()
    } catch (error) {
      if (error === OVER) throw error
      await check()
      const message = error instanceof Error ? error.message : 'The local connection failed.'
      await failDesktopCommand(orgSlug, wsSlug, host, command.id, message.slice(0, LONGEST_ERROR))
      return
    }
    syncedAt = Date.now()
    onDone(result)
    await report(host, command.id, result)
  }

  async function cycle() {
    const isDue = !hostId || Date.now() - syncedAt > HOST_SYNC_MS
    // Each look at the session asks the cloud: most cycles find nothing to do, and need none.
    if (isDue || unreported.size > 0) await check()
    if (isDue) {
      const host = await desktop.localRunners.sync()
      await check()
      hostId = host.desktopHostId
      syncedAt = Date.now()
    }
    if (!hostId) return
    for (const [id, { result }] of unreported) await report(hostId, id, result)
    for (const command of await listDesktopCommands(orgSlug, wsSlug, hostId))
      if (command.status === 'queued' && DESKTOP_SETUP_COMMAND_TYPES.includes(command.type)) await take(hostId, command)
  }

  async function begin() {
    if (isBusy || isCancelled) return
    isBusy = true
    try {
      await cycle()
    } catch (error) {
      if (error !== OVER && !isCancelled) warnFailure('Desktop setup command synchronization', error)
    } finally {
      isBusy = false
    }
  }

  void begin()
  const timer = setInterval(() => void begin(), CYCLE_MS)
  return () => {
    isCancelled = true
    clearInterval(timer)
  }
}
