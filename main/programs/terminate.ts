import type { ChildProcess } from 'node:child_process'
import { setTimeout as sleep } from 'node:timers/promises'
import { listMarkedGroups, listProcesses } from './process-list.ts'
import { terminateWindowsProcessTree } from './windows-tree.ts'

const POLL_MS = 25
/** Reading the list of processes costs more than a signal. */
const POLLS_PER_LOOK = 4
const KILL_WAIT_MS = 500
/** What is being ended may start something more. */
const MARKED_PASSES = 3
const CLOSE_WAIT_MS = 5_000

/**
 * Ends a process with everything that it started, and waits until all of it is gone. Outside Windows the process must
 * lead a group of its own (`detached`): the group lives on as long as any member does, also after its leader.
 */
export async function terminateLocalRunnerProcess(child: ChildProcess, graceMs = 2_000) {
  if (child.pid === undefined) return
  if (process.platform === 'win32') await terminateWindowsProcessTree(child)
  else await terminateProcessGroup(child.pid, graceMs)
  await waitForChildClose(child)
}

/** Ends what is left of a process group and of all that its members started: politely, by force after the grace time. */
export async function terminateProcessGroup(groupId: number, graceMs: number) {
  if (!isPosixProcessGroupAlive(groupId)) return
  // Shells of some tools have groups of their own: they are found by their parent, as long as it lives.
  const groups = await withDescendants(new Set([groupId]))
  signalGroups(groups, 'SIGTERM')
  if (await waitForPosixProcessGroupExit(groups, graceMs)) return
  const left = await withDescendants(groups)
  signalGroups(left, 'SIGKILL')
  await waitForPosixProcessGroupExit(left, Math.min(graceMs, KILL_WAIT_MS))
}

/**
 * Ends what a run has left in the background: its parent has gone, so only the mark tells whose it is. Windows shows no
 * process the environment of another.
 */
export async function terminateMarkedProcesses(mark: string, graceMs: number) {
  if (process.platform === 'win32') return
  for (let pass = 0; pass < MARKED_PASSES; pass++) {
    const groups = await listMarkedGroups(mark).catch(() => new Set<number>())
    if (!groups.size) return
    await Promise.all([...groups].map((group) => terminateProcessGroup(group, graceMs)))
  }
}

async function withDescendants(groups: Set<number>): Promise<Set<number>> {
  const processes = await listProcesses().catch(() => [])
  const found = new Set(groups)
  const members = new Set<number>()
  for (let size = -1; size < members.size;) {
    size = members.size
    for (const { id, parent, group } of processes) {
      if (!found.has(group) && !members.has(parent)) continue
      members.add(id)
      found.add(group)
    }
  }
  return found
}

function isPosixProcessGroupAlive(groupId: number) {
  try {
    process.kill(-groupId, 0)
    return true
  } catch (error) {
    return (error as NodeJS.ErrnoException).code === 'EPERM'
  }
}

function signalGroups(groups: Set<number>, signal: NodeJS.Signals) {
  for (const groupId of groups) {
    try {
      process.kill(-groupId, signal)
    } catch {
      // It has gone meanwhile.
    }
  }
}

async function waitForPosixProcessGroupExit(groups: Set<number>, ms: number) {
  // The computer's clock may be set while this waits.
  const deadline = performance.now() + ms
  for (let poll = 1; [...groups].some(isPosixProcessGroupAlive); poll++) {
    if (poll % POLLS_PER_LOOK === 0 && (await isEveryMemberDead(groups))) return true
    const left = deadline - performance.now()
    if (left <= 0) return false
    await sleep(Math.min(POLL_MS, left))
  }
  return true
}

/** The dead answer until their parent has collected them, and some systems take their time over orphans. */
async function isEveryMemberDead(groups: Set<number>) {
  if (process.platform !== 'linux') return false
  return (await listProcesses()).every(({ group, isDead }) => isDead || !groups.has(group))
}

/** A process outside the group can hold the output open for ever, so the wait is bounded. */
async function waitForChildClose(child: ChildProcess) {
  if (child.exitCode !== null || child.signalCode !== null) return
  const done = new AbortController()
  await Promise.race([
    new Promise((resolve) => child.once('close', resolve)),
    sleep(CLOSE_WAIT_MS, undefined, { ref: false, signal: done.signal }).catch(() => {}),
  ])
  done.abort()
}
