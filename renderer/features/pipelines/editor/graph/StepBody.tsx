/*
 * Fills the lower part of a step's card with a small heading, a short text and the counts of
 * variables it writes and reads. wordsOf chooses the heading and text by the type of step, looking
 * up agents, inputs and members in GraphContext, since a step holds only their ids. StepBody then
 * leaves out whichever part came back empty, so a kind without words needs no case of its own.
 */
import { use } from 'react'
import type { AgentExecutionStep, NotificationStep, PipelineStep } from '../../../../api/pipeline-steps.ts'
import { textFor, useText, type Translate } from '../../../../core/i18n.ts'
import { Tooltip } from '../../../../ui/Tooltip.tsx'
import { actionTypeLabel, summarizeActionStep } from '../../catalogue/actions.ts'
import { AGENT_MODES } from '../../catalogue/agents.ts'
import { summarizeConditionStep } from '../../catalogue/conditions.ts'
import { notificationSeverityStyle } from '../../catalogue/severities.ts'
import { stepTitle } from '../../catalogue/step-texts.ts'
import { countStepVariables } from '../../variables/references.ts'
import { GraphContext, type GraphSurroundings } from './surroundings.ts'

/** Two lines show. */
const MOST_BELOW = 500

function agentLabel(step: AgentExecutionStep, { agents, inputs = [] }: GraphSurroundings, t: Translate): string {
  // A step without a mode gets one from its agentId: 'explicit' if there is one, otherwise
  // 'assigned_agent'.
  const { agentId, contextInputId, agentMode = agentId ? 'explicit' : 'assigned_agent' } = step
  const chosen =
    agentMode === 'explicit'
      ? agents.find(({ id }) => id === agentId)
      : agentMode === 'context_input' && inputs.find(({ id }) => id === contextInputId)
  // An id that matches no agent or input falls through to the label of the mode, and a mode that
  // AGENT_MODES doesn't know gets the label of assigned_agent.
  if (chosen) return chosen.name
  return t(agentMode in AGENT_MODES ? AGENT_MODES[agentMode as keyof typeof AGENT_MODES] : AGENT_MODES.assigned_agent)
}

/**
 * A notification without a severity reads as 'info'.
 */
const severityLabel = ({ severity = 'info' }: NotificationStep) =>
  textFor(`pipelines.notifications.${severity}`, severity)

interface Words {
  above?: string | undefined
  colour?: string | undefined
  below?: string | undefined
}

/** What a step does, in a few words: who or how above, what below. */
function wordsOf(step: PipelineStep, surroundings: GraphSurroundings, t: Translate): Words {
  switch (step.type) {
    case 'agent_execution':
      return { above: agentLabel(step, surroundings, t), below: step.objective }
    case 'approval_gate': {
      // Ids that match no member are dropped, because flatMap flattens the empty array away.
      const approvers = (step.approverIds ?? []).flatMap(
        (id) => surroundings.members.find((one) => one.id === id) ?? [],
      )
      // Only the part of a name before the first space is shown: "Ada Example" becomes "Ada". With
      // no approvers the join gives an empty string, and the heading isn't drawn.
      return { above: approvers.map(({ name }) => name?.split(' ')[0]).join(' · '), below: step.message }
    }
    case 'condition':
      return { below: summarizeConditionStep(step, t) }
    case 'notification':
      // Without a message even the severity is left out.
      if (!step.message) return {}
      return {
        above: severityLabel(step),
        colour: notificationSeverityStyle(step.severity)?.color,
        below: step.message,
      }
    case 'action': {
      const label = actionTypeLabel(step.actionType, t)
      // An action still titled with the label of its type would say the same words twice, so the
      // heading goes.
      return { above: stepTitle(step, t) === label ? undefined : label, below: summarizeActionStep(step, t) }
    }
    case 'loop':
      // Zero counts as no limit given and shows nothing.
      return step.maxIterations ? { below: `× ${step.maxIterations}` } : {}
    default:
      return {}
  }
}

function VariableCounts({ step }: { step: PipelineStep }) {
  const t = useText()
  const { variableWriteCount: written, variableReadCount: read } = countStepVariables(step)
  if (!written && !read) return null
  return (
    <span className="float-right ml-1 flex gap-1 text-3xs leading-4 font-semibold">
      {written > 0 && (
        <Tooltip text={t('pipelines.editor.writtenVariables', { count: written })}>
          <span className="rounded-xs bg-violet/16 px-1 text-violet">{written}</span>
        </Tooltip>
      )}
      {read > 0 && (
        <Tooltip text={t('pipelines.editor.readVariables', { count: read })}>
          <span className="rounded-xs bg-sky/16 px-1 text-sky">{read}</span>
        </Tooltip>
      )}
    </span>
  )
}

export function StepBody({ step }: { step: PipelineStep }) {
  const t = useText()
  // The text below is cut to MOST_BELOW characters before the style clamps it to two lines, so a
  // very long objective or message doesn't reach the page whole.
  const { above, colour, below } = wordsOf(step, use(GraphContext), t)
  return (
    <div className="-mt-1 mr-3 mb-2.5 ml-[62px] text-xs leading-4 text-muted">
      <VariableCounts step={step} />
      {above && (
        <p className="truncate text-3xs font-semibold tracking-wider text-faint uppercase" style={{ color: colour }}>
          {above}
        </p>
      )}
      {below && <p className="line-clamp-2">{below.slice(0, MOST_BELOW)}</p>}
    </div>
  )
}
