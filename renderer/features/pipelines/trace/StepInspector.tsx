/*
 * Shows the panel for the step that is selected in a pipeline test run. StepInspector turns the
 * selected index into a step, puts that step's error on top and hands the events to KindView,
 * which picks a view by step type. Conditions, loops, notifications and actions read the last
 * event of their type. Gate outcomes are gathered from all the events instead, because the latest
 * outcome may lack the question that was asked.
 */
import { Repeat } from 'lucide-react'
import type { LoopStep, PipelineStep } from '../../../api/pipeline-steps.ts'
import { useText } from '../../../core/i18n.ts'
import { ProgressBar } from '../../../ui/ProgressBar.tsx'
import { stepTitle } from '../catalogue/step-texts.ts'
import { testEventPayload, type Fields, type PipelineTestEvent } from '../test-run/events.ts'
import type { PipelineTestState } from '../test-run/state.ts'
import { ActionStepPreview } from './ActionStepPreview.tsx'
import { AgentStepTrace } from './AgentStepTrace.tsx'
import { ConditionEvaluationCard } from './ConditionEvaluationCard.tsx'
import { GateState } from './GateState.tsx'
import { NotificationStepPreview } from './NotificationStepPreview.tsx'
import { numberOf } from '../test-run/payload.ts'
import { gateOutcomeOf, summarizeSteps } from './step-results.ts'
import { StepKindIcon } from './StepKindIcon.tsx'
import { FaultText } from './ToolCallCard.tsx'
import { Said } from './TraceBlock.tsx'

interface KindProps {
  step: PipelineStep
  events: readonly PipelineTestEvent[]
  promptEvents: readonly PipelineTestEvent[]
  /**
   * Also true while an approval for the step is pending, not just while its status is running.
   */
  isRunning: boolean
}

function LoopStepProgress({ step, events }: { step: LoopStep; events: KindProps['events'] }) {
  const t = useText()
  // A kept run tells the last round alone.
  const current = numberOf(lastOf(events, 'loop_iteration')?.['currentIteration']) ?? 0
  // Without a limit max is 0, which hides the bar but keeps the text. The bar is capped and the
  // text is not: a current of 7 with a max of 5 fills the bar at 5 and still prints 7.
  const max = step.maxIterations ?? 0
  return (
    <div className="grid gap-1.5">
      <p className="flex items-center gap-1.5">
        <Repeat size={14} aria-hidden className="text-cyan" />
        {t('pipelines.testRun.loopIteration', { current, max })}
      </p>
      {max > 0 && <ProgressBar done={Math.min(current, max)} total={max} showCount={false} fillClassName="bg-cyan" />}
    </div>
  )
}

function ApprovalStepState({ events, isRunning }: Omit<KindProps, 'step'>) {
  // Events that say nothing about a gate give undefined and are dropped, so the last entry is the
  // latest real outcome.
  const outcomes = events.map(gateOutcomeOf).filter((outcome) => outcome !== undefined)
  const last = outcomes.at(-1)
  // Searched apart from the latest outcome, newest first. If a request with a message is followed
  // by an answer without one, the state comes from the answer and the question from the request.
  const question = outcomes.findLast(({ message }) => message)?.message
  return (
    <>
      <GateState outcome={last} isRunning={isRunning} />
      {question && <Said className="text-muted">{question}</Said>}
    </>
  )
}

/** In a loop a step says it again and again: the last time counts. */
function lastOf(events: readonly PipelineTestEvent[], type: string): Fields | undefined {
  const event = events.findLast((said) => said.type === type)
  return event && testEventPayload(event)
}

function KindView({ step, events, promptEvents, isRunning }: KindProps) {
  switch (step.type) {
    // An agent step can hold a gate too. It is added below the trace only when some event yields
    // an outcome, so other agent steps show no gate state.
    case 'agent_execution':
      return (
        <>
          <AgentStepTrace events={events} promptEvents={promptEvents} />
          {events.some(gateOutcomeOf) && (
            <ApprovalStepState events={events} promptEvents={promptEvents} isRunning={isRunning} />
          )}
        </>
      )
    case 'condition': {
      // Until such an event arrives the value is undefined and nothing is drawn; notifications and
      // actions below work the same way.
      const evaluation = lastOf(events, 'condition_evaluated')
      return evaluation && <ConditionEvaluationCard evaluation={evaluation} />
    }
    case 'loop':
      return <LoopStepProgress step={step} events={events} />
    case 'approval_gate':
      return <ApprovalStepState events={events} promptEvents={promptEvents} isRunning={isRunning} />
    case 'notification': {
      const notification = lastOf(events, 'notification_preview')
      return notification && <NotificationStepPreview notification={notification} />
    }
    case 'action': {
      const action = lastOf(events, 'action_preview')
      return action && <ActionStepPreview action={action} />
    }
    // Other kinds have no view of their own, so the panel keeps just its heading and a possible
    // error.
    default:
      return null
  }
}

interface Props {
  state: PipelineTestState
  steps: readonly PipelineStep[]
  selectedStepEvents: readonly PipelineTestEvent[]
  promptEvents: readonly PipelineTestEvent[]
}

/** What a run did in the chosen step. */
export function StepInspector({ state, steps, selectedStepEvents: events, promptEvents }: Props) {
  const t = useText()
  const { selectedStepIndex: index, stepStatuses } = state
  const step = index === null ? undefined : steps[index]
  // Index 0 is a valid choice, hence the test against null. The second test covers an index that
  // has no step in the list.
  if (index === null || !step) return null
  const error = summarizeSteps(events).get(index)?.error
  // The key on the section mounts it anew when another step is selected, so neither the scroll
  // position nor the folds inside carry over from the previous step.
  return (
    <section
      key={index}
      aria-label={stepTitle(step, t)}
      // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- it scrolls, and so it is reached with Tab
      tabIndex={0}
      className="size-full min-w-0 overflow-y-auto text-xs leading-4.5 -outline-offset-2"
    >
      <h2 className="sticky top-0 z-1 flex h-10 items-center gap-2 border-b border-line bg-surface px-4 text-sm font-semibold">
        <StepKindIcon kind={step.type} />
        <span className="min-w-0 truncate">{stepTitle(step, t)}</span>
      </h2>
      <div className="grid min-w-0 gap-3 px-4 py-3">
        {error && <FaultText>{error}</FaultText>}
        <KindView
          step={step}
          events={events}
          promptEvents={promptEvents}
          isRunning={
            stepStatuses.get(index) === 'running' || state.pendingApprovals.some(({ stepIndex }) => stepIndex === index)
          }
        />
      </div>
    </section>
  )
}
