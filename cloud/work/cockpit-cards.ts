/*
 * Works out the figures of the cockpit widgets from cards and their events, anew on each call.
 * Every report starts from readableCards, by way of openCards or finishedCards, so the widgets
 * agree on what counts and show no card of a project that the member cannot open. Days and times
 * are compared as ISO text, which sorts as the dates do. The helpers for days and percentiles are
 * shared, and percentile needs a list that ascending has put in order.
 */
import type {
  AgingWipReport,
  CalendarReport,
  CycleScatterReport,
  DueDateLoadReport,
  DuePriority,
  MyDayReport,
  StaleCardsReport,
  ThroughputReport,
  WorkloadReport,
} from '../../renderer/api/cockpit-data.ts'
import { decisions } from '../pilotage/pilotage.ts'
import { events } from '../projects/card-talk.ts'
import { cards, type CardRow } from '../projects/cards.ts'
import { projectsFor } from '../projects/projects.ts'
import { columns, scopeTasks } from '../projects/scopes.ts'
import { accounts } from '../server/accounts.ts'
import type { WorkspaceCall } from '../server/api.ts'
import { progressOf } from './card-status.ts'
import { DAY_MS, dayOf } from './measures.ts'

const today = () => dayOf(Date.now())
/**
 * Date.parse reads a bare day as midnight UTC. A negative count goes back, which the search for a
 * Monday relies on.
 */
const addDays = (day: string, days: number) => dayOf(Date.parse(day) + days * DAY_MS)
/** With one decimal. */
const rounded = (value: number) => Math.round(value * 10) / 10
/**
 * An end before its start gives 0 instead of a negative age; 36 hours give 1.5.
 */
const daysBetween = (from: string, until: string) =>
  Math.max(0, rounded((Date.parse(until) - Date.parse(from)) / DAY_MS))

/** The value below which this part of a sorted list lies, 0 for an empty one. */
const percentile = (sorted: readonly number[], part: number) =>
  sorted[Math.min(sorted.length - 1, Math.ceil(sorted.length * part) - 1)] ?? 0
/**
 * The comparison is needed because the default order compares numbers as text and would put 10
 * before 9. The list passed in stays as it was.
 */
const ascending = (numbers: number[]) => numbers.toSorted((one, other) => one - other)

/** The cards that the member may open, with the name of their project; no subtasks. */
export function readableCards({ cloud, workspace, user }: WorkspaceCall) {
  // These names also decide on access: a card whose project is not among them is dropped below.
  const names = new Map(projectsFor(cloud, workspace.id, user.id).map(({ id, name }) => [id, name]))
  return cards(cloud)
    .filter(({ parentTaskId }) => !parentTaskId)
    .flatMap((card) => {
      const projectName = names.get(card.projectId)
      // Compared with undefined, so that a project with an empty name would keep its cards.
      return projectName === undefined ? [] : [{ ...card, projectName }]
    })
}

/**
 * An archived card leaves this list whatever its status, whereas finishedCards keeps archived
 * ones.
 */
export const openCards = (call: WorkspaceCall) =>
  readableCards(call).filter(({ archived, status }) => !archived && status !== 'done' && status !== 'cancelled')

/** The finished cards, put away or not. One ended when its status changed last. */
export function finishedCards(call: WorkspaceCall) {
  // Holds the latest status change of each card. The events may come in any order, since a time
  // replaces only an earlier one.
  const ends = new Map<string | null, string>()
  for (const { cardId, createdAt } of events(call.cloud).filter(({ type }) => type === 'task_status_changed'))
    if (createdAt > (ends.get(cardId) ?? '')) ends.set(cardId, createdAt)
  // The earliest end comes first. cycleScatter keeps this order, so its last point is the card
  // that ended most recently.
  return readableCards(call)
    .filter(({ status }) => status === 'done')
    .map((card) => {
      // A card can be done without any such event; its last change then stands for the end.
      const completedAt = ends.get(card.id) ?? card.updatedAt
      return { ...card, completedAt, cycleDays: daysBetween(card.createdAt, completedAt) }
    })
    .toSorted((one, other) => one.completedAt.localeCompare(other.completedAt))
}

/**
 * Only the day counts, so a card due today is not overdue yet, and one without a date never is.
 */
const isOverdue = ({ dueDate }: Pick<CardRow, 'dueDate'>) => Boolean(dueDate && dueDate.slice(0, 10) < today())
/**
 * A card without a date would sort first, but myDay has dropped those before it sorts.
 */
const byDueDate = (one: CardRow, other: CardRow) => (one.dueDate ?? '').localeCompare(other.dueDate ?? '')

