/*
 * Removes a project together with the rows that hang on it, then tells the workspace. Both
 * refusals come before the first removal, so a refused project stays whole. The rows go from the
 * boards inward to the project itself, and the message goes out last, when nothing of it is left
 * in these tables.
 */
import { Refusal } from './api.ts'
import { cards, cardsOf } from './cards.ts'
import type { Cloud } from './cloud.ts'
import { documents, folders } from './documents.ts'
import { hasEnded, missions } from './missions.ts'
import { membersOfProject, projectMembers, projects, tellProjects, type ProjectRow } from './projects.ts'
import { columns, scopes, scopeTasks } from './scopes.ts'

/** Deletes a project with its boards and cards, unless something still goes on in it. */
export function deleteProject(cloud: Cloud, { id, workspaceId }: ProjectRow) {
  if (missions(cloud).find((mission) => mission.project?.id === id && !hasEnded(mission)))
    throw new Refusal(409, 'PROJECT_HAS_ACTIVE_WORK', 'An agent is still at work in this project.')
  const inProject = ({ projectId }: { projectId?: string | null }) => projectId === id
  const documentCount = documents(cloud).filter(inProject).length
  const folderCount = folders(cloud).filter(inProject).length
  if (documentCount + folderCount)
    throw new Refusal(409, 'HAS_DOCUMENTS', 'Documents still lie in this project.', { documentCount, folderCount })
  // The places of cards know only their board, not their project, so the ids are collected while
  // the boards are still there to be asked.
  const scopeIds = new Set<string>()
  for (const scope of scopes(cloud).filter(({ projectId }) => projectId === id)) {
    scopeIds.add(scope.id)
    scopes(cloud).remove(scope.id)
  }
  for (const row of scopeTasks(cloud).filter(({ scopeId }) => scopeIds.has(scopeId))) scopeTasks(cloud).remove(row.id)
  for (const row of columns(cloud).filter(({ projectId }) => projectId === id)) columns(cloud).remove(row.id)
  for (const row of cardsOf(cloud, id)) cards(cloud).remove(row.id)
  for (const row of membersOfProject(cloud, id)) projectMembers(cloud).remove(row.id)
  projects(cloud).remove(id)
  tellProjects(cloud, workspaceId, 'project:deleted', { id })
}
