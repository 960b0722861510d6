import { useEffect, useEffectEvent, useState } from 'react'
import { toldCard, type Card } from '../../../api/cards.ts'

/**
 * A card that somebody put into the archive while it was open: it has left the lists, and its panel goes on with this
 * record.
 */
export function useArchivedMeanwhile(cardId: string | null): Card | undefined {
  const [left, setLeft] = useState<Card | null>(null)
  const hear = useEffectEvent(({ detail: { card } }: WindowEventMap['ws:card:updated']) => {
    if (card.id === cardId) setLeft(card.archived ? toldCard(card) : null)
  })
  useEffect(() => {
    const listening = new AbortController()
    addEventListener('ws:card:updated', (event) => hear(event), listening)
    return () => listening.abort()
  }, [])
  return left?.id === cardId ? left : undefined
}
