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
