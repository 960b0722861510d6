import { isColour } from '../core/colour.ts'
import { currentLanguage } from '../core/i18n.ts'
import { compareNames } from '../core/names.ts'
import type { ProgressStatus } from './progress-statuses.ts'
import type { ScopeColumn } from './project-columns.ts'

type Statuses = readonly ProgressStatus[]

const STEPS = [
  { id: 'todo', color: '#64748b', progress: 0, isFinal: false, order: 0 },
  { id: 'in-progress', color: '#3b82f6', progress: 50, isFinal: false, order: 1 },
  { id: 'validation', color: '#f59e0b', progress: 80, isFinal: false, order: 2 },
  { id: 'done', color: '#10b981', progress: 100, isFinal: true, order: 3 },
] as const
const named = (names: readonly string[]): Statuses => STEPS.map((step, at) => ({ ...step, name: names[at]! }))

// They become rows of the cloud once somebody edits them, so they are no texts of a screen.
const DEFAULTS = {
  fr: named(['À faire', 'En cours', 'En validation', 'Terminé']),
  en: named(['To do', 'In progress', 'In validation', 'Done']),
}

/** The percentages that are offered with one click. */
export const PROGRESS_PRESETS = [0, 50, 80, 100] as const
export const NO_PROGRESS_STATUSES: Statuses = []

/** At the beginning of a word: "Latest ideas" is no test, and "Inactive" no work in progress. */
const fromWord = (words: string) => new RegExp(String.raw`(?<![\p{L}\p{N}])(${words})`, 'iu')

const COLUMN_STATUS_PATTERNS: readonly [RegExp, (typeof STEPS)[number]['id']][] = [
  [/^(done|termin[eé]|fini|completed|closed|ferm[eé]|livr[eé])$/i, 'done'],
  [fromWord('review|validation|test|qa|recette|approval|approbation'), 'validation'],
  [fromWord('doing|progress|cours|dev|build|actif|active'), 'in-progress'],
  [fromWord('todo|to do|backlog|faire|nouveau|new|planned|planifi[eé]|id[eé]e'), 'todo'],
]

const NO_COLOUR = STEPS[0].color
const asPercentage = (value: unknown) => Math.min(100, Math.max(0, Math.round(Number(value) || 0)))
const newId = () => `status-${Date.now().toString(36)}-${Math.random().toString(36).slice(2, 7).padEnd(5, '0')}`

/** What a workspace has before anybody changes it. */
export const defaultProgressStatuses = (): Statuses => DEFAULTS[currentLanguage()]

/** A new list. An empty one reads as the default statuses. */
export const sortProgressStatuses = (statuses: Statuses): ProgressStatus[] =>
  (statuses.length ? statuses : defaultProgressStatuses()).toSorted(
    (a, b) => a.order - b.order || a.progress - b.progress || compareNames(a.name, b.name),
  )

/** The list as it may be saved: whole records, in their order. */
export const normalizeProgressStatuses = (statuses: Statuses): ProgressStatus[] =>
  sortProgressStatuses(statuses).map((status, order) => ({
    id: status.id || `status-${order}`,
    name: status.name?.trim() ?? '',
    color: isColour(status.color) ? status.color : (STEPS[order]?.color ?? NO_COLOUR),
    progress: asPercentage(status.progress),
    isFinal: Boolean(status.isFinal),
    order,
  }))

/** One more status, to stand at the end of the list. */
export function createProgressStatus(statuses: Statuses, name: string): ProgressStatus {
  const sorted = sortProgressStatuses(statuses)
  const progress = asPercentage(sorted.at(-1)!.progress)
  return { id: newId(), name, color: '#38bdf8', progress, isFinal: false, order: sorted.length }
}

/** The earlier one when two are equally near. */
const nearestStatus = (sorted: Statuses, progress: number) =>
  sorted.reduce((nearest, status) =>
    Math.abs(status.progress - progress) < Math.abs(nearest.progress - progress) ? status : nearest,
  )

/** A status for a percentage that none has yet. The caller saves the whole list. */
export function insertStatusAtProgress(statuses: Statuses, percentage: number) {
  const progress = asPercentage(percentage)
  const sorted = sortProgressStatuses(statuses)
  const { color } = nearestStatus(sorted, progress)
  const next = sorted.findIndex((status) => status.progress > progress)
  const order = next < 0 ? sorted.length : next
  const created: ProgressStatus = {
    id: newId(),
    name: `${progress}%`,
    color,
    progress,
    isFinal: progress === 100,
    order,
  }
  return { created, statuses: sorted.toSpliced(order, 0, created).map((status, at) => ({ ...status, order: at })) }
}

export const isFinalStatus = ({ isFinal, progress }: ProgressStatus) => isFinal || progress >= 100

type NamedColumn = Pick<ScopeColumn, 'name' | 'progressStatusId'>

/** The status that a column is linked to, else the one that its name tells of. */
function toldStatus(sorted: Statuses, column: NamedColumn): ProgressStatus | undefined {
  const linked = sorted.find(({ id }) => id === column.progressStatusId)
  if (linked) return linked
  const told = COLUMN_STATUS_PATTERNS.find(([pattern]) => pattern.test(column.name?.trim() ?? ''))?.[1]
  if (!told) return undefined
  const { progress } = STEPS.find(({ id }) => id === told)!
  return sorted.find(({ id }) => id === told) ?? nearestStatus(sorted, progress)
}

/**
 * What a column stands for: what its link or its name tells, else the status at the same distance along the board. In
 * the last place work is done only if none of the board's `columns` is told to be for that: "On hold" may stand behind it.
 */
export function statusForColumn(
  statuses: Statuses,
  column: NamedColumn,
  columnCount: number,
  position: number,
  columns: readonly NamedColumn[] = [],
): ProgressStatus {
  const sorted = sortProgressStatuses(statuses)
  const told = toldStatus(sorted, column)
  if (told) return told
  const along = columnCount > 1 ? position / (columnCount - 1) : 0
  const placed = sorted[Math.min(sorted.length - 1, Math.max(0, Math.round(along * (sorted.length - 1))))]!
  const isDone = (status: ProgressStatus | undefined) => status !== undefined && isFinalStatus(status)
  const finalAt = isDone(placed) ? columns.findIndex((other) => isDone(toldStatus(sorted, other))) : -1
  if (finalAt < 0) return placed
  const open = sorted.filter((status) => !isFinalStatus(status))
  return (position > finalAt ? open[0] : open.at(-1)) ?? placed
}

/** The columns in which work is done. */
export const finalColumnIds = (columns: readonly ScopeColumn[], statuses: Statuses): ReadonlySet<string> =>
  new Set(
    columns
      .toSorted((a, b) => a.order - b.order)
      .filter((column, at, sorted) => isFinalStatus(statusForColumn(statuses, column, sorted.length, at, sorted)))
      .map(({ id }) => id),
  )

/** The colour of a status, which people choose, as a tint. */
export function statusColorWithAlpha(color: string, alpha: number): string {
  const digits = (isColour(color) ? color : NO_COLOUR).slice(1)
  const channels = [0, 2, 4].map((at) => Number.parseInt(digits.slice(at, at + 2), 16))
  return `rgba(${channels.join(',')},${alpha})`
}
