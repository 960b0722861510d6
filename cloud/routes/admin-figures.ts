/*
 * Computes the figures of the administrators' dashboards: totals, growth, usage, onboarding,
 * security, agents, rankings, alerts and the audit log. Many are counted afresh from the cloud's
 * tables on each request. Others come from series and pulse, which are given the days asked for,
 * and some are fixed numbers written into the routes. Nothing is stored here, so the routes don't
 * depend on any order of calls.
 */
import type {
  AdminAgentStats,
  AdminAlert,
  AdminContextIntelligence,
  AdminGrowthStats,
  AdminOnboardingFunnel,
  AdminRankings,
  AdminSecurityStats,
  AdminStats,
  AdminUsageStats,
} from '../../renderer/api/admin-records.ts'
import { accounts, type Account } from '../server/accounts.ts'
import {
  activityIn,
  daysAgo,
  healthOf,
  lastActivity,
  people,
  toOrganizationItem,
  workspacesIn,
} from '../work/admin-places.ts'
import { agents } from '../agents/agents.ts'
import type { Call, Routes } from '../server/api.ts'
import { auditLog } from '../people/audit-log.ts'
import { events } from '../projects/card-talk.ts'
import { cards, cardsOf } from '../projects/cards.ts'
import { organizations, workspaces } from '../server/directory.ts'
import { newestBy, numberIn, rowsIn } from '../server/input.ts'
import { memories } from '../agents/memory.ts'
import { missions } from '../agents/missions.ts'
import { workspacePlugins } from '../people/plugins.ts'
import { dayOf, percentOf } from '../work/measures.ts'
import { daysIn, inBuckets, pulse, series, siteStats } from '../work/prepared-figures.ts'
import { projectMembers, projects } from '../projects/projects.ts'

/**
 * Counts rows by key: the keys a, b, a give 2 for a and 1 for b. A key that never occurs is
 * missing rather than 0, which is why callers that read a single key add ?? 0.
 */
const countBy = <Row>(rows: Row[], key: (row: Row) => string) => {
  const counts: Record<string, number> = {}
  for (const row of rows) counts[key(row)] = (counts[key(row)] ?? 0) + 1
  return counts
}

