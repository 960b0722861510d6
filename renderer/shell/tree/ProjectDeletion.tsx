/*
 * Leads a deletion through up to two dialogs. The first asks whether the project may go, and
 * `confirm` then tries it without a word about documents. If that is refused because documents are
 * in the way, `blocked` keeps the project and the counts, and the second dialog asks whether to
 * archive or delete them. Both ways end in `drop`, which deletes first and cleans up afterwards.
 */
import { useEffect, useRef, useState } from 'react'
import { useNavigate } from 'react-router'
import { isProjectDeletionBlockedError, type Project } from '../../api/projects.ts'
import { useNotifications } from '../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../core/errors.ts'
import { useText } from '../../core/i18n.ts'
import { removeRecentNavProject } from '../../core/recent-nav.ts'
import { ConfirmDialog } from '../../ui/ConfirmDialog.tsx'
import { DocumentDeleteDialog } from '../dialogs/DocumentDeleteDialog.tsx'
import { useFramePlace } from '../frame/frame-place.ts'
import { deleteProjectOnce } from '../projects/delete-project-once.ts'
import { removeFavoriteProject } from '../projects/favourites.ts'
import { useProjectList } from '../projects/project-list.ts'

/**
 * Holds the project itself, because the `project` prop is given up through `onEnd` before the
 * answer arrives.
 */
interface Blocked {
  project: Project
  documentCount: number
  folderCount: number
}

interface Props {
  /** The project that somebody wants to delete. */
  project: Project | null
  onEnd(): void
}

/** Asks whether a project may go, and what becomes of its documents. */
export function ProjectDeletion({ project, onEnd }: Props) {
  const t = useText()
  const navigate = useNavigate()
  const { addNotification } = useNotifications()
  const { orgSlug, wsSlug, wsBase, projectId } = useFramePlace()
  const { change, reload } = useProjectList()
  const [blocked, setBlocked] = useState<Blocked | null>(null)
  const [isAsking, setAsking] = useState(false)
  // By the time that the cloud has answered, somebody may have gone elsewhere.
  const openProject = useRef<string>(undefined)
  // Keeps the ref on the project of the current address, and empties it on unmount. If project a
  // is deleted while b has been opened meanwhile, the ref says b and nobody is sent away.
  useEffect(() => {
    openProject.current = projectId
    return () => {
      openProject.current = undefined
    }
  }, [projectId])

  // Nothing after the first line runs when the deletion fails, so recent places, favourites and
  // the list keep the project. Without `documents` the call may be refused as blocked.
  const drop = async ({ id }: Project, documents?: 'archive' | 'delete') => {
    await deleteProjectOnce(orgSlug, wsSlug, id, documents)
    removeRecentNavProject(id)
    removeFavoriteProject(id)
    change({ type: 'deleted', id })
    reload()
    // Read only now, not when the deletion began. Just somebody who still looks at the deleted
    // project is taken to the workspace.
    if (id === openProject.current) await navigate(wsBase)
  }
  const confirm = async (doomed: Project) => {
    // Closes the first dialog before the request starts, so from here on only a second dialog or a
    // notification can report a failure.
    onEnd()
    try {
      await drop(doomed)
    } catch (error) {
      if (isProjectDeletionBlockedError(error)) {
        const { documentCount, folderCount } = error
        setBlocked({ project: doomed, documentCount, folderCount })
        setAsking(true)
      } else {
        addNotification({ type: 'error', message: safeErrorMessage(error, t('project.projectDeleteError')) })
      }
    }
  }
  // Does not catch: a failure rejects the promise that the dialog gets, and the message of success
  // is never reached.
  const decide = async (documents: 'archive' | 'delete') => {
    if (!blocked) return
    await drop(blocked.project, documents)
    // Completes the key below: 'archive' gives `project.projectDeletedAfterArchivingDocs`.
    const message = documents === 'archive' ? 'AfterArchivingDocs' : 'AfterDeletingDocs'
    addNotification({ type: 'success', message: t(`project.projectDeleted${message}`) })
  }

  // Closing the second dialog only turns `isAsking` off. `blocked` stays until another project is
  // blocked, so the name and the counts do not drop to empty under a closing dialog.
  return (
    <>
      <ConfirmDialog
        isOpen={project !== null}
        title={t('common.deleteConfirm')}
        message={t('sidebar.deleteProjectConfirm', { name: project?.name ?? '' })}
        confirmLabel={t('common.delete')}
        danger
        onConfirm={() => project && confirm(project)}
        onCancel={onEnd}
      />
      <DocumentDeleteDialog
        isOpen={isAsking}
        onClose={() => setAsking(false)}
        documentCount={blocked?.documentCount ?? 0}
        folderCount={blocked?.folderCount ?? 0}
        contextLabel={blocked?.project.name ?? ''}
        onArchive={() => decide('archive')}
        onDelete={() => decide('delete')}
        onError={(message) => addNotification({ type: 'error', message })}
      />
    </>
  )
}
