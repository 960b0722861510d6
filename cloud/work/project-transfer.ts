/*
 * Turns a project into a plain object and builds a new project from such an object. Ids do not
 * travel: exportProject writes positions for columns and cards and e-mail addresses for people,
 * and importProject turns them into ids that are valid where it runs. The order of both lists is
 * therefore part of the format. The import adds the project, its columns, its cards, their places
 * and the dependencies in that order, since the later steps need ids from the earlier ones.
 */
import type { CardPriority, CardStatus, ChecklistItem } from '../../renderer/api/cards.ts'
import { accounts } from '../server/accounts.ts'
import { Refusal, requiredText, type WorkspaceCall } from '../server/api.ts'
import { placeInColumn } from '../projects/card-places.ts'
import { addCard, cardsOf } from '../projects/cards.ts'
import type { Cloud } from '../server/cloud.ts'
import { membershipOf } from '../server/directory.ts'
import { fieldsOf, now, recordsOf } from '../server/input.ts'
import { addProject, columnsOfScope, defaultScopeOf, type ProjectRow } from '../projects/projects.ts'
import { relations } from '../projects/relations.ts'
import { columns, scopeTasks } from '../projects/scopes.ts'
import { accountByEmail } from '../people/sign-up.ts'
import { joinNewProject } from './agents-in-projects.ts'

const VERSION = 3

interface PortableCard {
  title?: string
  description?: string
  columnIndex?: number | null
  order?: number
  status?: CardStatus
  checklist?: Omit<ChecklistItem, 'id'>[]
  startDate?: string | null
  dueDate?: string | null
  assigneeEmails?: string[]
  priority?: CardPriority | null
}
/**
 * The kinds against which recordsOf reads each card, to be kept in step with PortableCard: those
 * with a question mark are the fields that may be null there.
 */
const CARD = {
  title: 'text',
  description: 'text',
  columnIndex: 'number?',
  order: 'number',
  status: ['open', 'in_progress', 'done', 'cancelled'],
  checklist: 'records',
  startDate: 'text?',
  dueDate: 'text?',
  assigneeEmails: 'texts',
  priority: 'text?',
} as const
const ITEM = { title: 'text', done: 'flag' } as const
/** Cards name their column, and dependencies their cards, by position. */
interface Dependency {
  /**
   * The card that blocks, while `to` is the one it blocks: from 0 and to 2 means that the first
   * card holds up the third.
   */
  from: number
  to: number
}

export function exportProject(cloud: Cloud, { id, name }: ProjectRow) {
  const board = columnsOfScope(cloud, defaultScopeOf(cloud, id)?.id)
  const rows = cardsOf(cloud, id).filter(({ archived, parentTaskId }) => !archived && !parentTaskId)
  // Positions count only the rows kept above, so they match the exported list. A relation with an
  // archived card or a subtask at either end finds no position here and is dropped from the
  // dependencies.
  const positions = new Map(rows.map((row, at) => [row.id, at]))
  const places = scopeTasks(cloud)
    .filter(({ taskId }) => positions.has(taskId))
    .toSorted((a, b) => a.order - b.order)
  return {
    version: VERSION,
    exportedAt: now(),
    exportInfo: { application: 'Quillon' },
    project: { name },
    columns: board.map((column) => ({ name: column.name })),
    cards: rows.map((row): PortableCard => {
      const columnId = places.find(({ taskId }) => taskId === row.id)?.columnId
      // A card without a place, or in a column that is not on the default scope's board, gives -1
      // here and goes out with null as its column.
      const columnIndex = board.findIndex(({ id: known }) => known === columnId)
      // The exported order is the rank among the exported cards of the column, not the stored
      // number: 10, 20 and 40 become 0, 1 and 2. This relies on `places` being sorted already.
      const inColumn = places.filter((place) => place.columnId === columnId)
      return {
        title: row.title,
        description: row.description,
        columnIndex: columnIndex < 0 ? null : columnIndex,
        order: inColumn.findIndex(({ taskId }) => taskId === row.id),
        status: row.status,
        checklist: row.checklist.map(({ title, done, order }) => ({ title, done, order })),
        startDate: row.startDate,
        dueDate: row.dueDate,
        assigneeEmails: row.assigneeIds.flatMap((userId) => accounts(cloud).get(userId)?.email ?? []),
        priority: row.priority,
      }
    }),
    dependencies: relations(cloud)
      .filter(({ projectId, type }) => projectId === id && type === 'blocks')
      .map(({ fromCardId, toCardId }) => ({ from: positions.get(fromCardId), to: positions.get(toCardId) }))
      .filter(({ from, to }) => from !== undefined && to !== undefined),
  }
}

