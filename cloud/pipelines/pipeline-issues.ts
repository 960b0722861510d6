/*
 * Finds what stands in the way of publishing a workflow. `issuesOf` takes each step to
 * `problemsIn`, which picks the checks by the step's type and asks the two helpers about agents
 * and approvers. Messages come back by field, and those that are false or undefined are dropped.
 */
import type { PipelineIssue } from '../../renderer/api/errors.ts'
import type { PipelineStep } from '../../renderer/api/pipeline-steps.ts'
import { agents } from '../agents/agents.ts'
import type { WorkspaceCall } from '../server/api.ts'
import { membershipOf } from '../server/directory.ts'

type Place = Pick<WorkspaceCall, 'cloud' | 'workspace'>

const isBlank = (text: string | undefined) => !text?.trim()

function problemWithAgent({ cloud, workspace }: Place, agentId: string | undefined): string | undefined {
  if (!agentId) return 'Choose an agent.'
  const agent = agents(cloud).get(agentId)
  // An unknown agent and one from another workspace get the same answer. Past this line `agent` is
  // surely there.
  if (agent?.workspaceId !== workspace.id) return 'This agent is not in the workspace.'
  return agent.archivedAt ? `${agent.name} is archived. Choose another agent.` : undefined
}

function problemWithApprovers({ cloud, workspace }: Place, ids: readonly string[] = []): string | undefined {
  if (!ids.length) return 'Choose who approves the step.'
  // One approver without a membership is enough, even if others remain.
  const hasLeft = ids.some((id) => !membershipOf(cloud, workspace.id, id))
  return hasLeft ? 'Somebody who approves this step has left the workspace.' : undefined
}

/** What keeps a step from running, by the field that says it. */
function problemsIn(place: Place, step: PipelineStep): Record<string, string | false | undefined> {
  const label = isBlank(step.label) && 'Give the step a name.'
  switch (step.type) {
    case 'agent_execution': {
      // A step without a mode counts as `explicit`. The other modes don't name an agent in the
      // step, so `agentId` isn't checked for them.
      const isNamed = (step.agentMode ?? 'explicit') === 'explicit'
      return {
        label,
        objective: isBlank(step.objective) && 'Say what the agent should do.',
        agentId: isNamed && problemWithAgent(place, step.agentId),
      }
    }
    case 'approval_gate':
      return { label, approverIds: problemWithApprovers(place, step.approverIds) }
    case 'notification':
      return { label, channels: !step.channels?.length && 'Choose a channel.' }
    case 'loop': {
      // A missing number becomes 0 and is refused. The range is negated as a whole so that NaN
      // fails as well.
      const { maxIterations = 0 } = step
      return { label, maxIterations: !(maxIterations >= 1 && maxIterations <= 50) && 'Choose a number from 1 to 50.' }
    }
    default:
      return { label }
  }
}

/** Why a workflow can't be published. Whether agents and approvers are still there, only the cloud knows for sure. */
export function issuesOf(place: Place, steps: PipelineStep[]): PipelineIssue[] {
  // Index -1 says that the issue belongs to no single step.
  if (!steps.length) return [{ stepIndex: -1, field: 'steps', message: 'A workflow needs a step.' }]
  return steps.flatMap((step, stepIndex) =>
    Object.entries(problemsIn(place, step)).flatMap(([field, message]) =>
      message ? [{ stepIndex, field, message }] : [],
    ),
  )
}
