/*
 * Shows the two questions that end a stay in a workspace, and carries out the leaving itself. The
 * panel of the danger object says which question is open, so no more than one is open at a time.
 * Deletion happens inside its own dialog, which reports back through onDeleted. Either way ends in
 * leadAway: after leaving with the address that moveOn picks, after a deletion with the settings
 * of the organization.
 */
import { leaveWorkspace, listOrganizationWorkspaces, type Workspace } from '../../../api/workspaces.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { useOrgWorkspace } from '../../../contexts/org-workspace.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { changeOnce } from '../../../ui/forms/change-once.ts'
import { useLeadAway } from '../frame/useLeadAway.ts'
import type { Danger } from './danger.ts'
import { DeleteWorkspaceDialog } from './DeleteWorkspaceDialog.tsx'
import { useGoneWorkspace } from './use-gone-workspace.ts'

interface Props {
  orgSlug: string
  workspace: Workspace
  danger: Danger
}

/** Asks before the person leaves the workspace, or deletes it for everybody. */
export function DangerDialogs({ orgSlug, workspace, danger: { panel, close } }: Props) {
  const t = useText()
  const { addNotification } = useNotifications()
  const moveOn = useGoneWorkspace()
  const { workspaces } = useOrgWorkspace()
  const { name, slug: wsSlug } = workspace
  const leadAway = useLeadAway(`/o/${orgSlug}/w/${wsSlug}`)
  const leave = async () => {
    try {
      await changeOnce(() => leaveWorkspace(orgSlug, wsSlug), {
        read: () => listOrganizationWorkspaces(orgSlug),
        // The leaving counts as done once the list of the organization no longer holds this id.
        isDone: (all) => !all.some(({ id }) => id === workspace.id),
      })
    } catch (error) {
      addNotification({ type: 'error', message: safeErrorMessage(error, t('api.workspaces.leaveError')) })
      // A failed leave must stop here: moveOn would change the remembered place, and leadAway
      // would take the person out of the workspace.
      return void close()
    }
    // The list may still hold the workspace just left, because moveOn takes it out by its slug.
    // With "a" and "b" listed and "a" left, the way leads to "b"; with "a" alone it leads to "/".
    const next = moveOn({ orgSlug, wsSlug }, workspaces)
    addNotification({ type: 'success', message: t('wsSettings.notification.leftWorkspace') })
    // Back would lead to a place that is closed now.
    await leadAway(next)
  }
  return (
    <>
      <ConfirmDialog
        isOpen={panel === 'leave-workspace'}
        danger
        title={t('wsSettings.confirm.leaveTitle')}
        message={t('wsSettings.confirm.leaveMessage', { name })}
        confirmLabel={t('wsSettings.confirm.leaveLabel')}
        onConfirm={leave}
        onCancel={() => close()}
      />
      <DeleteWorkspaceDialog
        isOpen={panel === 'delete-workspace'}
        orgSlug={orgSlug}
        workspace={workspace}
        siblings={workspaces}
        onClose={() => close()}
        onDeleted={() => leadAway(`/o/${orgSlug}/settings`)}
      />
    </>
  )
}