export function importProject({ cloud, workspace, user, body }: WorkspaceCall): ProjectRow {
  const name = requiredText(
    fieldsOf<{ project: Record<string, unknown> }>(body, { project: 'record' }).project ?? {},
    'name',
  )
  // Everything is read before anything is added: a file with one bad line must not leave half a project.
  const names = recordsOf<{ name: string }>(body, 'columns', { name: 'text' })
  const described = recordsOf<PortableCard>(body, 'cards', CARD)
  const dependencies = recordsOf<Dependency>(body, 'dependencies', { from: 'number', to: 'number' }) ?? []
  // Columns and cards have to be present, though an empty list passes; dependencies may be absent.
  if (!names || !described) throw new Refusal(400, 'INVALID_REQUEST_BODY', 'This is no exported project.')
  // CARD says only that a checklist consists of records, so the fields of its items are read here,
  // before addProject is called. The result is looked up by card position further down, so it
  // needs one entry for each card, even an empty one.
  const checklists = described.map((card) => recordsOf<ChecklistItem>({ ...card }, 'checklist', ITEM) ?? [])
  const project = addProject(cloud, { workspaceId: workspace.id, name }, user.id, workspace.locale === 'fr')
  joinNewProject(cloud, project)
  const scopeId = defaultScopeOf(cloud, project.id)!.id
  // A column's place in the file becomes its order, and `board` keeps the same sequence so that
  // columnIndex can be looked up in it.
  const board = names.map((column, order) =>
    columns(cloud).add({ projectId: project.id, scopeId, name: column.name ?? '', order }),
  )
  const added = described.map((card, at) => {
    const row = addCard(cloud, {
      projectId: project.id,
      creatorId: user.id,
      title: card.title || '—',
      description: card.description ?? '',
      status: card.status ?? 'open',
      priority: card.priority ?? null,
      startDate: card.startDate ?? null,
      dueDate: card.dueDate ?? null,
      checklist: checklists[at]!.map(({ title = '', done = false }, order) => ({
        id: crypto.randomUUID(),
        title,
        done,
        order,
      })),
      // The file may come from a workspace with other people.
      assigneeIds: (card.assigneeEmails ?? [])
        .flatMap((email) => accountByEmail(cloud, email)?.id ?? [])
        .filter((userId) => membershipOf(cloud, workspace.id, userId)),
    })
    // A missing index becomes -1, which finds nothing, just like an index past the last column;
    // the card then gets null as its column.
    return { row, columnId: board[card.columnIndex ?? -1]?.id ?? null, order: card.order ?? 0 }
  })
  // placeInColumn is given no order, so the sequence of calls has to carry it. One sort serves all
  // columns, because cards of the same column still follow each other by rank. toSorted leaves
  // `added` in the order of the file, which the dependencies below need to find their cards by
  // position.
  for (const { row, columnId } of added.toSorted((a, b) => a.order - b.order)) placeInColumn(cloud, row, columnId)
  for (const { from, to } of dependencies) {
    // A position outside the list finds no row, and that dependency is passed over while the
    // others are still added.
    const [first, second] = [added[from ?? -1]?.row, added[to ?? -1]?.row]
    if (first && second)
      relations(cloud).add({ projectId: project.id, fromCardId: first.id, toCardId: second.id, type: 'blocks' })
  }
  return project
}
