/*
 * Draws one mission as a card, from its title and status down to tags, progress, counters and the
 * reason for a block. The card holds no state: a status picked in the menu goes up through
 * onStatusChange with the mission id, and the card changes once it is given a mission with the new
 * status. The hue of the status is set on the root element, where the strip at the left edge picks
 * it up as a CSS variable. Details and the tag line consist of optional parts and vanish when none
 * applies.
 */
import { Bot, CircleAlert, CircleHelp, Inbox, TriangleAlert, User } from 'lucide-react'
import type { ReactNode } from 'react'
import type { CockpitMission, CockpitMissionStatus } from '../../../../api/pilotage-records.ts'
import { useText } from '../../../../core/i18n.ts'
import { hueStyle, type Hue } from '../../../../ui/format/hues.ts'
import { Tag } from '../../../../ui/layout/Tag.tsx'
import { AvatarStack } from '../../../../ui/people/AvatarStack.tsx'
import { assessMissionRisk, MISSION_STATUS_HUES } from '../../logic/mission-risk.ts'
import { MissionCardProgress } from './MissionCardProgress.tsx'
import { MissionStatusMenu } from './MissionStatusMenu.tsx'

/**
 * There is no entry for the level none; the card tests for it before looking up a hue, and that
 * test also narrows the type for the lookup.
 */
const RISK_HUES: Record<'low' | 'medium' | 'high', Hue> = { low: 'amber', medium: 'orange', high: 'rose' }

/**
 * The comparison gives false for 0, which React draws as nothing, whereas a bare count would print
 * the 0. The icon and number are read out as one image, so the label has to contain the count
 * itself.
 */
const Count = ({ label, icon, hue, count }: { label: string; icon: ReactNode; hue: Hue; count: number }) =>
  count > 0 && (
    <span role="img" aria-label={label} style={hueStyle(hue)} className="flex items-center gap-1 text-(--hue)">
      {icon}
      {count}
    </span>
  )

/**
 * Each child has its own condition. If all of them fail, the element has no child nodes and
 * empty:hidden removes it, so the grid of the card leaves no gap for it.
 */
function Details({ mission }: { mission: CockpitMission }) {
  const t = useText()
  // Takes the first active run only; an empty list gives undefined and the agent name is left out.
  const [run] = mission.activeMissionRuns
  const { assignees, todoCount, todoDoneCount, blockingCount, blockedByCount } = mission
  return (
    <div className="flex flex-wrap items-center gap-x-3 gap-y-1 text-xs text-muted tabular-nums empty:hidden">
      {assignees.length > 1 && (
        <AvatarStack
          people={assignees.map(({ id, name, isAgent }) => ({ userId: id, name, email: '', isAgent }))}
          max={4}
        />
      )}
      {run && (
        <span className="flex items-center gap-1.5">
          <i aria-hidden className="size-1.5 rounded-full bg-blue motion-safe:animate-pulse-briefly" />
          {run.agentName}
        </span>
      )}
      {mission.sprintName && <span className="text-accent-text">{mission.sprintName}</span>}
      {todoCount > 0 && <span>{`${todoDoneCount}/${todoCount} ${t('cockpit.todos.title')}`}</span>}
      <Count
        label={t('cockpit.missions.proposals', { count: mission.pendingProposals })}
        icon={<Inbox size={12} aria-hidden />}
        hue="amber"
        count={mission.pendingProposals}
      />
      <Count
        label={t('cockpit.missions.blockers', { count: mission.openBlockersCount })}
        icon={<CircleAlert size={12} aria-hidden />}
        hue="rose"
        count={mission.openBlockersCount}
      />
      <Count
        label={t('cockpit.missions.questions', { count: mission.openQuestionsCount })}
        icon={<CircleHelp size={12} aria-hidden />}
        hue="amber"
        count={mission.openQuestionsCount}
      />
      {blockingCount > 0 && (
        <span className="text-amber">{t('cockpit.dependencies.blocks', { count: blockingCount })}</span>
      )}
      {blockedByCount > 0 && (
        <span className="text-rose">{t('cockpit.dependencies.blockedBy', { count: blockedByCount })}</span>
      )}
    </div>
  )
}

interface Props {
  mission: CockpitMission
  /**
   * When left out, the menu turns into a plain label and the status cannot be changed from the
   * card.
   */
  onStatusChange?: ((missionId: string, status: CockpitMissionStatus) => void) | undefined
  onClick?: (() => void) | undefined
}

/** A mission in a list: what it is, how it stands, and what waits there. */
export function MissionCard({ mission, onStatusChange, onClick }: Props) {
  const t = useText()
  // The reason for a block is shown only while the status is blocked, so one that remains on a
  // mission in another status stays hidden.
  const { objective, status, module, priorityLabel, progress, blockedReason } = mission
  // The first assignee stands for the owner, so the order of the list matters. Without assignees
  // there is no owner tag.
  const [owner] = mission.assignees
  // The reason becomes part of a text key under cockpit.risk, so each reason that comes with a
  // level other than none needs a text there.
  const risk = assessMissionRisk(mission)
  // The root must stay positioned, since the title button's overlay fills its nearest positioned
  // ancestor. The status menu is a sibling of that button in a raised wrapper, so a click on it
  // changes the status without also opening the mission.
  return (
    <div
      style={hueStyle(MISSION_STATUS_HUES[status])}
      className={`relative grid gap-2 rounded-lg border border-line bg-elevated/40 py-2.5 pr-3 pl-4 ${onClick ? 'transition hover:border-line-strong hover:bg-hover' : ''} ${status === 'done' ? 'opacity-60' : ''}`}
    >
      <i
        aria-hidden
        className={`absolute inset-y-2 left-1.5 w-0.75 rounded-full bg-(--hue) ${status === 'blocked' ? 'motion-safe:animate-pulse-briefly' : ''}`}
      />
      <div className="flex items-start gap-2">
        <h4 className="min-w-0 flex-1 font-medium wrap-anywhere">
          {onClick ? (
            // Its reach is the whole card; the other controls lie above it.
            <button
              type="button"
              onClick={onClick}
              className="text-left before:absolute before:inset-0 before:rounded-lg"
            >
              {objective}
            </button>
          ) : (
            objective
          )}
        </h4>
        <span className="relative z-1">
          <MissionStatusMenu
            status={status}
            about={objective}
            onChange={onStatusChange && ((next) => onStatusChange(mission.id, next))}
          />
        </span>
      </div>
      <div className="flex flex-wrap items-center gap-1.5 empty:hidden">
        {module && <Tag>{module}</Tag>}
        {priorityLabel && <Tag hue="emerald">{priorityLabel}</Tag>}
        {owner && <Tag icon={owner.isAgent ? <Bot aria-hidden /> : <User aria-hidden />}>{owner.name}</Tag>}
        {risk.level !== 'none' && <Tag hue={RISK_HUES[risk.level]}>{t(`cockpit.risk.${risk.reason}`)}</Tag>}
      </div>
      {progress && <MissionCardProgress {...progress} status={status} />}
      <Details mission={mission} />
      {status === 'blocked' && blockedReason && (
        <p className="flex items-center gap-1.5 rounded-md bg-rose/10 px-2 py-1 text-xs text-rose">
          <TriangleAlert size={12} className="shrink-0" aria-hidden />
          <span className="truncate">{blockedReason}</span>
        </p>
      )}
    </div>
  )
}
