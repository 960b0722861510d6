/*
 * Groups reported errors into issues by cause and shapes them for the administrators. meetCrash
 * cuts a page's report to size and passes it to meetError, which finds or adds the issue, counts
 * the error on it and stores the single occurrence beside it. Occurrences point to their issue by
 * issueId, and toErrorIssueDetail joins them again with the people and workspaces concerned. Issue
 * rows are changed in place, so the counting relies on the table handing out its own rows.
 */
import type { AdminErrorIssue, AdminErrorIssueDetail, AdminErrorOccurrence } from '../../renderer/api/error-issues.ts'
import { accounts } from '../server/accounts.ts'
import type { Cloud } from '../server/cloud.ts'
import { membershipOf, organizationAt, workspaces } from '../server/directory.ts'
import { newestBy, now, textOf } from '../server/input.ts'

/** Errors that have the same cause. */
export interface ErrorIssueRow {
  id: string
  /** What tells the causes apart. */
  cause: string
  status: 'open' | 'resolved' | 'ignored'
  /** `warning` where an agent helped itself and nobody saw anything. */
  severity: 'error' | 'warning'
  source: string
  code?: string
  sampleMessage: string
  toolId?: string
  route?: string
  /**
   * Counts every error met, also those whose occurrence has been removed since, so it can exceed
   * the number of events shown.
   */
  occurrenceCount: number
  userIds: string[]
  workspaceIds: string[]
  firstSeenAt: string
  lastSeenAt: string
  regressedAt: string | null
  resolvedAt: string | null
  resolvedById: string | null
  note: string | null
}

type Kept = Pick<AdminErrorOccurrence, 'id' | 'createdAt' | 'message' | 'context' | 'stack'> &
  Partial<Pick<AdminErrorOccurrence, 'traceId' | 'route' | 'code'>>

interface OccurrenceRow extends Kept {
  issueId: string
  workspaceId: string | null
  userId: string | null
}

export const errorIssues = (cloud: Cloud) => cloud.table<ErrorIssueRow>('errorIssues')
const occurrences = (cloud: Cloud) => cloud.table<OccurrenceRow>('errorOccurrences')

const MOST_KEPT = 20

export interface MetError {
  source: string
  message: string
  severity?: ErrorIssueRow['severity']
  code?: string
  toolId?: string
  route?: string
  userId?: string | undefined
  workspaceId?: string | undefined
  traceId?: string
  context?: unknown
  stack?: string | null
  createdAt?: string
}

const withOne = (ids: string[], id: string | undefined) => (!id || ids.includes(id) ? ids : [...ids, id])

/** Counts an error to those with the same cause. One that was resolved is open again. */
export function meetError(cloud: Cloud, met: MetError): ErrorIssueRow {
  const { source, message, severity = 'error', code, toolId, route, userId, workspaceId, createdAt = now() } = met
  // Numbers and ids in a message are no other cause.
  const cause = [source, code, toolId, message.replace(/[\da-f-]{8,}|\d+/gi, '#')].join('|')
  // "Card 12 broke" from frontend with code Error gives "frontend|Error||Card # broke"; the
  // missing toolId leaves an empty place. Route and severity are not in the key, so a known issue
  // keeps those of its first error.
  const known = errorIssues(cloud).of('cause', cause)[0]
  const facts = { ...(code && { code }), ...(toolId && { toolId }), ...(route && { route }) }
  // A new issue starts at zero with empty lists, because the lines below count its first error
  // like any later one.
  const issue =
    known ??
    errorIssues(cloud).add({
      cause,
      severity,
      source,
      sampleMessage: message,
      ...facts,
      status: 'open',
      occurrenceCount: 0,
      userIds: [],
      workspaceIds: [],
      firstSeenAt: createdAt,
      lastSeenAt: createdAt,
      regressedAt: null,
      resolvedAt: null,
      resolvedById: null,
      note: null,
    })
  issue.occurrenceCount++
  issue.userIds = withOne(issue.userIds, userId)
  issue.workspaceIds = withOne(issue.workspaceIds, workspaceId)
  // Times are compared as text, which needs one ISO format throughout. An error may come with an
  // older createdAt, which then moves firstSeenAt alone.
  if (createdAt > issue.lastSeenAt) issue.lastSeenAt = createdAt
  if (createdAt < issue.firstSeenAt) issue.firstSeenAt = createdAt
  // An ignored issue stays ignored and goes on counting; only a resolved one comes back.
  if (issue.status === 'resolved') Object.assign(issue, { status: 'open', regressedAt: createdAt })

  const { traceId, context = null, stack = null } = met
  occurrences(cloud).add({
    issueId: issue.id,
    createdAt,
    message,
    context,
    stack,
    ...facts,
    ...(traceId && { traceId }),
    userId: userId ?? null,
    workspaceId: workspaceId ?? null,
  })
  // With 20 kept, a new occurrence makes 21 and the oldest goes. That can be the one just added,
  // if its createdAt lies before all others.
  const kept = occurrences(cloud).of('issueId', issue.id).toSorted(newestBy('createdAt'))
  for (const { id } of kept.slice(MOST_KEPT)) occurrences(cloud).remove(id)
  return issue
}

