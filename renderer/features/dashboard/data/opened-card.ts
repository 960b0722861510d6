import { useState } from 'react'
import { useLocation } from 'react-router'
import { useRouterHistory } from '../../../contexts/url-state.ts'
import type { CardPanelTarget } from '../../cockpit/public.ts'

/** By which the address of the home opens something over it. */
const PARAMETERS = ['cockpitPanels', 'dashboardPanel', 'mission']
export const openedBy = (search: string) => {
  const query = new URLSearchParams(search)
  return PARAMETERS.map((name) => query.get(name) ?? '').join(' ')
}

/** The card over the home. The address doesn't name it: it goes as soon as the address opens or closes something else. */
export function useOpenedCard() {
  const history = useRouterHistory()
  const over = openedBy(useLocation().search)
  const [opened, setOpened] = useState<{ card: CardPanelTarget; over: string } | null>(null)
  const [before, setBefore] = useState(over)
  if (before !== over) {
    setBefore(over)
    if (opened && opened.over !== over) setOpened(null)
  }
  return {
    card: opened?.card ?? null,
    // Whoever opens it may just have closed what stood there: the address of this moment counts.
    openCard: (card: CardPanelTarget) => setOpened({ card, over: openedBy(history.location.search) }),
    closeCard: () => setOpened(null),
  }
}
