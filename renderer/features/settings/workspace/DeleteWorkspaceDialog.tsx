/*
 * Asks for confirmation before a workspace is deleted, and keeps the button disabled until a fresh
 * look has found no projects in it. Opening the dialog starts that look, and its result feeds both
 * the button and the list of what stands in the way. After the deletion the remembered place is
 * changed first, then success is announced, and at last the caller leads the person away.
 */
import { useQuery } from '@tanstack/react-query'
import { Link } from 'react-router'
import { listWorkspaceProjects } from '../../../api/projects.ts'
import { deleteWorkspace, listOrganizationWorkspaces, type Workspace } from '../../../api/workspaces.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { changeOnce } from '../../../ui/forms/change-once.ts'
import { BlockerList } from '../frame/BlockerList.tsx'
import { useGoneWorkspace } from './use-gone-workspace.ts'

interface Props {
  isOpen: boolean
  orgSlug: string
  workspace: { slug: string; name: string }
  /** The workspaces of the organization, to go on in. */
  siblings: readonly Workspace[]
  onClose(): void
  /** The workspace is gone. */
  onDeleted(): unknown
}

/** Deletes a workspace that has no projects left. Whoever offers it has checked that the person may. */
export function DeleteWorkspaceDialog({ isOpen, orgSlug, workspace, siblings, onClose, onDeleted }: Props) {
  const t = useText()
  const { addNotification } = useNotifications()
  const moveOn = useGoneWorkspace()
  const { name, slug: wsSlug } = workspace
  // Data of an earlier look survives a new fetch and a failed one. After an empty list the length
  // is still 0 while a reopened dialog is loading, and also when that load ends in an error. This
  // is why isClear asks for all three: no fetch under way, no error, and a length of 0.
  const { data, error, isFetching } = useQuery({
    queryKey: ['projects-before-deletion', orgSlug, wsSlug],
    queryFn: () => listWorkspaceProjects(orgSlug, wsSlug),
    enabled: isOpen,
    // What was there the last time says nothing now.
    gcTime: 0,
    staleTime: 0,
  })
  // What an earlier look found is still there when this one fails.
  const isClear = !isFetching && !error && data?.length === 0
  const remove = async () => {
    try {
      await changeOnce(() => deleteWorkspace(orgSlug, wsSlug), {
        read: () => listOrganizationWorkspaces(orgSlug),
        // The workspace comes in with a slug and a name but no id, so the slug tells whether it is
        // gone from the list.
        isDone: (all) => !all.some(({ slug }) => slug === wsSlug),
      })
    } catch (failure) {
      addNotification({ type: 'error', message: safeErrorMessage(failure, t('api.workspaces.deleteError')) })
      // The dialog closes after a failure as well, and the return keeps the remembered place as it
      // was.
      return onClose()
    }
    // The address that moveOn answers with isn't needed, since onDeleted decides where to go. It
    // is called for its effect: the last workspace is replaced or forgotten if it was this one or
    // if none was remembered.
    moveOn({ orgSlug, wsSlug }, siblings)
    addNotification({ type: 'success', message: t('wsSettings.notification.workspaceDeleted') })
    // What the caller returns may be a promise or nothing at all; await takes both.
    await onDeleted()
  }
  return (
    <ConfirmDialog
      isOpen={isOpen}
      danger
      title={t('wsSettings.confirm.deleteTitle')}
      message={t('wsSettings.confirm.deleteMessage', { name })}
      confirmLabel={t('wsSettings.confirm.deleteLabel')}
      confirmDisabled={!isClear}
      onConfirm={remove}
      onCancel={onClose}
    >
      <BlockerList
        isLoading={isFetching}
        loadingText={t('wsSettings.danger.projectsLoading')}
        error={error ? safeErrorMessage(error, t('wsSettings.danger.projectsError')) : ''}
        blockers={(data ?? []).map((project) => ({ id: project.id, name: project.name }))}
        title={t('wsSettings.danger.projectsBlocked', { count: data?.length ?? 0 })}
        moreText={(count) => t('wsSettings.danger.projectsMore', { count })}
        clearText={t('wsSettings.danger.projectsClear')}
        action={
          <Link
            to={`/o/${orgSlug}/w/${wsSlug}`}
            className="rounded-xs font-medium text-accent-text underline underline-offset-2"
          >
            {t('wsSettings.danger.projectsAction')}
          </Link>
        }
      />
    </ConfirmDialog>
  )
}
