import { useEffect, useRef } from 'react'

/** For what asks or explains once a save was refused: whoever writes far from it must not go on without a word being stored. */
export function useIntoSight() {
  const box = useRef<HTMLDivElement>(null)
  useEffect(() => void box.current?.scrollIntoView?.({ block: 'nearest' }), [])
  return box
}
