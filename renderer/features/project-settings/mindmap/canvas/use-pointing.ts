import { useEffect, useRef } from 'react'
import type { Store } from '../../../../core/store.ts'
import { pathFromRoot, type CardsById } from '../model/forest.ts'
import type { Highlight } from './highlight.ts'

/** From one card to the next there is a gap: the way must not blink in it. */
const LEAVE_MS = 36

/** Lights the way to the card that is pointed at, beside the one to the open card. */
export function usePointing(highlight: Store<Highlight>, still: ReadonlySet<string>, cards: CardsById) {
  const latest = useRef({ still, cards })
  const pending = useRef(0)
  const key = [...still].join()
  useEffect(() => {
    latest.current = { still, cards }
  })
  useEffect(() => {
    highlight.set((now) => ({ ...now, path: latest.current.still }))
  }, [highlight, key])
  useEffect(() => () => clearTimeout(pending.current), [])

  const point = (id: string | null, delay: number) => {
    clearTimeout(pending.current)
    pending.current = window.setTimeout(() => {
      const { still: kept, cards: known } = latest.current
      const path = id ? new Set([...kept, ...pathFromRoot(id, known)]) : kept
      highlight.set((now) => ({ ...now, path }))
    }, delay)
  }
  return {
    enter: (id: string) => point(id, 0),
    leave: () => point(null, LEAVE_MS),
  }
}
