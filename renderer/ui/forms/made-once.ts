import { meaningOf } from '../../core/errors.ts'
import { lookBriefly } from '../../core/pause.ts'
import { readLocalDraft, writeLocalDraft } from '../../core/local-drafts.ts'
import { registerSignInReader, registerSignOutReset } from '../../core/sign-out.ts'

/** How to find out whether an attempt without an answer was successful, where the call takes no key. */
export interface Look<Made> {
  /** What the page shows already; the cloud is asked when it is not known. */
  known?: readonly Made[] | undefined
  list(): Promise<readonly Made[]>
  /** Whether it looks like what the attempt makes. */
  isIt(made: Made): boolean
}

export interface Attempt {
  /** The same one each time it is sent. */
  readonly key: string
  /** Which of those that look alike stood there before it was first sent. */
  before?: readonly string[] | undefined
  /** For attempts that outlive the page. */
  remember?(before: readonly string[]): void
}

/** Whether it is among what the page shows by now: an event may be quicker than the answer. */
export const isThere = <Made extends { id: string }>(
  { before }: Attempt,
  shown: readonly Made[],
  isIt: (made: Made) => boolean,
) => before !== undefined && shown.some((one) => isIt(one) && !before.includes(one.id))

/** Makes what an attempt is for, unless an earlier sending has made it and only its answer got lost. */
export async function sendOnce<Made extends { id: string }>(
  attempt: Attempt,
  make: (key: string) => Promise<Made>,
  look?: Look<Made>,
): Promise<Made> {
  if (!look) return make(attempt.key)
  const find = async () => (await look.list()).find((one) => look.isIt(one) && !attempt.before?.includes(one.id))
  if (attempt.before) {
    const made = await find()
    if (made) return made
  } else {
    const others = look.known ?? (await look.list())
    attempt.before = others.filter((one) => look.isIt(one)).map(({ id }) => id)
    attempt.remember?.(attempt.before)
  }
  try {
    return await make(attempt.key)
  } catch (error) {
    const meaning = meaningOf(error)
    // A plain refusal has made nothing, and is told at once. The name may be taken by what an earlier sending has made.
    const made = meaning === 'unanswered' || meaning === 'overtaken' ? await lookBriefly(find()) : undefined
    if (made) return made
    // What looks like it later is somebody else's.
    const hasMadeNothing = [401, 429].includes((error as { status?: number }).status ?? 0)
    if (meaning !== 'unanswered' || hasMadeNothing) attempt.before = undefined
    throw error
  }
}

/** Tells a file from others in the name of an attempt. */
export const markOfFile = ({ name, size, lastModified }: File) => [name, size, lastModified] as const

/** Whoever comes back later wants another one, and what looks like theirs by then may be somebody else's. */
const STILL_MEANT_MS = 10 * 60_000

interface OwnAttempt extends Attempt {
  running?: Promise<unknown> | undefined
  /** When it was last sent. */
  since: number
}
const isStillMeant = ({ running, since }: OwnAttempt) => running !== undefined || Date.now() - since < STILL_MEANT_MS

const KEPT = 'quillon.draft.attempts'
/** Whoever sends a long text again after a reload is asked by the cloud; drafts need the room. */
const LONGEST_KEPT = 4000
const areKept = (value: unknown): value is [string, OwnAttempt][] =>
  Array.isArray(value) && value.every((one) => Array.isArray(one) && typeof one[1]?.key === 'string')

/** Those that have not made anything, as far as is known. A dialog that comes back after a reload has its own again. */
const attempts = new Map<string, OwnAttempt>()
const keep = () => {
  const short = [...attempts].filter(([name, attempt]) => name.length < LONGEST_KEPT && isStillMeant(attempt))
  const kept = short.map(([name, { key, before, since }]) => [name, { key, before, since }])
  writeLocalDraft('session', KEPT, kept.length ? kept : null)
}
const readKept = () => {
  for (const [name, attempt] of readLocalDraft('session', KEPT, areKept) ?? []) attempts.set(name, attempt)
}
readKept()
registerSignInReader(readKept)
registerSignOutReset(() => attempts.clear())

/**
 * For everything that a form makes: the same input, sent again after a failure, makes nothing twice. `what` names the
 * kind, the place and the whole input, as JSON can write it (of a file its name, size and time): another input is
 * another attempt. Pressed again while the first is on its way, both get its answer.
 */
export function makeOnce<Made extends { id: string }>(
  what: readonly unknown[],
  make: (key: string) => Promise<Made>,
  look?: Look<Made>,
): Promise<Made> {
  const name = JSON.stringify(what)
  const known = attempts.get(name)
  const attempt: OwnAttempt = known && isStillMeant(known) ? known : { key: crypto.randomUUID(), since: 0 }
  attempts.set(name, attempt)
  const note = () => {
    attempt.since = Date.now()
    // Its person may have signed out meanwhile.
    if (attempts.get(name) === attempt) keep()
  }
  attempt.remember = note
  if (!attempt.running) {
    note()
    attempt.running = sendOnce(attempt, make, look)
      .then((made) => {
        if (attempts.get(name) === attempt) attempts.delete(name)
        keep()
        return made
      })
      .finally(() => {
        attempt.running = undefined
        note()
      })
  }
  return attempt.running as Promise<Made>
}
