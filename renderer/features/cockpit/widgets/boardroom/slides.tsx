/*
 * Decides which slides a dashboard gets and draws one of them by its key. slidesOf gives the keys
 * in showing order, and BoardroomSlide maps a key to its component and hands on just the props
 * that slide uses. The two belong together: a new slide needs a key, a place in the list and a
 * case in the switch.
 */
import type { ReactNode } from 'react'
import type { PilotageDashboard } from '../../../../api/pilotage-records.ts'
import type { BoardroomSignal } from './narrative.ts'
import { BoardroomBriefingSlide, BoardroomRisksSlide } from './risk-slides.tsx'
import {
  BoardroomCoverSlide,
  BoardroomDeliverySlide,
  BoardroomFocusSlide,
  BoardroomStatusSlide,
} from './summary-slides.tsx'
import { BoardroomActivitySlide, BoardroomAiOpsSlide, BoardroomCrewSlide } from './team-slides.tsx'

export type SlideKey = 'cover' | 'focus' | 'status' | 'delivery' | 'crew' | 'activity' | 'aiops' | 'risks' | 'briefing'

/** The slides that have something to say, in the order in which they are shown. */
export const slidesOf = ({ recentEvents, agents, lastBriefing }: PilotageDashboard): SlideKey[] => [
  'cover',
  'focus',
  'status',
  'delivery',
  'crew',
  ...(recentEvents.length ? (['activity'] as const) : []),
  ...(agents.length ? (['aiops'] as const) : []),
  'risks',
  ...(lastBriefing ? (['briefing'] as const) : []),
]

interface Props {
  name: SlideKey
  dashboard: PilotageDashboard
  signals: readonly BoardroomSignal[]
  workspace: string
  organization: string
  showAiCosts: boolean
}

/**
 * A key without a case falls out of the switch and draws nothing.
 */
export function BoardroomSlide({ name, dashboard, signals, workspace, organization, showAiCosts }: Props): ReactNode {
  switch (name) {
    case 'cover':
      return <BoardroomCoverSlide dashboard={dashboard} workspace={workspace} organization={organization} />
    case 'focus':
      return <BoardroomFocusSlide dashboard={dashboard} />
    case 'status':
      return <BoardroomStatusSlide dashboard={dashboard} signals={signals} />
    case 'delivery':
      return <BoardroomDeliverySlide dashboard={dashboard} />
    case 'crew':
      return <BoardroomCrewSlide dashboard={dashboard} />
    case 'activity':
      return <BoardroomActivitySlide dashboard={dashboard} />
    case 'aiops':
      return <BoardroomAiOpsSlide dashboard={dashboard} showAiCosts={showAiCosts} />
    case 'risks':
      return <BoardroomRisksSlide dashboard={dashboard} />
    case 'briefing':
      // slidesOf leaves this key out when there is no briefing. The check is still needed, because
      // the type allows none and the key may be passed in directly.
      return dashboard.lastBriefing && <BoardroomBriefingSlide briefing={dashboard.lastBriefing} />
  }
}
