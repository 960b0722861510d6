import { useState, useSyncExternalStore } from 'react'
import { draftStorageKey, readDrafts, withDraft, writeDrafts } from '../logic/drafts.ts'
import type { Place } from './place.ts'
import type { Tab } from './selection.ts'

function createDrafts({ userId, orgSlug, wsSlug }: Place) {
  const storageKey = userId && draftStorageKey(userId, orgSlug, wsSlug)
  let state = { drafts: storageKey ? readDrafts(storageKey) : {}, isKept: true }
  const listeners = new Set<() => void>()
  return {
    state: () => state,
    subscribe(listener: () => void) {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },
    set(key: string, draft: string) {
      const drafts = withDraft(state.drafts, key, draft)
      state = { drafts, isKept: !storageKey || writeDrafts(storageKey, drafts) }
      for (const listener of listeners) listener()
    },
    keyOf: (tab: Tab, id: string) => `${orgSlug}/${wsSlug}/${tab}/${id}`,
  }
}

/** What was written and not sent, kept until the window closes. */
export function useDrafts(place: Place) {
  const [store] = useState(() => createDrafts(place))
  const { drafts, isKept } = useSyncExternalStore(store.subscribe, store.state)
  return { isKept, keyOf: store.keyOf, get: (key: string) => drafts[key] ?? '', set: store.set }
}

export type DraftStore = ReturnType<typeof useDrafts>
