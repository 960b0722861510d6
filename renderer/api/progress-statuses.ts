import type { TextKey } from '../core/texts.ts'
import { callJson, callList, workspaceApiPath, type Method } from './client.ts'
import { isWholeFor } from './sound-replies.ts'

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
  /** Some could not be read. The others serve a board, and must not be saved as the whole list. */
  isPartial?: boolean
}

export const listWorkspaceProgressStatuses = (org: string, ws: string) =>
  callList<ProgressStatus>('GET', workspaceApiPath(org, ws)`/progress-statuses`, 'api.progressStatuses.fetchError', {
    isSavedWhole: true,
    texts: ['name', 'color'],
  })

export const updateWorkspaceProgressStatuses = (org: string, ws: string, statuses: ProgressStatus[]) =>
  callList<ProgressStatus>('PATCH', workspaceApiPath(org, ws)`/progress-statuses`, 'api.progressStatuses.updateError', {
    json: { statuses },
  })

const isReadable = isWholeFor({ texts: ['name', 'color'] })
const readableOf = (rows: unknown) => (Array.isArray(rows) ? (rows.filter(isReadable) as ProgressStatus[]) : [])

/** A board can do without what can't be read, a list that is saved as a whole can't. */
async function callProjectStatuses(
  method: Method,
  [org, ws, projectId]: readonly [string, string, string],
  fallback: TextKey,
  json?: unknown,
): Promise<ProjectProgressStatuses> {
  const address = workspaceApiPath(org, ws)`/projects/${projectId}/progress-statuses`
  const reply = await callJson<ProjectProgressStatuses>(method, address, fallback, { json, isSavedWhole: true })
  const statuses = readableOf(reply.statuses)
  const workspaceStatuses = readableOf(reply.workspaceStatuses)
  const isPartial =
    statuses.length !== reply.statuses?.length || workspaceStatuses.length !== reply.workspaceStatuses?.length
  return { ...reply, statuses, workspaceStatuses, isPartial }
}

export const listProjectProgressStatuses = (org: string, ws: string, projectId: string) =>
  callProjectStatuses('GET', [org, ws, projectId], 'api.progressStatuses.fetchError')

export const updateProjectProgressStatuses = (org: string, ws: string, projectId: string, statuses: ProgressStatus[]) =>
  callProjectStatuses('PATCH', [org, ws, projectId], 'api.progressStatuses.updateError', { statuses })

export const resetProjectProgressStatuses = (org: string, ws: string, projectId: string) =>
  callProjectStatuses('DELETE', [org, ws, projectId], 'api.progressStatuses.resetError')
