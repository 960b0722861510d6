import { createContext, use, useSyncExternalStore } from 'react'
import { createStore, type Store } from '../../../../core/store.ts'

/** What shines on the map. Cards and edges read it by themselves: pointing at one must not draw thousands anew. */
export interface Highlight {
  /** From the root to the card that is open or pointed at. */
  path: ReadonlySet<string>
  /** The edge that is chosen or led elsewhere, by its ends. */
  edge: { id: string; source: string; target: string; isDragged?: boolean } | null
}

export const createHighlight = () => createStore<Highlight>({ path: new Set(), edge: null })
export const HighlightContext = createContext<Store<Highlight>>(createHighlight())

export function useHighlight<Value extends string | boolean>(read: (now: Highlight) => Value): Value {
  const { subscribe, get } = use(HighlightContext)
  return useSyncExternalStore(subscribe, () => read(get()))
}
