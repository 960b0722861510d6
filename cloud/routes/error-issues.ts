/*
 * Gives admins the list of collected errors, the detail of one, and a way to set its status and
 * note. Both routes for a single error find the row through the same lookup, which ends in a 404
 * when the id matches none. The list narrows the rows in stages, and the counts are taken from
 * different stages, so moving a filter to another stage changes the numbers beside the list.
 */
import type { AdminErrorIssuePage } from '../../renderer/api/error-issues.ts'
import { errorIssues, toErrorIssue, toErrorIssueDetail, type ErrorIssueRow } from '../people/error-issues.ts'
import { Refusal, type Call, type Routes } from '../server/api.ts'
import { fieldsOf, now, rowsIn } from '../server/input.ts'

const STATUSES = ['open', 'resolved', 'ignored'] as const
const MOST_NOTE = 4000

/** The first of two comes first when this is above zero. */
const SORTS: Record<string, (one: ErrorIssueRow, other: ErrorIssueRow) => number> = {
  lastSeen: (one, other) => one.lastSeenAt.localeCompare(other.lastSeenAt),
  firstSeen: (one, other) => one.firstSeenAt.localeCompare(other.firstSeenAt),
  occurrences: (one, other) => one.occurrenceCount - other.occurrenceCount,
  affectedUsers: (one, other) => one.userIds.length - other.userIds.length,
}

const routes: Routes = (api, cloud) => {
  const oneOf = ({ params }: Call) => {
    const row = errorIssues(cloud).get(params['id'] ?? '')
    if (!row) throw new Refusal(404, 'NOT_FOUND', 'There is no such error.')
    return row
  }

  api.admin.get('/errors', ({ query }): AdminErrorIssuePage => {
    const { status = 'open', source, severity, q = '', sort = '', page, limit = '50' } = query
    const wanted = q.trim().toLowerCase()
    const order = SORTS[sort] ?? SORTS['lastSeen']!
    // Filtered by severity only, because the counts per status must not shrink to the chosen
    // status.
    const all = errorIssues(cloud).filter((row) => !severity || row.severity === severity)
    const ofStatus = all.filter((row) => status === 'all' || row.status === status)
    // The source filter starts here and not in ofStatus, so the counts per source still cover the
    // other sources. The arguments of order are swapped to put the highest first: for 3 and 5
    // occurrences it gives 2, and the 5 leads. Equal rows go by id, which keeps the pages stable.
    const found = ofStatus
      .filter((row) => !source || row.source === source)
      .filter(({ sampleMessage, code, toolId, route }) =>
        [sampleMessage, code, toolId, route].join('\n').toLowerCase().includes(wanted),
      )
      .toSorted((one, other) => order(other, one) || one.id.localeCompare(other.id))
    const { rows, total, page: at } = rowsIn(found, page, limit)
    const sourceCounts: Record<string, number> = {}
    for (const row of ofStatus) sourceCounts[row.source] = (sourceCounts[row.source] ?? 0) + 1
    const count = (one: string) => all.filter((row) => row.status === one).length
    const yesterday = new Date(Date.now() - 86_400_000).toISOString()
    // The reported limit is clamped: "900" becomes 500, "-3" becomes 1, "0" and "abc" become 50.
    return {
      items: rows.map(toErrorIssue),
      total,
      page: at,
      limit: Math.min(500, Math.max(1, Math.trunc(Number(limit)) || 50)),
      statusCounts: { open: count('open'), resolved: count('resolved'), ignored: count('ignored') },
      openSeenLast24h: all.filter((row) => row.status === 'open' && row.lastSeenAt > yesterday).length,
      sourceCounts,
    }
  })
  api.admin.get('/errors/:id', (call) => toErrorIssueDetail(cloud, oneOf(call)))
  api.admin.patch('/errors/:id', (call) => {
    const row = oneOf(call)
    const { status, note } = fieldsOf<ErrorIssueRow>(call.body, { status: STATUSES, note: 'text?' })
    if (note && note.length > MOST_NOTE) throw new Refusal(400, 'INVALID_REQUEST_BODY', 'note is too long.')
    // An absent note leaves the old one; null or mere blanks clear it.
    if (note !== undefined) row.note = note?.trim() || null
    if (status && status !== row.status) {
      const isResolved = status === 'resolved'
      // Leaving resolved clears who and when. Sending the current status again skips this block
      // and keeps both.
      const resolved = { resolvedAt: isResolved ? now() : null, resolvedById: isResolved ? call.user.id : null }
      errorIssues(cloud).change(row.id, { status, regressedAt: null, ...resolved })
    }
    return toErrorIssueDetail(cloud, row)
  })
}
export default routes
