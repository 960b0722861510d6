/*
 * Creates, lists, changes and deletes cards and their subtasks. What a request may set passes
 * through one shared check, and the two routes for a new card share one path that stores, places,
 * records, announces and finally runs automations. A change does its checks first, takes note of
 * the old state, writes, and then compares old and new to choose the automations. This relies on
 * the card object showing the change once it is written. Deleting works through the whole tree
 * below a card, and a parent is touched when subtasks join or leave it.
 */
import type { CardPatch } from '../../renderer/api/cards.ts'
import { assertMay, Refusal, requiredText, type Routes, type WorkspaceCall } from '../server/api.ts'
import { runAutomations } from '../work/automations.ts'
import { tellPeople } from '../work/card-news.ts'
import { events, recordEvent } from '../projects/card-talk.ts'
import { placeInColumn } from '../projects/card-places.ts'
import { addCard, cards, cardsOf, changeCard, ownFieldsIn, subtasksOf, toCard } from '../projects/cards.ts'
import type { CardRow } from '../projects/cards.ts'
import { refuseBlocked } from '../work/card-status.ts'
import { membershipOf } from '../server/directory.ts'
import { fieldsOf, rowsIn } from '../server/input.ts'
import { labels } from '../projects/project-settings.ts'
import { projectOf, tellProject } from '../projects/projects.ts'
import { columns, scopes, tellScope, toScopeTask, unplaceCard } from '../projects/scopes.ts'

/**
 * The fields that a request may set directly, for new cards and changes alike. The checklist and
 * the parent are read separately, because they need checks of their own.
 */
const RULES = {
  title: 'text',
  description: 'text',
  labelIds: 'texts',
  assigneeIds: 'texts',
  startDate: 'text?',
  dueDate: 'text?',
  priority: 'text?',
  pipelineId: 'text?',
  customFields: 'record',
  agentContextSettings: 'record?',
  aiStructure: 'record?',
  status: ['open', 'in_progress', 'done', 'cancelled'],
  archived: 'flag',
} as const

/**
 * These steer a change and aren't stored on the card: the text the edit started from, the reason
 * for passing a block, and what to inherit again.
 */
const EDIT = { baseDescription: 'text', dependencyOverrideReason: 'text', inheritanceReset: 'record' } as const
/** What a subtask takes over from its parent again. */
const TAKEN = { fields: 'texts', customFieldIds: 'texts' } as const
type Taken = Record<keyof typeof TAKEN, string[]>

/** The card of the address. */
export function cardOf(call: WorkspaceCall, name = 'cardId'): CardRow {
  // The name of the parameter can be given because the subtask route calls it subtaskId. An
  // unknown id and a card of another project end in the same 404.
  const card = cards(call.cloud).get(call.params[name] ?? '')
  if (card?.projectId !== projectOf(call).id) throw new Refusal(404, 'CARD_NOT_FOUND', 'There is no such card.')
  return card
}

/** The checked fields of a new card or of a change. */
function cardFields(call: WorkspaceCall): Partial<CardRow> {
  const { cloud, workspace, body } = call
  const project = projectOf(call)
  const fields = fieldsOf<CardRow>(body, RULES)
  // The title is checked only if it was sent, so a change may leave it out. Routes that make a
  // card demand it themselves.
  if (fields.title !== undefined) fields.title = requiredText(body, 'title', 'CARD_TITLE_REQUIRED')
  // One person outside the workspace refuses the whole list, and nothing is assigned in part.
  if (fields.assigneeIds?.some((userId) => !membershipOf(cloud, workspace.id, userId)))
    throw new Refusal(409, 'CARD_ASSIGNEE_NOT_ASSIGNABLE', 'They do not belong to the workspace.')
  if (fields.labelIds?.some((id) => labels(cloud).get(id)?.projectId !== project.id))
    throw new Refusal(409, 'CARD_LABEL_NOT_IN_PROJECT', 'The project has no such label.')
  const { checklist } = fieldsOf<CardRow>(body, { checklist: 'records' })
  // Without a checklist the key is left out altogether, so a change keeps the saved list.
  if (!checklist) return fields
  if (checklist.some(({ title }) => typeof title !== 'string' || !title.trim()))
    throw new Refusal(400, 'CHECKLIST_ITEM_TITLE_REQUIRED', 'An item has a title.')
  // A sent checklist replaces the old one as a whole. Order comes from the position, so the third
  // item gets 2, whatever it said before. An item keeps the id it brings and gets a new one if it
  // has none.
  return {
    ...fields,
    checklist: checklist.map(({ id, title, done }, order) => ({
      id: id ?? crypto.randomUUID(),
      title,
      done: Boolean(done),
      order,
    })),
  }
}

/**
 * The event to record for each of these fields when a change sends it; other fields leave no
 * event.
 */
const EVENT_OF_FIELD = { status: 'task_status_changed', assigneeIds: 'task_assigned', archived: 'task_archived' }

