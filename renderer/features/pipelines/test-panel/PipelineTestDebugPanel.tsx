import { Braces, ListChecks, MessagesSquare, Radio, Sparkles, Variable } from 'lucide-react'
import { useEffect, useEffectEvent, useId, useState } from 'react'
import type { PipelineStep } from '../../../api/pipeline-steps.ts'
import { useOptionalPermissions } from '../../../contexts/permissions.ts'
import { useText } from '../../../core/i18n.ts'
import { TabPanel, type Tab } from '../../../ui/layout/TabList.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { focusHeirOf } from '../../../ui/behaviour/focus-heir.ts'
import { useWidth } from '../../../ui/behaviour/useWidth.ts'
import { Button } from '../../../ui/Button.tsx'
import { Tabs } from '../../../ui/layout/Tabs.tsx'
import { computeStepDisplayNumbers } from '../model/analysis.ts'
import { AiReviewPanel } from '../review/AiReviewPanel.tsx'
import { StepNumbersContext } from '../runs/step-numbers.ts'
import { promptEventIndex } from '../test-run/payload.ts'
import { buildTestReviewContext, reviewStepsOf } from '../trace/review-data.ts'
import { StepInspector } from '../trace/StepInspector.tsx'
import { TestPromptsList } from '../trace/TestPromptsList.tsx'
import { TestSummaryTab } from '../trace/TestSummaryTab.tsx'
import { ThinkingFeed } from '../trace/ThinkingFeed.tsx'
import type { PipelineTestEvent } from '../test-run/events.ts'
import type { PipelineTestPhase, PipelineTestState } from '../test-run/state.ts'
import { clockLead, PendingApprovalRow } from './approvals.tsx'
import type { PanelPosition } from './PanelDock.tsx'
import { PanelHeader } from './PanelHeader.tsx'
import { createPromptFilter, type PromptLinks } from './prompts.ts'
import { RawTab } from './RawTab.tsx'
import { SplitPanes } from '../runs/SplitPanes.tsx'
import { TimelineStepList } from './timeline/TimelineStepList.tsx'
import { collectTestVariables } from './variables.ts'
import { TestVariablesTab } from './VariablesTab.tsx'

export interface PipelineTestDebugPanelProps {
  state: PipelineTestState
  /** As this run has them. */
  steps: readonly PipelineStep[]
  onSelectStep(index: number | null): void
  /** What is left out can't be done here, and has no button. */
  onCancel?: (() => void) | undefined
  onRerun?: (() => void) | undefined
  onResolveApproval?: ((index: number, decision: 'approved' | 'rejected') => void) | undefined
  onChangePosition?: ((position: PanelPosition) => void) | undefined
  onClose?: (() => void) | undefined
  onReconnect?: (() => void) | undefined
  approvalActionPending?: boolean
  isDryRun?: boolean
  showAiCosts?: boolean
  selectedStepEvents: readonly PipelineTestEvent[]
  panelPosition: PanelPosition
}

function TestRunErrorBanner({ state, onReconnect }: Pick<PipelineTestDebugPanelProps, 'state' | 'onReconnect'>) {
  const t = useText()
  const { phase, error, connectionLost } = state
  if (!error || !['running', 'waiting_input', 'failed'].includes(phase)) return null
  const isWaiting = phase === 'waiting_input'
  return (
    <Callout
      className="mx-4 mb-2 shrink-0"
      tone={isWaiting ? 'warning' : 'error'}
      role={isWaiting ? 'status' : 'alert'}
      action={
        connectionLost &&
        onReconnect && (
          <Button variant="secondary" size="sm" onClick={onReconnect}>
            {t('pipelines.testRun.reconnect')}
          </Button>
        )
      }
    >
      {error}
    </Callout>
  )
}

const FILLS: Partial<Record<PipelineTestPhase, string>> = {
  failed: 'bg-error',
  completed: 'bg-success',
  cancelled: 'bg-warning',
}

const LIVE_SPLIT = { key: 'pipeline-debug-live-thinking-split', min: 22, max: 82, usual: 58 } as const
const STEP_SPLIT = { key: 'pipeline-debug-split-ratio', min: 20, max: 80, usual: 50 } as const
const PROMPTS_SPLIT = { key: 'pipeline-debug-prompts-thinking-split', min: 22, max: 82, usual: 55 } as const

const ROOM_FOR_THREE = 1000

type TabId = 'live' | 'variables' | 'prompts' | 'summary' | 'ask-ai' | 'raw'

