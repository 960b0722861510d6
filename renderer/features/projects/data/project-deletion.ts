import { useState } from 'react'
import { useNavigate } from 'react-router'
import { isProjectDeletionBlockedError } from '../../../api/projects.ts'
import { tellPage } from '../../../api/page-events.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { workspacePath } from '../../../contexts/session/last-workspace.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import { removeRecentNavProject } from '../../../core/recent-nav.ts'
import { deleteProjectOnce } from '../../../shell/projects/delete-project-once.ts'
import { removeFavoriteProject } from '../../../shell/projects/favourites.ts'
import type { ProjectOperations } from '../page-context.ts'
import type { ProjectId } from './records.ts'

const DONE = {
  archive: 'project.projectDeletedAfterArchivingDocs',
  delete: 'project.projectDeletedAfterDeletingDocs',
  none: 'project.projectDeleted',
} as const

/** The projects that this person has just deleted: nobody has to tell them that these are gone. */
const deleted = new Set<string>()
export const isDeletedHere = (projectId: string) => deleted.has(projectId)

/** Deletes the open project, once it is clear what becomes of its documents. */
export function useProjectDeletion({ orgSlug, wsSlug, projectId }: ProjectId, isStillOpen: () => boolean) {
  const navigate = useNavigate()
  const { addNotification } = useNotifications()
  const [blockedBy, setBlockedBy] = useState<ProjectOperations['deletionBlockedBy']>(null)

  /** Answers whether documents are in the way. */
  const remove = async (documents?: 'archive' | 'delete') => {
    // Its events come before the answer.
    deleted.add(projectId)
    try {
      await deleteProjectOnce(orgSlug, wsSlug, projectId, documents)
    } catch (error) {
      deleted.delete(projectId)
      if (!documents && isProjectDeletionBlockedError(error)) {
        const { documentCount, folderCount } = error
        setBlockedBy({ documentCount, folderCount })
        return true
      }
      addNotification({ type: 'error', message: safeErrorMessage(error, text('project.projectDeleteError')) })
      if (documents) throw error
      return false
    }
    removeRecentNavProject(projectId)
    removeFavoriteProject(projectId)
    addNotification({ type: 'success', message: text(DONE[documents ?? 'none']) })
    tellPage('quillon-projects-changed', { type: 'deleted', projectId })
    // The dialog that waits for this closes itself in the address, which must not lead back here.
    setTimeout(() => {
      if (isStillOpen()) void navigate(workspacePath({ orgSlug, wsSlug }), { replace: true })
    })
    return false
  }
  return { blockedBy, remove }
}
