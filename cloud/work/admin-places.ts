/*
 * Reckons what administrators see of accounts, organizations and workspaces: summaries, member
 * lists, activity, cost and health. Nothing is written; the functions read the tables reached
 * through `cloud` at the moment of the call, so two calls may differ. A workspace item rests on
 * `activityIn`, which gathers projects, cards, recent runs and answers once, and `healthOf` folds
 * the health of several workspaces into one. Times are ISO strings compared as text, and names or
 * addresses whose row is not found become empty strings.
 */
import type {
  AdminOrganizationListItem,
  AdminUserSummary,
  AdminWorkspaceListItem,
  WorkspaceHealth,
} from '../../renderer/api/admin-records.ts'
import { accounts, type Account } from '../server/accounts.ts'
import { conversations, messages, type MessageRow } from '../chat/chat.ts'
import { events } from '../projects/card-talk.ts'
import { cardsOf } from '../projects/cards.ts'
import type { Cloud } from '../server/cloud.ts'
import { memberships, organizationMembers, organizations, workspaces } from '../server/directory.ts'
import type { MembershipRow, OrganizationRow, WorkspaceRow } from '../server/directory.ts'
import { membersOf } from '../people/members.ts'
import { missions } from '../agents/missions.ts'
import { projects } from '../projects/projects.ts'

// What an administrator of the platform sees of people and places, reckoned from the rows as they are.

export const daysAgo = (days: number) => new Date(Date.now() - days * 86_400_000).toISOString()

/** Administrators see accounts of people; agents come with their workspace. */
export const people = (cloud: Cloud) => accounts(cloud).filter(({ isAgent }) => !isAgent)

/**
 * `activityIn` applies this set to tool executions, not to runs: a run counts as a failure there
 * by the single status `failed`.
 */
const ISSUES = new Set([
  'failed',
  'validation_error',
  'policy_denied',
  'execution_error',
  'partial',
  'blocked',
  'needs_input',
  'impossible',
])
/** Something that an agent did, and that somebody should look at. */
export const wentWrong = ({ status }: { status: string }) => ISSUES.has(status)

/**
 * ISO times in UTC sort as text in the order of time, so the last string is the latest moment.
 * `toSorted` leaves the caller's array as it was, and an empty list gives null.
 */
const last = (times: string[]) => times.toSorted().at(-1) ?? null

/**
 * The account's own `createdAt` is in the list, so somebody who has done nothing yet still gets a
 * time. Events count when the account is their actor.
 */
export function lastActivity(cloud: Cloud, { id, createdAt, onboardingCompletedAt }: Account) {
  const own = events(cloud).of('actorId', id)
  return last([
    createdAt,
    ...(onboardingCompletedAt ? [onboardingCompletedAt] : []),
    ...own.map((row) => row.createdAt),
  ])
}

export function toUserSummary(cloud: Cloud, account: Account): AdminUserSummary {
  const { id, name, email, createdAt } = account
  const lastActiveAt = lastActivity(cloud, account)
  return {
    id,
    name,
    email,
    createdAt,
    orgCount: organizationMembers(cloud).of('userId', id).length,
    workspaceCount: memberships(cloud).of('userId', id).length,
    lastLoginAt: lastActiveAt,
    lastActiveAt,
  }
}

const membersIn = (cloud: Cloud, organizationId: string) =>
  organizationMembers(cloud).of('organizationId', organizationId)

export const workspacesIn = (cloud: Cloud, organizationId: string) =>
  workspaces(cloud).of('organizationId', organizationId)

/**
 * The date comes from the owner's account. With no owner found it is a hundred days before the
 * call, and so moves along with the clock.
 */
export function toOrganizationItem(cloud: Cloud, row: OrganizationRow): AdminOrganizationListItem {
  const owner = accounts(cloud).get(row.ownerId)
  return {
    id: row.id,
    name: row.name,
    slug: row.slug,
    isPersonal: row.isPersonal,
    ownerName: owner?.name ?? '',
    ownerEmail: owner?.email ?? '',
    memberCount: membersIn(cloud, row.id).length,
    workspaceCount: workspacesIn(cloud, row.id).length,
    createdAt: owner?.createdAt ?? daysAgo(100),
  }
}

/** What a mission takes, and its calls together; and what an answer in the chat does. */
export const MISSION_TOKENS = 12_600
/**
 * Ten runs without any answers come to 10 × 2 × 12,600 = 252,000 tokens, which at this price is
 * 2.772 euros.
 */
export const TOKEN_EUR = 0.000011
/**
 * A fixed 900 plus one for each UTF-16 unit of the text: an answer of 100 characters counts as
 * 1,000 tokens, or 0.011 euros.
 */
