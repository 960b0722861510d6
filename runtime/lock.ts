import { mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import path from 'node:path'

/** Distinguishes a process from a later one that got the same number. */
const startOf = (pid: number) => {
  try {
    return readFileSync(`/proc/${pid}/stat`, 'utf8').split(') ').pop()?.split(' ')[19] ?? ''
  } catch {
    return ''
  }
}

const isAlive = (pid: number) => {
  try {
    process.kill(pid, 0)
    return true
  } catch {
    return false
  }
}

const WAKE = 'SIGUSR2'

/** One process a data folder. The loser wakes the holder with a signal, which arrives before the loser ends. */
export function takeLock(folder: string, onSecondStart: () => void): boolean {
  const file = path.join(folder, 'instance.lock')
  mkdirSync(folder, { recursive: true })
  for (let attempt = 0; attempt < 3; attempt++) {
    try {
      writeFileSync(file, `${process.pid} ${startOf(process.pid)}`, { flag: 'wx' })
      process.on(WAKE, onSecondStart)
      process.on('exit', () => rmSync(file, { force: true }))
      return true
    } catch {
      const [pid = '', start = ''] = readOrEmpty(file).split(' ')
      if (Number(pid) > 0 && isAlive(Number(pid)) && startOf(Number(pid)) === start) {
        process.kill(Number(pid), WAKE)
        return false
      }
      rmSync(file, { force: true })
    }
  }
  return false
}

const readOrEmpty = (file: string) => {
  try {
    return readFileSync(file, 'utf8')
  } catch {
    return ''
  }
}
