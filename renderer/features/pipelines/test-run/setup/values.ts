import type { Agent } from '../../../../api/agents.ts'
import type { Card } from '../../../../api/cards.ts'
import type { WorkflowInput, WorkflowInputValue } from '../../../../api/pipeline-steps.ts'
import { validateWorkflowInputValue } from '../../../missions/public.ts'

/** What a question has for an answer before anybody has given one. A proposed agent has to be agreed to. */
export function createWorkflowInputValue(input: WorkflowInput): WorkflowInputValue {
  const { id: inputId, type } = input
  if (input.type === 'agent') return { inputId, type, value: null, confirmed: false, origin: 'manual' }
  const hasDefault = 'defaultValue' in input && input.defaultValue !== undefined
  return { inputId, type, value: input.defaultValue ?? null, origin: hasDefault ? 'workflow_default' : 'manual' }
}

/** One answer for each question as it is now. What was answered stays, unless it became another kind of question. */
export const answersFor = (inputs: readonly WorkflowInput[], given: ReadonlyMap<string, WorkflowInputValue>) =>
  inputs.map((input) => {
    const answer = given.get(input.id)
    return answer?.type === input.type ? answer : createWorkflowInputValue(input)
  })

/** Whether the workflow can start with this answer. Those that it can do without are never in the way. */
export function isAnswered(input: WorkflowInput, answer: WorkflowInputValue): boolean {
  if (!input.required) return true
  if (input.type === 'agent') return Boolean(answer.value) && answer.confirmed === true
  return validateWorkflowInputValue(input, answer) === null
}

const stateOf = ({ status }: Agent) => (status === 'active' ? ('available' as const) : ('unavailable' as const))

/** Who can take the parts of a workflow, and whom it proposes for a card. */
export function agentChoice(inputs: readonly WorkflowInput[], agents: readonly Agent[], card: Card | null) {
  const [assignee] = (card?.assignees ?? [])
    .filter(({ isAgent }) => isAgent)
    .toSorted((one, other) => one.order - other.order)
  return {
    agents: agents.map((agent) => ({
      id: agent.id,
      name: agent.name,
      state: stateOf(agent),
      ...(agent.status !== 'active' && { reasonCode: 'inactive' }),
    })),
    suggestions: inputs.flatMap((input) => {
      if (input.type !== 'agent') return []
      const isAssigned = input.source === 'assigned_agent'
      const agent = agents.find(({ id, userId }) =>
        isAssigned ? userId === assignee?.userId : input.source === 'workflow_default' && id === input.defaultAgentId,
      )
      const origin = isAssigned ? 'assigned_agent_suggestion' : 'workflow_default_suggestion'
      return agent
        ? [{ inputId: input.id, agent: { id: agent.id, name: agent.name, state: stateOf(agent) }, origin }]
        : []
    }),
  } as const
}
