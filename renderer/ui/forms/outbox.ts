import { getQuillonBridge } from '../../core/bridge.ts'
import { safeErrorMessage } from '../../core/errors.ts'
import { text } from '../../core/i18n.ts'
import { readLocalDraft, writeLocalDraft } from '../../core/local-drafts.ts'
import { pause } from '../../core/pause.ts'
import { personEra, registerSignOutReset } from '../../core/sign-out.ts'
import type { Sender } from '../../core/features.ts'
import { createStore, type Store } from '../../core/store.ts'
import type { TextKey } from '../../core/texts.ts'
import type { Attempt } from './made-once.ts'

/** What people add line by line. */
export type Typed = string | { title: string } | { name: string } | { content: string }

/** What somebody has typed, as it is named to them. */
export const wordsOf = (typed: Typed) =>
  typeof typed === 'string' ? typed : 'title' in typed ? typed.title : 'name' in typed ? typed.name : typed.content

/** Something that a person did here and the cloud has not confirmed. */
export interface Unsent<Input, Place = unknown> extends Attempt {
  input: Input
  /** Where it belongs, for whoever sends it without its field. */
  at?: Place
  /** What is `returned` stands in its field again. */
  state: 'waiting' | 'sending' | 'failed' | 'returned'
  /** Why it failed. */
  error?: string
  /** The window that sends it, and since when. */
  window: string
  since: number
}

/** In a browser there may be several windows: after this that of an entry is surely gone, or has given up. */
const ORPHANED_MS = 90_000
/** The next one waits for the answer to the one before, so that they arrive in order; but not for a lost answer. */
const PATIENCE_MS = 4_000

/** Outlives a reload, and is another one in each window. */
const ownWindow = () => {
  const name = 'quillon.draft.window'
  const known = readLocalDraft('session', name, (value) => typeof value === 'string')
  const id = known ?? crypto.randomUUID()
  if (!known) writeLocalDraft('session', name, id)
  return id
}

const isUnsent = (value: unknown): value is Unsent<unknown> => {
  const { key, input, since } = (value ?? {}) as Partial<Unsent<unknown>>
  return typeof key === 'string' && typeof since === 'number' && input !== undefined
}
const hasFailed = ({ state }: Unsent<unknown>) => state === 'failed' || state === 'returned'
const areUnsent = (value: unknown): value is Unsent<unknown>[] => Array.isArray(value) && value.every(isUnsent)

/** What could not be added, while its field is out of sight. */
export interface LeftFailure {
  words: string
  error: string
  sendAgain(): void
}
const listeners = new Set<(failure: LeftFailure) => void>()

export function hearLeftFailures(listener: (failure: LeftFailure) => void) {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}
export const tellLeft = (failure: LeftFailure) => listeners.forEach((listener) => listener(failure))

export interface Outbox<Input> {
  entries: Pick<Store<readonly Unsent<Input>[]>, 'get' | 'subscribe'>
  /** The same input again, after a failure, is the same attempt. */
  add(input: Input, at?: unknown): void
  /** What the caller sends by itself, and drops once it is stored or refused. After a reload it waits here. */
  note(input: Input): string
  retry(key: string): void
  drop(key: string): void
  /** Its field has taken it back. */
  giveBack(key: string): void
  /** Sends what waits, one after the other. `send` rejects when it was not done. */
  deliver(send: (entry: Unsent<Input>) => Promise<unknown>, fallback: TextKey): void
  /** For as long as its field is on the screen: what fails shows there, and is told elsewhere. */
  open(): () => void
}

const PREFIX = 'quillon.draft.unsent:'

