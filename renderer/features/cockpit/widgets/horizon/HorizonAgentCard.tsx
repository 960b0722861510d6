/*
 * Draws one agent as a button in a list: name and status badge, what it's working on, a line of
 * figures and a ring for its reliability. The status is derived from the agent as a whole and
 * picks the badge, while the text below comes from the mission or, failing that, from whether the
 * agent is waiting. A low card gives up the line of figures and shortens the text.
 */
import type { PilotageAgent } from '../../../../api/pilotage-records.ts'
import { useText } from '../../../../core/i18n.ts'
import { Badge } from '../../../../ui/Badge.tsx'
import { formatDollars } from '../../../../ui/format/number-format.ts'
import { UserAvatar } from '../../../../ui/people/UserAvatar.tsx'
import { ScoreRing } from '../../../../ui/figures/rings.tsx'
import { agentFleetStatus } from './fleet-status.ts'
import { Faint, ROW } from './parts.tsx'

/**
 * Variant and text key for each fleet status. The lookup is destructured at once, so a status
 * without an entry here would throw; a new one has to be added in both places.
 */
const BADGES = {
  active: ['success', 'dashboard.hz.statusActive'],
  idle: ['default', 'dashboard.hz.statusIdle'],
  blocked: ['error', 'dashboard.hz.statusBlocked'],
} as const

interface Props {
  agent: PilotageAgent
  /**
   * Cuts the objective to one line instead of two and shrinks the ring from 40 to 36.
   */
  isLow?: boolean
  /**
   * Even when set, a cost of 0 is left out.
   */
  showAiCosts?: boolean
  /** Says beside its name how freely it works. */
  showAutonomy?: boolean
  /**
   * Must be passed, though it may be undefined; the button is then disabled.
   */
  onClick: (() => void) | undefined
}

/** What one agent is doing right now, and how reliable it is. */
export function HorizonAgentCard({ agent, isLow = false, showAiCosts = false, showAutonomy = false, onClick }: Props) {
  const t = useText()
  const { name, status, currentMission, isCurrentlyRunning, stats, autonomyMode } = agent
  const [variant, word] = BADGES[agentFleetStatus(agent)]
  // The mission's objective wins over the card's title, and the waiting text comes last, only for
  // an active agent that isn't running. Null leaves the line out altogether.
  const objective =
    currentMission?.cockpitMissionObjective ??
    currentMission?.cardTitle ??
    // Who is at work waits for nothing, also when nobody knows at what; nor does one that is switched off.
    (isCurrentlyRunning || status !== 'active' ? null : t('dashboard.hz.waitingBrief'))
  return (
    <li className="min-w-0">
      <button
        type="button"
        disabled={!onClick}
        onClick={onClick}
        className={`${ROW} h-full grid-cols-[minmax(0,1fr)_auto] items-center`}
      >
        <span className="grid min-w-0 gap-1">
          <span className="flex items-center gap-2">
            <UserAvatar name={name} isAgent />
            <span className="truncate font-medium">{name}</span>
            <Badge variant={variant}>{t(word)}</Badge>
          </span>
          {objective && (
            <span className={`text-xs text-muted ${isLow ? 'truncate' : 'line-clamp-2'}`}>{objective}</span>
          )}
          {!isLow && (
            <Faint>
              {[
                ...(showAutonomy ? [t(`agent.autonomy.${autonomyMode}`)] : []),
                t('dashboard.hz.actionsLabel', { count: stats.totalExecutions }),
                ...(showAiCosts && stats.estimatedCostLast30d > 0 ? [formatDollars(stats.estimatedCostLast30d)] : []),
              ].join(' · ')}
            </Faint>
          )}
        </span>
        <ScoreRing value={stats.reliabilityScore} size={isLow ? 36 : 40} />
      </button>
    </li>
  )
}
