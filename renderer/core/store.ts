import { useSyncExternalStore } from 'react'

/** A value outside of React that components and plain functions share. */
export interface Store<Value> {
  get(): Value
  /** The same value again tells nobody. */
  set(next: Value | ((now: Value) => Value)): void
  /** Hears of every change until the returned function is called. */
  subscribe(listener: () => void): () => void
}

export function createStore<Value>(first: Value): Store<Value> {
  let value = first
  const listeners = new Set<() => void>()
  return {
    get: () => value,
    set(next) {
      const before = value
      value = typeof next === 'function' ? (next as (now: Value) => Value)(value) : next
      if (!Object.is(before, value)) for (const listener of listeners) listener()
    },
    subscribe(listener) {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },
  }
}

export const useStore = <Value>({ subscribe, get }: Pick<Store<Value>, 'get' | 'subscribe'>) =>
  useSyncExternalStore(subscribe, get)
