import { Activity, Trash2 } from 'lucide-react'
import { Suspense, useState } from 'react'
import type { CockpitMission } from '../../../../api/pilotage-records.ts'
import { usePanelStack } from '../../../../contexts/panel-stack.tsx'
import { useText } from '../../../../core/i18n.ts'
import { Button } from '../../../../ui/Button.tsx'
import { ConfirmDialog } from '../../../../ui/ConfirmDialog.tsx'
import { FigureTile } from '../../../../ui/layout/FigureTile.tsx'
import { SectionHeading } from '../../../../ui/layout/SectionHeading.tsx'
import { formatPercent } from '../../../../ui/format/number-format.ts'
import { useNow } from '../../../../ui/behaviour/useNow.ts'
import { Sparkline } from '../../../../ui/figures/sparkline.tsx'
import { MissionCardProgress } from '../../../cockpit/public.ts'
import { useCockpitUserPrefs } from '../../data/user-prefs.ts'
import { useInHomePanels } from '../home-panels.ts'
import { AgentsAtWork } from './AgentsAtWork.tsx'
import { MissionAttentionsCard } from './MissionAttentionsCard.tsx'
import { MissionDependencyLists } from './MissionDependencyLists.tsx'
import { MissionKeyMoments } from './MissionKeyMoments.tsx'
import { MissionOverview } from './MissionOverview.tsx'
import { MissionRiskAssessment } from './MissionRiskAssessment.tsx'
import { MissionTeam } from './MissionTeam.tsx'
import { MissionTodos } from './MissionTodos.tsx'
import { progressPercent, weekOf } from './signals.ts'

/**
 * The fewest events for which the activity line is drawn: two give none, three give one. It counts
 * all events of the mission at hand, including those older than the seven days that the line
 * covers.
 */
const ENOUGH_EVENTS = 3

/**
 * Asks first, then deletes. It is drawn for those who may manage, a check that the panel below
 * makes and this component doesn't repeat.
 */
function MoveToTrash({ mission }: { mission: CockpitMission }) {
  const t = useText()
  const { orgSlug, wsSlug, actions } = useInHomePanels()
  const { removePanel } = usePanelStack()
  const { prefs, unpinMission } = useCockpitUserPrefs(orgSlug, wsSlug)
  const [isAsking, setAsking] = useState(false)
  // The order matters: the deletion is awaited first, so if it rejects, the mission stays pinned
  // and its panel stays open.
  const move = async () => {
    await actions.deleteMission(mission.id)
    // The preferences may hold no list of pins at all, and a mission that isn't pinned needs no
    // change to them.
    if (prefs.pinnedMissionIds?.includes(mission.id)) unpinMission(mission.id)
    // The mission's id serves as the id of its panel in the stack, so this takes away the very
    // panel that the button stands in.
    removePanel(mission.id)
  }
  return (
    <>
      <Button variant="ghost" size="sm" className="justify-self-start" onClick={() => setAsking(true)}>
        <Trash2 size={14} aria-hidden />
        {t('cockpit.detail.moveToTrash')}
      </Button>
      <ConfirmDialog
        isOpen={isAsking}
        danger
        title={t('cockpit.detail.moveToTrashConfirmTitle')}
        message={t('cockpit.detail.moveToTrashConfirmMessage')}
        confirmLabel={t('cockpit.detail.moveToTrash')}
        onConfirm={move}
        onCancel={() => setAsking(false)}
      />
    </>
  )
}

/** All that is known of a mission, and all that can be done about it. */
export function MissionWarRoomPanel({ mission }: { mission: CockpitMission }) {
  const t = useText()
  // The seven-day windows of the activity line are counted back from this time, so they move on
  // while the panel stays open.
  const now = useNow('minute')
  const { dashboard, canManage, openBoard } = useInHomePanels()
  // Both the type and the id must match, since an event can be about something other than a
  // mission.
  const events = dashboard.recentEvents.filter(
    ({ targetType, targetId }) => targetType === 'mission' && targetId === mission.id,
  )
  const todos = dashboard.todos.filter(({ missionId }) => missionId === mission.id)
  const done = todos.filter(({ status }) => status === 'done').length
  // Null when there is no progress or it counts no cards, which the tile shows as a dash. Three of
  // eight cards done are 37.5, rounded to 38; none of eight is a true 0 and is shown as such.
  const percent = progressPercent(mission)
  const { progress } = mission
  return (
    <div className="grid gap-5">
      <MissionOverview mission={mission} events={events} />
      <MissionAttentionsCard key={mission.id} mission={mission} />
      <div className="grid grid-cols-2 gap-2 sm:grid-cols-4">
        <FigureTile label={t('cockpit.detail.progress')} value={percent === null ? '—' : formatPercent(percent)} />
        <FigureTile label={t('cockpit.detail.team')} value={mission.assignees.length} />
        <FigureTile label={t('cockpit.detail.todos')} value={`${done}/${todos.length}`} />
        <FigureTile
          label={t('cockpit.detail.proposals')}
          value={<span className={mission.pendingProposals > 0 ? 'text-warning' : ''}>{mission.pendingProposals}</span>}
        />
      </div>
      {progress && (
        <div className="grid gap-2">
          <MissionCardProgress {...progress} status={mission.status} />
          {mission.linkedScopeId && mission.linkedProjectId && (
            <Button variant="secondary" size="sm" className="justify-self-start" onClick={() => openBoard(mission)}>
              {t('cockpit.detail.viewBoard')}
            </Button>
          )}
        </div>
      )}
      <AgentsAtWork mission={mission} />
      <MissionRiskAssessment mission={mission} />
      {events.length >= ENOUGH_EVENTS && (
        <SectionHeading level={3} icon={<Activity />} title={t('cockpit.warroom.activity7d')}>
          <Suspense>
            <Sparkline data={weekOf(events, now)} hue="blue" />
          </Suspense>
        </SectionHeading>
      )}
      <MissionTeam mission={mission} />
      <MissionTodos mission={mission} todos={todos} />
      <MissionDependencyLists mission={mission} />
      {/* It may come with the first event, while somebody works in the panel: that must not hide the rest. */}
      <Suspense>
        <MissionKeyMoments mission={mission} events={events} />
      </Suspense>
      {canManage && <MoveToTrash mission={mission} />}
    </div>
  )
}
