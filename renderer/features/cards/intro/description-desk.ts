import { CardDescriptionConflictError } from '../../../api/errors.ts'
import { readLocalDraft, writeLocalDraft } from '../../../core/local-drafts.ts'
import { createStore } from '../../../core/store.ts'
import { copyToClipboard } from '../../../ui/behaviour/clipboard.ts'
import { keepUnsavedText, readUnsavedText } from '../../../ui/editor/unsaved-text.ts'

/** Under which name a description that is not stored yet outlives a reload. */
export const descriptionDraftKey = (cardId: string) => `card-description:${cardId}`

/** Copies what was being written into a card that is gone. False when there was nothing, or no clipboard. */
export async function rescueWords(cardId: string) {
  const key = descriptionDraftKey(cardId)
  const commentKey = `quillon.draft.card-comment:${cardId}` as const
  const comment = readLocalDraft('session', commentKey, (value) => typeof value === 'string')
  const words = [readUnsavedText(key)?.text, comment].filter(Boolean)
  if (!words.length) return false
  try {
    await copyToClipboard(words.join('\n\n'))
  } catch {
    return false
  }
  keepUnsavedText(key, null)
  writeLocalDraft('session', commentKey, null)
  return true
}

interface Standing {
  /** The stored description on which the text rests. */
  base: string
  /** What somebody else has stored meanwhile. Nothing is saved until the person has chosen. */
  theirs: string | null
}

type Send = (description: string, baseDescription: string) => Promise<void>

/** Saves a description only over the one that its writer has seen. */
export function createDescriptionDesk(first: string, send: Send) {
  const standing = createStore<Standing>({ base: first, theirs: null })
  return {
    standing,
    async save(text: string) {
      const { base, theirs } = standing.get()
      if (theirs !== null) throw new CardDescriptionConflictError(null)
      const description = text.trim()
      if (description === base.trim()) return
      try {
        await send(description, base)
      } catch (error) {
        if (!(error instanceof CardDescriptionConflictError)) throw error
        const stored = error.currentDescription ?? ''
        if (stored.trim() !== description) {
          standing.set({ base, theirs: stored })
          throw error
        }
      }
      standing.set({ base: description, theirs: null })
    },
    /** The stored text is what the next save may replace, or what the editor goes on with. */
    settle: () => standing.set(({ base, theirs }) => ({ base: theirs ?? base, theirs: null })),
  }
}
