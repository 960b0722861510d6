/*
 * Turns cards into CSV text and builds the dated file name for an export. Lookup maps are made
 * once from the columns, placements and members, then each card becomes one row whose cells follow
 * the order of the header. Free text passes through quoted, which also defuses formulas by way of
 * plain.
 */
import type { Card, CardAssignee } from '../../../api/cards.ts'
import type { ScopeColumn } from '../../../api/project-columns.ts'
import type { ProjectMember } from '../../../api/projects.ts'
import type { ScopeTask } from '../../../api/scopes.ts'
import type { Translate } from '../../../core/i18n.ts'

/** A spreadsheet would run these as a formula, whoever wrote them. */
const FORMULA = /^[=+\-@\t\r]/
/**
 * A leading apostrophe makes a spreadsheet read the cell as text: =1 becomes '=1.
 */
const plain = (cell: string) => (FORMULA.test(cell) ? `'${cell}` : cell)
/**
 * The formula check has to come before the wrapping, since afterwards the first character would be
 * a quote. Inner quotes are doubled, as CSV asks: Say "hi" becomes "Say ""hi""".
 */
const quoted = (cell: string) => `"${plain(cell).replaceAll('"', '""')}"`

interface Exported {
  cards: readonly Card[]
  members: readonly ProjectMember[]
  /** Those of the open board, by which a card's status is told. */
  columns: readonly ScopeColumn[]
  scopeTasks: readonly ScopeTask[]
}

/** The cards as a table that spreadsheets open. */
export function cardsToCsv({ cards, members, columns, scopeTasks }: Exported, t: Translate): string {
  const columnNames = new Map(columns.map(({ id, name }) => [id, name]))
  // A card without a placement, or placed in a column that is not among these, ends up with an
  // empty status.
  const statuses = new Map(scopeTasks.map(({ taskId, columnId }) => [taskId, columnNames.get(columnId ?? '')]))
  const names = new Map(members.map(({ userId, name, email }) => [userId, name || email]))
  // The current member name comes first; then what the assignee entry itself carries, down to the
  // bare id.
  const nameOf = ({ userId, name, email }: CardAssignee) => names.get(userId) ?? (name || email || userId)
  // The single assigneeId counts only when the list is empty, and an id that no member has gives
  // an empty cell.
  const assigneesOf = ({ assignees, assigneeId }: Card) =>
    assignees.length ? assignees.map(nameOf).join(', ') : ((assigneeId && names.get(assigneeId)) ?? '')

  const header = [
    t('export.csv.title'),
    t('export.csv.description'),
    t('export.csv.status'),
    t('export.csv.priority'),
    t('export.csv.startDate'),
    t('export.csv.dueDate'),
    t('export.csv.assignee'),
    t('export.csv.checklist'),
    t('export.csv.comments'),
    t('export.csv.attachments'),
    t('export.csv.archived'),
    t('export.csv.createdAt'),
    t('export.csv.updatedAt'),
  ]
  const rows = cards.map((card) => {
    // Older cards have none at all.
    const checklist = card.checklist as Card['checklist'] | undefined
    return [
      quoted(card.title),
      quoted(card.description ?? ''),
      quoted(statuses.get(card.id) ?? ''),
      card.priority ?? '',
      plain(card.startDate ?? ''),
      plain(card.dueDate ?? ''),
      quoted(assigneesOf(card)),
      checklist ? `${checklist.filter(({ done }) => done).length}/${checklist.length}` : '',
      card.commentCount ?? 0,
      card.attachmentCount ?? 0,
      t(card.archived ? 'common.yes' : 'common.no'),
      card.createdAt.slice(0, 10),
      card.updatedAt.slice(0, 10),
    ]
  })
  // The byte order mark tells spreadsheets that the text is UTF-8, so that accented letters
  // survive.
  return '\uFEFF' + [header, ...rows].map((row) => row.join(',')).join('\n')
}

/** The name of an export, with nothing in it that a file system refuses. */
export const exportName = (projectName: string, end: string) =>
  `${projectName.replaceAll(/[^A-Za-z0-9_-]/g, '-')}-${new Date().toISOString().slice(0, 10)}.${end}`
