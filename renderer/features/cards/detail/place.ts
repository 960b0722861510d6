import { useState } from 'react'
import { panelOfScreen, type CardScreen } from '../logic/screens.ts'

/** Where a person is inside an open card. */
export interface CardPlace {
  /** In the words of the address; null is where a card begins. */
  panel: string | null
  /** `attention` lies over the activity. */
  show(screen: CardScreen | 'attention' | null, attentionId?: string | null): void
  /** A workflow is about to be started above the activity. */
  isLaunchOpen: boolean
  setLaunchOpen(isOpen: boolean): void
}

/** The place in a card that no address names. */
export function useOwnPlace(first: string | null = null): CardPlace {
  const [panel, setPanel] = useState(first)
  const [isLaunchOpen, setLaunchOpen] = useState(false)
  const show: CardPlace['show'] = (screen) => setPanel(screen && panelOfScreen(screen))
  return { panel, show, isLaunchOpen, setLaunchOpen }
}
