import { Bot, Sparkles, TriangleAlert } from 'lucide-react'
import type { MissionRun } from '../../../api/missions.ts'
import { localizeAiTaskLabel } from '../../../contexts/ai-tasks/labels.ts'
import type { AiTask } from '../../../contexts/ai-tasks/task.ts'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { formatDate, formatTime } from '../../../ui/format/date-format.ts'
import { Spinner } from '../../../ui/Spinner.tsx'
import { useNow } from '../../../ui/behaviour/useNow.ts'
import { getMissionDisplayStatus } from '../../missions/public.ts'
import {
  activityBadge,
  formatRunDuration,
  isPossiblyInterrupted,
  missionTitle,
  normalizeMissionRunStatus,
  type ActivityRow,
} from './rows.ts'

const TWO = '2-digit'
const formatActivityTimestamp = (time: string) =>
  `${formatDate(time, { day: TWO, month: TWO })} ${formatTime(time, { hour: TWO, minute: TWO })}`

export function StatusBadge({ status }: { status: string }) {
  const t = useText()
  const [label, variant] = activityBadge(status)
  return (
    <Badge variant={variant}>
      {status === 'running' && <Spinner size={12} />}
      {t(label)}
    </Badge>
  )
}

/** Where the list is narrow its mark alone shows; an open run says the words. */
const Warning = () => {
  const t = useText()
  const words = t('aiTasks.missionPossiblyInterrupted')
  return (
    <span title={words} className="inline-flex shrink-0 items-center gap-1 text-xs text-warning">
      <TriangleAlert size={12} aria-hidden />
      <span className="@max-lg:sr-only">{words}</span>
    </span>
  )
}

const TIME = 'shrink-0 text-xs text-muted tabular-nums @max-lg:hidden'

/** Only what runs is drawn anew each second. */
function Running({ run }: { run: MissionRun }) {
  const now = useNow('second')
  return (
    <>
      {isPossiblyInterrupted(run, now) && <Warning />}
      <span className={TIME}>{formatRunDuration(run, now)}</span>
    </>
  )
}

const RunTime = ({ run }: { run: MissionRun }) =>
  run.status === 'running' ? (
    <Running run={run} />
  ) : (
    <span className={TIME}>{formatRunDuration(run, Date.parse(run.updatedAt))}</span>
  )

function RunLine({ run }: { run: MissionRun }) {
  const t = useText()
  return (
    <>
      <Bot size={16} aria-hidden className="shrink-0 text-ai" />
      <div className="min-w-0 flex-1 leading-4.5">
        <p className="truncate font-medium">{missionTitle(run)}</p>
        <p className="truncate text-xs text-muted">
          {run.project?.name ?? t('aiActivity.unknownProject')} · {formatActivityTimestamp(run.createdAt)}
        </p>
      </div>
      <RunTime run={run} />
      <StatusBadge status={getMissionDisplayStatus(run.status, run.resolutionStatus)} />
    </>
  )
}

function TaskLine({ task }: { task: AiTask }) {
  const t = useText()
  const time = task.updatedAt ?? task.createdAt
  const status = normalizeMissionRunStatus(task)
  const { resolutionStatus, phase } = task
  const said = [
    phase ? localizeAiTaskLabel(phase) : t('aiTasks.title'),
    `${Math.round(task.progress)}%`,
    ...(time ? [formatActivityTimestamp(time)] : []),
  ]
  return (
    <>
      <Sparkles size={16} aria-hidden className="shrink-0 text-faint" />
      <div className="min-w-0 flex-1 leading-4.5">
        <p className="truncate font-medium">{localizeAiTaskLabel(task.label)}</p>
        <p className="truncate text-xs text-muted">{said.join(' · ')}</p>
      </div>
      {task.possiblyInterrupted && <Warning />}
      <StatusBadge
        status={status === 'completed' && resolutionStatus && resolutionStatus !== 'done' ? resolutionStatus : status}
      />
    </>
  )
}

export const ActivityRowView = ({ row }: { row: ActivityRow }) => (
  <div className="flex min-w-0 items-center gap-3">
    {'run' in row ? <RunLine run={row.run} /> : <TaskLine task={row.task} />}
  </div>
)
