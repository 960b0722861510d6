import { registerSignOutReset } from '../../../core/sign-out.ts'
import { createStore, type Store } from '../../../core/store.ts'

export interface RoadmapPlace {
  orgSlug: string
  wsSlug: string
  projectId: string
}

/** What goes on in a project when the page is left, and is found again when somebody returns; until the sign-out. */
export function storesByProject<Value>(first: (projectId: string) => Value) {
  const stores = new Map<string, Store<Value>>()
  registerSignOutReset(() => stores.clear())
  return (projectId: string): Store<Value> => {
    const store = stores.get(projectId) ?? createStore(first(projectId))
    stores.set(projectId, store)
    return store
  }
}
