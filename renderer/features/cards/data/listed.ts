import { useEffect, useEffectEvent, useState } from 'react'
import type { Card } from '../../../api/cards.ts'
import type { CardProject } from './card-context.ts'
import { useArchivedMeanwhile } from './archived-meanwhile.ts'
import { takeSubtask, useSubtasks } from './subtasks.ts'

/** Of which card it is a part by now: somebody may hang it under another one while it is open. */
function useParentId({ id, parentTaskId: first }: Card) {
  const [moved, setMoved] = useState<{ from: string | null; to: string | null }>()
  const hear = useEffectEvent(({ detail: { card } }: WindowEventMap['ws:card:updated']) => {
    if (card.id === id && card.parentTaskId !== undefined) setMoved({ from: first, to: card.parentTaskId })
  })
  useEffect(() => {
    const listening = new AbortController()
    addEventListener('ws:card:updated', (event) => hear(event), listening)
    return () => listening.abort()
  }, [])
  return moved?.from === first ? moved.to : first
}

/** The newest record of an open card, from the list in which it stands. */
export function useListed(card: Card, project: CardProject) {
  const parentId = useParentId(card)
  const { subtasks, isCurrent, list } = useSubtasks(project, parentId)
  const found = (parentId ? subtasks : project.cards).find(({ id }) => id === card.id)
  /** In which list it was seen. */
  const [seenIn, setSeenIn] = useState<string | null>()
  if (found && seenIn !== parentId) setSeenIn(parentId)
  const archived = useArchivedMeanwhile(card.id)
  const newest = found ?? archived ?? card
  return {
    card: newest,
    /** Somebody has deleted it. What is in the archive can still be read and written. */
    isGone: !found && !newest.archived && (seenIn === parentId || (parentId !== null && isCurrent)),
    takeSubtask: (saved: Card) => parentId && list.change(takeSubtask(parentId, saved)),
  }
}
