import type { PellFollowUpSettings } from '../../../api/pell-follow-up.ts'
import { createStore, useStore, type Store } from '../../../core/store.ts'
import type { Chat } from '../contract.ts'

interface PersonaState {
  isFollowUpOpen: boolean
  /** The conversation in which a guide is about to say something. */
  guidingIn: string | null
  /** An answer that was offered is on its way. */
  isReplying: boolean
  /** What somebody has changed in the settings of the follow-up and not saved. */
  followUpEdits: Partial<PellFollowUpSettings>
}

const states = new WeakMap<Chat, Store<PersonaState>>()

/** What Pell is doing in one chat on the screen. */
export function personaOf(chat: Chat): Store<PersonaState> {
  const known =
    states.get(chat) ??
    createStore<PersonaState>({ isFollowUpOpen: false, guidingIn: null, isReplying: false, followUpEdits: {} })
  states.set(chat, known)
  return known
}

export const changePersona = (chat: Chat, changes: Partial<PersonaState>) =>
  personaOf(chat).set((now) => ({ ...now, ...changes }))

export const usePersona = (chat: Chat) => useStore(personaOf(chat))
