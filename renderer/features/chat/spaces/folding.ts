import type { Chat } from '../contract.ts'

/** Folds a group of channels, or shows what is in it. It stays so as long as the chat is on the screen. */
export const setFolded = (chat: Chat, id: string, isFolded: boolean) => {
  const { folded } = chat.state.get()
  if (folded.has(id) === isFolded) return
  chat.state.set((now) => ({
    ...now,
    folded: new Set(isFolded ? [...now.folded, id] : [...now.folded].filter((one) => one !== id)),
  }))
}
