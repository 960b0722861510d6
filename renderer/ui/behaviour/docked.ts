import { useLayoutEffect } from 'react'
import { createStore, useStore } from '../../core/store.ts'

interface Room {
  right: number
  bottom: number
}
const NONE: Room = { right: 0, bottom: 0 }
const taken = createStore(NONE)

/** Marks what stands beside the panels: people may write there while one is open. */
export const BESIDE_PANELS = { 'data-beside-panels': 'true' } as const

/** Keeps panels off the edge of the window at which something is docked, in pixels: nobody types into what lies below. */
export function useDocked(edge: keyof Room, size: number) {
  useLayoutEffect(() => {
    taken.set({ ...NONE, [edge]: size })
    return () => taken.set(NONE)
  }, [edge, size])
}

/** The room that panels leave at the edges of the window, with the top bar above them. */
export const useDockedRoom = () => useStore(taken)
