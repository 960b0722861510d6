/** What the platform's administration console reads. Amounts are in euros, times are ISO texts. */
export interface AdminPage<Row> {
  data: Row[]
  total: number
}
/**
 * One point of a daily series, used by the four site series and by the sign-up and organization
 * growth figures.
 */
export interface DayCount {
  date: string
  count: number
}
/**
 * A row shared by the four site leaderboards. Without an id it can still be shown, but it can't be
 * a link or serve as a list key.
 */
export interface AdminLeaderboardEntry {
  /** Rows of the website have none that leads anywhere. */
  id?: string
  label: string
  sublabel?: string
  value: number
}

/**
 * The spans in these names are fixed: getAdminStats sends no dates, so a period chosen elsewhere
 * doesn't move these figures.
 */
export interface AdminStats {
  totalUsers: number
  totalOrgs: number
  totalWorkspaces: number
  totalProjects: number
  activeUsers7Days: number
  activeUsers30Days: number
  aiCostLast30Days: number
  /** 1 is every call. */
  aiCacheHitRateLast30Days: number
  atRiskOrgs: number
  inactiveOrgs: number
  failedAgentRunsLast30Days: number
  criticalAlerts: number
}

interface Share {
  name: string
  value: number
}
/**
 * A null P75 means there is no figure, which differs from 0: a layout shift (cls) of 0 is a
 * perfect score. Test for null, not for a falsy value.
 */
interface Vitals {
  samples: number
  lcpP75: number | null
  inpP75: number | null
  clsP75: number | null
  ttfbP75: number | null
  fcpP75: number | null
}
/**
 * Shared by the acquisition summary and its landing page rows, so both use the same names for the
 * same counts.
 */
interface Arrivals {
  sessions: number
  arrivalSessions: number
  registeredUsers: number
  activatedUsers: number
}
/**
 * getAdminSiteStats repeats the keys of series, breakdowns and leaderboards as path texts, so a
 * key added here belongs in its `lists` as well.
 */
export interface AdminSiteStats {
  summary: {
    pageViews: number
    uniqueVisitors: number
    sessions: number
    appClicks: number
    appClickRate: number
    completedRegistrations: number
    registerConversionRate: number
  }
  series: Record<
    'pageViewsByDay' | 'uniqueVisitorsByDay' | 'appClicksByDay' | 'completedRegistrationsByDay',
    DayCount[]
  >
  webVitals: {
    legacySamples?: number
    /**
     * Can be an empty object at run time, because getAdminSiteStats fills in {} for a missing
     * summary. Its figures may then be undefined although the type only speaks of null.
     */
    summary: Vitals
    /**
     * The same path can come back for another locale or device, so a row key needs path, locale
     * and deviceType together.
     */
    byPath: { path: string; locale: string; deviceType?: string; samples: number; lcpP75: number | null }[]
  }
  breakdowns: Record<'pageTypeBreakdown' | 'localeBreakdown' | 'referrerBreakdown' | 'utmCampaignBreakdown', Share[]>
  leaderboards: Record<
    'topPages' | 'topCtas' | 'topLandingPagesToAppClicks' | 'topSourcesToRegistrations',
    AdminLeaderboardEntry[]
  >
  /**
   * Check for this part before reading it. When it is there, getAdminSiteStats sees to it that
   * summary and byLandingPage exist too.
   */
  acquisition?: {
    windowDays: number
    /**
     * The two extra counts exist for the whole period only; the landing page rows don't carry
     * them.
     */
    summary: Arrivals & { matureSessions: number; registrationViewSessions: number }
    byLandingPage: (Arrivals & { path: string; locale: string; source: string })[]
    accountsWithoutSiteAttribution: number
    accountsCreatedInPeriod: number
  }
}

/**
 * getAdminGrowthStats can ask by day, week or month, yet both series use DayCount, so a date here
 * needn't stand for a single day.
 */
export interface AdminGrowthStats {
  signups: DayCount[]
  newOrgs: DayCount[]
  retention: { retentionRate: number; activeInPeriod: number; totalRegistered: number }
}

/**
 * After getAdminUsageStats the three lists are present, if need be as empty ones, so callers can
 * map over them directly.
 */
export interface AdminUsageStats {
  /**
   * Rows may be worked out from token counts, in which case a cost the reply left out becomes 0.
   * An estimatedCost of 0 can therefore also mean that none was told.
   */
  aiCredits: { date: string; creditsCharged: number; estimatedCost: number }[]
  cards: { date: string; created: number; completed: number }[]
  topOrgsByActivity: {
    organizationId: string
    organizationName: string
    isPersonal: boolean
    ownerDisplay: string
    activityCount: number
  }[]
}

