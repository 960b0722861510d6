import { useEffect, useRef, useState } from 'react'
import { updateCard, type Card, type CardPatch } from '../../../api/cards.ts'
import { CardDescriptionConflictError } from '../../../api/errors.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import { useStore } from '../../../core/store.ts'
import type { CardProject } from '../detail/card-context.ts'
import { createCardSaver } from './card-saver.ts'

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
  const latest = useRef({ stored, project, onSaved })
  useEffect(() => {
    latest.current = { stored, project, onSaved }
  })

  const [{ send, saver }] = useState(() => {
    /** Rejects. Tells of every failure but a conflict of descriptions, which their editor settles. */
    const send = async (patch: CardPatch) => {
      const { orgSlug, wsSlug, projectId } = latest.current.project
      try {
        const answer = await updateCard(orgSlug, wsSlug, projectId, card.id, patch)
        latest.current.stored = answer
        setSaved(answer)
        latest.current.onSaved(answer)
      } catch (error) {
        if (!(error instanceof CardDescriptionConflictError))
          addNotification({ type: 'error', message: safeErrorMessage(error, text('card.error.update')) })
        throw error
      }
    }
    return { send, saver: createCardSaver({ stored: () => latest.current.stored, send }) }
  })
  const changes = useStore(saver.changes)
  return {
    card: changes.reduce((now, change) => change.show(now), stored),
    /** Without changes that are still on their way. */
    stored,
    /** At once, beside others: texts, which have an order of their own. */
    send,
    /** Shows at once, and is sent after what was changed before. */
    change: saver.save,
  }
}

export type CardRecord = ReturnType<typeof useCardRecord>
