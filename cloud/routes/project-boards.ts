/*
 * Serves the boards of a project: their columns, views, card placements and mind map. The lookups
 * scopeOf, columnOf and cardIn all go through own, which ties a row to the project in the address
 * before a route touches it. A card's place is a scopeTasks row, separate from the card, so a card
 * may stand on several boards or in no column. Routes that change boards, columns or placements
 * mostly store first and then tell the project or the board; card placements run automations last.
 */
import { isColour } from '../../renderer/core/colour.ts'
import type { ScopeColumn } from '../../renderer/api/project-columns.ts'
import type { MindmapCard, Scope, ScopeView } from '../../renderer/api/scopes.ts'
import { Refusal, requiredText, type Routes, type WorkspaceCall } from '../server/api.ts'
import { runAutomations } from '../work/automations.ts'
import { placeCard } from '../projects/card-places.ts'
import { cards, cardsOf, toCard, type CardRow } from '../projects/cards.ts'
import { settleStatus } from '../work/card-status.ts'
import type { Cloud } from '../server/cloud.ts'
import { fieldsOf } from '../server/input.ts'
import { projectStatuses } from '../projects/progress-statuses.ts'
import { columnsOfScope, defaultScopeOf, projectOf, tellProject } from '../projects/projects.ts'
import { columns, scopes, scopeTasks, scopeViews, tellScope, toScopeTask, unplaceCard } from '../projects/scopes.ts'

const COLUMN = { name: 'text', color: 'text?', wipLimit: 'number?', progressStatusId: 'text?' } as const
const SCOPE = {
  name: 'text',
  description: 'text',
  type: ['kanban', 'list', 'timeline'],
  defaultPipelineId: 'text?',
} as const
const VIEW = {
  name: 'text',
  type: ['board', 'list', 'calendar', 'stats', 'pipeline', 'mindmap'],
  isDefault: 'flag',
  settings: 'record',
} as const

/** A row of the project of the address. */
function own<Row extends { projectId: string }>(call: WorkspaceCall, row: Row | undefined, what: string): Row {
  // A missing row yields undefined here, which never equals the project id, so an unknown id and a
  // row of another project get the same 404.
  if (row?.projectId !== projectOf(call).id) throw new Refusal(404, 'NOT_FOUND', `There is no such ${what}.`)
  return row
}
const scopeOf = (call: WorkspaceCall) => own(call, scopes(call.cloud).get(call.params['scopeId'] ?? ''), 'board')
/**
 * The id comes from the address unless the caller passes one from the body or the query.
 */
const columnOf = (call: WorkspaceCall, id = call.params['columnId']) =>
  own(call, columns(call.cloud).get(id ?? ''), 'column')
const cardIn = (call: WorkspaceCall, id: unknown) => own(call, cards(call.cloud).get(String(id)), 'card')

/**
 * The cards of a mind map: those that stand on the board, with all that hangs below them. Each tree begins with the
 * topmost card that is there: a card may stand on the board without its parent.
 */
function mindmapCards(cloud: Cloud, { id: scopeId, projectId }: Scope): MindmapCard[] {
  // Archived cards are left out before the trees are built, so a child of an archived card finds
  // no parent and counts only if it is itself on the board.
  const rows = new Map(cardsOf(cloud, projectId).flatMap((row) => (row.archived ? [] : [[row.id, row]])))
  const placed = new Set(
    scopeTasks(cloud)
      .of('scopeId', scopeId)
      .map(({ taskId }) => taskId),
  )
  // Remembers each answer, so a shared ancestor is worked out once. Null means known to be off the
  // board; undefined means not looked at yet.
  const places = new Map<string, { rootCardId: string; depth: number } | null>()
  // Climbs to the parent first and falls back on the card's own placement. The climb ends at a
  // card without a listed parent, so parent links must not form a loop: an answer is remembered
  // only on the way back.
  const placeOf = ({ id, parentTaskId }: CardRow): { rootCardId: string; depth: number } | null => {
    const known = places.get(id)
    if (known !== undefined) return known
    const parent = rows.get(parentTaskId ?? '')
    const above = parent ? placeOf(parent) : null
    // A parent's place wins over the card's own. With A on the board, B under A and C under B, the
    // depths are 0, 1 and 2 and the root is A for all three, even if B is on the board too. If
    // only B is on the board, A gets null, B becomes a root at 0 and C gets 1.
    const place = above ? { ...above, depth: above.depth + 1 } : placed.has(id) ? { rootCardId: id, depth: 0 } : null
    places.set(id, place)
    return place
  }
  return [...rows.values()].flatMap((row) => {
    const place = placeOf(row)
    if (!place) return []
    const card = toCard(cloud, row)
    // Depth 0 marks a root. A card without a column gets an empty string as columnId.
    return [{ ...card, columnId: card.columnId ?? '', mindmap: { isRoot: !place.depth, ...place } }]
  })
}

