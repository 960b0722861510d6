/*
 * Carries out one action step of a pipeline run on a card and returns a record of what was done or
 * would be. `act` fills the step's templates with the values known at that point, works out the
 * result, and writes to the board only if the run is no dry run and has what the action needs. The
 * helpers above it turn loose text into columns, people, priorities and days. A step that can't be
 * done is reported as skipped with a reason code instead of throwing.
 */
import type { ActionStep } from '../../renderer/api/pipeline-steps.ts'
import type { Card } from '../../renderer/api/cards.ts'
import type { PipelineRunRow } from '../pipelines/pipeline-runs.ts'
import { placeInSight } from '../projects/card-places.ts'
import { addComment } from '../projects/card-talk.ts'
import { addCard, cards, changeCard, dependencyStateOf, toCard } from '../projects/cards.ts'
import { labels } from '../projects/project-settings.ts'
import { columnsOfScope, defaultScopeOf, tellProject } from '../projects/projects.ts'
import { scopeTasks } from '../projects/scopes.ts'
import { accounts } from '../server/accounts.ts'
import type { Cloud } from '../server/cloud.ts'
import { languageOf, membershipOf } from '../server/directory.ts'
import { sayIn } from '../server/words.ts'
import { progressOf, settleStatus } from './card-status.ts'
import { fillIn, valuesAt } from './pipeline-values.ts'

type Data = Record<string, unknown>

/** The column that a step means: by its name, or by how far the work of those who stand there has come. */
function columnFor(cloud: Cloud, scopeId: string | undefined, intent: ActionStep['targetColumnIntent'], name: string) {
  const columns = columnsOfScope(cloud, scopeId)
  // The name counts only when no intent is given, and case doesn't matter. With neither, the code
  // goes on to the last line and picks a column in the middle of the work.
  if (!intent && name) return columns.find((column) => column.name.toLowerCase() === name.trim().toLowerCase())
  const placed = columns.map((column) => ({ column, ...progressOf(cloud, column) }))
  const open = placed.filter(({ isFinal }) => !isFinal)
  // Many boards have no statuses: there the work begins behind the first column.
  const begun = open.filter(({ progress }) => progress > 0)
  // The column closest to half done wins: of 20, 60 and 90 it is 60. Sorting is stable, so between
  // 40 and 60 the one further left on the board is taken.
  const nearest = begun.toSorted((one, other) => Math.abs(one.progress - 50) - Math.abs(other.progress - 50))
  if (intent === 'done') return placed.find(({ isFinal }) => isFinal)?.column
  if (intent === 'todo') return open[0]?.column
  // When no open column has any progress, the second open one is used; a board with fewer than two
  // then has no match.
  return (nearest[0] ?? open[1])?.column
}

const PRIORITIES = ['low', 'medium', 'high'] as const
/**
 * " High " gives "high"; any other word gives null, so the card is made without a priority.
 */
const priorityIn = (text: string): Card['priority'] =>
  PRIORITIES.find((known) => known === text.trim().toLowerCase()) ?? null
/**
 * Only the beginning has to look like a date in digits; whatever follows, such as a time, is kept.
 */
const dayIn = (text: string) => (/^\d{4}-\d{2}-\d{2}/.test(text.trim()) ? text.trim() : null)

/** The members of the workspace who have these addresses, and the addresses that nobody there has. */
function peopleAt(cloud: Cloud, { workspaceId }: PipelineRunRow, addresses: string) {
  const emails = addresses.split(/[\s,;]+/).filter(Boolean)
  // Agents of two workspaces may have the same address.
  const found = emails.map((email) => {
    // The membership is part of the match, so an account with the same address in another
    // workspace is passed over and the search goes on.
    const isMeant = (known: { id: string; email: string }) =>
      known.email.toLowerCase() === email.toLowerCase() && Boolean(membershipOf(cloud, workspaceId, known.id))
    return { email, id: accounts(cloud).find(isMeant)?.id }
  })
  return {
    emails,
    ids: found.flatMap(({ id }) => id ?? []),
    missing: found.flatMap((one) => (one.id ? [] : one.email)),
  }
}