const SOON_DAYS = 7
export function myDay(call: WorkspaceCall): MyDayReport {
  // This day still counts. There is no lower bound, so everything overdue is listed too.
  const last = addDays(today(), SOON_DAYS)
  const own = openCards(call)
    .filter(({ assigneeIds, dueDate }) => assigneeIds.includes(call.user.id) && dueDate && dueDate.slice(0, 10) <= last)
    .toSorted(byDueDate)
    .map((card) => {
      const { id, title, projectId, projectName } = card
      const dueDate = card.dueDate!.slice(0, 10)
      // If today is the 10th, the 9th is overdue, the 10th is today, and the 11th to the 17th are
      // soon.
      const bucket = isOverdue(card) ? 'overdue' : dueDate === today() ? 'today' : 'soon'
      return { id, title, projectId, projectName, dueDate, bucket } as const
    })
  const count = (bucket: string) => own.filter((card) => card.bucket === bucket).length
  // The decisions are all those still proposed in the workspace, while the cards are only the
  // member's own.
  return {
    counts: { overdue: count('overdue'), today: count('today') },
    cards: own,
    decisions: decisions(call.cloud)
      .filter(({ workspaceId, status }) => workspaceId === call.workspace.id && status === 'proposed')
      .map(({ id, title }) => ({ id, title })),
  }
}

const WEEKS = 12
export function throughput(call: WorkspaceCall): ThroughputReport {
  // getUTCDay starts with Sunday as 0; adding 6 modulo 7 makes Monday 0 and Sunday 6. On a
  // Wednesday 3 becomes 2, and two days back is Monday.
  const monday = addDays(today(), -((new Date().getUTCDay() + 6) % 7))
  // The first week starts 77 days before this Monday and the last one on it, so the running week
  // is the twelfth.
  const weekStarts = Array.from({ length: WEEKS }, (_, at) => addDays(monday, 7 * (at - WEEKS + 1)))
  const finished = finishedCards(call).filter(({ completedAt }) => completedAt >= weekStarts[0]!)
  // A week includes its own start but not the next one, so no card counts twice. The last week has
  // no successor, and '9999' sorts after any date of today.
  const weeks = weekStarts.map((weekStart, at) => ({
    weekStart,
    completed: finished.filter(
      ({ completedAt }) => completedAt >= weekStart && completedAt < (weekStarts[at + 1] ?? '9999'),
    ).length,
  }))
  // For cycles of 1, 2, 5 and 9 days the median is 2, as ceil(4 × 0.5) − 1 picks index 1, and p75
  // is 5 at index 2. Nothing is averaged between neighbours.
  const cycles = ascending(finished.map(({ cycleDays }) => cycleDays))
  return {
    weeks,
    totalCompleted: finished.length,
    avgPerWeek: rounded(finished.length / WEEKS),
    medianCycleDays: percentile(cycles, 0.5),
    p75CycleDays: percentile(cycles, 0.75),
  }
}

const STEPS = ['todo', 'in_progress', 'in_review'] as const

/** How far a card has come, by its column where it has one. */
function stepsOf({ cloud }: WorkspaceCall) {
  // Built once for all cards, so that the returned function finds the column of each without a new
  // search.
  const places = new Map(
    scopeTasks(cloud)
      .all()
      .map(({ taskId, columnId }) => [taskId, columnId]),
  )
  return ({ id, status }: CardRow): (typeof STEPS)[number] => {
    // Without a place or a column the progress is 0, and the status of the card alone decides.
    const column = columns(cloud).get(places.get(id) ?? '')
    const progress = column ? progressOf(cloud, column).progress : 0
    // Progress of 80 is in review and 79 in progress; at 0 a card is still in progress if its own
    // status says so.
    if (progress >= 80) return 'in_review'
    return progress > 0 || status === 'in_progress' ? 'in_progress' : 'todo'
  }
}

const BASE_DAYS = 90
export function agingWip(call: WorkspaceCall): AgingWipReport {
  const now = new Date().toISOString()
  const stepOf = stepsOf(call)
  // The oldest card comes first, which maxAge below relies on.
  const open = openCards(call)
    .map((card) => ({
      id: card.id,
      title: card.title,
      projectName: card.projectName,
      status: stepOf(card),
      ageDays: daysBetween(card.createdAt, now),
    }))
    .toSorted((one, other) => other.ageDays - one.ageDays)
  const since = dayOf(Date.now() - BASE_DAYS * DAY_MS)
  const cycles = ascending(
    finishedCards(call).flatMap(({ completedAt, cycleDays }) => (completedAt >= since ? cycleDays : [])),
  )
  // Ten cycles of 1 to 10 days give 9, as ceil(8.5) − 1 picks index 8, so an open card of 9.1 days
  // is breaching. With no finished cards this is 0 and every older card would breach, hence the
  // check of the length below.
  const p85 = percentile(cycles, 0.85)
  return {
    lanes: STEPS.map((status) => ({ status, count: open.filter((card) => card.status === status).length })),
    cards: open,
    p50: percentile(cycles, 0.5),
    p85,
    sampleSize: cycles.length,
    maxAge: open[0]?.ageDays ?? 0,
    totalOpen: open.length,
    breaching: cycles.length ? open.filter(({ ageDays }) => ageDays > p85).length : 0,
  }
}

