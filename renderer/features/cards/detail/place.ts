import { useState } from 'react'
import { panelOfScreen, type CardDetailScreen } from '../logic/screens.ts'

/** Where a person is inside an open card. */
export interface CardPlace {
  /** In the words of the address; null is where a card begins. */
  panel: string | null
  /** `attention` lies over the activity. */
  show(screen: CardDetailScreen | 'attention' | null, attentionId?: string | null): void
  /** A workflow is about to be started above the activity. */
  isLaunchOpen: boolean
  setLaunchOpen(isOpen: boolean): void
}

/** The place in a card that no address names. Another card begins where it is asked to. */
export function useOwnPlace(cardId: string, first: string | null = null): CardPlace {
  const [place, setPlace] = useState({ cardId, panel: first, isLaunchOpen: false })
  if (place.cardId !== cardId) setPlace({ cardId, panel: first, isLaunchOpen: false })
  return {
    panel: place.panel,
    show: (screen) => setPlace((now) => ({ ...now, panel: screen && panelOfScreen(screen) })),
    isLaunchOpen: place.isLaunchOpen,
    setLaunchOpen: (isLaunchOpen) => setPlace((now) => ({ ...now, isLaunchOpen })),
  }
}
