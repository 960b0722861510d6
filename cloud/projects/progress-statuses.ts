/*
 * Gives the progress statuses that apply to a workspace or a project. Both kinds of list share one
 * table under the id of their place. A project without its own list follows its workspace, and a
 * workspace without one gets the standard four, built anew on each read and not stored.
 */
import type { ProgressStatus } from '../../renderer/api/progress-statuses.ts'
import type { Cloud } from '../server/cloud.ts'
import { workspaces } from '../server/directory.ts'

/** The progress statuses of a workspace, to which the columns of its boards refer. */
export type ProgressStep = 'todo' | 'doing' | 'review' | 'done'
export const progressStatusId = (workspaceId: string, step: ProgressStep) => `progress-${step}-${workspaceId.slice(-2)}`

/** The statuses of a workspace, or of a project with its own, under the id of that place. */
const lists = (cloud: Cloud) => cloud.table<{ id: string; statuses: ProgressStatus[] }>('progressStatuses')

const STANDARD = {
  todo: { en: 'To do', fr: 'À faire', color: '#64748b', progress: 0 },
  doing: { en: 'In progress', fr: 'En cours', color: '#3b82f6', progress: 50 },
  review: { en: 'In validation', fr: 'En validation', color: '#f59e0b', progress: 80 },
  done: { en: 'Done', fr: 'Terminé', color: '#10b981', progress: 100 },
}

export function workspaceStatuses(cloud: Cloud, workspaceId: string): ProgressStatus[] {
  const known = lists(cloud).get(workspaceId)?.statuses
  if (known) return known
  const language = workspaces(cloud).get(workspaceId)?.locale ?? 'en'
  // The order of the keys in STANDARD sets the order from 0 to 3, and only 'done' is final.
  return (Object.keys(STANDARD) as ProgressStep[]).map((step, order) => {
    const { [language]: name, color, progress } = STANDARD[step]
    return { id: progressStatusId(workspaceId, step), name, color, progress, isFinal: step === 'done', order }
  })
}

export function projectStatuses(cloud: Cloud, workspaceId: string, projectId: string) {
  // Even an empty list counts as the project's own; only a missing row means inherited.
  const own = lists(cloud).get(projectId)?.statuses
  const inherited = workspaceStatuses(cloud, workspaceId)
  return { statuses: own ?? inherited, inherited: !own, workspaceStatuses: inherited }
}

/**
 * Replaces the whole list of the place; nothing is merged.
 */
export function setStatuses(cloud: Cloud, placeId: string, statuses: ProgressStatus[]) {
  lists(cloud).put({ id: placeId, statuses })
}

/**
 * With its row gone, the project follows the workspace again.
 */
export const resetStatuses = (cloud: Cloud, projectId: string) => lists(cloud).remove(projectId)
