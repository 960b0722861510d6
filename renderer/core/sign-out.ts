import { CLIENT_STORAGE_REGISTRY, storageEntryMatches } from './kept-keys.ts'

const resets = new Set<() => void>()
let era = 0

/** Changes when the signed-in person leaves: what was begun before must keep nothing of theirs afterwards. */
export const personEra = () => era

/** Words that were typed and not sent are their writer's alone, also those of code that has not been loaded since. */
function forgetUnsent() {
  for (const entry of CLIENT_STORAGE_REGISTRY) {
    if (entry.category !== 'draft') continue
    try {
      const storage = globalThis[entry.area]
      for (const key of Object.keys(storage)) if (storageEntryMatches(entry, key)) storage.removeItem(key)
    } catch {
      // Switched off, it holds nothing.
    }
  }
}

/** For whatever holds something of the signed-in person: what to forget before another one comes. */
export function registerSignOutReset(reset: () => void) {
  resets.add(reset)
  return () => void resets.delete(reset)
}

const questions = new Set<() => Promise<boolean>>()

/** For what would be lost: asked before somebody signs out, who stays when one of them answers false. */
export function registerSignOutQuestion(ask: () => Promise<boolean>) {
  questions.add(ask)
  return () => void questions.delete(ask)
}

export async function maySignOut() {
  // oxlint-disable-next-line no-await-in-loop -- one question after the other
  for (const ask of questions) if (!(await ask())) return false
  return true
}

export function runSignOutReset() {
  era++
  forgetUnsent()
  for (const reset of resets) reset()
}
