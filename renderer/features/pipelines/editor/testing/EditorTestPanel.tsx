/*
 * Ties the test of the edited workflow to the debug panel, which is loaded lazily. The run's state
 * comes from the `testRun` store, the workflow being edited comes from `content`, and the panel's
 * callbacks lead back to the run. Choosing a step goes through the test's `selectStep`, which also
 * centres the graph on it.
 */
import { lazy, Suspense } from 'react'
import { useAuth } from '../../../../contexts/auth.tsx'
import { loadOnce } from '../../../../core/loaded.ts'
import { useStore } from '../../../../core/store.ts'
import { Skeleton } from '../../../../ui/Skeleton.tsx'
import type { PipelineEditorState } from '../../state/content.ts'
import type { PanelPosition } from '../../test-panel/PanelDock.tsx'
import type { EditorTest } from './useEditorTest.ts'

/**
 * One loader serves both `lazy` and the idle preload, so a failed preload is swallowed there and
 * `lazy` still asks for the panel itself.
 */
const loadPanel = loadOnce(() => import('../../test-panel/PipelineTestDebugPanel.tsx'))
const PipelineTestDebugPanel = lazy(loadPanel)
// Whoever edits a workflow tests it: React holds a panel back that loads only after the press.
requestIdleCallback(() => void loadPanel().catch(() => {}))

interface Props {
  test: EditorTest
  content: PipelineEditorState
  position: PanelPosition
  /** Missing where there is room for it in one place only. */
  onChangePosition: ((position: PanelPosition) => void) | undefined
}

/** What the test of the edited workflow says, beside its graph. */
export function EditorTestPanel({ test, content, position, onChangePosition }: Props) {
  const { testRun, selectStep } = test
  // `own` are the steps the run carries. They win over the edited ones in the panel, while a rerun
  // sends the steps as they are edited now.
  const { state, steps: own, preset, isResolving, isStarting } = useStore(testRun)
  const { steps, startConfig } = content
  // Step 0 is a real choice, so only `null` means that no step is selected and gives an empty list
  // of events.
  const { selectedStepIndex } = state
  return (
    <Suspense fallback={<Skeleton className="size-full" />}>
      <PipelineTestDebugPanel
        state={state}
        steps={own ?? steps}
        onSelectStep={selectStep}
        onCancel={() => void testRun.cancel()}
        onRerun={preset && !isStarting ? () => testRun.rerun({ steps: [...steps], startConfig }) : undefined}
        onResolveApproval={(step, decision) => void testRun.resolveApproval(step, decision)}
        onReconnect={testRun.reconnect}
        onChangePosition={
          onChangePosition &&
          ((next) => {
            // The new position is handed on first: `showWhole` fits the graph after a short timer,
            // when the panel has had time to move.
            onChangePosition(next)
            test.showWhole()
          })
        }
        onClose={testRun.reset}
        approvalActionPending={isResolving}
        isDryRun={preset?.dryRun !== false}
        showAiCosts={useAuth().user?.isSuperAdmin === true}
        selectedStepEvents={
          selectedStepIndex === null ? [] : state.events.filter(({ stepIndex }) => stepIndex === selectedStepIndex)
        }
        panelPosition={position}
      />
    </Suspense>
  )
}
