import { useState } from 'react'
import { registerSignOutReset } from '../../../core/sign-out.ts'
import { createStore, useStore } from '../../../core/store.ts'
import { draftStorageKey, readDrafts, withDraft, writeDrafts } from '../logic/drafts.ts'
import { inboxKey, type Place } from './place.ts'
import type { Tab } from './selection.ts'

function createDrafts({ userId, orgSlug, wsSlug }: Place) {
  const storageKey = userId && draftStorageKey(userId, orgSlug, wsSlug)
  const state = createStore({ drafts: storageKey ? readDrafts(storageKey) : {}, isKept: true })
  function set(key: string, draft: string) {
    const drafts = withDraft(state.get().drafts, key, draft)
    state.set({ drafts, isKept: !storageKey || writeDrafts(storageKey, drafts) })
  }
  return {
    state,
    set,
    /** The cloud has it: forgets what was sent, but not what was typed since. */
    taken(key: string, sent: string) {
      if (state.get().drafts[key] === sent) set(key, '')
    },
    keyOf: (tab: Tab, id: string) => `${orgSlug}/${wsSlug}/${tab}/${id}`,
  }
}

const stores = new Map<string, ReturnType<typeof createDrafts>>()
registerSignOutReset(() => stores.clear())

/** One for each inbox: what is sent when it closes is forgotten also where it is open again by the time of the answer. */
function draftsOf(place: Place) {
  const name = inboxKey(place).join(' ')
  const store = stores.get(name) ?? createDrafts(place)
  stores.set(name, store)
  return store
}

/** What was written and not sent, kept until the window closes. */
export function useDelegationDrafts(place: Place) {
  const [store] = useState(() => draftsOf(place))
  const { drafts, isKept } = useStore(store.state)
  return { isKept, keyOf: store.keyOf, get: (key: string) => drafts[key] ?? '', set: store.set, taken: store.taken }
}

export type DraftStore = ReturnType<typeof useDelegationDrafts>
