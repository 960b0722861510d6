import type { ProjectLegalHold } from '../../renderer/api/mail-cases.ts'
import type { Cloud } from '../server/cloud.ts'

/** What must not be deleted, under the id of its project. */
export const legalHolds = (cloud: Cloud) => cloud.table<ProjectLegalHold & { id: string }>('legalHolds')

export const isOnHold = (cloud: Cloud, projectId: string | null | undefined) =>
  legalHolds(cloud).get(projectId ?? '')?.status === 'active'
