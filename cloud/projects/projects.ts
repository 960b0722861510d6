import type { Project, ProjectKnowledgeEntry, ProjectMember } from '../../renderer/api/projects.ts'
import type { PhaseTracking, RoadmapPhase } from '../../renderer/api/roadmap.ts'
import { accounts } from '../server/accounts.ts'
import { Refusal, type Call, type WorkspaceCall } from '../server/api.ts'
import type { Cloud } from '../server/cloud.ts'
import { membershipOf, workspaces } from '../server/directory.ts'
import { now, rowOf } from '../server/input.ts'
import { ownRoom, tellCockpit } from '../server/rooms.ts'
import { columns, scopes, scopeViews } from './scopes.ts'

export interface ProjectRow extends Omit<Project, 'myRole'> {
  workspaceId: string
  knowledge: ProjectKnowledgeEntry[]
  roadmap: { phases: RoadmapPhase[]; revision: number }
  tracking: PhaseTracking
  briefUpdatedAt: string | null
  /** The number of the next card. */
  nextNumber: number
}

interface ProjectMemberRow {
  id: string
  projectId: string
  userId: string
  role: 'owner' | 'member'
}

export const projects = (cloud: Cloud) => cloud.table<ProjectRow>('projects')
export const projectMembers = (cloud: Cloud) => cloud.table<ProjectMemberRow>('projectMembers')

export const membersOfProject = (cloud: Cloud, projectId: string) =>
  projectMembers(cloud).filter((row) => row.projectId === projectId)

/**
 * A restricted project is for its members alone: nobody else learns that it exists, not even the workspace's owner.
 * What belongs to no project is for everybody.
 */
export function seesProject(cloud: Cloud, userId: string, projectId: string | null | undefined) {
  const project = projects(cloud).get(projectId ?? '')
  return (
    project?.accessMode !== 'restricted' || membersOfProject(cloud, project.id).some((row) => row.userId === userId)
  )
}

/** The projects of a workspace that somebody may see. */
export const projectsFor = (cloud: Cloud, workspaceId: string, userId: string) =>
  projects(cloud).filter((project) => project.workspaceId === workspaceId && seesProject(cloud, userId, project.id))

/** To those who don't see its project, a thing is as good as absent. */
export function assertSeen({ cloud, user }: Call, projectId: string | null | undefined, code = 'NOT_FOUND') {
  if (!seesProject(cloud, user.id, projectId)) throw new Refusal(404, code, 'There is no such thing.')
}

/** A project of the workspace: that of the address when no other is named. */
export function projectOf(call: WorkspaceCall, id = call.params['projectId']): ProjectRow {
  const project = rowOf(call, projects(call.cloud), id, 'PROJECT_NOT_FOUND')
  assertSeen(call, project.id, 'PROJECT_NOT_FOUND')
  return project
}

/** What a person is in a project. The owners of a workspace look after the open projects that they don't belong to. */
export function roleInProject(cloud: Cloud, { id, workspaceId }: ProjectRow, userId: string) {
  const member = membersOfProject(cloud, id).find((row) => row.userId === userId)
  const isOwner = membershipOf(cloud, workspaceId, userId)?.roleSlug === 'owner'
  return member?.role ?? (isOwner ? 'owner' : 'viewer')
}

/** The project of the address, for its owners. */
export function ownedProject(call: WorkspaceCall): ProjectRow {
  const project = projectOf(call)
  if (roleInProject(call.cloud, project, call.user.id) !== 'owner')
    throw new Refusal(403, 'AUTHORIZATION_OWNER_REQUIRED', 'Only an owner of the project decides on this.')
  return project
}

/** Tells everybody who has the project open. */
export function tellProject(cloud: Cloud, projectId: string, event: string, payload: object) {
  cloud.realtime.emit('scope', `project:${projectId}`, event, payload)
  const { workspaceId } = projects(cloud).get(projectId) ?? {}
  if (!workspaceId || !event.startsWith('card:')) return
  const { card, cardId = card?.id ?? '' } = payload as { card?: { id: string }; cardId?: string }
  const action = event === 'card:created' ? 'created' : event === 'card:deleted' ? 'deleted' : 'updated'
  tellCockpit(cloud, workspaceId, 'card', cardId, action)
}

/** Tells a whole workspace of something in a project; of a restricted one, only its members. */
export function tellWorkspace(
  cloud: Cloud,
  room: string,
  projectId: string | null | undefined,
  event: string,
  payload: object,
) {
  if (projects(cloud).get(projectId ?? '')?.accessMode !== 'restricted')
    return cloud.realtime.emit('scope', room, event, payload)
  const rooms = membersOfProject(cloud, projectId!).map(({ userId }) => ownRoom(room, userId))
  // An empty list would mean everybody.
  if (rooms.length) cloud.realtime.emit('scope', rooms, event, payload)
}