const routes: Routes = (api, cloud) => {
  const daysOf = ({ query }: Call) => daysIn(query['from'], query['to'])
  // For an account without any activity the comparison is false, so it isn't counted.
  const activeSince = (days: number) =>
    people(cloud).filter((account) => lastActivity(cloud, account)! > daysAgo(days)).length

  // Read by /alerts for the list and by /stats for the number of critical ones, so both follow the
  // same rules.
  const alertsNow = (): AdminAlert[] => {
    const unverified = people(cloud).filter(({ emailVerified }) => !emailVerified)
    const items = unverified.map(({ id, name, email }) => ({
      id,
      name,
      detail: email,
      target: { type: 'user' as const, id },
    }))
    const disconnected = workspacePlugins(cloud)
      .filter(({ configStatus }) => configStatus === 'needs_reconnect')
      .map(({ id, slug, workspaceId }) => {
        // Should the workspace be gone, name and organizationId fall back to empty texts, and the
        // item is still listed.
        const { name = '', organizationId = '' } = workspaces(cloud).get(workspaceId) ?? {}
        const owner = organizations(cloud).get(organizationId)?.name
        return { id, name, detail: `${owner} · ${slug}`, target: { type: 'workspace' as const, id: workspaceId } }
      })
    const alerts: AdminAlert[] = [
      { type: 'unverified_email', severity: 'warning', count: items.length, items },
      { type: 'plugin_config_needs_reconnect', severity: 'critical', count: disconnected.length, items: disconnected },
    ]
    // Kinds without items are dropped. The result holds one alert per kind, so five plugins that
    // need reconnecting add 1, not 5, to criticalAlerts in /stats.
    return alerts.filter(({ count }) => count)
  }

  api.admin.get('/stats', (): AdminStats => {
    // Worked out once per workspace, then used for the number of workspaces, the cost and the
    // failures.
    const places = workspaces(cloud)
      .all()
      .map((row) => activityIn(cloud, row))
    // An organization gets one health, judged from the activity of all its workspaces together.
    const healths = organizations(cloud)
      .all()
      .map(({ id }) => healthOf(workspacesIn(cloud, id).map((row) => activityIn(cloud, row))))
    const inState = (wanted: string) => healths.filter((health) => health === wanted).length
    return {
      totalUsers: people(cloud).length,
      totalOrgs: organizations(cloud).all().length,
      totalWorkspaces: places.length,
      totalProjects: projects(cloud).all().length,
      activeUsers7Days: activeSince(7),
      activeUsers30Days: activeSince(30),
      aiCostLast30Days: places.reduce((sum, { cost }) => sum + cost, 0),
      aiCacheHitRateLast30Days: 0.62,
      atRiskOrgs: inState('at_risk'),
      inactiveOrgs: inState('inactive'),
      failedAgentRunsLast30Days: places.reduce((sum, { failures }) => sum + failures.length, 0),
      criticalAlerts: alertsNow().filter(({ severity }) => severity === 'critical').length,
    }
  })
  api.admin.get('/stats/site', (call) => siteStats(daysOf(call)))
  api.admin.get('/stats/growth', (call): AdminGrowthStats => {
    const days = daysOf(call)
    const [activeInPeriod, totalRegistered] = [activeSince(days.length), people(cloud).length]
    return {
      signups: inBuckets(series(days, 9, 3), call.query['period']),
      newOrgs: inBuckets(series(days, 3, 4), call.query['period']),
      retention: { retentionRate: percentOf(activeInPeriod, totalRegistered), activeInPeriod, totalRegistered },
    }
  })
  api.admin.get('/stats/usage', (call): AdminUsageStats => {
    const days = daysOf(call)
    const rows = organizations(cloud)
      .all()
      .map((row) => toOrganizationItem(cloud, row))
      .toSorted((a, b) => b.memberCount - a.memberCount)
    // estimatedCost takes the pulse with the same arguments as creditsCharged, so the two belong
    // together: a pulse of 200 means a cost of about 2.2. The five organizations are those with
    // the most members, and their activityCount follows from that too: 4 members give 148.
    return {
      aiCredits: days.map((date) => ({
        date,
        creditsCharged: pulse(date, 210, 5),
        estimatedCost: pulse(date, 210, 5) * 0.011,
      })),
      cards: days.map((date) => ({ date, created: pulse(date, 26, 6), completed: pulse(date, 21, 7) })),
      topOrgsByActivity: rows.slice(0, 5).map(({ id, name, isPersonal, ownerName, memberCount }) => ({
        organizationId: id,
        organizationName: name,
        isPersonal,
        ownerDisplay: ownerName,
        activityCount: memberCount * 37,
      })),
    }
  })
  api.admin.get('/stats/onboarding', (): AdminOnboardingFunnel => {
    const all = people(cloud)
    // Being the actor of any event is enough to pass first_card. Both sets are built once, so that
    // the steps below need not search all events and missions again for each account.
    const creators = new Set(
      events(cloud)
        .all()
        .map(({ actorId }) => actorId),
    )
    const launchers = new Set(
      missions(cloud)
        .all()
        .map(({ launcherUserId }) => launcherUserId),
    )
    // The order of the keys is the order in which the funnel is answered. Each test looks at the
    // account alone and not at the steps before, so a later step can have a higher count than an
    // earlier one.
    const steps: Record<string, (account: Account) => boolean> = {
      signed_up: () => true,
      email_verified: ({ emailVerified }) => emailVerified,
      // Nobody gets beyond the first page without that.
      terms_accepted: ({ emailVerified }) => emailVerified,
      onboarding_completed: ({ onboardingCompletedAt }) => onboardingCompletedAt !== null,
      first_project: ({ id }) => projectMembers(cloud).of('userId', id).length > 0,
      first_card: ({ id }) => creators.has(id),
      first_ai: ({ id }) => launchers.has(id),
    }
    return {
      funnel: Object.entries(steps).map(([step, passed]) => {
        // The percentage is taken of all people, not of those who passed the step before.
        const count = all.filter(passed).length
        return { step, count, percentage: percentOf(count, all.length) }
      }),
      stuckUsers: Object.entries(steps).map(([step, passed]) => {
        // Somebody is listed under every step not passed, so the same person can appear several
        // times. The list for signed_up is always empty.
        const users = all.filter((account) => !passed(account))
        return {
          step,
          count: users.length,
          users: users.map(({ id, name, email, createdAt }) => ({ id, name, email, createdAt })),
        }
      }),
    }
  })
  api.admin.get('/stats/security', (): AdminSecurityStats => {
    const all = people(cloud)
    const enabled = all.filter(({ twoFactorEnabled }) => twoFactorEnabled).length
    // disabled is what remains after enabled, so the two always add up to all people. The
    // apiTokens are fixed figures.
    return {
      twoFactor: { adoptionRate: percentOf(enabled, all.length), enabled, disabled: all.length - enabled },
      apiTokens: { total: 14, active: 9, expired: 3, revoked: 2, neverUsed: 4 },
      consent: { byType: [{ consentType: 'terms', version: '2026-01', count: all.length }] },
    }
  })
  api.admin.get('/stats/agents', (call): AdminAgentStats => {
    const days = daysOf(call)
    // A mission belongs to the period by the day on which it was created, whenever it ended. dayOf
    // must give days in the same form as daysOf, or nothing would match.
    const all = missions(cloud).filter(({ createdAt }) => days.includes(dayOf(Date.parse(createdAt))))
    const count = (status: string) => all.filter((row) => row.status === status).length
    const tools = all.flatMap(({ toolExecutions }) => toolExecutions)
    // No rows give 0 instead of a division by zero. Otherwise the mean is rounded: 100 and 201
    // give 151.
    const average = (rows: typeof tools) =>
      rows.length ? Math.round(rows.reduce((sum, { durationMs }) => sum + durationMs, 0) / rows.length) : 0
    const states = countBy(agents(cloud).all(), ({ status }) => status)
    // successRate looks only at missions that completed or failed: with 6 completed, 2 failed and
    // 1 running it is 6 of 8, though total says 9.
    return {
      agentStatus: { active: states['active'] ?? 0, paused: states['paused'] ?? 0, disabled: states['disabled'] ?? 0 },
      missionRuns: {
        total: all.length,
        running: count('running'),
        completed: count('completed'),
        successRate: percentOf(count('completed'), count('completed') + count('failed')),
        byDay: days.map((date) => {
          // Counts one day by status. Days without missions still get an entry with zeros, so the
          // series has no gaps.
          const ended = countBy(
            all.filter(({ createdAt }) => dayOf(Date.parse(createdAt)) === date),
            ({ status }) => status,
          )
          return { date, completed: ended['completed'] ?? 0, failed: ended['failed'] ?? 0 }
        }),
      },
      toolExecutions: {
        total: tools.length,
        avgDurationMs: average(tools),
        errorRate: percentOf(tools.filter(({ status }) => status === 'failed').length, tools.length),
        topTools: Object.entries(countBy(tools, ({ toolId }) => toolId)).map(([toolId, uses]) => ({
          toolId,
          toolName: toolId,
          count: uses,
          avgDurationMs: average(tools.filter((row) => row.toolId === toolId)),
        })),
      },
    }
  })
  // The total is written by hand and equals the sum of the counts, 6 + 3 + 2, so the two must be
  // changed together. The times move along with the present day.
  api.admin.get('/stats/capability-gaps', () => ({
    total: 11,
    topGaps: [
      { goal: 'Book a meeting room', kind: 'no_match', count: 6, lastSeenAt: daysAgo(1) },
      { goal: 'calendar.create', kind: 'unknown_tool', count: 3, lastSeenAt: daysAgo(4) },
      { goal: 'terminal.exec', kind: 'not_granted', count: 2, lastSeenAt: daysAgo(9) },
    ],
  }))
  api.admin.get('/stats/context-intelligence', (call): AdminContextIntelligence => {
    const { workspaceId } = call.query
    // Without a workspaceId every row passes, so the figures then cover all workspaces.
    const inPlace = <Row extends { workspaceId: string }>(row: Row) => !workspaceId || row.workspaceId === workspaceId
    const known = memories(cloud).filter(inPlace)
    const runs = missions(cloud).filter(inPlace)
    const tools = runs.flatMap(({ toolExecutions }) => toolExecutions)
    // The reason follows from the flag alone: 'rollout' when enabled, 'paused' when not.
    const gate = (feature: string, enabled: boolean) => ({ feature, enabled, reason: enabled ? 'rollout' : 'paused' })
    const features = ['retrieval', 'memory_review_ui', 'distillation', 'digests', 'memory_tools', 'knowledge_search']
    const done = runs.filter(({ status }) => status === 'completed').length
    // Every feature but 'digests' is on, so a name added to the list starts out enabled. The
    // candidates are fixed, and their rates belong to them: 15 of 24 is 63 and 4 of 24 is 17 after
    // rounding. The workspace narrows memories, missions and tools, while audit counts the whole
    // log.
    return {
      gates: Object.fromEntries(features.map((feature) => [feature, gate(feature, feature !== 'digests')])),
      memory: {
        byStatus: countBy(known, ({ status }) => status ?? 'active'),
        byKind: countBy(known, ({ kind }) => kind ?? 'fact'),
        candidates: { total: 24, confirmed: 15, rejected: 4, confirmationRate: 63, rejectionRate: 17 },
      },
      tools: { byStatus: countBy(tools, ({ status }) => status), byTool: countBy(tools, ({ toolId }) => toolId) },
      digests: { byStatus: { published: 6 }, bySource: { project: 4, chat: 2 } },
      audit: { byAction: countBy(auditLog(cloud).all(), ({ action }) => action) },
      missions: { byStatus: countBy(runs, ({ status }) => status), successRate: percentOf(done, runs.length) },
      aiUsage: { promptTokens: runs.length * 8400, estimatedCost: runs.length * 0.34 },
    }
  })

  api.admin.get('/rankings', (call): AdminRankings => {
    const limit = numberIn(call.query['limit'], 10)
    // Sorts a copy, highest count first. Equal counts keep the order in which they came, since the
    // sort is stable.
    const top = <Row extends { count: number }>(rows: Row[]) =>
      rows.toSorted((a, b) => b.count - a.count).slice(0, limit)
    const owner = (id: string) => accounts(cloud).get(id)?.name ?? ''
    // Counted once for all events; people who never acted have no key here and are ranked with 0.
    const byActor = countBy(events(cloud).all(), ({ actorId }) => actorId)
    // Relies on every project having a known workspace, and that workspace a known organization.
    const placeOf = (workspaceId: string) =>
      organizations(cloud).get(workspaces(cloud).get(workspaceId)!.organizationId)!
    // Pairs each project with its organization once, for use in the rankings of both organizations
    // and projects.
    const owned = projects(cloud)
      .all()
      .map((project) => ({ project, place: placeOf(project.workspaceId) }))
    return {
      topOrgsByCards: top(
        organizations(cloud)
          .all()
          .map(({ id, name, isPersonal, ownerId }) => ({
            orgId: id,
            orgName: name,
            isPersonal,
            ownerDisplay: owner(ownerId),
            count: owned.reduce(
              (sum, { project, place }) => sum + (place.id === id ? cardsOf(cloud, project.id).length : 0),
              0,
            ),
          })),
      ),
      topActiveUsers: top(
        people(cloud).map(({ id, name, email }) => ({ userId: id, name, email, count: byActor[id] ?? 0 })),
      ),
      topActiveProjects: top(
        owned.map(({ project, place }) => ({
          projectId: project.id,
          projectName: project.name,
          orgName: place.name,
          orgIsPersonal: place.isPersonal,
          orgOwnerDisplay: owner(place.ownerId),
          count: cards(cloud).filter(({ projectId }) => projectId === project.id).length,
        })),
      ),
    }
  })
  api.admin.get('/alerts', () => ({ alerts: alertsNow() }))
  api.admin.get('/audit-log', (call) => {
    // The times are compared as text. '9' as the default end sorts behind every year that begins
    // with 2, so without a given end nothing is cut off.
    const { action, actionPrefix = '', from = '', to = '9', page, limit } = call.query
    // Action and prefix must both match where both are given. Filtering comes before paging, so
    // total counts all matching entries and not just those on the page.
    const found = auditLog(cloud)
      .filter((row) => (!action || row.action === action) && row.action.startsWith(actionPrefix))
      .filter(({ createdAt }) => createdAt >= from && createdAt <= to)
      .toSorted(newestBy('createdAt'))
    const { rows, total } = rowsIn(found, page, limit)
    return { data: rows, total }
  })
}
export default routes
