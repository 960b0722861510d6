import { callJson, callJsonOrNull, path, query } from './client.ts'

/** An error that people or agents met, with everything that had the same cause. */
export interface AdminErrorIssue {
  id: string
  /** `open`, `resolved` or `ignored`. */
  status: string
  source: string
  code?: string
  sampleMessage: string
  toolId?: string
  route?: string
  occurrenceCount: number
  affectedUserCount: number
  affectedWorkspaceCount: number
  firstSeenAt: string
  lastSeenAt: string
  /** It was resolved, and has come back. */
  regressedAt: string | null
}

interface Person {
  name: string
  email: string
}

export interface AdminErrorOccurrence {
  id: string
  createdAt: string
  /** Its name is null once it is deleted. */
  workspace: { id: string; name: string | null } | null
  user: (Person & { id: string }) | null
  actor: Person | null
  message: string
  traceId?: string
  route?: string
  code?: string
  context: unknown
  stack: string | null
}

export interface AdminErrorIssueDetail extends AdminErrorIssue {
  resolvedAt: string | null
  resolvedBy: Person | null
  note: string | null
  affectedWorkspaces: { id: string; name: string | null }[]
  affectedUsers: (Person & { id: string })[]
  /** Those that were kept. */
  events: AdminErrorOccurrence[]
}

export interface AdminErrorIssuePage {
  items: AdminErrorIssue[]
  total: number
  page: number
  limit: number
  statusCounts: Record<'open' | 'resolved' | 'ignored', number>
  openSeenLast24h: number
  sourceCounts: Record<string, number>
}

export interface AdminErrorIssueFilters {
  status?: string
  source?: string
  severity?: string
  q?: string
  sort?: string
  page?: number
  limit?: number
}

export const listAdminErrorIssues = (filters: AdminErrorIssueFilters = {}, signal?: AbortSignal) => {
  const { status, source, severity, q, sort, page, limit } = filters
  const address = '/admin/errors' + query({ status, source, severity, q: q?.trim(), sort, page, limit })
  return callJson<AdminErrorIssuePage>('GET', address, 'admin.errors.loadError', { signal, lists: ['items'] })
}

export const fetchAdminErrorIssue = (issueId: string, signal?: AbortSignal) =>
  callJson<AdminErrorIssueDetail>('GET', path`/admin/errors/${issueId}`, 'admin.errors.detailLoadError', {
    signal,
    lists: ['affectedWorkspaces', 'affectedUsers', 'events'],
  })

/** Answers with the issue, as much of it as the cloud likes to say. */
export const updateAdminErrorIssue = (issueId: string, changes: { status: string } | { note: string | null }) =>
  callJsonOrNull<Partial<AdminErrorIssueDetail>>('PATCH', path`/admin/errors/${issueId}`, 'admin.errors.updateError', {
    json: changes,
  })
