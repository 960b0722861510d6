import { ChevronRight } from 'lucide-react'
import { useId, useState } from 'react'
import type { MissionRun } from '../../../api/missions.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { Approval } from '../../../ui/approval/Approval.tsx'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { Surface } from '../../../ui/Surface.tsx'
import { getMissionDisplayStatus, MissionEventTimeline } from '../../missions/public.ts'
import { StatusBadge } from '../activity/ActivityRowView.tsx'
import { useListedRun } from '../activity/listed-run.ts'
import { missionTitle } from '../activity/rows.ts'
import type { AgentRuns } from './agent-runs.ts'

interface Props {
  orgSlug: string
  wsSlug: string
  work: AgentRuns
}

interface RowProps extends Props {
  mission: MissionRun
}

/** Everything that a mission tells, live while it goes on, and what it asks for. */
function OpenMission({ orgSlug, wsSlug, work, mission }: RowProps) {
  const t = useText()
  const { run, isLive, isLoading, error, reload, refresh } = useListedRun(orgSlug, wsSlug, mission, work)
  const asked = work.proposals.filter(({ missionRunId }) => missionRunId === mission.id)
  if (!run && isLoading)
    return (
      <p role="status" className="flex items-center gap-2 text-xs text-muted">
        <Spinner />
        {t('agent.loading')}
      </p>
    )
  if (!run)
    return <RetryCallout onRetry={reload}>{safeErrorMessage(error, t('agent.error.missionDetailFailed'))}</RetryCallout>
  return (
    <div className="grid grid-cols-1 gap-3">
      <MissionEventTimeline events={run.progress ?? []} isLive={isLive} />
      {asked.map((proposal) => (
        <Approval
          key={proposal.id}
          proposal={proposal}
          isListed
          onAnswer={(answer) =>
            (answer === 'approve' ? work.approve : work.reject)(proposal.id).finally(() => refresh())
          }
        />
      ))}
    </div>
  )
}

interface HeadProps extends RowProps {
  isOpen: boolean
  onToggle(): void
}

function MissionRow({ isOpen, onToggle, ...props }: HeadProps) {
  const { mission } = props
  const t = useText()
  const id = useId()
  const children = mission.delegatedChildren?.length ?? 0
  const status = getMissionDisplayStatus(mission.status, mission.resolutionStatus)
  return (
    <li className="border-t border-line [contain-intrinsic-size:auto_52px] [content-visibility:auto] first:border-t-0">
      <h3>
        <button
          type="button"
          aria-expanded={isOpen}
          aria-controls={isOpen ? id : undefined}
          onClick={onToggle}
          className="flex min-h-13 w-full items-center gap-2.5 px-4 py-2 text-left transition hover:bg-hover"
        >
          <ChevronRight
            size={14}
            aria-hidden
            className={`shrink-0 text-faint transition-transform ${isOpen ? 'rotate-90' : ''}`}
          />
          <span className="min-w-0 flex-1 leading-4.5">
            <span className="flex flex-wrap items-center gap-x-2 gap-y-1">
              <span className="max-w-full truncate font-medium">{missionTitle({ ...mission, summaryText: null })}</span>
              {mission.delegatedFromMissionRunId && <Badge>{t('agent.mission.delegatedFrom')}</Badge>}
              {children > 0 && <Badge>{t('agent.mission.delegatedChildren', { count: children })}</Badge>}
            </span>
            {mission.project && <span className="block truncate text-xs text-muted">{mission.project.name}</span>}
          </span>
          <StatusBadge status={status === 'cancelled' ? 'failed' : status} />
        </button>
      </h3>
      {isOpen && (
        <div id={id} className="pr-4 pb-4 pl-10">
          <OpenMission {...props} />
        </div>
      )}
    </li>
  )
}

/** Each row has a fold, so rows can't be drawn as they come into sight: the older ones wait until somebody asks. */
const AT_FIRST = 50

/** The missions that an agent was given, as the cloud lists them; one at a time is open. */
export function AgentMissionList(props: Props) {
  const t = useText()
  const [openId, setOpenId] = useState<string | null>(null)
  const [shown, setShown] = useState(AT_FIRST)
  const { missions } = props.work
  return (
    <Surface className="overflow-hidden">
      <ul>
        {missions.slice(0, shown).map((mission) => (
          <MissionRow
            key={mission.id}
            {...props}
            mission={mission}
            isOpen={mission.id === openId}
            onToggle={() => setOpenId(mission.id === openId ? null : mission.id)}
          />
        ))}
      </ul>
      {missions.length > shown && (
        <Button variant="ghost" className="m-2" onClick={() => setShown(shown * 4)}>
          {t('agent.mission.showOlder', { count: missions.length - shown })}
        </Button>
      )}
    </Surface>
  )
}