export interface AdminOnboardingFunnel {
  funnel: { step: string; count: number; percentage: number }[]
  /**
   * The count stands beside the users and isn't derived from them, so show count rather than
   * users.length as the number of people stuck.
   */
  stuckUsers: { step: string; count: number; users: { id: string; name: string; email: string; createdAt: string }[] }[]
}

export interface AdminSecurityStats {
  twoFactor: { adoptionRate: number; enabled: number; disabled: number }
  /**
   * A token can be active and unused at once, so neverUsed must not be added to the counts by
   * state.
   */
  apiTokens: { total: number; active: number; expired: number; revoked: number; neverUsed: number }
  /**
   * A row is one consent type at one version, so consentType alone isn't a unique key.
   */
  consent: { byType: { consentType: string; version: string; count: number }[] }
}

export interface AdminAgentStats {
  agentStatus: { active: number; paused: number; disabled: number }
  missionRuns: {
    total: number
    running: number
    completed: number
    successRate: number
    byDay: { date: string; completed: number; failed: number }[]
  }
  toolExecutions: {
    total: number
    /**
     * Not the mean of the averages in topTools, which would have to be weighted by count: one call
     * of 100 ms and nine of 200 ms average 190 ms, not 150.
     */
    avgDurationMs: number
    errorRate: number
    topTools: { toolId: string; toolName: string; count: number; avgDurationMs: number }[]
  }
}

/**
 * The number of topGaps can be capped by the limit of getAdminCapabilityGaps, so take the overall
 * number from total and not from the list.
 */
export interface AdminCapabilityGaps {
  total: number
  topGaps: { goal: string; kind: 'unknown_tool' | 'not_granted' | 'no_match'; count: number; lastSeenAt: string }[]
}

/**
 * Counts under names the server chooses. A name may be missing altogether, so read an entry with 0
 * as its fallback.
 */
type Counts = Record<string, number>
/**
 * getAdminContextIntelligenceStats fills in the maps of counts that are missing, but leaves rates,
 * totals and costs as they came, so those may be undefined at run time.
 */
export interface AdminContextIntelligence {
  gates: Record<string, { feature: string; enabled: boolean; reason: string }>
  memory: {
    byStatus: Counts
    byKind: Counts
    /**
     * The object is asked for as a whole and its figures aren't completed, so each may be missing
     * from a sparse reply.
     */
    candidates: {
      total: number
      confirmed: number
      rejected: number
      confirmationRate: number
      rejectionRate: number
    }
  }
  tools: { byStatus: Counts; byTool: Counts }
  digests: { byStatus: Counts; bySource: Counts }
  audit: { byAction: Counts }
  missions: { byStatus: Counts; successRate: number }
  aiUsage: { promptTokens: number; estimatedCost: number }
}

export interface AdminRankings {
  topOrgsByCards: { orgId: string; orgName: string; isPersonal: boolean; ownerDisplay: string; count: number }[]
  topActiveUsers: { userId: string; name: string; email: string; count: number }[]
  topActiveProjects: {
    projectId: string
    projectName: string
    orgName: string
    orgIsPersonal: boolean
    orgOwnerDisplay: string
    count: number
  }[]
}

export interface AdminAlert {
  type: string
  severity: string
  count: number
  /**
   * The id belongs to the item itself; the record it concerns is named by target, which may be
   * missing, and then there is nothing to open.
   */
  items: {
    id: string
    name: string
    detail: string
    target?: { type: 'user' | 'workspace' | 'organization'; id: string }
  }[]
}

export interface AuditLogEntry {
  id: string
  action: string
  createdAt: string
  /** Null once the administrator's account is gone. */
  adminName: string | null
  /**
   * The id says which record was touched only together with this type, since ids of different
   * kinds of record share the one field.
   */
  targetType: string
  targetId: string
  /**
   * The shape isn't fixed by the type, so narrow each value before using it.
   */
  meta: Record<string, unknown> | null
}

export interface AdminUserSummary {
  id: string
  name: string
  email: string
  createdAt: string
  orgCount: number
  workspaceCount: number
  lastLoginAt: string | null
  lastActiveAt: string | null
}

export interface AdminUserDetail {
  id: string
  name: string
  email: string
  isSuperAdmin: boolean
  isAgent: boolean
  emailVerified: boolean
  twoFactorEnabled: boolean
  /**
   * Both absent and null mean that there is no job title.
   */
  jobTitle?: string | null
  language: string
  createdAt: string
  lastLoginAt: string | null
  organizations: { id: string; name: string; role: string }[]
  workspaces: { id: string; name: string; orgName: string; organizationId: string; role: string }[]
  /**
   * Without an organizationId the project can be listed, but not tied to one of the organizations
   * above.
   */
  projects: { id: string; name: string; organizationId?: string; role: string }[]
  recentActivity: { id: string; type: string; projectName?: string; organizationId?: string; createdAt: string }[]
  aiConsumption: { totalCredits: number; last30DaysCredits: number }
}

