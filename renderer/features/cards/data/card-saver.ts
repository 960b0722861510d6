import type { Card, CardPatch } from '../../../api/cards.ts'
import { createStore } from '../../../core/store.ts'
import type { TextKey } from '../../../core/texts.ts'

/** Something that a person has changed on a card, until the cloud has it. */
export interface CardChange {
  /** Of two changes with the same name that wait, only the result is sent. */
  name: string | symbol
  /** How the card looks with it. May be applied twice. */
  show(card: Card): Card
  /** What to send, from the newest card with the change. */
  patch(card: Card): CardPatch
  /** What to say when it can't be saved; null leaves that to the caller. */
  failure?: TextKey | null | undefined
}

interface Waiting {
  change: CardChange
  done(): void
  fail(error: unknown): void
}

interface Options {
  /** The newest card that is known. */
  stored(): Card
  /** Resolves once the saved card is known. */
  send(patch: CardPatch, failure: CardChange['failure']): Promise<unknown>
}

/** Shows changes at once and saves one after the other. What rests on a change that failed goes with it. */
export function createCardSaver({ stored, send }: Options) {
  const changes = createStore<readonly CardChange[]>([])
  let waiting: Waiting[] = []
  let isRunning = false

  const drop = (gone: readonly Waiting[]) =>
    changes.set((all) => all.filter((change) => !gone.some((one) => one.change === change)))

  /** The next change, with those of its name right behind it. */
  function takeNext() {
    const { name } = waiting[0]!.change
    const end = waiting.findIndex(({ change }) => change.name !== name)
    const next = waiting.slice(0, end < 0 ? undefined : end)
    waiting = waiting.slice(next.length)
    return next
  }
  async function run() {
    isRunning = true
    while (waiting.length) {
      const next = takeNext()
      const card = next.reduce((now, { change }) => change.show(now), stored())
      try {
        // oxlint-disable-next-line no-await-in-loop -- two saves at once could arrive in the wrong order
        await send(next.at(-1)!.change.patch(card), next.at(-1)!.change.failure)
        drop(next)
        for (const { done } of next) done()
      } catch (error) {
        const gone = [...next, ...waiting.filter(({ change }) => change.name === next[0]!.change.name)]
        waiting = waiting.filter((one) => !gone.includes(one))
        drop(gone)
        for (const { fail } of gone) fail(error)
      }
    }
    isRunning = false
  }

  return {
    /** Oldest first. */
    changes,
    save: (change: CardChange) =>
      new Promise<void>((done, fail) => {
        waiting.push({ change, done, fail })
        changes.set((all) => [...all, change])
        if (!isRunning) void run()
      }),
  }
}
