/*
 * Gives administrators lists and details of users, organizations and workspaces, and lets them
 * open a timed support access to a workspace. The lists share one path: filter by state, search in
 * a text built from the row, sort if an order is given, cut out the page, then shape its rows. The
 * detail routes resolve their id first and refuse an unknown one, then join the directory tables
 * with activity figures. Resetting two-factor, deleting a user and starting or ending a support
 * access each leave an audit entry after the change.
 */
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
  healthOf,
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
import { workspaces, type WorkspaceRow } from '../server/directory.ts'
import { fieldsOf, newestBy, rowsIn } from '../server/input.ts'
import { projectMembers, projects } from '../projects/projects.ts'

/**
 * A support access lasts one hour from its start, in milliseconds to match Date.now().
 */
const SUPPORT_MS = 60 * 60_000

/** What the feed of a project calls otherwise than the administration. */
const ACTIVITIES: Record<string, string> = {
  comment_added: 'comment_created',
  task_created: 'card_created',
  task_status_changed: 'card_updated',
}

const routes: Routes = (api, cloud) => {
  /** A page of the rows whose texts hold the search. */
  const pageOf = <Row, Shown>(
    { query }: Call,
    rows: Row[],
    text: (row: Row) => string,
    show: (row: Row) => Shown,
    order?: (one: Row, other: Row) => number,
  ) => {
    // A search of nothing but spaces counts as none, and letter case is ignored on both sides.
    const search = query['search']?.trim().toLowerCase() ?? ''
    const found = search ? rows.filter((row) => text(row).toLowerCase().includes(search)) : rows
    // Sorting comes before paging, otherwise each page would be ordered only within itself.
    // Without an order the rows stay as the table gave them. The show function runs for the rows
    // of the page alone, which spares the lookups for the others.
    const { rows: page, total } = rowsIn(order ? found.toSorted(order) : found, query['page'], query['limit'])
    return { data: page.map(show), total }
  }
  // Turns a lookup that may find nothing into a row that is certain, so the callers need no check
  // of their own.
  const known = <Row>(row: Row | undefined): Row => {
    if (!row) throw new Refusal(404, 'NOT_FOUND', 'There is nothing under this id.')
    return row
  }

  // The times are compared as text, which works as long as both sides use the same ISO form.
  // Activity 2 days ago is active, 10 days ago inactive and 40 days ago dormant; an account with
  // no activity is dormant too.
  const activityStatus = (lastActiveAt: string | null) =>
    !lastActiveAt || lastActiveAt < daysAgo(30) ? 'dormant' : lastActiveAt < daysAgo(7) ? 'inactive' : 'active'

  api.admin.get('/users', (call) => {
    // The status is worked out from the last activity and not stored, so it is filtered here,
    // before paging; otherwise pages would come out short. A status that matches nobody gives an
    // empty page, not a refusal.
    const { activityStatus: wanted } = call.query
    return pageOf(
      call,
      people(cloud).filter((account) => !wanted || activityStatus(lastActivity(cloud, account)) === wanted),
      ({ name, email }) => `${name} ${email}`,
      (account) => toUserSummary(cloud, account),
      newestBy('createdAt'),
    )
  })
  const userOf = ({ params }: Call) => known(accounts(cloud).get(params['userId']!))
  api.admin.get('/users/:userId', (call): AdminUserDetail => {
    const account = userOf(call)
    const { id, name, email, isSuperAdmin, isAgent, emailVerified, twoFactorEnabled, jobTitle, language } = account
    const isOwn = ({ userId }: { userId: string }) => userId === id
    // A feed entry or a membership may point to a project that is not found. It then gets an empty
    // name and no organizationId key, and the rest of the answer still stands.
    const projectOf = (projectId: string) => {
      const project = projects(cloud).get(projectId)
      const organizationId = project && workspaces(cloud).get(project.workspaceId)?.organizationId
      return { name: project?.name ?? '', ...(organizationId && { organizationId }) }
    }
    return {
      id,
      name,
      email,
      isSuperAdmin,
      emailVerified,
      twoFactorEnabled,
      language,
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
          // Unlike projects, a workspace and its organization must exist for as long as a
          // membership names them: a missing one would throw here and fail the whole answer.
          const { name: workspaceName, organizationId } = workspaces(cloud).get(workspaceId)!
          const orgName = organizations(cloud).get(organizationId)!.name
          return { id: workspaceId, name: workspaceName, orgName, organizationId, role: roleSlug }
        }),
      projects: projectMembers(cloud)
        .filter(isOwn)
        .map(({ projectId, role }) => ({ id: projectId, ...projectOf(projectId), role })),
      recentActivity: events(cloud)
        .filter(({ actorId }) => actorId === id)
        .toSorted(newestBy('createdAt'))
        .slice(0, 25)
        .map(({ id: eventId, type, projectId, createdAt }) => {
          // The name is split off to be sent as projectName. What remains is the organizationId,
          // or nothing at all, and is spread into the entry as it is.
          const { name: projectName, ...place } = projectOf(projectId)
          // A type without an entry in the table keeps its own name: comment_added becomes
          // comment_created, while an unlisted type passes unchanged.
          return { id: eventId, type: ACTIVITIES[type] ?? type, projectName, ...place, createdAt }
        }),
      aiConsumption: { totalCredits: name.length * 137, last30DaysCredits: name.length * 21 },
    }
  })
  api.admin.post('/users/:userId/two-factor/reset', (call) => {
    const { id } = userOf(call)
    // The flag and the twoFactor field go together, so that an account marked as not enabled does
    // not keep its earlier setup. The deletion acts on the row that change returns.
    const changed = accounts(cloud).change(id, { twoFactorEnabled: false })
    delete changed.twoFactor
    audit(cloud, call.user, 'reset_two_factor', ['user', id])
  })
  api.admin.delete('/users/:userId', (call) => {
    // The account is fetched before the deletion and held here, because the audit entry still
    // needs its id and email afterwards.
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
    // The activity of a workspace is gathered once and kept beside its row. Health, last activity,
    // card counts and cost are all drawn from this one list.
    const places = workspacesIn(cloud, id).map((row) => ({ row, ...activityIn(cloud, row) }))
    const cards = places.flatMap((place) => place.cards)
    // A workspace without activity counts as an empty string, which sorts before any date, so the
    // last element is the latest activity. If there is none, or no workspace, the result is turned
    // into null.
    return {
      id,
      name,
      slug,
      healthIndicator: healthOf(places),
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
    // With neither filter set, the activity is not gathered at all. Given both, a workspace must
    // satisfy both: the health is compared first, then the issue.
    const isWanted = (row: WorkspaceRow) => {
      if (!health && !issue) return true
      const { healthIndicator, failures, toolErrors } = activityIn(cloud, row)
      if (health && healthIndicator !== health) return false
      // The two known issues ask for at least one failure or tool error. Another value of issue
      // filters nothing out.
      return issue === 'failed_runs' ? failures.length > 0 : issue !== 'tool_errors' || toolErrors.length > 0
    }
    return pageOf(
      call,
      workspaces(cloud).filter(isWanted),
      ({ name, slug, organizationId, ownerId }) =>
        `${name} ${slug} ${organizations(cloud).get(organizationId)?.name} ${accounts(cloud).get(ownerId)?.email}`,
      (row) => toWorkspaceItem(cloud, row),
    )
  })
  const workspaceOf = ({ params }: Call) => known(workspaces(cloud).get(params['workspaceId']!))
  api.admin.get('/workspaces/:workspaceId', (call): AdminWorkspaceDetail => {
    const { id, name, slug, isPersonal, organizationId, ownerId } = workspaceOf(call)
    // The owner's account must exist, since it supplies both the owner block and the creation date
    // shown for the workspace.
    const owner = accounts(cloud).get(ownerId)!
    return {
      id,
      name,
      slug,
      isPersonal,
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
    // The recent lists hold at most the last five entries, in the order in which they were
    // gathered, and are cut down to the named fields so that the rest of a record is not sent.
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

  // Expects an id whose workspace and organization both exist. It serves the current access as
  // well as the link built at its start.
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
    // The end is stored as a number of milliseconds, which is easy to add to, and goes out as ISO
    // text.
    return { active: true, ...slugsOf(access.workspaceId), expiresAt: new Date(access.expiresAt).toISOString() }
  })
  api.admin.post('/support-access/workspaces/:workspaceId', (call) => {
    const { id: workspaceId } = workspaceOf(call)
    const { reason } = fieldsOf<{ reason: string }>(call.body, { reason: 'text' })
    // The row takes the administrator's own id, so an access belongs to a person and not to a
    // workspace. Starting at 10:00 gives an end at 11:00.
    supportAccesses(cloud).put({ id: call.user.id, workspaceId, expiresAt: Date.now() + SUPPORT_MS })
    // A reason is optional: when it is missing or empty, the audit entry carries no reason key.
    audit(cloud, call.user, 'support_access_start', ['workspace', workspaceId], reason ? { reason } : {})
    const { organization, workspace } = slugsOf(workspaceId)
    return { url: `${cloud.webUrl}/o/${organization.slug}/w/${workspace.slug}/cockpit` }
  })
  api.admin.post('/support-access/end', ({ user }) => {
    // With no row for this person there is nothing to end, so the call succeeds quietly and no
    // audit entry is written. The row is kept in hand because the entry names its workspace after
    // the removal.
    const access = supportAccesses(cloud).get(user.id)
    if (!access) return
    supportAccesses(cloud).remove(user.id)
    audit(cloud, user, 'support_access_end', ['workspace', access.workspaceId])
  })
}
export default routes
