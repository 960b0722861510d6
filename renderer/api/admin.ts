/*
 * Reads and changes what the administration console shows, one function for each request. A
 * function builds its address with `path` and `query`, hands it to a helper of the client with the
 * message key for a failure, and names the lists and records it expects in the reply. Parts that a
 * reply may lack are filled in, either by the `plain` option or afterwards by fillParts, so that
 * screens can read nested values without checking each level. No state is kept between calls;
 * where a signal is accepted, it is passed on for cancelling.
 */
import { text } from '../core/i18n.ts'
import type {
  AdminAgentStats,
  AdminAiActivityDetail,
  AdminAiActivityPage,
  AdminAlert,
  AdminCapabilityGaps,
  AdminContextIntelligence,
  AdminGrowthStats,
  AdminOnboardingFunnel,
  AdminOrganizationDetail,
  AdminOrganizationListItem,
  AdminPage,
  AdminRankings,
  AdminSecurityStats,
  AdminSiteStats,
  AdminStats,
  AdminUsageStats,
  AdminUserDetail,
  AdminUserSummary,
  AdminWorkspaceDetail,
  AdminWorkspaceListItem,
  AdminWorkspaceSupportSummary,
  AiActivityKind,
  AiModelCatalog,
  AiModelCatalogEntry,
  AuditLogEntry,
  WorkspaceHealth,
} from './admin-records.ts'
import { call, callJson, callJsonOrNull, path, query, readIfAny } from './client.ts'
import { fillParts } from './plain-parts.ts'

/** The days of a report, each end open when it is left out. */
type Day = string | undefined

/** Another period, or another letter of a search: what is no longer waited for is cancelled. */
interface Cancelling {
  /**
   * Undefined is spelled out so that a caller can hand on a signal it may not have, also under
   * exactOptionalPropertyTypes.
   */
  signal?: AbortSignal | undefined
}

export const getAdminStats = () => callJson<AdminStats>('GET', '/admin/stats', 'api.admin.fetchStatsError')

/** What it doesn't tell is shown as unknown beside the rest. */
export async function getAdminSiteStats(from?: Day, to?: Day, { signal }: Cancelling = {}) {
  const address = '/admin/stats/site' + query({ from, to })
  // Dots lead into nested parts, and a closing question mark allows a list to be absent. Only
  // acquisition.byLandingPage has one, because acquisition as a whole may be missing.
  const stats = await callJson<AdminSiteStats>('GET', address, 'api.admin.fetchSiteMetricsError', {
    lists: [
      'series.pageViewsByDay',
      'series.uniqueVisitorsByDay',
      'series.appClicksByDay',
      'series.completedRegistrationsByDay',
      'webVitals.byPath',
      'breakdowns.pageTypeBreakdown',
      'breakdowns.localeBreakdown',
      'breakdowns.referrerBreakdown',
      'breakdowns.utmCampaignBreakdown',
      'leaderboards.topPages',
      'leaderboards.topCtas',
      'leaderboards.topLandingPagesToAppClicks',
      'leaderboards.topSourcesToRegistrations',
      'acquisition.byLandingPage?',
    ],
    plain: { summary: {} },
    signal,
  })
  // Done after the call because this summary sits one level down, inside webVitals. It changes the
  // object in place, so stats itself carries the result.
  fillParts<object>(stats.webVitals, { summary: {} })
  // A missing acquisition stays missing. Filling it in would make an unknown look like a period
  // without arrivals.
  if (stats.acquisition) fillParts<object>(stats.acquisition, { summary: {}, byLandingPage: [] })
  return stats
}

export async function getAdminContextIntelligenceStats(from?: Day, to?: Day, workspaceId?: string) {
  const stats = await callJson<AdminContextIntelligence>(
    'GET',
    '/admin/stats/context-intelligence' + query({ from, to, workspaceId }),
    'api.admin.fetchContextIntelligenceError',
    { records: ['aiUsage', 'audit', 'digests', 'gates', 'memory.candidates', 'missions', 'tools'] },
  )
  // These names point at the objects inside stats, so filling them below completes the very reply
  // that is returned. Copies would lose the added maps.
  const { audit, digests, memory, missions, tools } = stats
  fillParts(audit, { byAction: {} })
  fillParts(digests, { byStatus: {}, bySource: {} })
  // Adds only the two maps; memory.candidates was already asked for as a record above.
  fillParts(memory, { byStatus: {}, byKind: {} })
  fillParts(missions, { byStatus: {} })
  fillParts(tools, { byStatus: {}, byTool: {} })
  return stats
}

