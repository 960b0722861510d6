import { execFile } from 'node:child_process'
import { readdirSync, readFileSync } from 'node:fs'
import { promisify } from 'node:util'

export interface ListedProcess {
  id: number
  parent: number
  group: number
  /** It has ended, and only waits for its parent to ask after it. */
  isDead: boolean
}

/** What Linux records of a process from its state on; before that stands its name, which may hold blanks. */
export const readProcessStatus = (id: number | string) => {
  const status = readFileSync(`/proc/${id}/stat`, 'utf8')
  return status.slice(status.lastIndexOf(')') + 2).split(' ')
}

function readLinuxProcesses(): ListedProcess[] {
  return readdirSync('/proc').flatMap((name) => {
    if (!/^\d/.test(name)) return []
    try {
      const [state, parent, group] = readProcessStatus(name)
      return [{ id: Number(name), parent: Number(parent), group: Number(group), isDead: state === 'Z' }]
    } catch {
      // It has gone meanwhile.
      return []
    }
  })
}

/** Every process of this computer; not for Windows, which has no groups. */
export async function listProcesses(): Promise<ListedProcess[]> {
  if (process.platform === 'linux') return readLinuxProcesses()
  const options = { timeout: 2_000, maxBuffer: 8 * 1024 ** 2 }
  const { stdout } = await promisify(execFile)('ps', ['-axo', 'pid=,ppid=,pgid=,stat='], options)
  return stdout.split('\n').flatMap((line) => {
    const [id, parent, group, state = ''] = line.trim().split(/\s+/)
    return state
      ? [{ id: Number(id), parent: Number(parent), group: Number(group), isDead: state.startsWith('Z') }]
      : []
  })
}

/** What a run gives everything that it starts, however deep, also what leaves its group and outlives its parent. */
export const RUN_MARK = 'QUILLON_RUN'

/** The groups of all processes that carry the mark of one run. */
export async function listMarkedGroups(mark: string): Promise<Set<number>> {
  const carried = `${RUN_MARK}=${mark}`
  if (process.platform === 'linux') {
    const isMarked = ({ id, isDead }: ListedProcess) => {
      try {
        return !isDead && readFileSync(`/proc/${id}/environ`, 'latin1').split('\0').includes(carried)
      } catch {
        // Another person's, or gone meanwhile.
        return false
      }
    }
    return new Set(
      readLinuxProcesses()
        .filter(isMarked)
        .map(({ group }) => group),
    )
  }
  // `E` shows the environment of one's own processes behind their command.
  const options = { timeout: 2_000, maxBuffer: 64 * 1024 ** 2 }
  const { stdout } = await promisify(execFile)('ps', ['-axEww', '-o', 'pgid=,command='], options)
  const lines = stdout.split('\n').filter((line) => line.includes(` ${carried}`))
  return new Set(lines.map((line) => Number.parseInt(line.trim(), 10)))
}
