import type { VirtualItem } from '@tanstack/react-virtual'
import { useLayoutEffect, useRef } from 'react'
import type { Virtual } from '../../../../ui/rows/useReading.ts'
import type { PlacedCard } from '../../page-context.ts'

interface Options {
  /** What scrolls the list. */
  getScroller(): HTMLElement
  virtualizer: Virtual
  drawn: readonly VirtualItem[]
  cards: readonly PlacedCard[]
  /** The person changes the list, and sees where its cards go. */
  isPaused: boolean
}

/** Keeps in sight what somebody reads while others add, move and remove cards above it. */
export function useSteadyList({ getScroller, virtualizer, drawn, cards, isPaused }: Options) {
  const last = useRef({ cards, drawn })
  useLayoutEffect(() => {
    const before = last.current
    last.current = { cards, drawn }
    const top = virtualizer.scrollOffset ?? 0
    if (before.cards === cards || isPaused) return
    const scroller = getScroller()
    // At the very top people see what arrives, unless they are about to press something.
    if (top === 0 && !scroller.matches(':hover, :focus-within')) return
    for (const { key, start, end } of before.drawn) {
      const index = end > top ? cards.findIndex(({ id }) => id === key) : -1
      const now = virtualizer.measurementsCache[index]?.start
      if (now === undefined) continue
      if (now !== start) scroller.scrollTo({ top: top + now - start })
      return
    }
  })
}
