import { Activity } from 'lucide-react'
import { useState } from 'react'
import { useOptionalAiTasks } from '../../../contexts/ai-tasks.tsx'
import { useWorkspaceSlugs } from '../../../contexts/org-workspace.tsx'
import { usePermissions } from '../../../contexts/permissions.ts'
import { useOpened } from '../../../contexts/url-state.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { useWaiting } from '../../../ui/approval/answers.ts'
import { PaneEmpty, PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { ScreenHeader } from '../../../ui/layout/ScreenHeader.tsx'
import { Segments } from '../../../ui/layout/Segments.tsx'
import { useActivity } from './activity.ts'
import { ActivityList, NoActivity } from './ActivityList.tsx'
import { useCancelling } from './cancelling.tsx'
import { OpenRun } from './OpenRun.tsx'
import { activityRows, FILTERS, missionTitle, remainingTasks, unlinkedProposals, type ActivityFilter } from './rows.ts'
import { UnlinkedProposalsSection } from './UnlinkedProposalsSection.tsx'

const FILTER_LABELS: Record<ActivityFilter, TextKey> = {
  all: 'aiActivity.filter.all',
  queued: 'aiActivity.status.queued',
  running: 'aiActivity.status.running',
  awaiting_approval: 'aiActivity.filter.pending',
  completed: 'aiActivity.status.completed',
  failed: 'aiActivity.status.failed',
  cancelled: 'aiActivity.status.cancelled',
}

interface Place {
  orgSlug: string
  wsSlug: string
}

function Runs({ orgSlug, wsSlug }: Place) {
  const t = useText()
  const activity = useActivity(orgSlug, wsSlug)
  const { runs, isKnown, isLoading, error, proposalsError } = activity
  const proposals = useWaiting(activity.proposals)
  const [filter, setFilter] = useState<ActivityFilter>('all')
  const selected = useOpened('mission')
  const cancelling = useCancelling(orgSlug, wsSlug, activity.refresh)
  const own = useOptionalAiTasks()?.tasks.filter((task) => task.orgSlug === orgSlug && task.wsSlug === wsSlug) ?? []
  const tasks = remainingTasks(own, runs)
  const rows = activityRows(runs, tasks, filter)
  const unlinked = isKnown ? unlinkedProposals(proposals, runs) : []
  const open = runs.find(({ id }) => id === selected.value)
  const runningCount = [...runs, ...tasks].filter(({ status }) => status === 'running').length
  const hasFailed = error !== '' && !isKnown
  const counts = [
    t('aiActivity.missionCount', { count: runs.length }),
    ...(tasks.length ? [t('aiActivity.taskCount', { count: tasks.length })] : []),
    ...(runningCount ? [t('aiActivity.runningCount', { count: runningCount })] : []),
  ]
  return (
    <div className="flex h-full min-h-0 flex-col">
      <ScreenHeader
        icon={<Activity aria-hidden />}
        title={t('aiActivity.title')}
        detail={isKnown && counts.join(' · ')}
      />
      <div className="shrink-0 overflow-x-auto border-b border-line px-4 py-2">
        <Segments
          label={t('aiActivity.filter.label')}
          size="sm"
          tabs={FILTERS.map((id) => ({ id, label: t(FILTER_LABELS[id]) }))}
          current={filter}
          onChange={setFilter}
        />
      </div>
      {!hasFailed && proposalsError && (
        <RetryCallout className="mx-4 mt-3" onRetry={activity.retry} isRetrying={activity.isFetching}>
          {proposalsError}
        </RetryCallout>
      )}
      {error && isKnown && (
        <RetryCallout className="mx-4 mt-3" onRetry={activity.retry} isRetrying={activity.isFetching}>
          {error}
        </RetryCallout>
      )}
      {isLoading ? (
        <PaneLoading />
      ) : hasFailed ? (
        <PaneFailed description={error} onRetry={activity.retry} />
      ) : (
        <div className="flex min-h-0 flex-1">
          <section
            aria-label={t('aiActivity.title')}
            className={`@container flex min-h-0 min-w-0 flex-col ${open ? 'w-2/5 border-r border-line max-md:hidden' : 'flex-1'}`}
          >
            {unlinked.length > 0 && (
              <UnlinkedProposalsSection
                orgSlug={orgSlug}
                wsSlug={wsSlug}
                proposals={unlinked}
                onAnswer={activity.answer}
              />
            )}
            {rows.length > 0 ? (
              <ActivityList
                rows={rows}
                place={`ai-activity ${orgSlug}/${wsSlug}`}
                filter={filter}
                openId={open?.id}
                cancelling={cancelling}
                onPick={(id) => (id === open?.id ? selected.close() : selected.open(id))}
              />
            ) : (
              <NoActivity
                filter={filter}
                onShowAll={runs.length + tasks.length > 0 ? () => setFilter('all') : undefined}
              />
            )}
          </section>
          {open && (
            <section aria-label={missionTitle(open)} className="min-w-0 flex-1">
              <OpenRun
                key={open.id}
                listed={open}
                orgSlug={orgSlug}
                wsSlug={wsSlug}
                activity={activity}
                proposals={proposals.filter(({ missionRunId }) => missionRunId === open.id)}
                isCancelling={cancelling.isCancelling(open.id)}
                onCancel={() => cancelling.ask(open)}
                onClose={() => selected.close()}
              />
            </section>
          )}
        </div>
      )}
      {cancelling.dialog}
    </div>
  )
}

/** Follows every run of the workspace. What is open or on its way belongs to one workspace. */
export default function AiActivityPage() {
  const t = useText()
  const { orgSlug, wsSlug } = useWorkspaceSlugs()
  const { can } = usePermissions()
  if (!orgSlug || !wsSlug) return null
  if (can('ai.use')) return <Runs key={`${orgSlug}/${wsSlug}`} orgSlug={orgSlug} wsSlug={wsSlug} />
  return (
    <div className="flex h-full min-h-0 flex-col">
      <ScreenHeader icon={<Activity aria-hidden />} title={t('aiActivity.title')} />
      <PaneEmpty icon={<Activity aria-hidden />} title={t('aiActivity.noAccess')} />
    </div>
  )
}
