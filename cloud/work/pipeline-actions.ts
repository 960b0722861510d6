import type { ActionStep } from '../../renderer/api/pipeline-steps.ts'
import type { PipelineRunRow } from '../pipelines/pipeline-runs.ts'
import { placeInColumn } from '../projects/card-places.ts'
import { addComment } from '../projects/card-talk.ts'
import { addCard, cards, changeCard, type CardRow } from '../projects/cards.ts'
import { labels } from '../projects/project-settings.ts'
import { columnsOfScope, defaultScopeOf } from '../projects/projects.ts'
import { workspaceStatuses } from '../projects/progress-statuses.ts'
import type { Cloud } from '../server/cloud.ts'
import { scopeTasks } from '../projects/scopes.ts'
import { fillIn, valuesAt } from './pipeline-values.ts'

type Data = Record<string, unknown>
const INTENTS = { todo: 0, in_progress: 50, done: 100 }

/** The column that a card is to go to, by its name or by what it stands for. */
function columnFor(cloud: Cloud, run: PipelineRunRow, card: CardRow, step: ActionStep, name: string) {
  const { targetColumnIntent = 'in_progress' } = step
  const columns = columnsOfScope(cloud, defaultScopeOf(cloud, card.projectId)?.id)
  const wanted = workspaceStatuses(cloud, run.workspaceId).find(
    ({ progress }) => progress === INTENTS[targetColumnIntent],
  )
  return columns.find((column) => (name ? column.name === name : column.progressStatusId === wanted?.id))
}

/** Changes the card as the step says. A dry run, and a test without a card, only tell what would be done. */
export function act(cloud: Cloud, run: PipelineRunRow, index: number, step: ActionStep): Data {
  const { actionType = 'move_card', targetColumnIntent = 'in_progress' } = step
  const values = valuesAt(cloud, run, index)
  const fill = (template = '') => fillIn(template, values).text
  const card = cards(cloud).get(run.cardId ?? '')
  const isReal = card !== undefined && !run.isDryRun
  const common = {
    actionType,
    cardTitle: card?.title ?? run.testInput?.['title'],
    actionStatus: isReal ? 'applied' : run.isDryRun ? 'dry_run' : 'skipped',
    ...(!isReal && !run.isDryRun && { reason: 'There is no card to change.', reasonCode: 'NO_CARD' }),
  }
  switch (actionType) {
    case 'move_card': {
      const column = card && columnFor(cloud, run, card, step, fill(step.targetColumnName))
      const scopeId = card && defaultScopeOf(cloud, card.projectId)?.id
      const place = scopeTasks(cloud).find((known) => known.taskId === card?.id && known.scopeId === scopeId)
      const previousColumnId = place?.columnId ?? null
      const isThere = column !== undefined && column.id === previousColumnId
      if (isReal && column && !isThere) {
        placeInColumn(cloud, card, column.id)
        changeCard(cloud, card.id, { status: targetColumnIntent === 'done' ? 'done' : 'open' })
      }
      const moved = {
        targetColumnIntent,
        ...(column && { targetColumnResolvedName: column.name, targetColumnId: column.id, previousColumnId }),
      }
      if (isReal) return { ...common, ...moved, actionStatus: isThere ? 'already_in_column' : 'moved' }
      return { ...common, ...moved }
    }
    case 'add_card_comment': {
      const comment = fill(step.commentTemplate)
      if (isReal) addComment(cloud, card, run.launcherId, { content: comment })
      return { ...common, comment }
    }
    case 'update_card_fields': {
      const fieldUpdates = Object.fromEntries(
        Object.entries(step.fieldUpdates ?? {}).map(([name, value]) => [name, fill(value)]),
      )
      if (isReal) changeCard(cloud, card.id, fieldUpdates)
      return { ...common, fieldUpdates, updatedFields: Object.keys(fieldUpdates) }
    }
    case 'add_label':
    case 'remove_label': {
      const labelName = fill(step.labelName)
      const known = labels(cloud).find(({ projectId, name }) => projectId === card?.projectId && name === labelName)
      const isNew = isReal && !known && actionType === 'add_label' && step.createIfMissing
      const label = isNew
        ? labels(cloud).add({ projectId: card.projectId, name: labelName, color: step.labelColor ?? '#94a3b8' })
        : known
      const others = (card?.labelIds ?? []).filter((id) => id !== label?.id)
      const nextLabelIds = label && actionType === 'add_label' ? [...others, label.id] : others
      if (isReal) changeCard(cloud, card.id, { labelIds: nextLabelIds })
      return { ...common, labelName, labelId: label?.id, labelExists: Boolean(known), nextLabelIds }
    }
    case 'assign_card': {
      const { assignmentMode = 'replace', assigneeUserIds = [] } = step
      const now = card?.assigneeIds ?? []
      const kept = assignmentMode === 'add' ? now : []
      const nextAssigneeUserIds =
        assignmentMode === 'remove'
          ? now.filter((id) => !assigneeUserIds.includes(id))
          : [...new Set([...kept, ...(assignmentMode === 'clear' ? [] : assigneeUserIds)])]
      if (isReal) changeCard(cloud, card.id, { assigneeIds: nextAssigneeUserIds })
      return { ...common, assignmentMode, assigneeUserIds, nextAssigneeUserIds }
    }
    case 'create_checklist_item': {
      const title = fill(step.checklistItemTitle)
      const item = {
        id: crypto.randomUUID(),
        title,
        done: step.checklistItemDone === true,
        order: card?.checklist.length ?? 0,
      }
      if (isReal) changeCard(cloud, card.id, { checklist: [...card.checklist, item] })
      return { ...common, checklistItemTitle: title, ...(isReal && { checklistItemId: item.id }) }
    }
    case 'create_subtask':
    case 'create_card': {
      const isSubtask = actionType === 'create_subtask'
      const title = fill(isSubtask ? step.subtaskTitle : step.cardTitle)
      const projectId = card?.projectId ?? run.projectId
      const canAdd = !run.isDryRun && projectId && (card || !isSubtask)
      const made = canAdd
        ? addCard(cloud, {
            projectId,
            title,
            creatorId: run.launcherId,
            parentTaskId: isSubtask ? card!.id : null,
            description: fill(isSubtask ? step.subtaskDescription : step.cardDescription),
          })
        : undefined
      if (made && isSubtask) changeCard(cloud, card!.id, {})
      if (made && !isSubtask) {
        const [first] = columnsOfScope(cloud, defaultScopeOf(cloud, made.projectId)?.id)
        placeInColumn(cloud, made, first?.id ?? null)
      }
      const told = made ? { ...common, actionStatus: 'applied' } : common
      if (isSubtask) return { ...told, subtaskTitle: title, subtaskId: made?.id }
      return { ...told, createdCardTitle: title, createdCardId: made?.id }
    }
  }
}
