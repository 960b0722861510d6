import { registerSignOutReset } from './sign-out.ts'
import { createStore, type Store } from './store.ts'

/**
 * One store for each project or workspace: what goes on there when its page is left is found again when somebody
 * returns, until the sign-out.
 */
export function storesByPlace<Value>(first: (place: string) => Value) {
  const stores = new Map<string, Store<Value>>()
  registerSignOutReset(() => stores.clear())
  return (place: string): Store<Value> => {
    const store = stores.get(place) ?? createStore(first(place))
    stores.set(place, store)
    return store
  }
}
