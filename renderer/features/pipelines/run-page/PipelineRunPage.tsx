/*
 * Turns the run id of the route into a whole page. The inner view takes run, steps and debug state
 * from one hook, works out what this person can do with them, and hands the same data to header,
 * strips, graph and debug panel, so a step chosen in the graph is also the one chosen in the
 * panel. Cancelling takes two stages: header and panel only open a dialog, and confirming there
 * runs the action.
 */
import { SearchX } from 'lucide-react'
import { useState } from 'react'
import { useParams } from 'react-router'
import { useAuth } from '../../../contexts/auth.tsx'
import { usePermissions } from '../../../contexts/permissions.ts'
import { useText } from '../../../core/i18n.ts'
import { useMediaQuery } from '../../../ui/behaviour/useMediaQuery.ts'
import { Button } from '../../../ui/Button.tsx'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { PaneEmpty, PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { Skeleton } from '../../../ui/Skeleton.tsx'
import { isTurning } from '../runs/run-status.ts'
import { PanelDock, usePanelDock } from '../test-panel/PanelDock.tsx'
import PipelineTestDebugPanel from '../test-panel/PipelineTestDebugPanel.tsx'
import { usePipelineRun } from './usePipelineRun.ts'
import { runActionsOf } from './run-actions.ts'
import { RunGraph } from './RunGraph.tsx'
import { RunHeader, useWayBack } from './RunHeader.tsx'
import { RunStrips } from './RunStrips.tsx'

/**
 * Ends just short of 768px, so that a width of 768 already counts as wide and fractional widths
 * below it still count as narrow.
 */
const NARROW = '(max-width: 767.98px)'

const Loading = () => (
  <div className="flex min-h-0 flex-1 flex-col">
    <div className="flex h-14 shrink-0 items-center gap-3 border-b border-line px-4">
      <Skeleton className="h-4 w-48" />
      <Skeleton className="h-5 w-20" />
    </div>
    <PaneLoading />
  </div>
)

function NotFound() {
  const t = useText()
  const goBack = useWayBack()
  return (
    <PaneEmpty
      icon={<SearchX aria-hidden />}
      title={t('pipelines.runPage.notFound')}
      action={
        <Button variant="secondary" size="sm" onClick={goBack}>
          {t('common.back')}
        </Button>
      }
    />
  )
}

function RunView({ runId }: { runId: string }) {
  const t = useText()
  const { user } = useAuth()
  const { can } = usePermissions()
  const isNarrow = useMediaQuery(NARROW)
  const dock = usePanelDock('run')
  const followed = usePipelineRun(runId)
  const { run, steps, state, loadError, acting: isActing } = followed
  // Only half of what opens the dialog: it also needs actions.cancel, so it disappears by itself
  // when fresh data shows that the run can no longer be cancelled.
  const [isCancelling, setCancelling] = useState(false)
  const [isReloading, setReloading] = useState(false)
  // Keeps a flag of its own for the retry strip, apart from the hook's loading, which would
  // replace the whole page with the skeleton.
  const reload = async () => {
    setReloading(true)
    await followed.reload()
    setReloading(false)
  }

  if (followed.loading) return <Loading />
  // An error takes over the page only while there is no run to show. With an earlier run at hand
  // it goes to RunStrips instead and the graph stays. The next check relies on this one: no run
  // and no error means not found.
  if (loadError && !run) return <PaneFailed title={loadError} onRetry={reload} />
  if (!run) return <NotFound />

  const person = { userId: user?.id, canApprove: can('pipeline.approve'), canRun: can('pipeline.run') }
  const actions = runActionsOf(run, steps, person, followed.act)
  // Stays undefined when the run offers no cancel action, and the header then leaves out its
  // button.
  const askToCancel = actions.cancel && (() => setCancelling(true))
  // A narrow screen fixes the position to the right and passes no move handler, whatever position
  // the dock holds.
  const panel = (
    <PipelineTestDebugPanel
      state={state}
      steps={steps}
      onSelectStep={followed.selectStep}
      onCancel={askToCancel}
      onResolveApproval={(step, decision) => void followed.resolveTestApproval(step, decision)}
      approvalActionPending={isActing}
      selectedStepEvents={followed.selectedStepEvents}
      panelPosition={isNarrow ? 'right' : dock.position}
      onChangePosition={isNarrow ? undefined : dock.move}
    />
  )
  const graph = (
    <RunGraph
      steps={steps}
      state={state}
      dagState={state.dagState}
      isMoving={isTurning(run.status)}
      onSelectStep={followed.selectStep}
    />
  )
  return (
    <div className="flex min-h-0 min-w-0 flex-1 flex-col">
      <RunHeader run={run} actions={actions} isActing={isActing} onCancel={askToCancel} />
      <RunStrips
        run={run}
        steps={steps}
        questions={followed.questions}
        actions={actions}
        isActing={isActing}
        loadError={loadError}
        isReloading={isReloading}
        onReload={() => void reload()}
      />
      <PanelDock dock={dock} isNarrow={isNarrow} panel={panel}>
        {graph}
      </PanelDock>
      <ConfirmDialog
        isOpen={isCancelling && actions.cancel !== undefined}
        danger
        title={t('pipelines.runPage.cancelConfirmTitle')}
        message={t('pipelines.runPage.cancelConfirmMessage')}
        confirmLabel={t('pipelines.runPage.cancel')}
        onCancel={() => setCancelling(false)}
        onConfirm={() => {
          // Closes the dialog before the action starts, so it does not stay open while the request
          // runs.
          setCancelling(false)
          actions.cancel?.()
        }}
      />
    </div>
  )
}

/** One run of a workflow: where it stands, what it waits for, and all that its steps did. */
export default function PipelineRunPage() {
  const { runId = '' } = useParams()
  // The key mounts a new view for each run id, so that an open cancel dialog or a reload flag of
  // one run does not carry over to the next.
  return <RunView key={runId} runId={runId} />
}
