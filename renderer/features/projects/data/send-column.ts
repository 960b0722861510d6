/*
 * Pairs the call that makes a column with a look at the columns of its scope, and hands both to
 * sendOnce for an entry of the outbox.
 */
import {
  createScopeColumn,
  listScopeColumns,
  type ColumnInput,
  type ScopeColumn,
} from '../../../api/project-columns.ts'
import { sendOnce } from '../../../ui/forms/made-once.ts'
import type { Unsent } from '../../../ui/forms/outbox.ts'
import type { ProjectId } from './records.ts'

export interface ColumnPlace extends ProjectId {
  scopeId: string
}

/** Makes a column at the end of a board, and finds out whether it was made. */
export const columnCalls = ({ orgSlug, wsSlug, projectId, scopeId }: ColumnPlace, input: ColumnInput) => {
  const at = [orgSlug, wsSlug, projectId, scopeId] as const
  // The input may be a bare name or an object with one. Only the name tells whether a column is
  // the wanted one; other fields are not compared.
  const name = typeof input === 'string' ? input : input.name
  return {
    make: () => createScopeColumn(...at, input),
    look: { list: () => listScopeColumns(...at), isIt: (column: ScopeColumn) => column.name === name },
  }
}

export default function sendColumn(entry: Unsent<string, ColumnPlace>) {
  const { make, look } = columnCalls(entry.at!, entry.input)
  return sendOnce(entry, make, look)
}