/** The checked fields of a column. */
function columnFields(call: WorkspaceCall, body: Record<string, unknown>) {
  const { id, workspaceId } = projectOf(call)
  const fields = fieldsOf<ScopeColumn>(body, COLUMN)
  const { statuses } = projectStatuses(call.cloud, workspaceId, id)
  // The status must be one that projectStatuses gives for this project. A null or empty id skips
  // the check, as does an empty colour below.
  if (fields.progressStatusId && !statuses.some((status) => status.id === fields.progressStatusId))
    throw new Refusal(400, 'COLUMN_PROGRESS_STATUS_INVALID', 'There is no such progress status.')
  if (fields.color && !isColour(fields.color)) throw new Refusal(400, 'INVALID_REQUEST_BODY', 'This is no colour.')
  // A change may leave the name out, but a name that is sent must pass requiredText. Creating a
  // column demands it separately in addColumn.
  if ('name' in body) fields.name = requiredText(body, 'name', 'COLUMN_NAME_REQUIRED')
  return fields
}

/** Takes a card off the board of a column that goes. What stands nowhere else is found on the first board. */
function leaveBoard(cloud: Cloud, { scopeId, projectId }: ScopeColumn, taskId: string) {
  // Relies on every project with a column having a default board; the scope DELETE route keeps
  // this by refusing to remove that one.
  const first = defaultScopeOf(cloud, projectId)!
  const isElsewhere = scopeTasks(cloud)
    .of('taskId', taskId)
    .some((row) => row.scopeId !== scopeId)
  // The placement goes if the card has another board or if this is not the first board. A card
  // that stands only on the first board keeps its placement and merely loses its column below.
  if (isElsewhere || scopeId !== first.id) unplaceCard(cloud, projectId, taskId, scopeId)
  if (isElsewhere) return
  // On the first board itself the card waits without a column, since the column it was in is
  // going. Coming from another board, it lands in the first board's first column, or in none if
  // that board has no columns.
  const columnId = scopeId === first.id ? null : (columnsOfScope(cloud, first.id)[0]?.id ?? null)
  placeCard(cloud, { scopeId: first.id, taskId, columnId })
}