/** Changes the card as the step says. A dry run, and a test without a card, only tell what would be done. */
export function act(cloud: Cloud, run: PipelineRunRow, index: number, step: ActionStep): Data {
  // At the top, as the editor shows it for a step that doesn't say.
  const { actionType = 'move_card', order = 0 } = step
  const say = sayIn(languageOf(cloud, run.workspaceId))
  const values = valuesAt(cloud, run, index)
  const fill = (template = '') => fillIn(template, values).text
  const card = cards(cloud).get(run.cardId ?? '')
  // Kept as one constant so that the compiler also knows `card` is defined wherever `isReal`
  // holds.
  const isReal = card !== undefined && !run.isDryRun
  const skipped = (reasonCode: string, reason: string) => ({ actionStatus: 'skipped', reasonCode, reason })
  const subject = { actionType, cardTitle: card?.title ?? run.testInput?.['title'] }
  // The status starts as applied or dry_run. A real run without a card gets skipped and NO_CARD,
  // as the later spread overrides it; a false value spreads nothing.
  const common = {
    ...subject,
    actionStatus: isReal ? 'applied' : 'dry_run',
    ...(!isReal &&
      !run.isDryRun &&
      skipped('NO_CARD', say('There is no card to change.', 'Il n’y a pas de carte à modifier.'))),
  }
  const noColumn = () =>
    skipped('NO_COLUMN', say('The board has no such column.', 'Le tableau n’a pas de colonne de ce genre.'))
  switch (actionType) {
    case 'move_card': {
      const { targetColumnIntent, targetColumnName } = step
      const scopeId = card && defaultScopeOf(cloud, card.projectId)?.id
      const name = fill(targetColumnName)
      const column = columnFor(cloud, scopeId, targetColumnIntent, name)
      // Where the card stands now in its default scope, read before the move so that the result
      // can name the column it came from.
      const before = scopeTasks(cloud).find((known) => known.taskId === card?.id && known.scopeId === scopeId)
      const previousColumnId = before?.columnId ?? null
      const told = {
        ...common,
        ...(targetColumnIntent ? { targetColumnIntent } : { targetColumnName: name }),
        ...(column && { targetColumnResolvedName: column.name, targetColumnId: column.id, previousColumnId }),
      }
      if (!card || !scopeId) return told
      // Checked before the dry run returns, so a dry run also reports a column that doesn't exist.
      if (!column) return { ...told, ...noColumn() }
      if (!isReal) return told
      // Asked before the blockers: a card that already stands in the final column is left alone,
      // even if it waits for others.
      if (column.id === previousColumnId) return { ...told, actionStatus: 'already_in_column' }
      if (progressOf(cloud, column).isFinal && dependencyStateOf(cloud, card.id).isBlocked)
        return { ...told, ...skipped('BLOCKED', say('It waits for other cards.', 'Elle attend d’autres cartes.')) }
      placeInSight(cloud, card, { scopeId, columnId: column.id, order })
      // The status follows the column, so it is settled after the card has been placed.
      settleStatus(cloud, card, column)
      return { ...told, actionStatus: 'moved' }
    }
    case 'add_card_comment': {
      // Filled in for a dry run too, so its result shows the finished text.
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
      // A label is created only by a real add that allows it; a dry run leaves the project's
      // labels as they are.
      const isNew = isReal && !known && actionType === 'add_label' && step.createIfMissing
      const label = isNew
        ? labels(cloud).add({ projectId: card.projectId, name: labelName, color: step.labelColor ?? '#94a3b8' })
        : known
      // The label is taken out first in both cases, so adding one that is there makes no duplicate
      // but moves it to the end: adding a to [a, b] gives [b, a].
      const others = (card?.labelIds ?? []).filter((id) => id !== label?.id)
      const nextLabelIds = label && actionType === 'add_label' ? [...others, label.id] : others
      if (isReal) changeCard(cloud, card.id, { labelIds: nextLabelIds })
      const noLabel =
        isReal && !label && skipped('NO_LABEL', say('There is no such label.', 'Cette étiquette n’existe pas.'))
      // `labelExists` tells how things stood before the step, so it is false for a label that was
      // just created.
      return { ...common, ...noLabel, labelName, labelId: label?.id, labelExists: Boolean(known), nextLabelIds }
    }
    case 'assign_card': {
      const { assignmentMode = 'replace', assigneeUserIds = [] } = step
      const { emails, ids, missing } = peopleAt(cloud, run, fill(step.assigneeEmailsTemplate))
      // The set drops people who are named both by id and by address.
      const meant = assignmentMode === 'clear' ? [] : [...new Set([...assigneeUserIds, ...ids])]
      const now = card?.assigneeIds ?? []
      const told = {
        ...common,
        assignmentMode,
        assigneeUserIds,
        assigneeEmails: emails,
        resolvedAssigneeUserIds: meant,
        missingAssignees: missing,
      }
      // Nobody is taken off the card for people who can't be found.
      if (!meant.length && assignmentMode !== 'clear')
        return { ...told, ...skipped('NO_ASSIGNEE', say('Nobody was found to assign.', 'Personne n’a été trouvé.')) }
      // With a and b on the card and b and c meant, add gives a, b, c; remove gives a; replace
      // gives b, c. For clear, `meant` is empty, so the last branch gives an empty list.
      const nextAssigneeUserIds =
        assignmentMode === 'remove'
          ? now.filter((id) => !meant.includes(id))
          : [...new Set([...(assignmentMode === 'add' ? now : []), ...meant])]
      if (isReal) changeCard(cloud, card.id, { assigneeIds: nextAssigneeUserIds })
      return { ...told, nextAssigneeUserIds }
    }
    case 'create_checklist_item': {
      const title = fill(step.checklistItemTitle)
      // The order is the current length, which puts the item at the end. Its id is reported only
      // in a real run, since otherwise the item is not stored.
      const item = {
        id: crypto.randomUUID(),
        title,
        done: step.checklistItemDone === true,
        order: card?.checklist.length ?? 0,
      }
      if (isReal) changeCard(cloud, card.id, { checklist: [...card.checklist, item] })
      return { ...common, checklistItemTitle: title, ...(isReal && { checklistItemId: item.id }) }
    }
    case 'create_subtask': {
      const subtaskTitle = fill(step.subtaskTitle)
      // Returning here also means that `card` is defined from this point on.
      if (!isReal) return { ...common, subtaskTitle }
      const made = addCard(cloud, {
        projectId: card.projectId,
        title: subtaskTitle,
        creatorId: run.launcherId,
        parentTaskId: card.id,
        description: fill(step.subtaskDescription),
        priority: priorityIn(fill(step.subtaskPriority)),
        startDate: dayIn(fill(step.subtaskStartDate)),
        dueDate: dayIn(fill(step.subtaskDueDate)),
      })
      tellProject(cloud, card.projectId, 'card:created', { card: toCard(cloud, made) })
      changeCard(cloud, card.id, {})
      return { ...common, subtaskTitle, subtaskId: made.id }
    }
    case 'create_card': {
      const createdCardTitle = fill(step.cardTitle)
      // This action needs no card: the project of the run will do. Only a dry run or the lack of
      // any project stops it.
      const projectId = card?.projectId ?? run.projectId
      if (run.isDryRun || !projectId) return { ...common, createdCardTitle }
      const scopeId = defaultScopeOf(cloud, projectId)?.id
      const name = fill(step.targetColumnName)
      // With neither intent nor name the card goes to the first open column, unlike a move, which
      // would pick one in the middle.
      const column = columnFor(cloud, scopeId, step.targetColumnIntent ?? (name ? undefined : 'todo'), name)
      const made = addCard(cloud, {
        projectId,
        title: createdCardTitle,
        creatorId: run.launcherId,
        description: fill(step.cardDescription),
        priority: priorityIn(fill(step.cardPriority)),
      })
      tellProject(cloud, projectId, 'card:created', { card: toCard(cloud, made) })
      // A column that can't be found doesn't undo the card; it is placed with a null column.
      if (scopeId) placeInSight(cloud, made, { scopeId, columnId: column?.id ?? null, order })
      // Built from `subject` and not `common`, which would say NO_CARD for a run without a card
      // although one has just been made.
      return {
        ...subject,
        actionStatus: 'applied',
        createdCardTitle,
        createdCardId: made.id,
        ...(column && { targetColumnResolvedName: column.name }),
      }
    }
  }
}
