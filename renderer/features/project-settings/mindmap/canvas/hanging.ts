import { createContext, type PointerEvent } from 'react'

/** Begins to drag a card by its own end of the edge to its parent. Absent for those who may not regroup the map. */
export type StartHanging = (edgeId: string | null, cardId: string, event: PointerEvent) => void

export const HangingContext = createContext<StartHanging | null>(null)

export interface FoldContext {
  toggle(cardId: string): void
}
export const FoldsContext = createContext<FoldContext>({ toggle() {} })
