import { existsSync, rmSync, writeFileSync } from 'node:fs'
import path from 'node:path'

const LOOK_MS = 300
/** More than a program takes to end. */
const PATIENCE_MS = 30_000

/**
 * One process a data folder. A program that is ending has no window left to come to the front, but holds the lock until
 * its last work is done: it leaves a mark, and whoever starts it again meanwhile waits for that end.
 */
export function instanceLock(folder: string, request: () => boolean) {
  const mark = path.join(folder, 'ending')
  return {
    take() {
      const latest = Date.now() + PATIENCE_MS
      let isFirstLook = true
      while (!request()) {
        if (!existsSync(mark) || Date.now() > latest) return false
        if (isFirstLook) console.log('[desktop] Quillon is still ending: it opens again after that.')
        isFirstLook = false
        // Standing still: a host that went on would open the same files as the other one.
        Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, LOOK_MS)
      }
      rmSync(mark, { force: true })
      return true
    },
    markEnd: () => writeFileSync(mark, ''),
  }
}
