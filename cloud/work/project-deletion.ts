/*
 * Removes a project together with the rows that hang on it, in an order that lets a refusal leave
 * everything in place. deleteProject first looks for missions that have not ended, then has
 * settleDocuments archive, remove or refuse the documents and folders. Both steps can throw, so
 * they come before the first scope, column or card is removed; the project row itself goes last.
 */
import { Refusal } from '../server/api.ts'
import { cards, cardsOf } from '../projects/cards.ts'
import type { Cloud } from '../server/cloud.ts'
import { documents, folders } from '../documents/documents.ts'
import { now } from '../server/input.ts'
import { hasEnded, missions } from '../agents/missions.ts'
import { membersOfProject, projectMembers, projects, tellProjects, type ProjectRow } from '../projects/projects.ts'
import { columns, scopes, scopeTasks } from '../projects/scopes.ts'

/** Documents outlive their project only when somebody says so: archived in the workspace, or gone with it. */
function settleDocuments(cloud: Cloud, { id, workspaceId }: ProjectRow, choice: string | undefined) {
  // Rows that are already archived do not count as held: they stay as they are and call for no
  // choice.
  const isHeld = ({ projectId, archivedAt }: { projectId?: string | null; archivedAt: string | null }) =>
    projectId === id && !archivedAt
  const [held, heldFolders] = [documents(cloud).filter(isHeld), folders(cloud).filter(isHeld)]
  // Counted for the refusal: with 3 documents, 1 folder and neither 'archive' nor 'delete' as the
  // choice, the 409 carries 3 and 1. With nothing held, no choice is needed.
  const counts = { documentCount: held.length, folderCount: heldFolders.length }
  if (choice === 'archive') {
    // Clearing projectId and scopeId keeps the archived rows from pointing to a project and scope
    // that are about to go.
    const place = { contextType: 'workspace', contextId: workspaceId, projectId: null, scopeId: null }
    for (const row of [...held, ...heldFolders]) Object.assign(row, place, { archivedAt: now() })
  } else if (choice === 'delete') {
    for (const row of held) documents(cloud).remove(row.id)
    for (const row of heldFolders) folders(cloud).remove(row.id)
  } else if (held.length || heldFolders.length)
    throw new Refusal(409, 'HAS_DOCUMENTS', 'Documents still lie in this project.', counts)
}

/** Deletes a project with its boards and cards, unless something still goes on in it. */
export function deleteProject(cloud: Cloud, project: ProjectRow, documentChoice?: string) {
  const { id } = project
  if (missions(cloud).find((mission) => mission.project?.id === id && !hasEnded(mission)))
    throw new Refusal(409, 'PROJECT_HAS_ACTIVE_WORK', 'An agent is still at work in this project.')
  settleDocuments(cloud, project, documentChoice)
  // The ids are collected while the scopes are removed, because the scope tasks are found through
  // them afterwards.
  const scopeIds = new Set<string>()
  for (const scope of scopes(cloud).filter(({ projectId }) => projectId === id)) {
    scopeIds.add(scope.id)
    scopes(cloud).remove(scope.id)
  }
  for (const row of scopeTasks(cloud).filter(({ scopeId }) => scopeIds.has(scopeId))) scopeTasks(cloud).remove(row.id)
  for (const row of columns(cloud).filter(({ projectId }) => projectId === id)) columns(cloud).remove(row.id)
  for (const row of cardsOf(cloud, id)) cards(cloud).remove(row.id)
  // Sent while the project and its member rows still exist; both are removed only after it.
  tellProjects(cloud, project, 'project:deleted', { id })
  for (const row of membersOfProject(cloud, id)) projectMembers(cloud).remove(row.id)
  projects(cloud).remove(id)
}
