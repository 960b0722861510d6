/*
 * Draws the top bar of a run: the way back, its name and state, its card, its duration and the
 * buttons for what can be done. It checks no permissions, since an action that is missing from the
 * given set simply has no button. The two address hooks are shared with the rest of the page: the
 * not-found view goes back in the same way, and the strips link to the same card.
 */
import { ArrowLeft, FlaskConical, RotateCcw, Square, Workflow } from 'lucide-react'
import { Link, useLocation, useNavigate } from 'react-router'
import type { PipelineRun } from '../../../api/pipeline-runs.ts'
import { useWorkspaceSlugs } from '../../../contexts/org-workspace.tsx'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { useNow } from '../../../ui/behaviour/useNow.ts'
import { Button } from '../../../ui/Button.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { formatRunDuration, isUnderWay } from '../runs/run-status.ts'
import { ResolutionBadge, RunStatusBadge } from '../runs/RunBadges.tsx'
import { Decision } from './Decision.tsx'
import type { RunActions } from './run-actions.ts'

/** Back to where the person came from, or to the workflows for who came by a link. */
export function useWayBack() {
  const { orgSlug, wsSlug } = useWorkspaceSlugs()
  const { pathname } = useLocation()
  const navigate = useNavigate()
  return () => {
    // React Router counts its own entries as idx in the browser's history state. Above 0 there is
    // an earlier page of the app to return to. At 0 or without a state, as after opening a link in
    // a new tab, going back would leave the app or do nothing, so a list is opened instead.
    const { idx = 0 } = (window.history.state ?? {}) as { idx?: number }
    // The fallback stays in the area the person is in: a path with /settings/pipelines leads to
    // the list in the settings, other paths to the plain one.
    const list = pathname.includes('/settings/pipelines') ? 'settings/pipelines' : 'pipelines'
    void (idx > 0 ? navigate(-1) : navigate(`/o/${orgSlug}/w/${wsSlug}/${list}`))
  }
}

/** Where the card of a run is: its activity, or what was chosen for its work. */
export function useCardAddress({ cardId, projectId }: PipelineRun, panel?: 'workflow') {
  const { orgSlug, wsSlug } = useWorkspaceSlugs()
  // Both ids are needed for the address. Without them callers get undefined and leave out their
  // link. With card c1 and the workflow panel, the query is ?card=c1&panel=workflow.
  if (!cardId || !projectId) return undefined
  return `/o/${orgSlug}/w/${wsSlug}/projects/${projectId}?card=${cardId}${panel ? `&panel=${panel}` : ''}`
}

/** Apart, so that the clock draws nothing else anew. */
function RunningTime({ startedAt }: { startedAt: string }) {
  // Calling useNow here limits the redraw of each second to this text.
  return formatRunDuration(startedAt, useNow('second'))
}

interface Props {
  run: PipelineRun
  actions: RunActions
  isActing: boolean
  onCancel: (() => void) | undefined
}

/**
 * Cancel arrives as onCancel and not through actions.cancel, because the page puts a confirmation
 * before it, while retry and the decision start at once. The duration ticks only while the run is
 * under way and has no completion time. A run that is over but has no such time is measured from
 * its start to its start, so it shows a span of zero instead of growing on.
 */
export function RunHeader({ run, actions, isActing, onCancel }: Props) {
  const t = useText()
  const goBack = useWayBack()
  const cardAddress = useCardAddress(run)
  const { status, pipeline, card, startedAt, completedAt, launchedBy } = run
  return (
    <header className="@container shrink-0 border-b border-line">
      <div className="flex min-h-14 flex-wrap items-center gap-x-3 gap-y-2 px-4 py-2">
        <IconButton icon={<ArrowLeft />} label={t('common.back')} onClick={goBack} className="-ml-2" />
        <Workflow size={16} aria-hidden className="shrink-0 text-ai" />
        <h1 className="min-w-0 truncate text-base leading-5 font-semibold">
          {pipeline?.name || t('pipelines.runPage.title')}
        </h1>
        <RunStatusBadge status={status} />
        <ResolutionBadge run={run} />
        {run.isTestRun && (
          <Badge variant="ai">
            <FlaskConical aria-hidden />
            {t('pipelines.runHistory.testRun')}
          </Badge>
        )}
        {run.retention?.status === 'compacted' && <Badge>{t('pipelines.runPage.compacted')}</Badge>}
        {card?.title && cardAddress && (
          <span className="min-w-24 flex-1 basis-0 truncate @max-3xl:hidden">
            <Link to={cardAddress} className="text-muted hover:text-ink hover:underline">
              {card.title}
            </Link>
          </span>
        )}
        <div className="ml-auto flex flex-wrap items-center gap-2">
          {launchedBy?.name && <span className="text-xs text-muted @max-2xl:hidden">{launchedBy.name}</span>}
          <span className="mr-1 text-xs text-muted tabular-nums">
            {completedAt || !isUnderWay(status) ? (
              formatRunDuration(startedAt, completedAt ?? startedAt)
            ) : (
              <RunningTime startedAt={startedAt} />
            )}
          </span>
          {actions.decideRun && <Decision decide={actions.decideRun} isBusy={isActing} />}
          {actions.retry && (
            <Button variant="secondary" size="sm" disabled={isActing} onClick={actions.retry}>
              <RotateCcw size={14} aria-hidden />
              {t('pipelines.runPage.retry')}
            </Button>
          )}
          {onCancel && (
            <IconButton
              icon={<Square />}
              label={t('pipelines.runPage.cancel')}
              disabled={isActing}
              onClick={onCancel}
            />
          )}
        </div>
      </div>
    </header>
  )
}
