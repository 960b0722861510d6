/*
 * Sends a column that was typed earlier and kept as an unsent entry, settling its status before
 * the column itself is made.
 */
import { sendOnce } from '../../../ui/forms/made-once.ts'
import type { Unsent } from '../../../ui/forms/outbox.ts'
import { columnCalls, type ColumnPlace } from '../../projects/public.ts'
import { statusAt } from '../statuses/progress.ts'

export interface TypedColumn {
  name: string
  /** Null leaves it to the column's name and place. */
  percentage: number | null
}

export default async function sendColumn(entry: Unsent<TypedColumn, ColumnPlace>) {
  const { name, percentage } = entry.input
  const at = entry.at!
  // Without a percentage no status id is sent at all, and the name and place decide.
  const status = percentage === null ? undefined : await statusAt([at.orgSlug, at.wsSlug, at.projectId], percentage)
  const { make, look } = columnCalls(at, { name, ...(status && { progressStatusId: status.id }) })
  return sendOnce(entry, make, look)
}
