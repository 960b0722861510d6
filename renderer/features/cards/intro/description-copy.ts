import type { Card } from '../../../api/cards.ts'
import { CardDescriptionConflictError } from '../../../api/errors.ts'
import { meaningOf } from '../../../core/errors.ts'
import { readLocalDraft, writeLocalDraft } from '../../../core/local-drafts.ts'
import { text } from '../../../core/i18n.ts'
import { keptIn } from '../../../core/kept-copy.ts'
import type { NewToast } from '../../../core/toasts.ts'
import { endWorkingCopy } from '../../../core/working-copy.ts'
import { copyToClipboard } from '../../../ui/behaviour/clipboard.ts'
import { copyAction } from '../../../ui/behaviour/copy-action.ts'

type Stored = Pick<Card, 'description' | 'updatedAt'>

const isText = (value: unknown) => typeof value === 'string'

/** The name of a description's working copy. */
export const descriptionCopy = (cardId: string) => `card-description:${cardId}`

/** Where a description waits that is not stored yet. */
export const keptDescription = (cardId: string) => keptIn<string, string>('session', descriptionCopy(cardId), isText)

/** How a description is stored and asked for. */
export const storedWith = (save: (changes: { description: string; baseDescription: string }) => Promise<Stored>) => ({
  async write(description: string, { text: baseDescription }: { text: string }) {
    return { revision: (await save({ description, baseDescription })).updatedAt }
  },
  /** No call gives one card: whoever stores the known text over itself hears of any other. */
  async read({ text: known, revision }: { text: string; revision: string }) {
    try {
      const { description, updatedAt } = await save({ description: known, baseDescription: known })
      return { text: description, revision: updatedAt }
    } catch (error) {
      if (!(error instanceof CardDescriptionConflictError)) throw error
      // After the known one, and before any that comes.
      return { text: error.currentDescription ?? '', revision: `${revision}~` }
    }
  },
  meaningOf,
  print: (words: string) => words.trim(),
})

/** Cards whose writer may no longer change them, and was given what isn't stored: nobody needs it at each opening. */
export const handedOut = new Set<string>()

/** Cards that this person has just deleted, or heard of with their words: nobody tells them again. */
export const knownGone = new Set<string>()

/** Whoever follows a link to it later has to hear why nothing opens. */
export function noteGone(cardId: string) {
  knownGone.add(cardId)
  setTimeout(() => knownGone.delete(cardId), 10_000)
}

/**
 * Copies what was being written into a card that is gone, and gives the message that says so. Whoever has left it a while
 * ago may have copied something else since: with `isLeft` the message only offers the words.
 */
export async function rescueWords(cardId: string, isLeft = false): Promise<NewToast> {
  const commentKey = `quillon.draft.card-comment:${cardId}` as const
  const kept = keptDescription(cardId)
  const words = [kept.read()?.text, readLocalDraft('session', commentKey, isText)].filter(Boolean).join('\n\n')
  if (!words) return { type: 'info', message: text('api.error.cardGone') }
  noteGone(cardId)
  endWorkingCopy(descriptionCopy(cardId))
  kept.write(null)
  writeLocalDraft('session', commentKey, null)
  const offer: NewToast = {
    type: 'error',
    message: text('cardModal.goneKept'),
    action: copyAction(() => words),
    stays: true,
  }
  if (isLeft) return offer
  return copyToClipboard(words).then(
    () => ({ type: 'info', message: text('cardModal.goneCopied') }),
    () => offer,
  )
}