/** Shows one run while it happens and after it has ended. Whatever is to be done goes back to its host. */
export default function PipelineTestDebugPanel(props: PipelineTestDebugPanelProps) {
  const { state, steps, onSelectStep, selectedStepEvents, panelPosition, onResolveApproval } = props
  const t = useText()
  const { can } = useOptionalPermissions()
  const panelId = useId()
  const [tab, setTab] = useState<TabId>('live')
  const [linked, setLinked] = useState<PipelineTestEvent | null>(null)
  const { events, stepStatuses, phase } = state
  const approvals = state.pendingApprovals.toSorted((one, other) => one.stepIndex - other.stepIndex)
  const [panel, width] = useWidth<HTMLElement>()
  /** What opened it has gone: the keyboard goes on here, and behind it where it stood. */
  const arrive = useEffectEvent(() => {
    if (props.onClose && document.activeElement === document.body) panel.current!.focus({ preventScroll: true })
  })
  useEffect(() => arrive(), [])
  const close = () => {
    const heir = focusHeirOf(panel.current!.parentElement)
    props.onClose?.()
    heir.inherit()
  }
  const [promptEventsOf] = useState(createPromptFilter)
  const promptEvents = promptEventsOf(events)
  const variables = collectTestVariables(state, steps)
  const links: PromptLinks = {
    promptEvents,
    // The list changes with the first prompt: what is remembered is the event, not its place.
    linkedPromptEventIndex: linked && promptEventIndex(linked, promptEvents),
    onSelectPromptLink: (index) => setLinked(promptEvents[index] ?? null),
  }
  const { linkedPromptEventIndex, onSelectPromptLink } = links
  const marked = { linkedPromptEventIndex, onSelectPromptLink }
  const thinking = <ThinkingFeed events={promptEvents} {...marked} />
  const isStacked = panelPosition === 'right'
  // What happened in the chosen step takes the place of what all agents think, where there is none for three columns.
  const hasRoom = width >= ROOM_FOR_THREE || isStacked || state.selectedStepIndex === null
  const doneSteps = [...stepStatuses.values()].filter((status) => status !== 'running').length
  const lead = clockLead(state)
  const some = (count: number) => (count ? { count } : {})
  const tabs: Tab<TabId>[] = [
    { id: 'live', label: t('pipelines.testRun.tabTimeline'), icon: <Radio aria-hidden />, ...some(events.length) },
    {
      id: 'variables',
      label: t('pipelines.testRun.tabVariables'),
      icon: <Variable aria-hidden />,
      ...some(variables.size),
    },
    {
      id: 'prompts',
      label: t('pipelines.testRun.tabPrompts'),
      icon: <MessagesSquare aria-hidden />,
      ...some(promptEvents.length),
    },
    { id: 'summary', label: t('pipelines.testRun.tabSummary'), icon: <ListChecks aria-hidden /> },
    ...(can('ai.use')
      ? [{ id: 'ask-ai' as const, label: t('pipelines.testRun.tabAskAi'), icon: <Sparkles aria-hidden /> }]
      : []),
    { id: 'raw', label: t('pipelines.testRun.tabRawData'), icon: <Braces aria-hidden /> },
  ]
  return (
    <section
      ref={panel}
      tabIndex={-1}
      aria-label={t('pipelines.testRun.panel')}
      className="flex size-full min-h-0 flex-col bg-surface outline-none"
    >
      <h2 className="sr-only">{t('pipelines.testRun.panel')}</h2>
      <PanelHeader
        state={state}
        doneSteps={doneSteps}
        stepCount={steps.length}
        isDryRun={props.isDryRun ?? true}
        showAiCosts={props.showAiCosts ?? false}
        panelPosition={panelPosition}
        onCancel={props.onCancel}
        onRerun={props.onRerun}
        onChangePosition={props.onChangePosition}
        onClose={props.onClose && close}
      />
      <TestRunErrorBanner state={state} onReconnect={props.onReconnect} />
      {approvals.map((approval) => (
        <PendingApprovalRow
          key={`${approval.stepIndex} ${approval.requestedAt}`}
          approval={approval}
          steps={steps}
          lead={lead}
          onSelectStep={onSelectStep}
          isBusy={props.approvalActionPending ?? false}
          onResolve={onResolveApproval}
        />
      ))}
      <div aria-hidden className="h-0.75 shrink-0 bg-press">
        <div
          style={{ width: steps.length ? `${Math.min(100, (doneSteps / steps.length) * 100)}%` : 0 }}
          className={`h-full transition-[width] duration-700 ease-out ${FILLS[phase] ?? 'bg-linear-to-r from-accent to-ai'}`}
        />
      </div>
      <Tabs label={t('pipelines.testRun.tabs')} tabs={tabs} current={tab} onChange={setTab} panelId={panelId} />
      <StepNumbersContext value={computeStepDisplayNumbers(steps)}>
        <TabPanel id={panelId} current={tab} className="min-h-0 flex-1">
          {tab === 'live' && (
            <SplitPanes
              split={LIVE_SPLIT}
              isStacked={isStacked}
              first={
                <SplitPanes
                  split={STEP_SPLIT}
                  isStacked={isStacked}
                  first={<TimelineStepList {...links} steps={steps} state={state} onSelectStep={onSelectStep} />}
                  second={
                    state.selectedStepIndex !== null && (
                      <div className="size-full overflow-y-auto">
                        <StepInspector
                          state={state}
                          steps={steps}
                          selectedStepEvents={selectedStepEvents}
                          promptEvents={promptEvents}
                        />
                      </div>
                    )
                  }
                />
              }
              second={hasRoom && thinking}
            />
          )}
          {tab === 'variables' && <TestVariablesTab variables={variables} steps={steps} />}
          {tab === 'prompts' && (
            <SplitPanes
              split={PROMPTS_SPLIT}
              isStacked={isStacked}
              first={<TestPromptsList events={promptEvents} {...marked} />}
              second={thinking}
            />
          )}
          {tab === 'summary' && (
            <TestSummaryTab
              state={state}
              steps={steps}
              onSelectStep={onSelectStep}
              selectedStepEvents={selectedStepEvents}
              promptEvents={promptEvents}
              panelPosition={panelPosition}
            />
          )}
          {tab === 'ask-ai' && (
            <AiReviewPanel
              entityType="pipeline_test_run"
              entityId={state.runId}
              context={buildTestReviewContext(events)}
              steps={reviewStepsOf(steps)}
              isStacked={isStacked}
            />
          )}
          {tab === 'raw' && <RawTab events={events} />}
        </TabPanel>
      </StepNumbersContext>
    </section>
  )
}
