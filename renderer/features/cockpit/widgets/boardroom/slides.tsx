import type { ReactNode } from 'react'
import type { PilotageDashboard } from '../../../../api/pilotage-records.ts'
import type { BoardroomSignal } from './narrative.ts'
import { BriefingSlide, RisksSlide } from './risk-slides.tsx'
import { CoverSlide, DeliverySlide, FocusSlide, StatusSlide } from './summary-slides.tsx'
import { ActivitySlide, AiOpsSlide, CrewSlide } from './team-slides.tsx'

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

export function BoardroomSlide({ name, dashboard, signals, workspace, organization, showAiCosts }: Props): ReactNode {
  switch (name) {
    case 'cover':
      return <CoverSlide dashboard={dashboard} workspace={workspace} organization={organization} />
    case 'focus':
      return <FocusSlide dashboard={dashboard} />
    case 'status':
      return <StatusSlide dashboard={dashboard} signals={signals} />
    case 'delivery':
      return <DeliverySlide dashboard={dashboard} />
    case 'crew':
      return <CrewSlide dashboard={dashboard} />
    case 'activity':
      return <ActivitySlide dashboard={dashboard} />
    case 'aiops':
      return <AiOpsSlide dashboard={dashboard} showAiCosts={showAiCosts} />
    case 'risks':
      return <RisksSlide dashboard={dashboard} />
    case 'briefing':
      return dashboard.lastBriefing && <BriefingSlide briefing={dashboard.lastBriefing} />
  }
}
