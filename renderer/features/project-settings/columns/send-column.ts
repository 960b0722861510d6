import { createScopeColumn, listScopeColumns } from '../../../api/project-columns.ts'
import { sendOnce } from '../../../ui/forms/made-once.ts'
import type { Unsent } from '../../../ui/forms/outbox.ts'
import { statusAt } from '../statuses/progress.ts'

export interface TypedColumn {
  name: string
  /** Null leaves it to the column's name and place. */
  percentage: number | null
}
export interface ColumnPlace {
  orgSlug: string
  wsSlug: string
  projectId: string
  scopeId: string
}

export default async function sendColumn(entry: Unsent<TypedColumn, ColumnPlace>) {
  const { name, percentage } = entry.input
  const { orgSlug, wsSlug, projectId, scopeId } = entry.at!
  const at = [orgSlug, wsSlug, projectId] as const
  const status = percentage === null ? undefined : await statusAt(at, percentage)
  const input = { name, ...(status && { progressStatusId: status.id }) }
  return sendOnce(entry, () => createScopeColumn(...at, scopeId, input), {
    list: () => listScopeColumns(...at, scopeId),
    isIt: (column) => column.name === name,
  })
}