/**
 * The period is sent even when the caller names none, as period=day, while days left out don't
 * appear in the address.
 */
export const getAdminGrowthStats = (
  period: 'day' | 'week' | 'month' = 'day',
  from?: Day,
  to?: Day,
  { signal }: Cancelling = {},
) =>
  callJson<AdminGrowthStats>(
    'GET',
    '/admin/stats/growth' + query({ period, from, to }),
    'api.admin.fetchGrowthMetricsError',
    { lists: ['signups', 'newOrgs'], signal },
  )

/** Older replies count tokens: a thousand of them, begun or whole, are one credit. */
type UsageReply = Partial<AdminUsageStats> & {
  aiTokens?: { date: string; totalTokens?: number; estimatedCost?: number }[]
}
/**
 * Brings two forms of reply to one shape: credits are taken as they come, and only when they are
 * missing are they worked out from tokens.
 */
export async function getAdminUsageStats(from?: Day, to?: Day, { signal }: Cancelling = {}): Promise<AdminUsageStats> {
  const address = '/admin/stats/usage' + query({ from, to })
  // All four may be absent, since a reply can bring tokens without credits or credits without
  // tokens.
  const reply = await callJson<UsageReply>('GET', address, 'api.admin.fetchUsageMetricsError', {
    lists: ['aiTokens?', 'aiCredits?', 'cards?', 'topOrgsByActivity?'],
    signal,
  })
  // Rounds up for each day and not over the period: two days of 1001 tokens give 2 + 2 = 4
  // credits, while 2002 tokens at once would give 3.
  const fromTokens = (reply.aiTokens ?? []).map(({ date, totalTokens = 0, estimatedCost = 0 }) => ({
    date,
    creditsCharged: Math.ceil(totalTokens / 1000),
    estimatedCost,
  }))
  // The spread has to come first so that the completed lists win over it. An empty aiCredits list
  // counts as an answer and isn't replaced from tokens; only a missing one is.
  return {
    ...reply,
    aiCredits: reply.aiCredits ?? fromTokens,
    cards: reply.cards ?? [],
    topOrgsByActivity: reply.topOrgsByActivity ?? [],
  }
}

export const getAdminOnboardingFunnel = (from?: Day, to?: Day) =>
  callJson<AdminOnboardingFunnel>(
    'GET',
    '/admin/stats/onboarding' + query({ from, to }),
    'api.admin.fetchOnboardingFunnelError',
    { lists: ['funnel', 'stuckUsers'] },
  )

export const getAdminSecurityStats = () =>
  callJson<AdminSecurityStats>('GET', '/admin/stats/security', 'api.admin.fetchSecurityStatsError', {
    lists: ['consent.byType'],
    plain: { twoFactor: {}, apiTokens: {} },
  })

export const getAdminAgentStats = (from?: Day, to?: Day) =>
  callJson<AdminAgentStats>('GET', '/admin/stats/agents' + query({ from, to }), 'api.admin.fetchAgentStatsError', {
    lists: ['missionRuns.byDay', 'toolExecutions.topTools'],
    plain: { agentStatus: {} },
  })

/**
 * Has no default limit, so without one the server decides how many gaps come back. It shares its
 * failure message with getAdminAgentStats, so a new wording shows in both places.
 */
export const getAdminCapabilityGaps = (from?: Day, to?: Day, limit?: number) =>
  callJson<AdminCapabilityGaps>(
    'GET',
    '/admin/stats/capability-gaps' + query({ from, to, limit }),
    'api.admin.fetchAgentStatsError',
    { lists: ['topGaps'] },
  )

export const getAdminRankings = (limit = 10, from?: Day, to?: Day) =>
  callJson<AdminRankings>('GET', '/admin/rankings' + query({ limit, from, to }), 'api.admin.fetchRankingsError', {
    lists: ['topOrgsByCards', 'topActiveUsers', 'topActiveProjects'],
  })

export const listAdminAlerts = () =>
  callJson<{ alerts: AdminAlert[] }>('GET', '/admin/alerts', 'api.admin.fetchAlertsError', { lists: ['alerts'] })