const routes: Routes = (api, cloud) => {
  api.workspace.get('/projects/:projectId/cards', 'task.read', (call) => {
    const { page, limit, archived, search } = call.query
    const text = search?.trim().toLowerCase()
    // Without a filter only cards that aren't archived are listed; "archived" turns that round and
    // "all" gives both. The search ignores case and looks through title and description.
    const found = cardsOf(cloud, projectOf(call).id)
      .filter((card) => archived === 'all' || card.archived === (archived === 'archived'))
      .filter(({ title, description }) => !text || `${title}\n${description}`.toLowerCase().includes(text))
    const { rows, ...rest } = rowsIn(found, page, limit ?? '200')
    return { data: rows.map((row) => toCard(cloud, row)), ...rest }
  })

  // A null column means that the card was made without naming one. The board is checked before the
  // card is added, so a wrong board leaves no card behind.
  const create = (call: WorkspaceCall, columnId: string | null, scopeId?: string) => {
    const { id: projectId } = projectOf(call)
    if (scopeId && scopes(cloud).get(scopeId)?.projectId !== projectId)
      throw new Refusal(404, 'NOT_FOUND', 'There is no such board.')
    // Older programs name a single assignee.
    const { assigneeId, assigneeIds = assigneeId ? [assigneeId] : undefined } = call.body
    // The assignees are put back into the body, so a single one from an older program passes the
    // same membership check as a list. If both are sent, the list wins. The title comes after the
    // spread and refuses a request without one.
    const card = addCard(cloud, {
      ...cardFields({ ...call, body: { ...call.body, assigneeIds } }),
      title: requiredText(call.body, 'title', 'CARD_TITLE_REQUIRED'),
      projectId,
      creatorId: call.user.id,
    })
    const placed = placeInColumn(cloud, card, columnId, scopeId)
    const seen = toCard(cloud, card)
    recordEvent(cloud, { projectId, cardId: card.id, actorId: call.user.id, type: 'task_created', summary: card.title })
    tellProject(cloud, projectId, 'card:created', { card: seen })
    tellPeople(cloud, call.user, card, 'task_assigned', card.assigneeIds)
    if (placed)
      tellScope(cloud, placed.row.scopeId, 'scopeTask:added', { projectId, scopeTask: toScopeTask(placed.row) })
    runAutomations(cloud, 'task_created', card.id)
    // Built a second time because the automations may have changed the card since it was
    // announced.
    return toCard(cloud, card)
  }
  api.workspace.post('/projects/:projectId/columns/:columnId/cards', 'task.create', (call) => {
    const column = columns(cloud).get(call.params['columnId']!)
    if (column?.projectId !== projectOf(call).id) throw new Refusal(404, 'NOT_FOUND', 'There is no such column.')
    return create(call, column.id, column.scopeId)
  })
  api.workspace.post('/projects/:projectId/cards', 'task.create', (call) => {
    const { scopeId } = fieldsOf<{ scopeId: string }>(call.body, { scopeId: 'text' })
    return create(call, null, scopeId)
  })

  /** Another card of the project that doesn't lie below this one, or none. */
  const parentFor = (call: WorkspaceCall, card: CardRow): Pick<CardRow, 'parentTaskId'> | undefined => {
    const { parentTaskId } = fieldsOf<CardRow>(call.body, { parentTaskId: 'text?' })
    // Not sent means that the parent stays as it is. A null goes on and takes the card out from
    // under its parent.
    if (parentTaskId === undefined) return undefined
    const parent = parentTaskId ? cards(cloud).get(parentTaskId) : undefined
    if (parentTaskId && parent?.projectId !== card.projectId)
      throw new Refusal(404, 'CARD_NOT_FOUND', 'The project has no such card.')
    // Climbs from the new parent to the top. With A over B over C, hanging A below C passes C and
    // B, meets A and is refused. A card named as its own parent is caught at the first step.
    for (let above = parent; above; above = cards(cloud).get(above.parentTaskId ?? ''))
      if (above.id === card.id) throw new Refusal(409, 'CARD_PARENT_CYCLE', 'A card can’t hang below itself.')
    return { parentTaskId: parent?.id ?? null }
  }

  api.workspace.patch('/projects/:projectId/cards/:cardId', 'task.update', (call) => {
    const card = cardOf(call)
    const hung = parentFor(call, card)
    // Kept now, because after the change the card shows its new parent, and the old one has to be
    // touched as well.
    const before = card.parentTaskId
    const { baseDescription, dependencyOverrideReason, inheritanceReset } = fieldsOf<CardPatch>(call.body, EDIT)
    const { fields: takenOver = [], customFieldIds = [] } = fieldsOf<Taken>({ ...inheritanceReset }, TAKEN)
    const inherited = [...takenOver, ...customFieldIds]
    const fields = cardFields(call)
    // Adds the fields set now to those the card already had as its own, then takes out what is to
    // be inherited again. With priority its own, setting dueDate and resetting priority leaves
    // dueDate. A field both set and reset ends up inherited.
    const ownFields = [...new Set([...card.ownFields, ...ownFieldsIn(fields)])].filter(
      (own) => !inherited.includes(own),
    )
    // Bringing a card back needs the same right, as a sent false counts too.
    if (fields.archived !== undefined) assertMay(call, 'task.archive')
    // Applies only if the request says which text it started from. Started from "a", saved "b",
    // new "c" is a conflict; if the new text is "b" as well, both agree and it passes.
    const edits = fields.description !== undefined && baseDescription !== undefined
    if (edits && card.description !== baseDescription && card.description !== fields.description)
      throw new Refusal(409, 'CARD_DESCRIPTION_CONFLICT', 'Somebody else changed the description.', {
        currentDescription: card.description,
      })
    // Only starting or finishing asks about blocking cards; reopening and cancelling don't. The
    // reason is handed on for the check to weigh.
    if (fields.status === 'in_progress' || fields.status === 'done')
      refuseBlocked(cloud, card.id, dependencyOverrideReason)
    // Merges by key, so a request that sends one custom field keeps the others.
    if (fields.customFields) fields.customFields = { ...card.customFields, ...fields.customFields }
    // Recorded before the change, so if the card is renamed in the same request the summary
    // carries the old title.
    for (const [field, type] of Object.entries(EVENT_OF_FIELD))
      if (field in fields)
        recordEvent(cloud, {
          projectId: card.projectId,
          cardId: card.id,
          actorId: call.user.id,
          type,
          summary: card.title,
        })
    // Must be worked out before the change overwrites the old list. From Ann to Ann and Ben only
    // Ben is new, so only Ben is told.
    const added = (fields.assigneeIds ?? []).filter((userId) => !card.assigneeIds.includes(userId))
    tellPeople(cloud, call.user, card, 'task_assigned', added)
    // A function, because it is asked once before the change and once after. An empty list never
    // counts as done, so emptying a checklist doesn't set off its automation.
    const isListDone = () => card.checklist.length > 0 && card.checklist.every(({ done }) => done)
    const [wasListDone, { status }] = [isListDone(), card]
    changeCard(cloud, card.id, { ...fields, ...hung, ownFields })
    // Both count their subtasks.
    if (hung && hung.parentTaskId !== before)
      for (const parent of [before, hung.parentTaskId]) if (parent) changeCard(cloud, parent, {})
    // Compares the real status with the earlier one, so sending the same status again runs
    // nothing.
    if (card.status !== status) runAutomations(cloud, 'task_status_changed', card.id)
    if (added.length) runAutomations(cloud, 'task_assigned', card.id)
    if (!wasListDone && isListDone()) runAutomations(cloud, 'checklist_complete', card.id)
    return toCard(cloud, card)
  })

  // Goes down first: subtasks of any depth are removed and announced before the card above them.
  // Past events stay, but lose their link to the card that is gone.
  const remove = (card: CardRow) => {
    for (const subtask of subtasksOf(cloud, card.id)) remove(subtask)
    unplaceCard(cloud, card.projectId, card.id)
    cards(cloud).remove(card.id)
    for (const event of events(cloud).filter(({ cardId }) => cardId === card.id)) event.cardId = null
    tellProject(cloud, card.projectId, 'card:deleted', { cardId: card.id, projectId: card.projectId })
  }
  api.workspace.delete('/projects/:projectId/cards/:cardId', 'task.delete', (call) => {
    // The title is taken out before the removal, for the one event that stands for the whole tree.
    // That event names no card, as there is none left to point to.
    const { id, projectId, title } = cardOf(call)
    remove(cards(cloud).get(id)!)
    recordEvent(cloud, { projectId, cardId: null, actorId: call.user.id, type: 'task_deleted', summary: title })
  })

  api.workspace.get('/projects/:projectId/cards/:cardId/subtasks', 'task.read', (call) =>
    subtasksOf(cloud, cardOf(call).id).map((row) => toCard(cloud, row)),
  )
  api.workspace.post('/projects/:projectId/cards/:cardId/subtasks', 'task.create', (call) => {
    const parent = cardOf(call)
    const fields = { ...cardFields(call), title: requiredText(call.body, 'title', 'CARD_TITLE_REQUIRED') }
    const { id: parentTaskId, projectId } = parent
    const subtask = addCard(cloud, { ...fields, projectId, parentTaskId, creatorId: call.user.id })
    const card = toCard(cloud, subtask)
    tellProject(cloud, projectId, 'card:created', { card })
    changeCard(cloud, parent.id, {})
    return card
  })
  api.workspace.delete('/projects/:projectId/subtasks/:subtaskId', 'task.update', (call) => {
    const subtask = cardOf(call, 'subtaskId')
    // This route asks only for the right to change cards, so a card without a parent is refused
    // here; deleting that one needs task.delete on its own route.
    if (!subtask.parentTaskId) throw new Refusal(409, 'CARD_NOT_FOUND', 'This is no subtask.')
    remove(subtask)
    // The removed row is still in hand and names its parent, which is touched last, when the
    // subtask no longer counts.
    changeCard(cloud, subtask.parentTaskId, {})
  })
}
export default routes
