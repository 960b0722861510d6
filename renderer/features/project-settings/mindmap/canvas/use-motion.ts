import { useEffect, useState } from 'react'
import { FEW } from './near.ts'

/** Until the last card has faded in. */
const ARRIVAL_MS = 760

/** Names how cards move by themselves: they fade in one after another, then slide to their places. Too many stand still. */
export function useMotion(cardCount: number, isDragging: boolean): string {
  const [isArriving, setArriving] = useState(true)
  if (isDragging && isArriving) setArriving(false)
  useEffect(() => {
    const timer = setTimeout(() => setArriving(false), ARRIVAL_MS)
    return () => clearTimeout(timer)
  }, [])
  if (isDragging || cardCount > FEW) return ''
  return isArriving ? 'mindmap-arrives' : 'mindmap-slides'
}
