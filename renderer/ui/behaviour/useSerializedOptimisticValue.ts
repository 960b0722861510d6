import { useEffect, useRef, useState } from 'react'

/** A value that shows a change at once and saves one at a time. `commit` answers whether it was saved. */
export function useSerializedOptimisticValue<Value>(value: Value, commit: (next: Value) => Promise<boolean>) {
  const [pending, setPending] = useState<{ value: Value } | null>(null)
  const newest = useRef<{ value: Value } | null>(null)
  const saving = useRef(false)
  const latest = useRef({ value, commit })
  useEffect(() => {
    latest.current = { value, commit }
  })

  const drain = async () => {
    saving.current = true
    let committed: { value: Value } | null = null
    while (newest.current && newest.current !== committed) {
      committed = newest.current
      // What was changed meanwhile rests on a change that failed.
      if (!(await latest.current.commit(committed.value))) break
    }
    saving.current = false
    newest.current = null
    setPending(null)
  }

  const update = (change: (now: Value) => Value) => {
    newest.current = { value: change(newest.current ? newest.current.value : latest.current.value) }
    setPending(newest.current)
    if (!saving.current) void drain()
  }
  return [pending ? pending.value : value, update] as const
}
