import { X } from 'lucide-react'
import type { MissionRun, ToolProposal } from '../../../api/missions.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { getToolDisplayName } from '../../../ui/approval/tool-name.ts'
import { Button } from '../../../ui/Button.tsx'
import { formatTime } from '../../../ui/format/date-format.ts'
import { useNow } from '../../../ui/behaviour/useNow.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { ScreenHeader } from '../../../ui/layout/ScreenHeader.tsx'
import { ScrollArea } from '../../../ui/layout/ScrollArea.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { formatDuration } from './history.ts'
import type { ActivityData } from './activity.ts'
import { useListedRun } from './listed-run.ts'
import { isActiveRun, isPossiblyInterrupted, missionTitle } from './rows.ts'
import { RunStory } from './RunStory.tsx'

const MARKS: Record<string, string> = { executed: 'bg-success', proposal_created: 'bg-ai' }
const CLOCK = { hour: '2-digit', minute: '2-digit', second: '2-digit' } as const

function ToolCalls({ run }: { run: MissionRun }) {
  const t = useText()
  const calls = run.toolExecutions ?? []
  if (!calls.length) return null
  return (
    <section>
      <SectionHeading title={`${t('aiActivity.toolCalls')} (${calls.length})`} level={3} />
      <ul>
        {calls.map(({ id, toolId, status, durationMs, createdAt }) => (
          <li key={id} className="flex min-h-7 items-center gap-2 text-xs text-muted">
            <i aria-hidden className={`size-2 shrink-0 rounded-full ${MARKS[status] ?? 'bg-error'}`} />
            <span className="min-w-0 flex-1 truncate text-ink" title={toolId}>
              {getToolDisplayName(toolId)}
            </span>
            {durationMs > 0 && <span className="tabular-nums">{formatDuration(durationMs)}</span>}
            <time className="tabular-nums">{formatTime(createdAt, CLOCK)}</time>
          </li>
        ))}
      </ul>
    </section>
  )
}

function Interrupted({ run }: { run: MissionRun }) {
  const t = useText()
  const now = useNow('second')
  return isPossiblyInterrupted(run, now) && <Callout tone="warning">{t('aiTasks.missionPossiblyInterrupted')}</Callout>
}

interface Props {
  listed: MissionRun
  orgSlug: string
  wsSlug: string
  proposals: readonly ToolProposal[]
  activity: ActivityData
  isCancelling: boolean
  onCancel(): void
  onClose(): void
}

/** One run beside the list: what it tells, what it waits for and which tools it used. */
export function OpenRun({ listed, orgSlug, wsSlug, proposals, activity, isCancelling, onCancel, onClose }: Props) {
  const t = useText()
  const followed = useListedRun(orgSlug, wsSlug, listed, activity)
  const { run, isLoading, error, reload } = followed
  return (
    <div className="flex h-full min-h-0 flex-col">
      <ScreenHeader title={missionTitle(listed)} level={2}>
        {isActiveRun(listed) && (
          <Button variant="secondary" size="sm" disabled={isCancelling} onClick={onCancel}>
            {t('aiActivity.action.cancelMission')}
          </Button>
        )}
        <IconButton icon={<X />} label={t('common.close')} onClick={onClose} />
      </ScreenHeader>
      {run ? (
        <ScrollArea place={`run ${listed.id}`} className="px-4 py-3">
          <div className="grid gap-4">
            {listed.status === 'running' && <Interrupted run={listed} />}
            <RunStory followed={followed} proposals={proposals} onAnswer={activity.answer} />
            <ToolCalls run={run} />
          </div>
        </ScrollArea>
      ) : isLoading ? (
        <PaneLoading label={t('aiActivity.loadingEvents')} />
      ) : (
        <PaneFailed description={safeErrorMessage(error, t('aiActivity.error.detailFailed'))} onRetry={reload} />
      )}
    </div>
  )
}
