/*
 * Lists, creates, changes and deletes projects, and serves their portfolio, brief, knowledge and
 * members. Most routes about one project resolve it through projectOf, while changes to its
 * members go through ownedProject. Creating and changing a project also tells others through
 * tellProjects, and the rooms offered here decide who may listen for a project or a scope. Import
 * and plain creation share announce, so both end with the same event and reply.
 */
import type { PortfolioAttentionCard, ProjectKnowledgeEntry, ProjectPortfolio } from '../../renderer/api/projects.ts'
import { Refusal, requiredText, type Routes, type WorkspaceCall } from '../server/api.ts'
import { cardsOf, type CardRow } from '../projects/cards.ts'
import { fieldsOf, now, recordsOf } from '../server/input.ts'
import {
  addProject,
  addToProject,
  membersOfProject,
  ownedProject,
  projectMembers,
  projectOf,
  projects,
  projectsFor,
  seesProject,
} from '../projects/projects.ts'
import { tellProjects, toProject, toProjectMember, type ProjectRow } from '../projects/projects.ts'
import { joinNewProject } from '../work/agents-in-projects.ts'
import { briefOf, refreshBrief } from '../work/project-brief.ts'
import { exportProject, importProject } from '../work/project-transfer.ts'
import { deleteProject } from '../work/project-deletion.ts'
import { membershipOf } from '../server/directory.ts'
import { offerRoom } from '../server/rooms.ts'
import { scopes } from '../projects/scopes.ts'
import { accountByEmail, requiredEmail } from '../people/sign-up.ts'
import { addableAccount } from '../people/members.ts'

const DAY_MS = 86_400_000
const KNOWLEDGE = { key: 'text', insight: 'text', source: 'text' } as const

/**
 * The date outranks the priority, and the first match wins. On the 10th, a card due on the 9th is
 * overdue and one due from the 10th to the 17th is due soon. One due on the 18th is listed only if
 * its priority is high. Days are compared as text, which works because year, month and day stand
 * in that order with fixed widths.
 */
function attentionKind({ dueDate, priority }: CardRow): PortfolioAttentionCard['kind'] | undefined {
  const today = now().slice(0, 10)
  if (dueDate && dueDate < today) return 'overdue'
  if (dueDate && dueDate <= new Date(Date.now() + 7 * DAY_MS).toISOString().slice(0, 10)) return 'due_soon'
  return priority === 'high' ? 'high_priority' : undefined
}

function portfolioOf(call: WorkspaceCall): ProjectPortfolio {
  const portfolio: ProjectPortfolio = { projects: [], attentionCards: [] }
  for (const { id, name } of projectsFor(call.cloud, call.workspace.id, call.user.id)) {
    // Archived cards and subtasks are left out of all the figures, the total included.
    const all = cardsOf(call.cloud, id).filter(({ archived, parentTaskId }) => !archived && !parentTaskId)
    // Finished and cancelled cards still count in totalCards, but not in the other three figures
    // or the attention list.
    const open = all.filter(({ status }) => status !== 'done' && status !== 'cancelled')
    const kinds = open.map((card) => [card, attentionKind(card)] as const)
    const count = (kind: string) => kinds.filter(([, found]) => found === kind).length
    // The high-priority figure goes by priority and not by kind, so an overdue card of high
    // priority counts both there and in overdueCount.
    portfolio.projects.push({
      id,
      name,
      totalCards: all.length,
      overdueCount: count('overdue'),
      dueSoonCount: count('due_soon'),
      highPriorityCount: open.filter(({ priority }) => priority === 'high').length,
    })
    // Each card appears at most once, under its one kind. A card listed for its priority may have
    // no due date and then gets an empty string.
    for (const [card, kind] of kinds)
      if (kind)
        portfolio.attentionCards.push({
          kind,
          taskId: card.id,
          title: card.title,
          projectId: id,
          projectName: name,
          dueDate: card.dueDate ?? '',
        })
  }
  return portfolio
}

/**
 * The fields read both on creation and on a later patch. A field added here can be changed
 * afterwards; one added to FIRST_RULES alone is read just once.
 */
const RULES = {
  name: 'text',
  description: 'text?',
  deadline: 'text?',
  kindKey: 'text',
  experienceConfig: 'record',
  settings: 'record',
  defaultPipelineId: 'text?',
} as const

/** What a project says of itself only when it is created. */
const FIRST_RULES = {
  ...RULES,
  referenceCode: 'text?',
  accessMode: ['workspace', 'restricted'],
  lifecycleState: 'text',
} as const

