import type {
  AdminOrganizationDetail,
  AdminUserDetail,
  AdminWorkspaceDetail,
  AdminWorkspaceSupportSummary,
} from '../../renderer/api/admin-records.ts'
import { deleteAccount } from '../work/account-deletion.ts'
import { accounts } from '../server/accounts.ts'
import {
  activityIn,
  daysAgo,
  lastActivity,
  organizationMembersIn,
  people,
  toOrganizationItem,
  toUserSummary,
  toWorkspaceItem,
  workspaceMembers,
  workspacesIn,
} from '../work/admin-places.ts'
import { Refusal, type Call, type Routes } from '../server/api.ts'
import { audit } from '../people/audit-log.ts'
import { events } from '../projects/card-talk.ts'
import {
  memberships,
  organizationMembers,
  organizations,
  supportAccesses,
  supportAccessOf,
} from '../server/directory.ts'
import { workspaces } from '../server/directory.ts'
import { fieldsOf, newestBy, rowsIn } from '../server/input.ts'
import { projectMembers, projects } from '../projects/projects.ts'

const SUPPORT_MS = 60 * 60_000

const routes: Routes = (api, cloud) => {
  /** A page of the rows whose texts hold the search. */
  const pageOf = <Row, Shown>({ query }: Call, rows: Row[], text: (row: Row) => string, show: (row: Row) => Shown) => {
    const search = query['search']?.trim().toLowerCase() ?? ''
    const found = rows.filter((row) => text(row).toLowerCase().includes(search))
    const { rows: page, total } = rowsIn(found, query['page'], query['limit'])
    return { data: page.map(show), total }
  }
  const known = <Row>(row: Row | undefined): Row => {
    if (!row) throw new Refusal(404, 'NOT_FOUND', 'There is nothing under this id.')
    return row
  }

  const activityStatus = (lastActiveAt: string | null) =>
    !lastActiveAt || lastActiveAt < daysAgo(30) ? 'dormant' : lastActiveAt < daysAgo(7) ? 'inactive' : 'active'

  api.admin.get('/users', (call) => {
    const { activityStatus: wanted } = call.query
    const rows = people(cloud)
      .map((account) => toUserSummary(cloud, account))
      .filter(({ lastActiveAt }) => !wanted || activityStatus(lastActiveAt) === wanted)
      .toSorted(newestBy('createdAt'))
    return pageOf(
      call,
      rows,
      ({ name, email }) => `${name} ${email}`,
      (row) => row,
    )
  })
  const userOf = ({ params }: Call) => known(accounts(cloud).get(params['userId']!))
  api.admin.get('/users/:userId', (call): AdminUserDetail => {
    const account = userOf(call)
    const { id, name, email, isSuperAdmin, isAgent, emailVerified, twoFactorEnabled, jobTitle, language } = account
    const isOwn = ({ userId }: { userId: string }) => userId === id
    const projectName = (projectId: string) => projects(cloud).get(projectId)?.name
    return {
      ...{ id, name, email, isSuperAdmin, emailVerified, twoFactorEnabled, language },
      isAgent: Boolean(isAgent),
      jobTitle: jobTitle ?? null,
      createdAt: account.createdAt,
      lastLoginAt: lastActivity(cloud, account),
      organizations: organizationMembers(cloud)
        .filter(isOwn)
        .map((row) => ({
          id: row.organizationId,
          name: organizations(cloud).get(row.organizationId)!.name,
          role: row.role,
        })),
      workspaces: memberships(cloud)
        .filter(isOwn)
        .map(({ workspaceId, roleSlug }) => {
          const { name: workspaceName, organizationId } = workspaces(cloud).get(workspaceId)!
          const orgName = organizations(cloud).get(organizationId)!.name
          return { id: workspaceId, name: workspaceName, orgName, organizationId, role: roleSlug }
        }),
      projects: projectMembers(cloud)
        .filter(isOwn)
        .map(({ projectId, role }) => ({ id: projectId, name: projectName(projectId) ?? '', role })),
      recentActivity: events(cloud)
        .filter(({ actorId }) => actorId === id)
        .toSorted(newestBy('createdAt'))
        .slice(0, 10)
        .map((row) => ({
          id: row.id,
          type: row.type === 'comment_added' ? 'comment_created' : row.type.replace('task_', 'card_'),
          projectName: projectName(row.projectId) ?? '',
          createdAt: row.createdAt,
        })),
      aiConsumption: { totalCredits: name.length * 137, last30DaysCredits: name.length * 21 },
    }
  })
  api.admin.post('/users/:userId/two-factor/reset', (call) => {
    const { id } = userOf(call)
    const changed = accounts(cloud).change(id, { twoFactorEnabled: false })
    delete changed.twoFactor
    audit(cloud, call.user, 'reset_two_factor', ['user', id])
  })
  api.admin.delete('/users/:userId', (call) => {
    const account = userOf(call)
    deleteAccount(cloud, account)
    audit(cloud, call.user, 'delete_user', ['user', account.id], { email: account.email })
  })

  api.admin.get('/organizations', (call) =>
    pageOf(
      call,
      organizations(cloud).all(),
      ({ name, slug }) => `${name} ${slug}`,
      (row) => toOrganizationItem(cloud, row),
    ),
  )
  api.admin.get('/organizations/:orgId', ({ params }): AdminOrganizationDetail => {
    const { id, name, slug } = known(organizations(cloud).get(params['orgId']!))
    const places = workspacesIn(cloud, id).map((row) => ({ row, ...activityIn(cloud, row) }))
    const cards = places.flatMap((place) => place.cards)
    return {
      ...{ id, name, slug },
      healthIndicator: places.some(({ healthIndicator }) => healthIndicator === 'healthy') ? 'healthy' : 'inactive',
      lastActivityAt:
        places
          .map(({ lastActivityAt }) => lastActivityAt ?? '')
          .toSorted()
          .at(-1) || null,
      usage: {
        totalCards: cards.length,
        completedCards: cards.filter(({ status }) => status === 'done').length,
        aiCostLast30Days: places.reduce((sum, { cost }) => sum + cost, 0),
      },
      members: organizationMembersIn(cloud, id),
      workspaces: places.map(({ row }) => ({
        id: row.id,
        name: row.name,
        memberCount: workspaceMembers(cloud, row.id).length,
        createdAt: accounts(cloud).get(row.ownerId)?.createdAt ?? daysAgo(100),
      })),
    }
  })

  api.admin.get('/workspaces', (call) => {
    const { health, issue } = call.query
    const rows = workspaces(cloud)
      .all()
      .map((row) => toWorkspaceItem(cloud, row))
      .filter(({ healthIndicator }) => !health || healthIndicator === health)
      .filter((row) => issue !== 'failed_runs' || row.failedAgentRunsLast30Days > 0)
      .filter((row) => issue !== 'tool_errors' || row.toolErrorsLast30Days > 0)
    return pageOf(
      call,
      rows,
      ({ name, slug, organization }) => `${name} ${slug} ${organization.name}`,
      (row) => row,
    )
  })
  const workspaceOf = ({ params }: Call) => known(workspaces(cloud).get(params['workspaceId']!))
  api.admin.get('/workspaces/:workspaceId', (call): AdminWorkspaceDetail => {
    const { id, name, slug, isPersonal, organizationId, ownerId } = workspaceOf(call)
    const owner = accounts(cloud).get(ownerId)!
    return {
      ...{ id, name, slug, isPersonal },
      createdAt: owner.createdAt,
      organization: { id: organizationId, name: organizations(cloud).get(organizationId)!.name },
      owner: { id: ownerId, name: owner.name, email: owner.email },
      projectCount: projects(cloud).filter(({ workspaceId }) => workspaceId === id).length,
      members: workspaceMembers(cloud, id),
    }
  })
  api.admin.get('/workspaces/:workspaceId/support-summary', (call): AdminWorkspaceSupportSummary => {
    const workspace = workspaceOf(call)
    const { healthIndicator, lastActivityAt, cards, failures, toolErrors, cost } = activityIn(cloud, workspace)
    return {
      healthIndicator,
      lastActivityAt,
      usage: {
        aiCostLast30Days: cost,
        completedCardCount: cards.filter(({ status }) => status === 'done').length,
        cardCount: cards.length,
        memberCount: workspaceMembers(cloud, workspace.id).length,
      },
      recentAgentFailures: failures.slice(-5).map(({ id, createdAt }) => ({ id, createdAt })),
      recentToolErrors: toolErrors
        .slice(-5)
        .map(({ id, toolId, status, createdAt }) => ({ id, toolId, status, createdAt })),
    }
  })

  const slugsOf = (workspaceId: string) => {
    const workspace = workspaces(cloud).get(workspaceId)!
    const organization = organizations(cloud).get(workspace.organizationId)!
    return {
      organization: { slug: organization.slug, name: organization.name },
      workspace: { id: workspaceId, slug: workspace.slug, name: workspace.name },
    }
  }
  api.admin.get('/support-access/current', ({ user }) => {
    const access = supportAccessOf(cloud, user.id)
    if (!access) return { active: false }
    return { active: true, ...slugsOf(access.workspaceId), expiresAt: new Date(access.expiresAt).toISOString() }
  })
  api.admin.post('/support-access/workspaces/:workspaceId', (call) => {
    const { id: workspaceId } = workspaceOf(call)
    const { reason } = fieldsOf<{ reason: string }>(call.body, { reason: 'text' })
    supportAccesses(cloud).add({ id: call.user.id, workspaceId, expiresAt: Date.now() + SUPPORT_MS })
    audit(cloud, call.user, 'support_access_start', ['workspace', workspaceId], reason ? { reason } : {})
    const { organization, workspace } = slugsOf(workspaceId)
    return { url: `${cloud.webUrl}/o/${organization.slug}/w/${workspace.slug}` }
  })
  api.admin.post('/support-access/end', ({ user }) => {
    const access = supportAccesses(cloud).get(user.id)
    if (!access) return
    supportAccesses(cloud).remove(user.id)
    audit(cloud, user, 'support_access_end', ['workspace', access.workspaceId])
  })
}
export default routes