export function cycleScatter(call: WorkspaceCall, windowDays: number): CycleScatterReport {
  const since = new Date(Date.now() - windowDays * DAY_MS).toISOString()
  const points = finishedCards(call)
    .filter(({ completedAt }) => completedAt >= since)
    .map(({ id, title, projectName, completedAt, cycleDays }) => ({ id, title, projectName, completedAt, cycleDays }))
  const cycles = ascending(points.map(({ cycleDays }) => cycleDays))
  // The points are measured against themselves, so an empty window gives 0 breaching without a
  // check of its own.
  const p85 = percentile(cycles, 0.85)
  return {
    windowDays,
    points,
    p50: percentile(cycles, 0.5),
    p85,
    maxCycle: cycles.at(-1) ?? 0,
    total: points.length,
    breaching: cycles.filter((days) => days > p85).length,
  }
}

const priorityOf = ({ priority }: CardRow): DuePriority => priority ?? 'none'

export function dueDateLoad(call: WorkspaceCall, horizonDays: number): DueDateLoadReport {
  const open = openCards(call)
  const days = Array.from({ length: horizonDays }, (_, at) => ({
    date: addDays(today(), at),
    high: 0,
    medium: 0,
    low: 0,
    none: 0,
  }))
  // The map holds the same objects as the list, so counting through it fills the rows that are
  // returned.
  const byDate = new Map(days.map((day) => [day.date, day]))
  let totalDue = 0
  for (const card of open) {
    // Overdue cards, those beyond the horizon and those without a date find no row, and so stay
    // out of totalDue.
    const day = byDate.get(card.dueDate?.slice(0, 10) ?? '')
    if (!day) continue
    // The priority is the name of the counter. A new priority needs its own 0 in the rows above,
    // or the count becomes NaN.
    day[priorityOf(card)]++
    totalDue++
  }
  return {
    horizonDays,
    totalDue,
    overdue: open.filter(isOverdue).length,
    avgPerDay: horizonDays ? rounded(totalDue / horizonDays) : 0,
    days,
  }
}

/** The six weeks that the month is shown in. */
export function calendar(call: WorkspaceCall, month = today().slice(0, 7)): CalendarReport {
  // A month that is malformed or out of range, such as a thirteenth, gives way to the current one.
  const first = `${/^\d{4}-(0[1-9]|1[0-2])$/.test(month) ? month : today().slice(0, 7)}-01`
  const from = addDays(first, -((new Date(first).getUTCDay() + 6) % 7))
  // The first day after the window. 42 days are enough for any month, as at most 6 days before the
  // first and 31 in the month make 37.
  const until = addDays(from, 42)
  const open = openCards(call)
  // A card without a date gets an empty text, which sorts before the window and is filtered out.
  const entries = open
    .map((card) => ({ card, date: card.dueDate?.slice(0, 10) ?? '' }))
    .filter(({ date }) => date >= from && date < until)
    .toSorted((one, other) => one.date.localeCompare(other.date))
    .map(({ card, date }) => ({
      id: card.id,
      date,
      title: card.title,
      priority: priorityOf(card),
      projectId: card.projectId,
      projectName: card.projectName,
    }))
  // Overdue counts all open cards, also those due before the window.
  return { today: today(), overdue: open.filter(isOverdue).length, totalInWindow: entries.length, entries }
}

export function workload(call: WorkspaceCall, limit: number): WorkloadReport {
  const open = openCards(call)
  const carried = new Map<string, number>()
  // A card with two assignees counts for both, so the members' figures may add up to more than
  // totalOpen.
  for (const id of open.flatMap(({ assigneeIds }) => assigneeIds)) carried.set(id, (carried.get(id) ?? 0) + 1)
  return {
    limit,
    totalOpen: open.length,
    unassigned: open.filter(({ assigneeIds }) => assigneeIds.length === 0).length,
    members: [...carried]
      .flatMap(([userId, wip]) => {
        // Agents and ids without an account are left out of the members, yet their cards are not
        // counted as unassigned.
        const person = accounts(call.cloud).get(userId)
        return person && !person.isAgent ? [{ userId, name: person.name, wip, over: wip > limit }] : []
      })
      .toSorted((one, other) => other.wip - one.wip || one.name.localeCompare(other.name)),
  }
}

const STALE_LISTED = 50
export function staleCards(call: WorkspaceCall, thresholdDays: number): StaleCardsReport {
  const now = Date.now()
  // Only full days count: six days and 23 hours are 6, which a threshold of 7 leaves out.
  const stale = openCards(call)
    .map((card) => ({ card, daysStale: Math.floor((now - Date.parse(card.updatedAt)) / DAY_MS) }))
    .filter(({ daysStale }) => daysStale >= thresholdDays)
    .toSorted((one, other) => other.daysStale - one.daysStale)
  // The total is taken before the list is cut, so it can be higher than the number of cards
  // returned.
  return {
    thresholdDays,
    total: stale.length,
    cards: stale.slice(0, STALE_LISTED).map(({ card: { id, title, projectId, projectName }, daysStale }) => ({
      id,
      title,
      projectId,
      projectName,
      daysStale,
    })),
  }
}
