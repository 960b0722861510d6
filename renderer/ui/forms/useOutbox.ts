import { use, useEffect, useEffectEvent } from 'react'
import { text } from '../../core/i18n.ts'
import { useStore } from '../../core/store.ts'
import type { TextKey } from '../../core/texts.ts'
import { InSight } from '../behaviour/in-sight.ts'
import { outbox, type Typed, type Unsent } from './outbox.ts'

interface Field<Input> {
  isEmpty: boolean
  /** Whether the field shows all of it; otherwise it stays beside the field. */
  canHold?(input: Input): boolean
  write(input: Input): void
}

/**
 * For fields that add one thing after the other, without waiting: what is added stays here until the cloud has it, over
 * a failure, a reload and a closed window. `send` uses `sendOnce` with the entry, and rejects when it was not done. What
 * failed goes back into its field when that is empty. `at` is for the feature's sender of this kind, which has no field.
 */
export function useOutbox<Input extends Typed, Place = unknown>(
  name: string,
  at: Place,
  send: (entry: Unsent<Input, Place>) => Promise<unknown>,
  fallback: TextKey,
  field: Field<Input>,
) {
  const box = outbox<Input>(name)
  const all = useStore(box.entries)
  const sendHere = (entry: Unsent<Input>) => send({ ...entry, at })
  const deliver = useEffectEvent(() => box.deliver(sendHere, fallback))
  useEffect(() => deliver(), [all])
  const isInSight = use(InSight)
  useEffect(() => (isInSight ? box.open() : undefined), [box, isInSight])

  const failed =
    isInSight && field.isEmpty
      ? all.find(({ state, input }) => state === 'failed' && field.canHold?.(input) !== false)
      : undefined
  const takeBack = useEffectEvent(({ key, input }: Unsent<Input>) => {
    box.giveBack(key)
    field.write(input)
  })
  useEffect(() => {
    if (failed) takeBack(failed)
  }, [failed])

  const returned = field.isEmpty ? undefined : all.find(({ state }) => state === 'returned')
  /** For a field that is emptied without adding anything. */
  const forgetReturned = () => {
    // Sent again a moment ago, it is the same entry.
    const isStill = box.entries.get().some(({ key, state }) => key === returned?.key && state === 'returned')
    if (returned && isStill) box.drop(returned.key)
  }
  return {
    /** What the cloud doesn't have yet, but for what stands in the field again. */
    entries: all.filter(({ state }) => state !== 'returned'),
    /** Why that is there again. Whoever reads it after their session ended has signed in since. */
    error: !returned?.error || returned.error === text('api.error.sessionExpired') ? '' : returned.error,
    forgetReturned,
    /** Told of what somebody types: what they have thrown away must not be back after a reload. */
    noteTyped(text: string) {
      if (!text) forgetReturned()
    },
    /** Sent at once: the field may go away with this very press. */
    add(input: Input) {
      box.add(input, at)
      box.deliver(sendHere, fallback)
    },
    retry: box.retry,
    drop: box.drop,
  }
}
