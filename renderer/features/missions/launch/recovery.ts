/*
 * Works out from a pipeline run where it stands, which agent was at work there, and how far a
 * replacement would reach. `run.currentStep` counts from zero and ties it together: it picks the
 * step, the failed result and the `step:` override. Ids are resolved from the run alone; names
 * also need the agent list that the caller passes in. All of it only reads, so calls may come in
 * any order.
 */
import type { PipelineRun } from '../../../api/pipeline-runs.ts'
import type { AgentExecutionStep } from '../../../api/pipeline-steps.ts'
import type { WorkflowResolutionPreview } from '../../../api/pipelines.ts'

type Agents = WorkflowResolutionPreview['agents']
const ASSIGNED = ['assigned_agent', 'card_assignee', 'contextual_auto']

/**
 * The snapshot's steps win, even if that list is empty, because `??` passes over null and
 * undefined only. `currentStep` is an index into whichever list comes back.
 */
const stepsOf = (run: PipelineRun) => run.definitionSnapshot?.steps ?? run.pipeline?.steps ?? []
/**
 * Undefined when the index lies outside the list, so callers have to read it with `?.` or a
 * default.
 */
const currentStepOf = (run: PipelineRun) => stepsOf(run)[run.currentStep] as Partial<AgentExecutionStep> | undefined
const nameOf = (agents: Agents, id: string | undefined) => agents.find((agent) => agent.id === id)?.name

/**
 * A blank label counts as none: at index 2 it reads "#3".
 */
export const currentStepLabel = (run: PipelineRun) => currentStepOf(run)?.label?.trim() || `#${run.currentStep + 1}`

/** For which steps another agent would take over. */
export function replacementScope(run: PipelineRun): 'role' | 'assigned' | 'step' {
  const mode = currentStepOf(run)?.agentMode
  if (mode === 'context_input') return 'role'
  return mode && ASSIGNED.includes(mode) ? 'assigned' : 'step'
}

const failedResultOf = (run: PipelineRun) =>
  run.stepResults?.findLast(({ stepIndex, status }) => stepIndex === run.currentStep && status === 'failed')

/** Who was at the step that failed. */
export function resolveFailedStepAgentId(run: PipelineRun): string | undefined {
  // What the failed result recorded comes first, ahead of any override or binding, which tell who
  // is set for the step rather than who ran it.
  const failed = failedResultOf(run)?.data?.['agentId']
  if (typeof failed === 'string' && failed) return failed
  const step = currentStepOf(run)
  const overrides = run.recoveryState?.overrides ?? {}
  // Overrides are keyed by reach: `step:2` for one step, `role:<inputId>` for a role, `assigned`
  // for the modes in ASSIGNED. The narrowest is tried first.
  const override = overrides[`step:${run.currentStep}`]
  if (override) return override
  const { agentMode: mode, contextInputId: inputId } = step ?? {}
  if (mode === 'context_input' && inputId)
    return (
      overrides[`role:${inputId}`] ?? run.agentBindings?.roles.find((role) => role.inputId === inputId)?.agentConfigId
    )
  if (mode && ASSIGNED.includes(mode)) return overrides['assigned'] ?? run.agentBindings?.assignedAgentConfigId
  return step?.agentId
}

export function resolveFailedStepAgentName(run: PipelineRun, agents: Agents): string | undefined {
  const known = nameOf(agents, resolveFailedStepAgentId(run))
  if (known) return known
  const { name } = (failedResultOf(run)?.data?.['agent'] ?? {}) as { name?: unknown }
  if (typeof name === 'string' && name.trim()) return name
  const { agentMode: mode, contextInputId: inputId } = currentStepOf(run) ?? {}
  const { roles = [], assignedAgentName } = run.agentBindings ?? {}
  return mode === 'context_input' && inputId
    ? roles.find((role) => role.inputId === inputId)?.agentName.trim() || undefined
    : assignedAgentName?.trim() || undefined
}

/** Everybody who works in a run, each once. */
export function collectInvolvedAgentNames(run: PipelineRun, agents: Agents): string[] {
  const { assignedAgentName, roles = [] } = run.agentBindings ?? {}
  const names = [
    assignedAgentName?.trim(),
    ...roles.map(({ agentName, agentConfigId }) => agentName?.trim() || nameOf(agents, agentConfigId)),
    ...stepsOf(run).map((step) =>
      step.type === 'agent_execution' && step.agentMode === 'explicit' ? nameOf(agents, step.agentId) : undefined,
    ),
    ...Object.values(run.recoveryState?.overrides ?? {}).map((id) => nameOf(agents, id)),
  ]
  // A Set keeps first appearances, so the order above holds. Names are compared, not ids: two
  // agents with the same name give one entry.
  return [...new Set(names.filter((name) => name !== undefined && name !== ''))] as string[]
}