export interface AdminOrganizationListItem {
  id: string
  name: string
  slug: string
  ownerName: string
  ownerEmail: string
  memberCount: number
  workspaceCount: number
  createdAt: string
  isPersonal: boolean
}

/**
 * Used for the members of organizations and of workspaces alike. Agents are listed among the
 * people, so a count of humans has to leave out rows with isAgent.
 */
export interface AdminMember {
  userId: string
  name: string
  email: string
  isAgent: boolean
  role: string
}

export interface AdminOrganizationDetail {
  id: string
  name: string
  slug: string
  /**
   * Plain text here, whereas workspaces use the closed WorkspaceHealth, so code that handles this
   * value needs a branch for words it doesn't know.
   */
  healthIndicator: string
  lastActivityAt: string | null
  usage: { totalCards: number; completedCards: number; aiCostLast30Days: number }
  members: AdminMember[]
  workspaces: { id: string; name: string; memberCount: number; createdAt: string }[]
}

/**
 * Also the values that listAdminWorkspaces accepts as its health filter, so a change here changes
 * what can be asked for.
 */
export type WorkspaceHealth = 'healthy' | 'at_risk' | 'inactive'

export interface AdminWorkspaceListItem {
  id: string
  name: string
  slug: string
  isPersonal: boolean
  organization: { name: string }
  owner: { email: string }
  healthIndicator: WorkspaceHealth
  memberCount: number
  projectCount: number
  cardCount: number
  completedCardCount: number
  /**
   * Missing means unknown, not zero calls, so don't default it to 0 in sums or comparisons.
   */
  aiCallsLast30Days?: number
  aiCostLast30Days: number
  failedAgentRunsLast30Days: number
  toolErrorsLast30Days: number
  lastActivityAt: string | null
}

/**
 * Carries neither health nor usage; those come from the separate request behind
 * AdminWorkspaceSupportSummary.
 */
export interface AdminWorkspaceDetail {
  id: string
  name: string
  slug: string
  isPersonal: boolean
  createdAt: string
  organization: { id: string; name: string }
  owner: { id: string; name: string; email: string }
  projectCount: number
  members: AdminMember[]
}

export interface AdminWorkspaceSupportSummary {
  healthIndicator: WorkspaceHealth
  lastActivityAt: string | null
  usage: { aiCostLast30Days: number; completedCardCount: number; cardCount: number; memberCount: number }
  recentAgentFailures: { id: string; createdAt: string }[]
  recentToolErrors: { id: string; toolId: string; status: string; createdAt: string }[]
}

/**
 * These words go to the server as well, as a filter of the activity list and as a part of the
 * detail address, so they can't be renamed here alone.
 */
export type AiActivityKind = 'call' | 'tool' | 'mission' | 'reply'
/**
 * One row shape serves every kind of activity, so check each optional field before showing it.
 * Opening a row takes its kind as well as its id.
 */
export interface AdminAiActivityItem {
  id: string
  kind: AiActivityKind
  label: string
  status: string
  createdAt: string
  actor?: { name: string }
  project?: { name: string }
  projectId?: string
  model?: string
  totalTokens?: number
  cost?: number
  durationMs?: number
}
export interface AdminAiActivityPage {
  summary: { calls: number; tools: number; missions: number; replies: number; cost: number; toolErrors: number }
  data: AdminAiActivityItem[]
  page: number
  totalPages: number
  total: number
}
export interface AdminAiActivityDetail {
  /** False when only the figures were kept. */
  contentAvailable: boolean
  usage?: { promptTokens: number; completionTokens: number }
  conversation?: { id: string; name: string; precedingMessage: string; precedingMessageIsReplyTarget: boolean }
  /**
   * Both result and input are unknown on purpose of type checking: look at their shape before
   * rendering them, also when contentAvailable is true.
   */
  result?: unknown
  input?: unknown
  mission?: {
    status: string
    resolutionStatus: string | null
    objective: string
    summary: string
    card?: { id: string; projectId: string }
  }
  structuredContext?: { title: string; detail: string; resolution: string }
  relatedTools: { id: string; toolId: string; status: string }[]
  trace?: { source: string; traceId: string }
}

export interface AiModelCatalogEntry {
  id: string
  modelId: string
  displayName: string
  provider: string
  kind: string
  status: 'pending' | 'approved' | 'disabled'
  family: string | null
  category: string | null
  tier?: 'premium' | 'standard' | 'fast' | 'economic' | 'specialized'
  source: string
  releasedAt: string | null
  lastSeenAt: string | null
}
/**
 * listAdminAiModels turns a reply without these parts into an empty catalogue with zero counts and
 * a null lastDiscoveredAt.
 */
export interface AiModelCatalog {
  models: AiModelCatalogEntry[]
  counts: { total: number; pending: number; approved: number; disabled: number }
  lastDiscoveredAt: string | null
}
