/*
 * Sums up a mission: its status, how long it has been blocked, its progress and a line of counts.
 * It reads the mission it is given and keeps no state besides a clock that ticks by the minute. If
 * an agent is at work on it, a button opens that agent through the home.
 */
import { Bot } from 'lucide-react'
import type { CockpitMission } from '../../../../api/pilotage-records.ts'
import { useText } from '../../../../core/i18n.ts'
import { Button } from '../../../../ui/Button.tsx'
import { Callout } from '../../../../ui/layout/Callout.tsx'
import { Tag } from '../../../../ui/layout/Tag.tsx'
import { useNow } from '../../../../ui/behaviour/useNow.ts'
import { MISSION_STATUS_HUES, MissionCardProgress } from '../../../cockpit/public.ts'
import { useInHomePanels } from '../home-panels.ts'
import { blockedSince } from './facts.ts'

/** The mission that an insight is about, as it stands now. */
export function InsightRelatedMission({ mission }: { mission: CockpitMission }) {
  const t = useText()
  const now = useNow('minute')
  const { openAgent } = useInHomePanels()
  const { status, progress, assignees, todoCount, pendingProposals, blockingCount, blockedByCount } = mission
  // Null unless the mission has been blocked for a full hour, and then no red line is shown.
  // Passing the ticking clock lets the count grow while the panel stays open.
  const since = blockedSince(mission, now)
  // Only the first active run gets a button; with an empty list `run` is undefined and there is
  // none.
  const [run] = mission.activeMissionRuns
  // The number of assignees is shown even at zero, the other counts only above it. Two assignees
  // and one of three to-dos done give two parts joined by a dot, because the false entries are
  // filtered out before joining.
  const facts = [
    `${assignees.length} ${t('cockpit.insightDetail.assigned')}`,
    todoCount > 0 && `${mission.todoDoneCount}/${todoCount} ${t('cockpit.todos.title')}`,
    pendingProposals > 0 && t('cockpit.missions.proposals', { count: pendingProposals }),
    blockingCount > 0 && t('cockpit.dependencies.blocks', { count: blockingCount }),
    blockedByCount > 0 && t('cockpit.dependencies.blockedBy', { count: blockedByCount }),
  ].filter(Boolean)
  return (
    <>
      <p className="font-medium">{mission.objective}</p>
      <p className="flex flex-wrap items-center gap-1.5">
        <Tag hue={MISSION_STATUS_HUES[status]}>{t(`cockpit.status.${status}`)}</Tag>
        {mission.module && <Tag hue="blue">{mission.module}</Tag>}
        {since && <span className="text-xs text-error">{t(since.key, { count: since.count })}</span>}
      </p>
      {progress && <MissionCardProgress {...progress} status={status} />}
      <p className="text-xs leading-4.5 text-muted">{facts.join(' · ')}</p>
      {status === 'blocked' && mission.blockedReason && <Callout tone="error">{mission.blockedReason}</Callout>}
      {run && (
        <Button variant="secondary" size="sm" className="justify-self-start" onClick={() => openAgent(run.agentId)}>
          <Bot size={14} aria-hidden />
          {run.agentName} · {t('cockpit.agents.running')}
        </Button>
      )}
    </>
  )
}
