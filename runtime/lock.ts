import { linkSync, mkdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs'
import path from 'node:path'

const readOrEmpty = (file: string) => {
  try {
    return readFileSync(file, 'utf8')
  } catch {
    return ''
  }
}

/** Distinguishes a process from a later one that got the same number. */
const startOf = (pid: number) => readOrEmpty(`/proc/${pid}/stat`).split(') ').pop()?.split(' ')[19] ?? ''

const isAlive = (pid: number) => {
  try {
    process.kill(pid, 0)
    return true
  } catch {
    return false
  }
}

const codeOf = (error: unknown) => (error as NodeJS.ErrnoException).code

/** Takes the file, with all that stands in it, unless there is one already. */
function claim(own: string, file: string): boolean {
  try {
    linkSync(own, file)
    return true
  } catch (error) {
    if (codeOf(error) === 'EEXIST') return false
    throw error
  }
}

/** Removes what a killed process has left, and puts it back when it turns out to be somebody's who came meanwhile. */
function dropStale(file: string, stale: string, taken: string) {
  try {
    renameSync(file, taken)
  } catch (error) {
    if (codeOf(error) === 'ENOENT') return
    throw error
  }
  if (readOrEmpty(taken) !== stale) claim(taken, file)
  rmSync(taken)
}

const WAKE = 'SIGUSR2'

/**
 * One process a data folder. The loser wakes the holder with a signal, which arrives before the loser ends; it fails when
 * the folder cannot be written.
 */
export function takeLock(folder: string, onSecondStart: () => void): boolean {
  const file = path.join(folder, 'instance.lock')
  const own = `${file}.${process.pid}`
  mkdirSync(folder, { recursive: true })
  // From the first moment as a holder on, others may wake this process; the signal would end it.
  process.on(WAKE, onSecondStart)
  try {
    writeFileSync(own, `${process.pid} ${startOf(process.pid)}`)
    while (!claim(own, file)) {
      const holder = readOrEmpty(file)
      const [pid = '', start = ''] = holder.split(' ')
      if (Number(pid) > 0 && isAlive(Number(pid)) && startOf(Number(pid)) === start) {
        process.kill(Number(pid), WAKE)
        // It may ask again.
        process.off(WAKE, onSecondStart)
        return false
      }
      dropStale(file, holder, `${own}.stale`)
    }
    process.on('exit', () => rmSync(file, { force: true }))
    return true
  } finally {
    rmSync(own, { force: true })
  }
}
