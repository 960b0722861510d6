/*
 * Reads and changes the columns of a board, either for a whole project or for one scope in it.
 * Every call builds its address from the organisation, the workspace and the project, and scope
 * calls add the scope. Both listing calls pass their rows through `toldColumn`, so a colour that
 * is not plain hexadecimal never gets from them to a screen. Each call names its own error text.
 */
import { isColour } from '../core/colour.ts'
import { call, callJson, callList, workspaceApiPath, query } from './client.ts'

/** A status column of a scope's board. */
export interface ScopeColumn {
  id: string
  scopeId: string
  projectId: string
  name: string
  /**
   * `finalColumnIds` sorts by this before it counts positions, so rows may come in any order
   * there.
   */
  order: number
  /** "#" and six hexadecimal digits. */
  color?: string | null
  wipLimit?: number | null
  /** The progress status that the column stands for. */
  progressStatusId?: string | null
}

/**
 * A column as all screens read it. Its colour goes into their styles, where other words could load a picture from
 * anywhere, and tell its owner who has the board open.
 */
export const toldColumn = (column: ScopeColumn): ScopeColumn =>
  column.color && !isColour(column.color) ? { ...column, color: null } : column

/**
 * A bare string is short for a column with nothing but a name.
 */
export type ColumnInput = string | (Partial<Omit<ScopeColumn, 'name'>> & { name: string })
/**
 * "Done" becomes `{ name: 'Done' }`, while an object goes out as it is.
 */
const columnBody = (input: ColumnInput) => (typeof input === 'string' ? { name: input } : input)

export const listProjectColumns = async (orgSlug: string, wsSlug: string, projectId: string) => {
  const address = workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/columns`
  return (await callList<ScopeColumn>('GET', address, 'api.columns.fetchError')).map(toldColumn)
}

export const createProjectColumn = (orgSlug: string, wsSlug: string, projectId: string, input: ColumnInput) =>
  callJson<ScopeColumn>(
    'POST',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/columns`,
    'api.columns.createError',
    { json: columnBody(input) },
  )

/**
 * Sends all the names in one request, in the order given, and answers with a list of columns.
 */
export const setupProjectColumns = (orgSlug: string, wsSlug: string, projectId: string, names: readonly string[]) =>
  callList<ScopeColumn>(
    'POST',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/columns/setup`,
    'api.columns.createError',
    { json: { names } },
  )

/**
 * `changes` is the whole body, so callers pass just the fields that are to change.
 */
export const updateProjectColumn = (
  orgSlug: string,
  wsSlug: string,
  projectId: string,
  columnId: string,
  changes: Partial<ScopeColumn>,
) =>
  callJson<ScopeColumn>(
    'PATCH',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/columns/${columnId}`,
    'api.columns.updateError',
    { json: changes },
  )

/**
 * The column that takes over the cards travels in the query string, not in a body. The default
 * `{}` lets callers leave the last argument out.
 */
export const deleteProjectColumn = (
  orgSlug: string,
  wsSlug: string,
  projectId: string,
  columnId: string,
  { moveCardsTo }: { moveCardsTo?: string | undefined } = {},
) =>
  call(
    'DELETE',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/columns/${columnId}` + query({ moveCardsTo }),
    'api.columns.deleteError',
  )

export const listScopeColumns = async (orgSlug: string, wsSlug: string, projectId: string, scopeId: string) => {
  const address = workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/scopes/${scopeId}/columns`
  return (await callList<ScopeColumn>('GET', address, 'api.scopes.fetchColumnsError')).map(toldColumn)
}

export const createScopeColumn = (
  orgSlug: string,
  wsSlug: string,
  projectId: string,
  scopeId: string,
  input: ColumnInput,
) =>
  callJson<ScopeColumn>(
    'POST',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/scopes/${scopeId}/columns`,
    'api.columns.createError',
    { json: columnBody(input) },
  )

/**
 * The array's own sequence says where each column goes; no `order` numbers are sent.
 */
export const reorderScopeColumns = (
  orgSlug: string,
  wsSlug: string,
  projectId: string,
  scopeId: string,
  columnIds: readonly string[],
) =>
  callList<ScopeColumn>(
    'PATCH',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/scopes/${scopeId}/columns/reorder`,
    'api.columns.reorderError',
    { json: { columnIds } },
  )
