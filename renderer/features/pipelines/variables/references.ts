import type { PipelineStep } from '../../../api/pipeline-steps.ts'
import { conditionPathOf, operatorTakesValue } from '../catalogue/conditions.ts'
import { extractTemplateReferences, toTemplateToken } from '../model/tokens.ts'

/** Every text inside a value, however deep. */
function textsIn(value: unknown): string[] {
  if (typeof value === 'string') return [value]
  return typeof value === 'object' && value !== null ? Object.values(value).flatMap(textsIn) : []
}

function textsOf(step: PipelineStep): (string | undefined)[] {
  switch (step.type) {
    case 'agent_execution':
      return [step.objective, step.dod, ...(step.outputVariables ?? []).flatMap((known) => textsIn(known.defaultValue))]
    case 'approval_gate':
      return [step.message]
    case 'notification': {
      const { message, chatMessage, discordMessage, emailSubject, emailMessage, xPostText, xScheduleAt } = step
      return [message, chatMessage, discordMessage, emailSubject, emailMessage, xPostText, xScheduleAt]
    }
    case 'action':
      return [
        step.targetColumnName,
        step.commentTemplate,
        step.assigneeEmailsTemplate,
        step.labelName,
        step.labelColor,
        step.checklistItemTitle,
        step.subtaskTitle,
        step.subtaskDescription,
        step.subtaskPriority,
        step.subtaskStartDate,
        step.subtaskDueDate,
        step.cardTitle,
        step.cardDescription,
        step.cardPriority,
        ...textsIn(step.fieldUpdates),
      ]
    case 'condition': {
      const { conditionSource: source, conditionPath, field, operator, value } = step
      const path = source === 'variable' ? conditionPathOf(step) : source === 'native' ? conditionPath || field : ''
      return [path && toTemplateToken(path), operatorTakesValue(operator) ? value : '']
    }
    default:
      return []
  }
}

/** The texts of a step in which values are filled in when it runs. */
export const stepTemplateTexts = (step: PipelineStep): string[] =>
  textsOf(step)
    .filter((text) => text !== undefined)
    .filter(Boolean)

/** The paths of all values that a step reads. */
export const stepTemplateReferences = (step: PipelineStep): string[] => [
  ...new Set(stepTemplateTexts(step).flatMap(extractTemplateReferences)),
]

export const countStepVariables = (step: PipelineStep) => ({
  variableWriteCount:
    step.type === 'agent_execution' ? (step.outputVariables ?? []).filter(({ name }) => name !== '').length : 0,
  variableReadCount: stepTemplateReferences(step).length,
})
