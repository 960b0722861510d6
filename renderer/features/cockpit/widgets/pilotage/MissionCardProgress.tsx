/*
 * Draws the progress of a mission's cards, or a short note when it has none.
 */
import type { CockpitMissionStatus } from '../../../../api/pilotage-records.ts'
import { useText } from '../../../../core/i18n.ts'
import { ProgressBar } from '../../../../ui/ProgressBar.tsx'

const FILLS: Record<CockpitMissionStatus, string> = {
  to_launch: 'bg-accent',
  in_progress: 'bg-amber',
  blocked: 'bg-rose',
  done: 'bg-emerald',
}

interface Props {
  totalCards: number
  doneCards: number
  status?: CockpitMissionStatus
}

/** How many of a mission's cards are done. */
export function MissionCardProgress({ totalCards, doneCards, status = 'to_launch' }: Props) {
  const t = useText()
  // Leaving here keeps a total of 0 away from the bar.
  if (totalCards === 0) return <p className="text-xs text-faint">{t('cockpit.no_linked_board')}</p>
  // Complete cards override the status: 5 of 5 is emerald even while the mission is blocked, and 4
  // of 5 would be rose.
  const isDone = doneCards >= totalCards
  return (
    <ProgressBar
      done={doneCards}
      total={totalCards}
      fillClassName={FILLS[isDone ? 'done' : status]}
      countClassName="text-muted"
    />
  )
}