/**
 * Takes one exact action; for a whole family of actions the same address accepts a prefix, as in
 * the next function.
 */
export const listAdminAuditLog = (page = 1, limit = 20, action?: string, from?: Day, to?: Day) =>
  callJson<AdminPage<AuditLogEntry>>(
    'GET',
    '/admin/audit-log' + query({ page, limit, action, from, to }),
    'api.admin.fetchAuditLogError',
    { lists: ['data'] },
  )

/**
 * Asks the same address as listAdminAuditLog but sends a fixed actionPrefix instead of an action,
 * so the pages and the total cover that family only. Filtering a mixed page here would give short
 * pages and a wrong total.
 */
export const listAdminContextIntelligenceAuditLog = (page = 1, limit = 20, from?: Day, to?: Day) =>
  callJson<AdminPage<AuditLogEntry>>(
    'GET',
    '/admin/audit-log' + query({ page, limit, actionPrefix: 'context_intelligence_', from, to }),
    'api.admin.fetchAuditLogError',
    { lists: ['data'] },
  )

export const listAdminUsers = (
  page = 1,
  limit = 20,
  search?: string,
  activityStatus?: string,
  { signal }: Cancelling = {},
) =>
  callJson<AdminPage<AdminUserSummary>>(
    'GET',
    '/admin/users' + query({ page, limit, search, activityStatus }),
    'api.admin.fetchUsersError',
    { lists: ['data'], signal },
  )

export const getAdminUser = (userId: string) =>
  readIfAny<AdminUserDetail>(path`/admin/users/${userId}`, 'api.admin.fetchUserDetailError', {
    lists: ['organizations', 'workspaces', 'projects', 'recentActivity'],
  })

/**
 * Sends an empty JSON object, as the route has nothing to be told beyond the id in its address,
 * and resolves to nothing.
 */
export const resetAdminUserTwoFactor = (userId: string) =>
  call('POST', path`/admin/users/${userId}/two-factor/reset`, 'api.admin.resetTwoFactorError', { json: {} })

/** Why an account can't be deleted, in words for whoever administers the platform. */
export const ADMIN_DELETE_USER_ERROR_KEYS = {
  ACCOUNT_SHARED_DATA_OWNED: 'api.admin.deleteUserSharedData',
  ACCOUNT_DATA_UNDER_LEGAL_HOLD: 'api.admin.deleteUserLegalHold',
} as const

/**
 * Two refusals get words of their own, and everything else falls back to the general handling,
 * including a body that can't be read as JSON.
 */
export const deleteAdminUser = (userId: string) =>
  call('DELETE', path`/admin/users/${userId}`, 'api.admin.deleteUserError', {
    unreadable: '[admin] Account deletion returned an unreadable error response',
    // Comparing with both codes narrows `code` to the keys of the table, so no other text from the
    // server can index it. A further code must be added both there and here; until then it returns
    // undefined and gets the general message.
    refusal: ({ code }) =>
      code === 'ACCOUNT_SHARED_DATA_OWNED' || code === 'ACCOUNT_DATA_UNDER_LEGAL_HOLD'
        ? new Error(text(ADMIN_DELETE_USER_ERROR_KEYS[code]))
        : undefined,
  })

export const listAdminOrganizations = (page = 1, limit = 20, search?: string, { signal }: Cancelling = {}) =>
  callJson<AdminPage<AdminOrganizationListItem>>(
    'GET',
    '/admin/organizations' + query({ page, limit, search }),
    'api.admin.fetchOrganizationsError',
    { lists: ['data'], signal },
  )

/**
 * Can give null instead of a record, so callers need a branch for an organization that isn't
 * there.
 */
export const getAdminOrganization = (orgId: string) =>
  callJsonOrNull<AdminOrganizationDetail>('GET', path`/admin/organizations/${orgId}`, 'api.admin.fetchOrgDetailError', {
    lists: ['members', 'workspaces'],
  })

/**
 * An empty text means no filter, just like undefined, which suits a select box with a blank
 * choice: { health: 'at_risk', issue: '' } sends only health=at_risk.
 */
