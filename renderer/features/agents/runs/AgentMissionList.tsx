import { useState } from 'react'
import type { MissionRun } from '../../../api/missions.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { Surface } from '../../../ui/Surface.tsx'
import { getMissionDisplayStatus } from '../../missions/public.ts'
import { StatusBadge } from '../activity/ActivityRowView.tsx'
import { useListedRun } from '../activity/listed-run.ts'
import { missionTitle } from '../activity/rows.ts'
import { RunStory } from '../activity/RunStory.tsx'
import type { AgentRuns } from './agent-runs.ts'
import { FoldRow } from './FoldRow.tsx'

interface Props {
  orgSlug: string
  wsSlug: string
  work: AgentRuns
}

function OpenMission({ orgSlug, wsSlug, work, mission }: Props & { mission: MissionRun }) {
  const t = useText()
  const followed = useListedRun(orgSlug, wsSlug, mission, work)
  const { run, isLoading, error, reload } = followed
  if (run)
    return (
      <div className="grid gap-3">
        <RunStory
          followed={followed}
          proposals={work.proposals.filter(({ missionRunId }) => missionRunId === mission.id)}
          onAnswer={work.answer}
        />
      </div>
    )
  if (!isLoading)
    return <RetryCallout onRetry={reload}>{safeErrorMessage(error, t('agent.error.missionDetailFailed'))}</RetryCallout>
  return (
    <p role="status" className="flex items-center gap-2 text-xs text-muted">
      <Spinner />
      {t('agent.loading')}
    </p>
  )
}

function MissionLine({ mission }: { mission: MissionRun }) {
  const t = useText()
  const children = mission.delegatedChildren?.length ?? 0
  return (
    <>
      <span className="flex flex-wrap items-center gap-x-2 gap-y-1">
        <span className="max-w-full truncate font-medium">{missionTitle({ ...mission, summaryText: null })}</span>
        {mission.delegatedFromMissionRunId && <Badge>{t('agent.mission.delegatedFrom')}</Badge>}
        {children > 0 && <Badge>{t('agent.mission.delegatedChildren', { count: children })}</Badge>}
      </span>
      {mission.project && <span className="block truncate text-xs text-muted">{mission.project.name}</span>}
    </>
  )
}

function MissionStatus({ mission }: { mission: MissionRun }) {
  const status = getMissionDisplayStatus(mission.status, mission.resolutionStatus)
  return <StatusBadge status={status === 'cancelled' ? 'failed' : status} />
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
          <FoldRow
            key={mission.id}
            isOpen={mission.id === openId}
            onToggle={() => setOpenId(mission.id === openId ? null : mission.id)}
            line={<MissionLine mission={mission} />}
            status={<MissionStatus mission={mission} />}
          >
            <OpenMission {...props} mission={mission} />
          </FoldRow>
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
