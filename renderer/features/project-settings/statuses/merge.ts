import { normalizeProgressStatuses } from '../../../api/progress-status-rules.ts'
import type { ProgressStatus } from '../../../api/progress-statuses.ts'
import { isSame } from '../../../core/is-same.ts'
import { mergeRecord } from '../../../ui/forms/shared-record.ts'

type Statuses = readonly ProgressStatus[]

const FIELDS = ['name', 'color', 'progress', 'isFinal'] as const
const nameOf = (id: string, field: string) => `${field} ${id}`

/** One field for each thing that can be changed: two people at two statuses, or at two fields of one, don't meet. */
const recordOf = (statuses: Statuses): Record<string, unknown> => {
  const whole = normalizeProgressStatuses(statuses)
  const fields = whole.flatMap((status) => FIELDS.map((field) => [nameOf(status.id, field), status[field]] as const))
  return { ids: whole.map(({ id }) => id), ...Object.fromEntries(fields) }
}

const idsOf = (statuses: Statuses) => normalizeProgressStatuses(statuses).map(({ id }) => id)
const among = (ids: readonly string[], others: readonly string[]) => ids.filter((id) => others.includes(id))

/** Whoever only adds or deletes leaves the order that a colleague has given the others. */
function inOrder(ids: readonly string[], mine: readonly string[], own: readonly string[][], theirs: readonly string[]) {
  const before = own.find((one) => isSame(one, theirs)) ?? own[0] ?? []
  if (isSame(theirs, before) || !isSame(among(mine, before), among(before, mine))) return ids
  return [...among(theirs, ids), ...ids.filter((id) => !theirs.includes(id))]
}

/** What was changed in a list, laid over the newest one, as `mergeRecord` does it. */
export function mergeStatuses(mine: Statuses, own: readonly Statuses[], newest: Statuses, isSure: boolean) {
  const merged = mergeRecord(recordOf(mine), own.map(recordOf), recordOf(newest), isSure)
  const ids = inOrder(merged['ids'] as string[], idsOf(mine), own.map(idsOf), idsOf(newest))
  // Somebody else has deleted it, and the person wants their version all the same.
  const back = mine.filter(({ id }) => !ids.includes(id) && FIELDS.some((field) => nameOf(id, field) in merged))
  const known = new Map([...newest, ...mine].map((status) => [status.id, status]))
  const changed = (id: string) => FIELDS.filter((field) => nameOf(id, field) in merged)
  return [...ids, ...back.map(({ id }) => id)].map((id, order): ProgressStatus => ({
    ...known.get(id)!,
    ...Object.fromEntries(changed(id).map((field) => [field, merged[nameOf(id, field)]])),
    order,
  }))
}
