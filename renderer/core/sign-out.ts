import { giveWordsBack, setWordsAside } from './left-words.ts'

const resets = new Set<() => void>()
let era = 0

/** Changes when the signed-in person leaves: what was begun before must keep nothing of theirs afterwards. */
export const personEra = () => era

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

/** What `person` has typed and not sent waits for them alone. */
export function runSignOutReset(person: string | null = null) {
  era++
  setWordsAside(person)
  for (const reset of resets) reset()
}

const readers = new Set<() => void>()

/** For who reads drafts once and then knows them by heart: told when somebody has got theirs back. */
export function registerSignInReader(read: () => void) {
  readers.add(read)
  return () => void readers.delete(read)
}

/** What `person` left here unsent when they signed out is theirs again. */
export function runSignInReturn(person: string) {
  if (giveWordsBack(person)) for (const read of readers) read()
}
