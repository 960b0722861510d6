import { useEffect, useState } from 'react'

/** What somebody types, once the hand has rested for so long. */
export function useSettled<Value extends string>(value: Value, restMs: number) {
  const [settled, setSettled] = useState(value)
  useEffect(() => {
    if (value === settled) return
    const timer = setTimeout(() => setSettled(value), restMs)
    return () => clearTimeout(timer)
  }, [value, settled, restMs])
  return settled
}
