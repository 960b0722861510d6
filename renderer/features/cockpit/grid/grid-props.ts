import type { ReactNode } from 'react'
import type { Columns } from '../logic/width-class.ts'
import type { GridLayoutItem } from '../logic/layout.ts'

/** What is being moved or resized, and where its edges are on the canvas. */
export interface Gesture {
  intent: 'move' | 'resize'
  item: GridLayoutItem
  /** Where the others make way for it. */
  layout: readonly GridLayoutItem[]
  left: number
  top: number
  width: number
  height: number
}

export interface GridProps {
  width: number
  columns: Columns
  layout: GridLayoutItem[]
  editing: boolean
  onStart(id: string): void
  onGesture(gesture: Gesture): void
  onStop(layout: GridLayoutItem[], intent: Gesture['intent']): void
  /** One element a widget, with the widget's id as its key. */
  children: ReactNode
}