export interface AdminWorkspaceFilters {
  search?: string | undefined
  health?: WorkspaceHealth | '' | undefined
  issue?: 'failed_runs' | 'tool_errors' | 'limits_near' | '' | undefined
}
export const listAdminWorkspaces = (
  page = 1,
  limit = 20,
  { search, health, issue }: AdminWorkspaceFilters = {},
  { signal }: Cancelling = {},
) =>
  callJson<AdminPage<AdminWorkspaceListItem>>(
    'GET',
    '/admin/workspaces' + query({ page, limit, search, health, issue }),
    'api.admin.fetchWorkspacesError',
    { lists: ['data'], signal },
  )

export const getAdminWorkspace = (workspaceId: string) =>
  callJsonOrNull<AdminWorkspaceDetail>(
    'GET',
    path`/admin/workspaces/${workspaceId}`,
    'api.admin.fetchWorkspaceDetailError',
    { lists: ['members'] },
  )

/**
 * Kept apart from getAdminWorkspace, which brings the members and owner; a screen showing both
 * makes two requests that can fail independently.
 */
export const getAdminWorkspaceSupportSummary = (workspaceId: string) =>
  callJson<AdminWorkspaceSupportSummary>(
    'GET',
    path`/admin/workspaces/${workspaceId}/support-summary`,
    'api.admin.fetchWorkspaceSupportSummaryError',
    { lists: ['recentAgentFailures', 'recentToolErrors'], records: ['usage'] },
  )

/**
 * All five are required and none has a default here. Any key added is sent to the server too,
 * since the whole object is spread into the query.
 */
export interface AiActivityFilters {
  kind: AiActivityKind
  days: number
  page: number
  limit: number
  outcome: 'issues' | 'all'
}
export const listAdminWorkspaceAiActivity = (
  workspaceId: string,
  filters: AiActivityFilters,
  { signal }: { signal?: AbortSignal } = {},
) =>
  callJson<AdminAiActivityPage>(
    'GET',
    path`/admin/workspaces/${workspaceId}/ai-activity` + query({ ...filters }),
    'admin.aiActivity.loadError',
    { lists: ['data'], signal },
  )

/**
 * The kind is part of the address, so pass the one from the row that is being opened. An entry
 * without related tools gets an empty list.
 */
export const getAdminWorkspaceAiActivityDetail = (
  workspaceId: string,
  kind: AiActivityKind,
  itemId: string,
  { signal }: { signal?: AbortSignal } = {},
) =>
  callJson<AdminAiActivityDetail>(
    'GET',
    path`/admin/workspaces/${workspaceId}/ai-activity/${kind}/${itemId}`,
    'admin.aiActivity.detailError',
    { plain: { relatedTools: [] }, signal },
  )

/**
 * For kind and status the word 'all' means no filter. The search and provider go out as given, so
 * leave provider undefined to see every one.
 */
export interface AiModelFilters {
  search?: string | undefined
  kind?: string | undefined
  status?: string | undefined
  provider?: string | undefined
}
export async function listAdminAiModels(
  { search, kind, status, provider }: AiModelFilters = {},
  { signal }: { signal?: AbortSignal } = {},
) {
  // Turns the menu's 'all' into undefined, which `query` leaves out; otherwise the server would be
  // asked for a kind named 'all'.
  const chosen = (value?: string) => (value === 'all' ? undefined : value)
  // The list is optional and `plain` supplies it along with zero counts, so a reply of {} still
  // becomes an empty catalogue.
  const reply = await callJson<AiModelCatalog>(
    'GET',
    '/admin/ai-models' + query({ search, kind: chosen(kind), status: chosen(status), provider }),
    'api.admin.fetchAiModelsError',
    {
      lists: ['models?'],
      plain: { models: [], counts: { total: 0, pending: 0, approved: 0, disabled: 0 } },
      signal,
    },
  )
  // Makes an absent time null, so callers have a single value to test for.
  return { ...reply, lastDiscoveredAt: reply.lastDiscoveredAt ?? null }
}

export const discoverAdminAiModels = () =>
  callJson<{ created: number; updated: number }>('POST', '/admin/ai-models/discover', 'api.admin.discoverAiModelsError')

/**
 * Sends just the fields in `changes`, so { status: 'approved' } is the whole body, and gives back
 * the entry from the reply.
 */
export const updateAdminAiModel = (modelId: string, changes: Partial<AiModelCatalogEntry>) =>
  callJson<AiModelCatalogEntry>('PATCH', path`/admin/ai-models/${modelId}`, 'api.admin.updateAiModelError', {
    json: changes,
  })
