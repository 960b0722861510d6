/*
 * Shows the runs of one workflow in a side panel, and opens a run's own page when its row is
 * chosen. The panel gets its list from usePipelineRuns, which also keeps it up to date, and hands
 * each run to a row that works out status, progress and duration for itself. Runs already loaded
 * stay visible when a refetch fails, with a retry notice above them; the full error view appears
 * only when there is nothing to show.
 */
import { useNavigate } from 'react-router'
import type { PipelineRun } from '../../../api/pipeline-runs.ts'
import type { Pipeline } from '../../../api/pipelines.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { useNow } from '../../../ui/behaviour/useNow.ts'
import { formatDateTime, formatTimeAgo } from '../../../ui/format/date-format.ts'
import { PaneEmpty, PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { List } from '../../../ui/rows/List.tsx'
import { SlidePanel } from '../../../ui/SlidePanel.tsx'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import { CardLine } from '../runs/CardLine.tsx'
import { formatRunDuration, isTurning, isUnderWay, runStatusStyle } from '../runs/run-status.ts'
import { reasonOf } from '../runs/reasons.ts'
import { ResolutionBadge } from '../runs/RunBadges.tsx'
import { runProgress, usePipelineRuns } from './catalogue.ts'

/**
 * The list is told this one height for its rows, whatever they contain. A row can have up to four
 * lines (status, launcher and card, error or skipped steps, progress bar), so adding a line or
 * larger text means changing this number too.
 */
const ROW_HEIGHT = 92

function RunHistoryRow({ run, pipeline }: { run: PipelineRun; pipeline: Pipeline }) {
  const t = useText()
  // While the run is under way its duration counts up and needs a tick each second. Afterwards
  // only the "time ago" text still changes, and a minute is fine enough.
  const now = useNow(isUnderWay(run.status) ? 'second' : 'minute')
  // A status without a label of its own is shown as its raw value. The colour serves both the icon
  // and the progress bar.
  const { icon: Icon, label, color } = runStatusStyle(run.status)
  // The steps come from the run's own snapshot where it has one; today's workflow is the last
  // resort. Total can be 0, in which case the bar is left out. An error takes the place of the
  // note on skipped steps, so the two never appear together.
  const { total, done, skipped, percent, error } = runProgress(run, pipeline)
  // A run without completedAt is measured up to now, so its duration keeps growing with the ticks
  // above.
  const { card, isTestRun, isDryRun, startedAt, completedAt } = run
  return (
    <div className="grid gap-1 text-xs">
      <div className="flex min-w-0 items-center gap-2">
        <Icon
          size={14}
          aria-hidden
          style={{ color }}
          className={`shrink-0 ${isTurning(run.status) ? 'animate-spin' : ''}`}
        />
        <span className="truncate text-sm font-semibold">{label ? t(label) : run.status}</span>
        <ResolutionBadge run={run} />
        {isTestRun && <Badge>{t('pipelines.runHistory.test')}</Badge>}
        {isTestRun && typeof isDryRun === 'boolean' && (
          <Badge variant={isDryRun ? 'accent' : 'warning'}>
            {t(isDryRun ? 'pipelines.runHistory.dry' : 'pipelines.runHistory.wet')}
          </Badge>
        )}
        <Tooltip text={formatDateTime(startedAt)} className="ml-auto flex shrink-0 text-muted">
          {formatTimeAgo(startedAt, now)}
        </Tooltip>
      </div>
      <div className="flex min-w-0 items-center gap-2 text-muted">
        <span className="shrink-0">{t('pipelines.runHistory.launchedBy', { name: run.launchedBy?.name ?? '?' })}</span>
        {card && <CardLine card={card} />}
        <span className="ml-auto shrink-0 tabular-nums">{formatRunDuration(startedAt, completedAt ?? now)}</span>
      </div>
      {error ? (
        <span className="truncate text-error">{reasonOf(error)}</span>
      ) : (
        skipped > 0 && (
          <span className="text-warning">{t('pipelines.runHistory.skippedSteps', { count: skipped })}</span>
        )
      )}
      {total > 0 && (
        <div className="flex items-center gap-2 text-muted tabular-nums">
          <span className="h-1 flex-1 overflow-hidden rounded-full bg-hover">
            <span className="block h-full" style={{ width: `${percent}%`, background: color }} />
          </span>
          {done}/{total}
        </div>
      )}
    </div>
  )
}

interface Props {
  orgSlug: string
  wsSlug: string
  pipeline: Pipeline
  onClose(): void
}

export function RunHistoryPanel({ orgSlug, wsSlug, pipeline, onClose }: Props) {
  const t = useText()
  const navigate = useNavigate()
  // The last argument asks for fresh data: the query runs even if the workflow's run count is 0,
  // refetches whenever the panel mounts, and polls every 5 seconds while any listed run is
  // turning. Without it only the latest run would decide on polling, every 15 seconds.
  const runs = usePipelineRuns(orgSlug, wsSlug, pipeline, true)
  // The slugs are encoded so that a special character in them cannot change the shape of the path.
  const open = ({ id }: PipelineRun) =>
    void navigate(`/o/${encodeURIComponent(orgSlug)}/w/${encodeURIComponent(wsSlug)}/pipelines/${id}`)
  // The order of the checks below matters: rows first, then loading, then failure, then empty. "No
  // runs yet" is therefore said only after an answer has arrived and no error stands.
  return (
    <SlidePanel open onClose={onClose} title={t('pipelines.runHistory.title')} width={480} holdsList>
      <div className="flex h-full min-h-0 flex-col gap-3">
        <p className="flex items-baseline gap-2">
          <span className="truncate font-semibold">{pipeline.name}</span>
          {runs.data && runs.data.length > 0 && (
            <span className="shrink-0 text-xs text-muted">{t('pipelines.runCount', { count: runs.data.length })}</span>
          )}
        </p>
        {runs.error && runs.data && runs.data.length > 0 && (
          <RetryCallout onRetry={() => runs.refetch()} isRetrying={runs.isFetching}>
            {safeErrorMessage(runs.error, t('pipelines.api.fetchError'))}
          </RetryCallout>
        )}
        {runs.data?.length ? (
          <div className="-mx-4 min-h-0 flex-1 [--ground:var(--quillon-surface)]">
            <List
              label={t('pipelines.runHistory.title')}
              place={`runs ${pipeline.id}`}
              rows={runs.data}
              nameOf={({ startedAt }) => formatDateTime(startedAt)}
              rowHeight={ROW_HEIGHT}
              onOpen={open}
            >
              {(run) => <RunHistoryRow run={run} pipeline={pipeline} />}
            </List>
          </div>
        ) : runs.isPending ? (
          <PaneLoading />
        ) : runs.error ? (
          <PaneFailed
            description={safeErrorMessage(runs.error, t('pipelines.api.fetchError'))}
            onRetry={() => runs.refetch()}
          />
        ) : (
          <PaneEmpty title={t('pipelines.runHistory.empty')} />
        )}
      </div>
    </SlidePanel>
  )
}
