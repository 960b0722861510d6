import { callJson, callList, inWorkspace } from './client.ts'

export interface ProgressStatus {
  id: string
  name: string
  /** `#rrggbb` */
  color: string
  /** From 0 to 100. */
  progress: number
  isFinal: boolean
  order: number
}

/** A project uses the workspace's statuses until it has its own. */
export interface ProjectProgressStatuses {
  statuses: ProgressStatus[]
  inherited: boolean
  workspaceStatuses: ProgressStatus[]
}

export const listWorkspaceProgressStatuses = (org: string, ws: string) =>
  callList<ProgressStatus>('GET', inWorkspace(org, ws)`/progress-statuses`, 'api.progressStatuses.fetchError', {
    isSavedWhole: true,
    texts: ['name', 'color'],
  })

export const updateWorkspaceProgressStatuses = (org: string, ws: string, statuses: ProgressStatus[]) =>
  callList<ProgressStatus>('PATCH', inWorkspace(org, ws)`/progress-statuses`, 'api.progressStatuses.updateError', {
    json: { statuses },
  })

export const listProjectProgressStatuses = (org: string, ws: string, projectId: string) =>
  callJson<ProjectProgressStatuses>(
    'GET',
    inWorkspace(org, ws)`/projects/${projectId}/progress-statuses`,
    'api.progressStatuses.fetchError',
    {
      lists: ['statuses', 'workspaceStatuses'],
      texts: ['statuses.name', 'statuses.color', 'workspaceStatuses.name', 'workspaceStatuses.color'],
    },
  )

export const updateProjectProgressStatuses = (org: string, ws: string, projectId: string, statuses: ProgressStatus[]) =>
  callJson<ProjectProgressStatuses>(
    'PATCH',
    inWorkspace(org, ws)`/projects/${projectId}/progress-statuses`,
    'api.progressStatuses.updateError',
    { json: { statuses } },
  )

export const resetProjectProgressStatuses = (org: string, ws: string, projectId: string) =>
  callJson<ProjectProgressStatuses>(
    'DELETE',
    inWorkspace(org, ws)`/projects/${projectId}/progress-statuses`,
    'api.progressStatuses.resetError',
  )
