import { useEffect, useState } from 'react'
import { updateCard, type Card, type CardPatch } from '../../../api/cards.ts'
import { CardDescriptionConflictError } from '../../../api/errors.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import { createStore, useStore } from '../../../core/store.ts'
import type { CardProject } from './card-context.ts'
import { createCardSaver, type CardChange } from './card-saver.ts'
import { saveWithSteps } from './lasting-steps.ts'
import { keptUntilStored, patchOf } from './unsent-changes.ts'

interface Options {
  /** As its screen has it. Another card needs a component of its own. */
  card: Card
  project: CardProject
  /** Hands a saved card to whoever keeps it. */
  onSaved(card: Card): void
}

/** A card that is open, with this person's changes, and the ways to save them. */
export function useCardRecord({ card, project, onSaved }: Options) {
  const { addNotification } = useNotifications()
  const [saved, setSaved] = useState(card)
  // The screen may know the answer to a save a moment later than we do.
  const stored = saved.updatedAt > card.updatedAt ? saved : card
  const [latest] = useState(() => createStore({ stored, project, onSaved }))
  useEffect(() => latest.set({ stored, project, onSaved }))

  const [{ send, amend, saver, change }] = useState(() => {
    /** Rejects. Tells of every failure but a conflict of descriptions, which their editor settles. */
    const send = async (patch: CardPatch, failure: CardChange['failure'] = 'card.error.update') => {
      const { orgSlug, wsSlug, projectId } = latest.get().project
      try {
        const answer = await saveWithSteps(latest.get().stored, patch, (changes) =>
          updateCard(orgSlug, wsSlug, projectId, card.id, changes),
        )
        // An event may have told of a later change already.
        latest.set((now) => (now.stored.updatedAt > answer.updatedAt ? now : { ...now, stored: answer }))
        setSaved(answer)
        latest.get().onSaved(answer)
        return answer
      } catch (error) {
        if (failure && !(error instanceof CardDescriptionConflictError))
          addNotification({ type: 'error', message: safeErrorMessage(error, text(failure)) })
        throw error
      }
    }
    /** What the cloud has changed with something else, such as the number of files. */
    const amend = (made: (card: Card) => Partial<Card>) => {
      const now = latest.get()
      const next = { ...now.stored, ...made(now.stored) }
      latest.set({ ...now, stored: next })
      now.onSaved(next)
    }
    const saver = createCardSaver({ stored: () => latest.get().stored, send })
    /** What waits behind another change is on its way, too. */
    const change = (made: CardChange) => {
      const { stored, project } = latest.get()
      const shown = [...saver.changes.get(), made].reduce((now, one) => one.show(now), stored)
      return keptUntilStored(project.projectId, patchOf(card.id, stored, made.patch(shown)), () => saver.save(made))
    }
    return { send, amend, saver, change }
  })
  const changes = useStore(saver.changes)
  const shown = changes.reduce((now, made) => made.show(now), stored)
  return {
    // A card that nobody has described may come without a description.
    card: { ...shown, description: shown.description ?? '' },
    amend,
    /** At once, beside others: texts, which have an order of their own. */
    send,
    /** Shows at once, and is sent after what was changed before. */
    change,
  }
}

export type CardRecord = ReturnType<typeof useCardRecord>