function createOutbox<Input>(name: `${typeof PREFIX}${string}`): Outbox<Input> {
  const own = ownWindow()
  const era = personEra()
  const stored = () => (readLocalDraft('local', name, areUnsent) ?? []) as Unsent<Input>[]
  // The program has one window: whatever another one has left is this one's.
  const isOnly = getQuillonBridge() !== null
  const isLeft = ({ window, since }: Unsent<Input>) => isOnly || window === own || Date.now() - since > ORPHANED_MS
  const entries = createStore<readonly Unsent<Input>[]>(
    // What was on its way when the window was loaded anew is sent again: it is made once.
    stored()
      .filter(isLeft)
      .map((entry) => ({ ...entry, window: own, state: hasFailed(entry) ? 'failed' : 'waiting' })),
  )
  const takenOver = new Set(entries.get().map(({ key }) => key))
  const change = (next: (all: readonly Unsent<Input>[]) => readonly Unsent<Input>[]) => {
    // What is left of somebody who has signed out waits for them: written here, it would go out in another's name.
    if (era !== personEra()) return
    entries.set(next)
    // What has grown old since waits for the next start.
    const others = stored().filter(({ key, window }) => window !== own && !takenOver.has(key))
    const all = [...others, ...entries.get()]
    writeLocalDraft('local', name, all.length ? all : null)
  }
  const update = (key: string, changes: Partial<Unsent<Input>>) =>
    change((all) => all.map((entry) => (entry.key === key ? { ...entry, ...changes } : entry)))
  const drop = (key: string) => change((all) => all.filter((entry) => entry.key !== key))
  const retry = (key: string) => update(key, { state: 'waiting', since: Date.now() })
  let last: Promise<unknown> = Promise.resolve()
  let fields = 0

  const box: Outbox<Input> = {
    entries,
    drop,
    retry,
    giveBack: (key) => update(key, { state: 'returned' }),
    note(input) {
      const key = crypto.randomUUID()
      change((all) => [...all, { key, input, state: 'sending', window: own, since: Date.now() }])
      return key
    },
    add(input, at) {
      const said = JSON.stringify(input)
      const same = entries.get().find((entry) => hasFailed(entry) && JSON.stringify(entry.input) === said)
      if (same) return retry(same.key)
      const entry = { key: crypto.randomUUID(), input, at, state: 'waiting', window: own, since: Date.now() } as const
      // What stood in the field again has become this one.
      change((all) => [...all.filter(({ state }) => state !== 'returned'), entry])
    },
    deliver(send, fallback) {
      for (const { key, state } of entries.get()) {
        if (state !== 'waiting') continue
        update(key, { state: 'sending' })
        const before = last
        last = (async () => {
          await Promise.race([before, pause(PATIENCE_MS)])
          const entry = entries.get().find((one) => one.key === key)
          if (!entry || era !== personEra()) return
          try {
            // What stood there before must be known after a reload, too.
            await send({ ...entry, remember: (ids) => update(key, { before: ids }) })
            drop(key)
          } catch (failure) {
            const error = safeErrorMessage(failure, text(fallback))
            update(key, { state: 'failed', error })
            if (fields > 0 || era !== personEra()) return
            const sendAgain = () => {
              // Its field may have taken it back meanwhile.
              if (!entries.get().some((one) => one.key === key && one.state === 'failed')) return
              retry(key)
              box.deliver(send, fallback)
            }
            tellLeft({ words: wordsOf(entry.input as Typed), error, sendAgain })
          }
        })()
      }
    },
    open() {
      fields++
      return () => void fields--
    },
  }
  return box
}

const boxes = new Map<string, Outbox<unknown>>()
registerSignOutReset(() => boxes.clear())

/** The one of this name, whoever asks. What is in it outlives the screen, a reload and a closed window. */
export function outbox<Input>(name: string): Outbox<Input> {
  const known = (boxes.get(name) as Outbox<Input> | undefined) ?? createOutbox<Input>(`${PREFIX}${name}`)
  boxes.set(name, known as Outbox<unknown>)
  return known
}

/** Sends what was left when the window was closed or loaded anew, whether or not its field shows. */
export async function deliverLeft(senders: readonly Sender[]) {
  const names = Object.keys(localStorage).flatMap((key) => (key.startsWith(PREFIX) ? key.slice(PREFIX.length) : []))
  for (const name of names) {
    const sender = senders.find(({ kind }) => name.startsWith(`${kind}:`))
    const box = outbox(name)
    if (!sender || box.entries.get().every(({ state }) => state !== 'waiting')) continue
    // oxlint-disable-next-line no-await-in-loop -- nobody waits for it, and the start has more to load
    const { default: send } = await sender.load()
    box.deliver(send as (entry: Unsent<unknown>) => Promise<unknown>, 'common.error')
  }
}
