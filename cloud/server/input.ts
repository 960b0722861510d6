import { Refusal, type WorkspaceCall } from './api.ts'
import type { Table } from './table.ts'

/** What a field may hold: one of these kinds, or one of the listed texts. A question mark allows null. */
type Kind = 'text' | 'number' | 'flag' | 'texts' | 'record' | 'records'
type Rule = Kind | `${Kind}?` | readonly string[]

const isText = (value: unknown) => typeof value === 'string'
const isRecord = (value: unknown) => typeof value === 'object' && value !== null && !Array.isArray(value)
const CHECKS: Record<Kind, (value: unknown) => boolean> = {
  text: isText,
  number: Number.isFinite,
  flag: (value) => typeof value === 'boolean',
  texts: (value) => Array.isArray(value) && value.every(isText),
  record: isRecord,
  records: (value) => Array.isArray(value) && value.every(isRecord),
}

function fits(value: unknown, rule: Rule) {
  if (typeof rule !== 'string') return isText(value) && rule.includes(value as string)
  if (value === null) return rule.endsWith('?')
  return CHECKS[rule.replace('?', '') as Kind](value)
}

/** The named fields of a body that it has, each checked. Whatever else it brings is left out. */
export function fieldsOf<Row>(body: Record<string, unknown>, rules: { [Field in keyof Row]?: Rule }): Partial<Row> {
  const fields: Record<string, unknown> = {}
  for (const [name, rule] of Object.entries(rules) as [string, Rule][]) {
    const value = body[name]
    if (value === undefined) continue
    if (!fits(value, rule)) throw new Refusal(400, 'INVALID_REQUEST_BODY', `${name} is not valid.`)
    fields[name] = value
  }
  return fields as Partial<Row>
}

/** The records of a list in a body, each with its named fields; nothing when the body has no such list. */
export function recordsOf<Row>(
  body: Record<string, unknown>,
  name: string,
  rules: { [Field in keyof Row]?: Rule },
): Partial<Row>[] | undefined {
  const records = fieldsOf<Record<string, Record<string, unknown>[]>>(body, { [name]: 'records' })[name]
  return records?.map((record) => fieldsOf<Row>(record, rules))
}

/** A row of the workspace; another workspace's is as good as absent. */
export function rowOf<Row extends { id: string; workspaceId: string }>(
  { workspace }: Pick<WorkspaceCall, 'workspace'>,
  table: Table<Row>,
  id: string | undefined,
  code = 'NOT_FOUND',
): Row {
  const row = table.get(id ?? '')
  if (row?.workspaceId !== workspace.id) throw new Refusal(404, code, 'There is no such thing in this workspace.')
  return row
}

export const rowsOf = <Row extends { id: string; workspaceId: string }>(
  { workspace }: Pick<WorkspaceCall, 'workspace'>,
  table: Table<Row>,
) => table.filter(({ workspaceId }) => workspaceId === workspace.id)

/** A row as the program gets it: without the place that its address names already. */
export const bare = <Row extends { workspaceId: string }>({ workspaceId: _, ...row }: Row) => row

/** A text of a body, or nothing. */
export const textOf = (value: unknown) => (typeof value === 'string' ? value.trim() : '')

export const now = () => new Date().toISOString()

/** Sorts the newest row to the front, by one of its times. */
export const newestBy =
  <Time extends string>(time: Time) =>
  (one: Record<Time, string>, other: Record<Time, string>) =>
    other[time].localeCompare(one[time])

/** A whole number that a query names; the standard one when it names none. */
export function numberIn(asked: string | undefined, standard: number) {
  const number = Math.trunc(Number(asked || standard))
  return number >= 0 ? number : standard
}

/** One page of a list, as the program asks for it. Pages count from 1. */
export function rowsIn<Row>(rows: Row[], page: string | number = 1, limit: string | number = 20) {
  const size = Math.min(500, Math.max(1, Math.trunc(Number(limit)) || 20))
  const at = Math.max(1, Math.trunc(Number(page)) || 1)
  const totalPages = Math.max(1, Math.ceil(rows.length / size))
  return { rows: rows.slice((at - 1) * size, at * size), page: at, total: rows.length, totalPages }
}

/** The rows that follow the last one read. When that one has gone, nothing does: the first page would come twice. */
export function rowsAfter<Row extends { id: string }>(rows: Row[], lastId: string | undefined, limit: number) {
  const first = lastId ? rows.findIndex(({ id }) => id === lastId) + 1 || rows.length : 0
  const page = rows.slice(first, first + limit)
  return { page, nextCursor: first + page.length < rows.length ? (page.at(-1)?.id ?? null) : null }
}