/** Tells everybody in whose list of projects this one stands. */
export const tellProjects = (cloud: Cloud, { id, workspaceId }: ProjectRow, event: string, payload: object) =>
  tellWorkspace(cloud, `workspace-projects:${workspaceId}`, id, event, payload)

export function toProject(cloud: Cloud, project: ProjectRow, userId: string): Project {
  const { knowledge: _k, roadmap: _r, tracking: _t, briefUpdatedAt: _b, nextNumber: _n, ...fields } = project
  const owner = membersOfProject(cloud, project.id).find((row) => row.role === 'owner')
  return { ...fields, ...(owner && { ownerId: owner.userId }), myRole: roleInProject(cloud, project, userId) }
}

export function toProjectMember(cloud: Cloud, workspaceId: string, row: ProjectMemberRow): ProjectMember {
  const { id, name, email, jobTitle, isAgent } = accounts(cloud).get(row.userId)!
  return {
    userId: id,
    name,
    email,
    jobTitle: jobTitle ?? null,
    role: isAgent ? 'agent' : row.role,
    pilotageRole: membershipOf(cloud, workspaceId, id)?.pilotageRole ?? 'viewer',
    isAgent: Boolean(isAgent),
  }
}

export function addToProject(cloud: Cloud, { id, workspaceId }: ProjectRow, userId: string, role: 'owner' | 'member') {
  if (!membershipOf(cloud, workspaceId, userId))
    throw new Refusal(409, 'PROJECT_MEMBER_NOT_IN_WORKSPACE', 'They do not belong to the workspace.')
  const known = membersOfProject(cloud, id).find((row) => row.userId === userId)
  return known ?? projectMembers(cloud).add({ projectId: id, userId, role })
}

/**
 * Takes somebody out of a project whose workspace they leave. It keeps an owner: the member who has been there longest,
 * else the workspace's own, or nobody would ever see a restricted one again.
 */
export function leaveProject(cloud: Cloud, project: ProjectRow, member: ProjectMemberRow) {
  projectMembers(cloud).remove(member.id)
  const others = membersOfProject(cloud, project.id)
  if (others.some(({ role }) => role === 'owner')) return
  const heir = others.find(({ userId }) => !accounts(cloud).get(userId)?.isAgent)
  const { ownerId } = workspaces(cloud).get(project.workspaceId)!
  if (heir) heir.role = 'owner'
  else projectMembers(cloud).add({ projectId: project.id, userId: ownerId, role: 'owner' })
}

type NewProject = Pick<ProjectRow, 'workspaceId' | 'name'> & Partial<ProjectRow>

/** A new project has one board with its first views. It brings no columns, or a copy would have them twice. */
export function addProject(cloud: Cloud, fields: NewProject, ownerId: string, isFrench: boolean): ProjectRow {
  const project = projects(cloud).add({
    description: null,
    deadline: null,
    kindKey: 'project',
    settings: {},
    defaultPipelineId: null,
    githubRepoFullName: null,
    createdAt: now(),
    updatedAt: now(),
    knowledge: [],
    roadmap: { phases: [], revision: 1 },
    tracking: { currentPhaseIndex: 0, executedPhases: [] },
    briefUpdatedAt: null,
    nextNumber: 1,
    ...fields,
  })
  projectMembers(cloud).add({ projectId: project.id, userId: ownerId, role: 'owner' })
  const scope = scopes(cloud).add({
    projectId: project.id,
    name: isFrench ? 'Tâches' : 'Tasks',
    isDefault: true,
    type: 'kanban',
  })
  const views = isFrench ? (['Tableau', 'Liste'] as const) : (['Board', 'List'] as const)
  for (const [at, name] of views.entries())
    scopeViews(cloud).add({ scopeId: scope.id, name, type: at ? 'list' : 'board', isDefault: !at, settings: {} })
  return project
}

export const defaultScopeOf = (cloud: Cloud, projectId: string) => {
  const own = scopes(cloud).filter((scope) => scope.projectId === projectId)
  return own.find(({ isDefault }) => isDefault) ?? own[0]
}

export const columnsOfScope = (cloud: Cloud, scopeId: string | undefined) =>
  columns(cloud)
    .filter((column) => column.scopeId === scopeId)
    .toSorted((a, b) => a.order - b.order)