/** What the page tells of a crash. Who it says to be and where is believed only as far as the session bears it out. */
export function meetCrash(cloud: Cloud, report: Record<string, unknown>, userId: string | undefined) {
  const { kind, message, name, stack, componentStack, route, platform } = report
  const address = textOf(route)
  // "/o/acme/w/default/inbox" gives acme and default. An address that does not match gives
  // neither, and the crash is counted without a workspace.
  const [, orgSlug, wsSlug] = /^\/o\/([^/]+)\/w\/([^/]+)/.exec(address) ?? []
  const organization = orgSlug ? organizationAt(cloud, orgSlug) : undefined
  const place =
    organization && workspaces(cloud).find((row) => row.organizationId === organization.id && row.slug === wsSlug)
  // An empty message becomes "Unknown error", so such crashes with the same name share an issue.
  // The workspace counts only if the person is a member there; otherwise the crash is kept without
  // it.
  meetError(cloud, {
    source: 'frontend',
    message: textOf(message).slice(0, 2000) || 'Unknown error',
    ...(address && { route: address.slice(0, 300) }),
    ...(textOf(name) && { code: textOf(name).slice(0, 120) }),
    userId,
    workspaceId: place && userId && membershipOf(cloud, place.id, userId) ? place.id : undefined,
    stack: textOf(stack).slice(0, 8000) || null,
    context: Object.fromEntries(
      Object.entries({ kind, platform, componentStack })
        .map(([field, value]) => [field, textOf(value).slice(0, 4000)])
        .filter(([, value]) => value),
    ),
  })
}

const personOf = (cloud: Cloud, id: string | null) => {
  const account = id && accounts(cloud).get(id)
  return account ? { id: account.id, name: account.name, email: account.email } : null
}
/**
 * A workspace that is gone keeps its id, with null for a name. A missing id comes back as it is,
 * so callers add their own fallback.
 */
const placeOf = (cloud: Cloud, id: string | null) => id && { id, name: workspaces(cloud).get(id)?.name ?? null }

export function toErrorIssue(row: ErrorIssueRow): AdminErrorIssue {
  // What is named here is held back from the list. A field added to ErrorIssueRow goes out with
  // the rest unless it is named too.
  const { cause: _c, severity: _s, userIds, workspaceIds, resolvedAt: _r, resolvedById: _b, note: _n, ...issue } = row
  return { ...issue, affectedUserCount: userIds.length, affectedWorkspaceCount: workspaceIds.length }
}

/**
 * Accounts that are gone drop out of affectedUsers, so it can be shorter than affectedUserCount,
 * while affectedWorkspaces keeps an entry for each id.
 */
export function toErrorIssueDetail(cloud: Cloud, row: ErrorIssueRow): AdminErrorIssueDetail {
  const resolver = personOf(cloud, row.resolvedById)
  return {
    ...toErrorIssue(row),
    resolvedAt: row.resolvedAt,
    resolvedBy: resolver && { name: resolver.name, email: resolver.email },
    note: row.note,
    affectedWorkspaces: row.workspaceIds.map((id) => placeOf(cloud, id) || { id, name: null }),
    affectedUsers: row.userIds.flatMap((id) => personOf(cloud, id) ?? []),
    events: occurrences(cloud)
      .of('issueId', row.id)
      .toSorted(newestBy('createdAt'))
      .map(({ issueId: _, userId, workspaceId, ...kept }) => ({
        ...kept,
        workspace: placeOf(cloud, workspaceId) || null,
        user: personOf(cloud, userId),
        actor: null,
      })),
  }
}