const routes: Routes = (api, cloud) => {
  const projectOfScope = (id: string) => scopes(cloud).get(id)?.projectId ?? ''
  // Permission alone does not open the room of a project: admits asks for each user whether they
  // see that project.
  offerRoom(cloud, 'scope', {
    name: 'project',
    permission: 'project.read',
    workspaceOf: (id) => projects(cloud).get(id)?.workspaceId,
    admits: (id, userId) => seesProject(cloud, userId, id),
  })
  // A scope is judged by its project: both the workspace and the right to enter are looked up
  // through the project that holds it.
  offerRoom(cloud, 'scope', {
    name: 'scope',
    permission: 'scope.read',
    workspaceOf: (id) => projects(cloud).get(projectOfScope(id))?.workspaceId,
    admits: (id, userId) => seesProject(cloud, userId, projectOfScope(id)),
  })
  offerRoom(cloud, 'scope', { name: 'workspace-projects', permission: 'project.read' })

  api.workspace.get('/projects', 'project.read', (call) =>
    projectsFor(cloud, call.workspace.id, call.user.id).map((project) => toProject(cloud, project, call.user.id)),
  )
  // This and the templates route stand ahead of the one with :projectId. Where routes are matched
  // in order, "portfolio" would otherwise be taken for an id.
  api.workspace.get('/projects/portfolio', 'project.read', portfolioOf)
  api.workspace.get('/projects/templates', 'project.read', () => [
    { id: 'kanban', columnKeys: ['todo', 'inProgress', 'inReview', 'done'] },
    { id: 'bugs', columnKeys: ['new', 'inProgress', 'inTest', 'resolved', 'closed'] },
    { id: 'features', columnKeys: ['ideas', 'toPlan', 'inProgress', 'inReview', 'shipped'] },
    { id: 'empty', columnKeys: [] },
  ])

  const announce = (project: ProjectRow, userId: string) => {
    const seen = toProject(cloud, project, userId)
    tellProjects(cloud, project, 'project:created', seen)
    return seen
  }
  api.workspace.post('/projects', 'project.create', ({ workspace, user, body }) => {
    const { memberIds = [] } = fieldsOf<{ memberIds: string[] }>(body, { memberIds: 'texts' })
    // All members are checked before anything is created, so one id from outside the workspace
    // refuses the request and leaves no half-made project.
    if (memberIds.some((id) => !membershipOf(cloud, workspace.id, id)))
      throw new Refusal(409, 'PROJECT_MEMBER_NOT_IN_WORKSPACE', 'They do not belong to the workspace.')
    const first = fieldsOf<ProjectRow>(body, FIRST_RULES)
    // The workspace is set after the spread and comes from the call, so the body cannot choose
    // another.
    const fields = { ...first, name: requiredText(body, 'name'), workspaceId: workspace.id }
    const project = addProject(cloud, fields, user.id, workspace.locale === 'fr')
    for (const id of memberIds) addToProject(cloud, project, id, 'member')
    joinNewProject(cloud, project)
    return announce(project, user.id)
  })
  api.workspace.post('/projects/import', 'project.create', (call) => announce(importProject(call), call.user.id))

  api.workspace.get('/projects/:projectId', 'project.read', (call) => toProject(cloud, projectOf(call), call.user.id))
  api.workspace.patch('/projects/:projectId', 'project.update', (call) => {
    const fields = fieldsOf<ProjectRow>(call.body, RULES)
    if (fields.name !== undefined) fields.name = requiredText(call.body, 'name')
    const changed = projects(cloud).change(projectOf(call).id, { ...fields, updatedAt: now() })
    const seen = toProject(cloud, changed, call.user.id)
    // myRole was worked out for the caller. The others would receive it as if it were theirs, so
    // it is taken out of the event and stays in the reply.
    const { myRole: _, ...told } = seen
    tellProjects(cloud, changed, 'project:updated', told)
    return seen
  })
  api.workspace.delete('/projects/:projectId', 'project.delete', (call) =>
    deleteProject(cloud, projectOf(call), call.query['documents']),
  )
  api.workspace.get('/projects/:projectId/export', 'project.read', (call) => exportProject(cloud, projectOf(call)))

  api.workspace.get('/projects/:projectId/context-brief', 'project.read', (call) =>
    briefOf(cloud, projectOf(call), call.user.id),
  )
  api.workspace.post('/projects/:projectId/context-brief/refresh', 'project.update', (call) =>
    refreshBrief(cloud, projectOf(call), call.user.id),
  )

  api.workspace.get('/projects/:projectId/knowledge', 'project.read', (call) => projectOf(call).knowledge)
  api.workspace.patch('/projects/:projectId/knowledge', 'project.update', (call) => {
    const project = projectOf(call)
    const entries = recordsOf<ProjectKnowledgeEntry>(call.body, 'entries', KNOWLEDGE) ?? []
    const known = project.knowledge
    // The list that was sent replaces the old one, so an entry left out of it is gone. An entry
    // with the same key and insight is kept as stored, including its source and time; a changed
    // insight makes a new entry with a new time.
    project.knowledge = entries.map(({ key = '', insight = '', source = 'manual' }) => {
      const before = known.find((entry) => entry.key === key && entry.insight === insight)
      return before ?? { key, insight, source, updatedAt: now() }
    })
    return project.knowledge
  })

  api.workspace.get('/projects/:projectId/members', 'project.read', (call) =>
    membersOfProject(cloud, projectOf(call).id).map((row) => toProjectMember(cloud, call.workspace.id, row)),
  )
  api.workspace.post('/projects/:projectId/members', 'project.update', (call) => {
    const project = ownedProject(call)
    const { id } = addableAccount(accountByEmail(cloud, requiredEmail(call.body)))
    return toProjectMember(cloud, call.workspace.id, addToProject(cloud, project, id, 'member'))
  })
  api.workspace.delete('/projects/:projectId/members/:userId', 'project.update', (call) => {
    const members = membersOfProject(cloud, ownedProject(call).id)
    const member = members.find(({ userId }) => userId === call.params['userId'])
    // An owner may go while another owner remains. With two owners the first removal passes, and
    // the second is refused.
    if (member?.role === 'owner' && !members.some((row) => row.role === 'owner' && row !== member))
      throw new Refusal(409, 'AUTHORIZATION_LAST_OWNER_FORBIDDEN', 'A project keeps an owner.')
    // Removing somebody who is not a member does nothing and is no error, so the request can be
    // repeated.
    if (!member) return
    projectMembers(cloud).remove(member.id)
    // Comes after the row is removed, so that a new attempt to enter a room is judged without that
    // membership.
    cloud.realtime.drop(member.userId)
  })
}
export default routes
