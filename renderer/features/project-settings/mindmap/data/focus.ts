import { useEffect, useEffectEvent, useState } from 'react'
import type { MindmapCard } from '../../../../api/scopes.ts'
import { useProjectData, useProjectPlace } from '../../../projects/public.ts'
import type { Trees } from './trees.ts'

/** Which card was chosen last, and which one is open: the address names it. */
export function useMapFocus({ forest: { cards } }: Trees, isLoaded: boolean) {
  const project = useProjectData()
  const { cardId, openCard, closeCard } = useProjectPlace()
  const [localId, setLocalId] = useState<string | null>(null)
  /** It may have left the map while it is open. */
  const [selected, setSelected] = useState<MindmapCard | null>(null)
  const focused = cards.get(localId ?? '') ?? cards.get(cardId ?? '') ?? null

  const listed = project.cards.find(({ id }) => id === cardId)
  const opened = cardId ? (listed ?? cards.get(cardId) ?? (selected?.id === cardId ? selected : null)) : null
  const isGone = isLoaded && cardId !== null && !opened
  const forget = useEffectEvent(closeCard)
  useEffect(() => {
    if (isGone) forget()
  }, [isGone])

  const leaveCard = () => {
    setSelected(null)
    if (cardId) closeCard()
  }
  return {
    focused,
    focusedRootId: focused?.mindmap.rootCardId ?? null,
    openId: cards.has(cardId ?? '') ? cardId : null,
    localId: cards.has(localId ?? '') ? localId : null,
    opened,
    /** Shows the tree of a card without opening it. */
    showTree(id: string) {
      setLocalId(id)
      leaveCard()
    },
    /** `panel` names the screen on which it begins. */
    open(card: MindmapCard, panel?: string) {
      setLocalId(card.id)
      setSelected(card)
      openCard(card.id, panel)
    },
    clear() {
      setLocalId(null)
      leaveCard()
    },
    leaveCard,
  }
}
export type MapFocus = ReturnType<typeof useMapFocus>
