/*
 * Turns the text of an exported project into the payload for the cloud, or into the key of a
 * message. readProjectFile checks the outer shape: a named project, columns and cards.
 * normalizeProjectImport then builds a new object from the fields it names, so unknown ones
 * directly on the project, a column or a card fall away. Details of a card never fail the import;
 * unusable text, priorities and checklists are emptied or left out.
 */
import type { TextKey } from '../../../core/texts.ts'

type Fields = Record<string, unknown>

/** As much as a text field shows without standing still, and far more than the export of a large project. */
export const MOST_CHARACTERS = 10_000_000

/**
 * The one version whose files may have an empty list of columns.
 */
const VERSION_WITHOUT_COLUMNS = 3
const PRIORITIES: unknown[] = ['low', 'medium', 'high']

const isFields = (value: unknown): value is Fields =>
  typeof value === 'object' && value !== null && !Array.isArray(value)
/**
 * An empty list passes; whether it may be empty is decided by the caller.
 */
const areFields = (values: unknown): values is Fields[] => Array.isArray(values) && values.every(isFields)

/**
 * 42 becomes '42' and true becomes 'true', while objects, lists and null become an empty string.
 */
const textOf = (value: unknown): string =>
  typeof value === 'string' ? value : typeof value === 'number' || typeof value === 'boolean' ? `${value}` : ''
/** Left out of the file, it is left out of what is sent. */
const textIfAny = (value: unknown) => (value === undefined || value === null ? undefined : textOf(value))

/**
 * An order of 0 is kept. Only a missing one falls back to the place in the list.
 */
const itemOf = ({ title, done, order }: Fields, at: number) => ({
  title: textOf(title).trim(),
  done: Boolean(done),
  order: order ?? at,
})

/**
 * An empty date turns into undefined, as does a priority outside the list, and JSON leaves
 * undefined fields out.
 */
const cardOf = (card: Fields) => ({
  title: textOf(card['title']).trim(),
  description: textIfAny(card['description']),
  columnIndex: card['columnIndex'],
  order: card['order'],
  status: card['status'],
  checklist: Array.isArray(card['checklist']) ? card['checklist'].filter(isFields).map(itemOf) : undefined,
  startDate: textIfAny(card['startDate']) || undefined,
  dueDate: textIfAny(card['dueDate']) || undefined,
  assigneeEmail: card['assigneeEmail'],
  assigneeEmails: card['assigneeEmails'],
  priority: PRIORITIES.includes(card['priority']) ? card['priority'] : undefined,
})

interface ProjectFile extends Fields {
  project: Fields
  columns: Fields[]
  cards: Fields[]
}

/** Exactly what the cloud takes of an exported project. */
const normalizeProjectImport = ({ project, columns, cards, ...file }: ProjectFile) => ({
  version: file['version'],
  exportedAt: file['exportedAt'],
  exportInfo: file['exportInfo'],
  project: { name: textOf(project['name']).trim() },
  columns: columns.map(({ name }) => ({ name: textOf(name).trim() })),
  cards: cards.map(cardOf),
  dependencies: file['dependencies'],
})

type Read = { payload: ReturnType<typeof normalizeProjectImport> } | { problem: TextKey }

/** Reads what somebody pasted or chose, or says what is wrong with it. */
export function readProjectFile(written: string): Read {
  let file: unknown
  try {
    file = JSON.parse(written)
  } catch {
    return { problem: 'dashboard.importInvalidJson' }
  }
  // Valid JSON can still be null, a number or a list, which could not be taken apart below.
  if (!isFields(file)) return { problem: 'dashboard.importMissingProject' }
  const { project, columns, cards, version } = file
  if (!isFields(project) || !textOf(project['name']).trim() || !areFields(columns))
    return { problem: 'dashboard.importMissingProject' }
  if (!columns.length && version !== VERSION_WITHOUT_COLUMNS) return { problem: 'dashboard.importMissingProject' }
  if (!areFields(cards)) return { problem: 'dashboard.importMissingCards' }
  // The checked values are put in again after the spread, so that the type knows them as checked.
  return { payload: normalizeProjectImport({ ...file, project, columns, cards }) }
}