export const answerTokens = ({ contentText }: Pick<MessageRow, 'contentText'>) => 900 + contentText.length

/**
 * Projects and cards are counted whatever their age, while runs, answers and hence cost, failures
 * and tool errors cover the last thirty days.
 */
export function activityIn(cloud: Cloud, { id }: WorkspaceRow) {
  const own = projects(cloud).of('workspaceId', id)
  const cards = own.flatMap((project) => cardsOf(cloud, project.id))
  const since = daysAgo(30)
  const runs = missions(cloud)
    .of('workspaceId', id)
    .filter(({ createdAt }) => createdAt > since)
  // Messages carry no workspace in this lookup, so they are reached through its conversations.
  // Those of people and deleted ones cost nothing.
  const answers = conversations(cloud)
    .of('workspaceId', id)
    .flatMap((conversation) => messages(cloud).of('conversationId', conversation.id))
    .filter((row) => row.senderType === 'agent' && !row.deletedAt && row.createdAt > since)
  const failures = runs.filter(({ status }) => status === 'failed')
  const toolErrors = runs.flatMap(({ toolExecutions }) => toolExecutions.filter(wentWrong))
  // Not bound to the thirty days, so an old workspace still shows when it was last used. It reads
  // the events of projects; chat and runs do not enter into it by themselves.
  const lastActivityAt = last(
    own.flatMap((project) =>
      events(cloud)
        .of('projectId', project.id)
        .map(({ createdAt }) => createdAt),
    ),
  )
  // Quiet is decided first: a workspace with six failed runs but no project event for thirty days
  // is inactive, not at risk. Otherwise four failures are still healthy and the fifth tips it
  // over.
  const isQuiet = !lastActivityAt || lastActivityAt < daysAgo(30)
  const healthIndicator: WorkspaceHealth = isQuiet ? 'inactive' : failures.length > 4 ? 'at_risk' : 'healthy'
  return {
    projects: own,
    cards,
    runs,
    failures,
    toolErrors,
    lastActivityAt,
    healthIndicator,
    cost: (runs.length * 2 * MISSION_TOKENS + answers.reduce((sum, row) => sum + answerTokens(row), 0)) * TOKEN_EUR,
  }
}

/** An organization is in trouble as soon as one of its workspaces is, and at rest once all of them are. */
export function healthOf(places: readonly { healthIndicator: WorkspaceHealth }[]): WorkspaceHealth {
  // One workspace at risk outweighs any number of healthy ones, and one healthy outweighs the
  // inactive. An empty list matches neither and is inactive.
  const isAny = (wanted: WorkspaceHealth) => places.some(({ healthIndicator }) => healthIndicator === wanted)
  return isAny('at_risk') ? 'at_risk' : isAny('healthy') ? 'healthy' : 'inactive'
}

export function toWorkspaceItem(cloud: Cloud, row: WorkspaceRow): AdminWorkspaceListItem {
  const activity = activityIn(cloud, row)
  return {
    id: row.id,
    name: row.name,
    slug: row.slug,
    isPersonal: row.isPersonal,
    organization: { name: organizations(cloud).get(row.organizationId)?.name ?? '' },
    owner: { email: accounts(cloud).get(row.ownerId)?.email ?? '' },
    healthIndicator: activity.healthIndicator,
    memberCount: membersOf(cloud, row.id).length,
    projectCount: activity.projects.length,
    cardCount: activity.cards.length,
    completedCardCount: activity.cards.filter(({ status }) => status === 'done').length,
    aiCallsLast30Days: activity.runs.length * 4,
    aiCostLast30Days: activity.cost,
    failedAgentRunsLast30Days: activity.failures.length,
    toolErrorsLast30Days: activity.toolErrors.length,
    lastActivityAt: activity.lastActivityAt,
  }
}

/**
 * A member whose account is not found stays in the list, with empty name and email and not marked
 * as an agent, so list and member count agree.
 */
export const toAdminMember = (cloud: Cloud, { userId, role }: { userId: string; role: string }) => {
  const account = accounts(cloud).get(userId)
  return { userId, name: account?.name ?? '', email: account?.email ?? '', isAgent: Boolean(account?.isAgent), role }
}

export const workspaceMembers = (cloud: Cloud, workspaceId: string) =>
  membersOf(cloud, workspaceId).map(({ userId, roleSlug }: MembershipRow) =>
    toAdminMember(cloud, { userId, role: roleSlug }),
  )
export const organizationMembersIn = (cloud: Cloud, organizationId: string) =>
  membersIn(cloud, organizationId).map((row) => toAdminMember(cloud, row))
