/*
 * Gives the table of project drafts, each with its workspace and owner.
 */
import type { ProjectDraft } from '../../renderer/api/project-drafts.ts'
import type { Cloud } from '../server/cloud.ts'

export interface DraftRow extends ProjectDraft {
  workspaceId: string
  ownerId: string
}

export const drafts = (cloud: Cloud) => cloud.table<DraftRow>('projectDrafts')
