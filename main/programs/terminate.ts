import type { ChildProcess } from 'node:child_process'
import { readdirSync, readFileSync } from 'node:fs'
import { setTimeout as sleep } from 'node:timers/promises'
import { terminateWindowsProcessTree } from './windows-tree.ts'

const POLL_MS = 25
/** Reading the list of processes costs more than a signal. */
const POLLS_PER_LOOK = 4
const KILL_WAIT_MS = 500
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

/** Ends what is left of a process group: politely first, by force after the grace time. */
export async function terminateProcessGroup(groupId: number, graceMs: number) {
  if (!doesGroupAnswer(groupId)) return
  signalGroup(groupId, 'SIGTERM')
  if (await isGroupGoneWithin(groupId, graceMs)) return
  signalGroup(groupId, 'SIGKILL')
  await isGroupGoneWithin(groupId, Math.min(graceMs, KILL_WAIT_MS))
}

function doesGroupAnswer(groupId: number) {
  try {
    process.kill(-groupId, 0)
    return true
  } catch (error) {
    return (error as NodeJS.ErrnoException).code === 'EPERM'
  }
}

function signalGroup(groupId: number, signal: NodeJS.Signals) {
  try {
    process.kill(-groupId, signal)
  } catch {
    // It has gone meanwhile.
  }
}

async function isGroupGoneWithin(groupId: number, ms: number) {
  const deadline = Date.now() + ms
  for (let poll = 1; doesGroupAnswer(groupId); poll++) {
    if (poll % POLLS_PER_LOOK === 0 && isEveryMemberDead(groupId)) return true
    const left = deadline - Date.now()
    if (left <= 0) return false
    await sleep(Math.min(POLL_MS, left))
  }
  return true
}

/** The dead answer until their parent has collected them, and some systems take their time over orphans. */
function isEveryMemberDead(groupId: number) {
  if (process.platform !== 'linux') return false
  return readdirSync('/proc').every((name) => {
    if (!/^\d/.test(name)) return true
    try {
      const status = readFileSync(`/proc/${name}/stat`, 'utf8')
      // The program's name stands in parentheses and may hold blanks.
      const [state, , group] = status.slice(status.lastIndexOf(')') + 2).split(' ')
      return state === 'Z' || Number(group) !== groupId
    } catch {
      return true
    }
  })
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
