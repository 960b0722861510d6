/*
 * Builds what one member of a workspace gets to read about another. The projects open to the
 * reader are the starting point: cards, activity and the project list are drawn from them, while
 * missions and to-dos come from the reader's own dashboard. memberProfile embeds the first page of
 * memberActivity, which can also be called alone for later pages.
 */
import type { MemberActivityPage, WorkspaceMemberProfile } from '../../renderer/api/workspaces.ts'
import { accounts } from '../server/accounts.ts'
import { comments, events } from '../projects/card-talk.ts'
import { cardsOf } from '../projects/cards.ts'
import type { WorkspaceCall } from '../server/api.ts'
import type { Cloud } from '../server/cloud.ts'
import type { MembershipRow } from '../server/directory.ts'
import { membersOfProject, projectsFor } from '../projects/projects.ts'
import { newestBy, rowsIn } from '../server/input.ts'
import { dashboardFor } from './pilotage-dashboard.ts'

const MONTH_MS = 30 * 86_400_000

/** What a member did in the workspace, as another one may know it, newest first. Pages count from 0. */
export function memberActivity(
  cloud: Cloud,
  { workspaceId, userId }: MembershipRow,
  readerId: string,
  page = 0,
  limit = '15',
): MemberActivityPage {
  // Serves as filter and as lookup at once: an event passes only if its project is in here, so
  // every remaining event finds a name below.
  const names = new Map(projectsFor(cloud, workspaceId, readerId).map(({ id, name }) => [id, name]))
  const own = events(cloud)
    .filter(({ actorId, projectId }) => actorId === userId && names.has(projectId))
    .toSorted(newestBy('createdAt'))
  // Page 0 here is page 1 for rowsIn. The total is taken before paging, so it counts all matching
  // events.
  const items = rowsIn(own, page + 1, limit).rows.map(({ id, type, summary, projectId, createdAt }) => ({
    id,
    type,
    summary,
    projectName: names.get(projectId)!,
    createdAt,
  }))
  return { items, total: own.length }
}

/** Counts only what the reader may see: the same missions and to-dos as on the home. */
export function memberProfile(call: WorkspaceCall, membership: MembershipRow): WorkspaceMemberProfile {
  const { cloud } = call
  const readerId = call.user.id
  const { workspaceId, userId, joinedAt } = membership
  const own = projectsFor(cloud, workspaceId, readerId)
  // A card with several assignees counts in full for each of them.
  const assigned = own.flatMap(({ id }) => cardsOf(cloud, id)).filter((card) => card.assigneeIds.includes(userId))
  const done = assigned.filter(({ status }) => status === 'done').length
  const home = dashboardFor(call)
  const todos = home.todos.filter(({ assigneeIds }) => assigneeIds.includes(userId))
  const todosDone = todos.filter(({ status }) => status === 'done').length
  // ISO times in UTC sort as text in the order of time, so comparing strings is enough.
  const recent = new Date(Date.now() - MONTH_MS).toISOString()
  const recentActivity = memberActivity(cloud, membership, readerId)
  // The last activity is the newest event that this reader may see, so two readers can get
  // different times; without any event it is null.
  return {
    cards: { open: assigned.length - done, done },
    commentCount30d: comments(cloud).filter((row) => row.authorId === userId && row.createdAt > recent).length,
    missionsAssigned: home.missions.filter(({ assignees }) => assignees.some(({ id }) => id === userId)).length,
    todos: { open: todos.length - todosDone, done: todosDone },
    joinedAt: joinedAt ?? accounts(cloud).get(userId)!.createdAt,
    lastActiveAt: recentActivity.items[0]?.createdAt ?? null,
    recentActivity,
    projects: own.flatMap(({ id, name }) => {
      // Lists only projects that the reader can see and the member belongs to. An agent is shown
      // as 'agent', whatever role its membership row has.
      const member = membersOfProject(cloud, id).find((row) => row.userId === userId)
      return member ? [{ id, name, role: accounts(cloud).get(userId)!.isAgent ? 'agent' : member.role }] : []
    }),
  }
}