const routes: Routes = (api, cloud) => {
  // Shared by the three routes that create columns. The scope may be undefined because a project
  // can lack a default board.
  const addColumn = (call: WorkspaceCall, scope: Scope | undefined, body: Record<string, unknown>) => {
    if (!scope) throw new Refusal(404, 'NOT_FOUND', 'The project has no board.')
    const fields = columnFields(call, body)
    const name = requiredText(body, 'name', 'COLUMN_NAME_REQUIRED')
    // Counted before the new column is added, so the first column gets 0. That same 0 tells the
    // code below that cards may be waiting without a column.
    const order = columnsOfScope(cloud, scope.id).length
    const column = columns(cloud).add({ ...fields, name, order, scopeId: scope.id, projectId: scope.projectId })
    tellProject(cloud, scope.projectId, 'column:created', { column })
    // The last column took its cards' places with it: they wait for the next one.
    const waiting = order ? [] : scopeTasks(cloud).filter((row) => row.scopeId === scope.id && row.columnId === null)
    for (const { taskId } of waiting) placeCard(cloud, { scopeId: scope.id, taskId, columnId: column.id })
    if (waiting.length)
      tellProject(cloud, scope.projectId, 'cards:reordered', { projectId: scope.projectId, cards: [] })
    return column
  }

  api.workspace.get('/projects/:projectId/columns', 'scope.read', (call) =>
    columnsOfScope(cloud, defaultScopeOf(cloud, projectOf(call).id)?.id),
  )
  api.workspace.post('/projects/:projectId/columns', 'scope.update', (call) =>
    addColumn(call, defaultScopeOf(cloud, projectOf(call).id), call.body),
  )
  api.workspace.post('/projects/:projectId/columns/setup', 'scope.update', (call) => {
    const { names = [] } = fieldsOf<{ names: string[] }>(call.body, { names: 'texts' })
    const scope = defaultScopeOf(cloud, projectOf(call).id)
    // Each call counts the columns anew, so three names on an empty board get the orders 0, 1 and
    // 2, and cards waiting without a column go into the first.
    return names.map((name) => addColumn(call, scope, { name }))
  })
  api.workspace.patch('/projects/:projectId/columns/:columnId', 'scope.update', (call) => {
    // The column is looked up before the body is checked, so a column of another project answers
    // 404 whatever the body holds.
    const column = columns(cloud).change(columnOf(call).id, columnFields(call, call.body))
    tellProject(cloud, column.projectId, 'column:updated', { column })
    return column
  })
  api.workspace.delete('/projects/:projectId/columns/:columnId', 'scope.update', (call) => {
    const column = columnOf(call)
    const { id, scopeId, projectId } = column
    // The target is settled before any card moves: it must be another column of the same board.
    // Without moveCardsTo, each card goes through leaveBoard instead.
    const target = call.query['moveCardsTo'] ? columnOf(call, call.query['moveCardsTo']) : undefined
    if (target && (target.scopeId !== scopeId || target.id === id))
      throw new Refusal(404, 'NOT_FOUND', 'The board has no such column.')
    // The cards are dealt with before the column is removed, so that no placement is left pointing
    // at a column that is gone.
    const left = scopeTasks(cloud).filter(({ columnId }) => columnId === id)
    for (const { taskId } of left)
      if (target) placeCard(cloud, { scopeId, taskId, columnId: target.id })
      else leaveBoard(cloud, column, taskId)
    columns(cloud).remove(id)
    tellProject(cloud, projectId, 'column:deleted', { columnId: id, projectId })
    tellProject(cloud, projectId, 'cards:reordered', { projectId, cards: [] })
  })

  api.workspace.get('/projects/:projectId/scopes', 'scope.read', (call) => {
    const project = projectOf(call)
    return scopes(cloud).filter(({ projectId }) => projectId === project.id)
  })
  api.workspace.post('/projects/:projectId/scopes', 'scope.create', (call) => {
    const projectId = projectOf(call).id
    // The body is spread after the default, so kanban applies only when no type was sent.
    const fields = { type: 'kanban' as const, ...fieldsOf<Scope>(call.body, SCOPE) }
    const name = requiredText(call.body, 'name', 'SCOPE_NAME_REQUIRED')
    if (scopes(cloud).find((scope) => scope.projectId === projectId && scope.name === name))
      throw new Refusal(409, 'DUPLICATE_SCOPE_NAME', 'Another board has this name.')
    // The first board of a project becomes its default. Placed after the spread, projectId, name
    // and isDefault come from here and not from the body.
    const scope = scopes(cloud).add({ ...fields, projectId, name, isDefault: !defaultScopeOf(cloud, projectId) })
    // Each new board starts with one default view. Only a list board gets a list view; kanban and
    // timeline both get a board view. The comparison becomes 0 or 1 and picks the name, so a
    // French workspace gets "Tableau" or "Liste".
    const type = scope.type === 'list' ? 'list' : 'board'
    const viewName = { board: ['Board', 'Tableau'], list: ['List', 'Liste'] }[type][+(call.workspace.locale === 'fr')]!
    scopeViews(cloud).add({ scopeId: scope.id, name: viewName, type, isDefault: true, settings: {} })
    tellProject(cloud, projectId, 'scope:created', { projectId, scope })
    return scope
  })
  api.workspace.get('/projects/:projectId/scopes/:scopeId', 'scope.read', scopeOf)
  api.workspace.patch('/projects/:projectId/scopes/:scopeId', 'scope.update', (call) => {
    const fields = fieldsOf<Scope>(call.body, SCOPE)
    if (fields.name !== undefined) fields.name = requiredText(call.body, 'name', 'SCOPE_NAME_REQUIRED')
    const scope = scopes(cloud).change(scopeOf(call).id, fields)
    tellProject(cloud, scope.projectId, 'scope:updated', { projectId: scope.projectId, scope })
    return scope
  })
  api.workspace.delete('/projects/:projectId/scopes/:scopeId', 'scope.delete', (call) => {
    const { id, projectId, isDefault } = scopeOf(call)
    if (isDefault) throw new Refusal(409, 'SCOPE_IS_DEFAULT', 'The first board of a project stays.')
    // Columns, placements and views go before the board they belong to. The cards themselves are
    // not removed, even those that stood on no other board.
    for (const row of columnsOfScope(cloud, id)) columns(cloud).remove(row.id)
    for (const row of scopeTasks(cloud).filter(({ scopeId }) => scopeId === id)) scopeTasks(cloud).remove(row.id)
    for (const row of scopeViews(cloud).filter(({ scopeId }) => scopeId === id)) scopeViews(cloud).remove(row.id)
    scopes(cloud).remove(id)
    tellProject(cloud, projectId, 'scope:deleted', { projectId, scopeId: id })
  })
  api.workspace.get('/projects/:projectId/scopes/:scopeId/mindmap-cards', 'task.read', (call) =>
    mindmapCards(cloud, scopeOf(call)),
  )

  const viewsOf = (scopeId: string) => scopeViews(cloud).filter((view) => view.scopeId === scopeId)
  const viewOf = (call: WorkspaceCall) => {
    // Searches only the views of the board in the address, so a view of another board in the same
    // project is also a 404.
    const view = viewsOf(scopeOf(call).id).find(({ id }) => id === call.params['viewId'])
    if (!view) throw new Refusal(404, 'NOT_FOUND', 'There is no such view.')
    return view
  }
  api.workspace.get('/projects/:projectId/views', 'scope.read', (call) => {
    const project = projectOf(call)
    return scopes(cloud)
      .filter(({ projectId }) => projectId === project.id)
      .flatMap(({ id }) => viewsOf(id))
  })
  api.workspace.get('/projects/:projectId/scopes/:scopeId/views', 'scope.read', (call) => viewsOf(scopeOf(call).id))
  api.workspace.post('/projects/:projectId/scopes/:scopeId/views', 'scope.update', (call) => {
    // Defaults come first so that the body can override them.
    const fields = { type: 'board' as const, settings: {}, isDefault: false, ...fieldsOf<ScopeView>(call.body, VIEW) }
    const name = requiredText(call.body, 'name', 'SCOPE_VIEW_NAME_REQUIRED')
    return scopeViews(cloud).add({ ...fields, name, scopeId: scopeOf(call).id })
  })
  api.workspace.patch('/projects/:projectId/scopes/:scopeId/views/:viewId', 'scope.update', (call) => {
    const view = viewOf(call)
    const fields = fieldsOf<ScopeView>(call.body, VIEW)
    // Clears the flag on all views of the board, this one included; the change below then sets it
    // again here, leaving one default.
    if (fields.isDefault) for (const other of viewsOf(view.scopeId)) other.isDefault = false
    return scopeViews(cloud).change(view.id, fields)
  })
  api.workspace.delete('/projects/:projectId/scopes/:scopeId/views/:viewId', 'scope.update', (call) => {
    scopeViews(cloud).remove(viewOf(call).id)
  })

  api.workspace.get('/projects/:projectId/scopes/:scopeId/tasks', 'task.read', (call) => {
    const scope = scopeOf(call)
    // The placement of an archived card stays stored and is only hidden from this list.
    return scopeTasks(cloud)
      .filter((row) => row.scopeId === scope.id && !cards(cloud).get(row.taskId)?.archived)
      .map(toScopeTask)
  })
  api.workspace.post('/projects/:projectId/scopes/:scopeId/tasks', 'task.update', (call) => {
    const { id: scopeId, projectId } = scopeOf(call)
    const card = cardIn(call, call.body['taskId'])
    const { columnId: wanted } = fieldsOf<{ columnId: string }>(call.body, { columnId: 'text?' })
    // Without a column the card is placed on the board with a null columnId, as cards are on a
    // board that has no columns yet.
    const columnId = wanted ? columnOf(call, wanted).id : null
    const scopeTask = toScopeTask(placeCard(cloud, { scopeId, taskId: card.id, columnId }).row)
    tellScope(cloud, scopeId, 'scopeTask:added', { projectId, scopeTask })
    runAutomations(cloud, 'task_added_to_board', card.id)
    return scopeTask
  })
  api.workspace.patch('/projects/:projectId/scopes/:scopeId/tasks/:taskId', 'task.move', (call) => {
    const { id: scopeId, projectId } = scopeOf(call)
    const card = cardIn(call, call.params['taskId'])
    const column = columnOf(call, String(call.body['columnId']))
    const { order } = fieldsOf<{ order: number }>(call.body, { order: 'number' })
    // The status is settled against the target column before the card is placed there. Automations
    // run at the end, when the move is stored and told.
    settleStatus(cloud, card, column)
    // When no order was sent, the key is left out altogether instead of being passed as undefined.
    // The orders that come back go out with the event.
    const { row, orders } = placeCard(cloud, {
      scopeId,
      taskId: card.id,
      columnId: column.id,
      ...(order !== undefined && { order }),
    })
    const scopeTask = toScopeTask(row)
    tellScope(cloud, scopeId, 'scopeTask:moved', { projectId, scopeTask, orders })
    runAutomations(cloud, 'task_moved', card.id, column.id)
    return scopeTask
  })
  api.workspace.delete('/projects/:projectId/scopes/:scopeId/tasks/:taskId', 'task.move', (call) => {
    const { id, projectId } = scopeOf(call)
    unplaceCard(cloud, projectId, cardIn(call, call.params['taskId']).id, id)
  })

  api.workspace.get('/projects/:projectId/scopes/:scopeId/columns', 'scope.read', (call) =>
    columnsOfScope(cloud, scopeOf(call).id),
  )
  api.workspace.post('/projects/:projectId/scopes/:scopeId/columns', 'scope.update', (call) =>
    addColumn(call, scopeOf(call), call.body),
  )
  api.workspace.patch('/projects/:projectId/scopes/:scopeId/columns/reorder', 'scope.update', (call) => {
    const { id, projectId } = scopeOf(call)
    const { columnIds = [] } = fieldsOf<{ columnIds: string[] }>(call.body, { columnIds: 'texts' })
    const board = columnsOfScope(cloud, id)
    // Equal length plus every column of the board being named means the list is an exact
    // rearrangement. For a board with a and b, the list a, a has the right length but is refused
    // because b is missing. So indexOf below always finds its column.
    if (columnIds.length !== board.length || board.some((column) => !columnIds.includes(column.id)))
      throw new Refusal(409, 'INVALID_REQUEST_BODY', 'The board has other columns by now.')
    for (const column of board) column.order = columnIds.indexOf(column.id)
    // Read again after the new orders are set, so the event and the answer carry the same fresh
    // list.
    const reordered = columnsOfScope(cloud, id)
    tellProject(cloud, projectId, 'columns:reordered', { projectId, columns: reordered })
    return reordered
  })
}
export default routes
