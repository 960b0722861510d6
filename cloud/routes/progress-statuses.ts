/*
 * Reads and replaces the progress statuses of a workspace or of a single project. Both PATCH
 * routes send the whole list through statusesIn before setStatuses stores it under the workspace
 * id or the project id. Each write then reads the statuses again for its answer, and DELETE resets
 * a project's own list first.
 */
import { randomUUID } from 'node:crypto'
import type { ProgressStatus } from '../../renderer/api/progress-statuses.ts'
import { Refusal, type Routes, type WorkspaceCall } from '../server/api.ts'
import { projectStatuses, resetStatuses, setStatuses, workspaceStatuses } from '../projects/progress-statuses.ts'
import { recordsOf } from '../server/input.ts'
import { ownedProject, projectOf } from '../projects/projects.ts'

const STATUS = { id: 'text', name: 'text', color: 'text', progress: 'number', isFinal: 'flag' } as const

function statusesIn({ body }: WorkspaceCall): ProgressStatus[] {
  const statuses = recordsOf<ProgressStatus>(body, 'statuses', STATUS)
  if (!statuses?.length) throw new Refusal(400, 'INVALID_REQUEST_BODY', 'statuses is required.')
  // The defaults make missing values fail the checks below: no colour becomes an empty string,
  // which the pattern rejects, and no progress becomes -1, which is under 0. Only a missing id is
  // filled in, with a new UUID. The position in the body becomes order, so the third status gets
  // 2.
  return statuses.map(({ id = randomUUID(), name, color = '', progress = -1, isFinal }, order) => {
    if (!name?.trim()) throw new Refusal(400, 'PROGRESS_STATUS_NAME_REQUIRED', 'Every status has a name.')
    if (!/^#[0-9a-f]{6}$/i.test(color) || !(progress >= 0 && progress <= 100))
      throw new Refusal(400, 'INVALID_REQUEST_BODY', `${name} is not valid.`)
    return { id, name: name.trim(), color, progress, isFinal: Boolean(isFinal), order }
  })
}

const routes: Routes = (api) => {
  const ofProject = (call: WorkspaceCall) => projectStatuses(call.cloud, call.workspace.id, projectOf(call).id)

  api.workspace.get('/progress-statuses', 'workspace.read', ({ cloud, workspace }) =>
    workspaceStatuses(cloud, workspace.id),
  )
  api.workspace.patch('/progress-statuses', 'workspace.update', (call) => {
    setStatuses(call.cloud, call.workspace.id, statusesIn(call))
    return workspaceStatuses(call.cloud, call.workspace.id)
  })
  api.workspace.get('/projects/:projectId/progress-statuses', 'project.read', ofProject)
  api.workspace.patch('/projects/:projectId/progress-statuses', 'project.update', (call) => {
    // Writing goes through ownedProject, while reading needs only projectOf.
    setStatuses(call.cloud, ownedProject(call).id, statusesIn(call))
    return ofProject(call)
  })
  api.workspace.delete('/projects/:projectId/progress-statuses', 'project.update', (call) => {
    resetStatuses(call.cloud, ownedProject(call).id)
    return ofProject(call)
  })
}
export default routes
