import { useEffect, useRef, useState } from 'react'

/** A value that shows a change at once and saves one at a time. `commit` answers whether it was saved. */
export function useSerializedOptimisticValue<Value>(value: Value, commit: (next: Value) => Promise<boolean>) {
  const [pending, setPending] = useState<{ value: Value } | null>(null)
  const newest = useRef<{ value: Value } | null>(null)
  const saving = useRef<Promise<boolean> | null>(null)
  const latest = useRef({ value, commit })
  useEffect(() => {
    latest.current = { value, commit }
  })

  const drain = async () => {
    let isSaved = true
    let committed: { value: Value } | null = null
    while (newest.current && newest.current !== committed) {
      committed = newest.current
      // What was changed meanwhile rests on a change that failed.
      isSaved = await latest.current.commit(committed.value)
      if (!isSaved) break
    }
    saving.current = null
    newest.current = null
    setPending(null)
    return isSaved
  }

  const save = (change: (now: Value) => Value) => {
    newest.current = { value: change(newest.current ? newest.current.value : latest.current.value) }
    setPending(newest.current)
    return (saving.current ??= drain())
  }
  const update = (change: (now: Value) => Value) => void save(change)
  /** `save` answers whether it was, for whoever keeps what was typed. */
  return [pending ? pending.value : value, update, save] as const
}
