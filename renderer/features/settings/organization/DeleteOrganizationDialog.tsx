/*
 * Asks the server what still blocks a deletion and lets the person confirm once nothing does.
 * While the dialog is open, a query fetches the remaining workspaces, which are turned into rows
 * for the blocker list. The confirm button stays disabled until a fetch has ended without error
 * and with zero workspaces. Confirming deletes the organization, reports the result, leaves the
 * page and then tells the parent, in that order.
 */
import { useQuery } from '@tanstack/react-query'
import {
  deleteOrganization,
  getOrganizationDeletionBlockers,
  listOrganizations,
  type Organization,
} from '../../../api/organizations.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { changeOnce } from '../../../ui/forms/change-once.ts'
import { BlockerList } from '../frame/BlockerList.tsx'
import { useLeadAway } from '../frame/useLeadAway.ts'

interface Props {
  isOpen: boolean
  organization: Organization
  onClose(): void
  onWorkspaces(): void
  onDeleted(): void
}

/** Deletes an organization that has no workspaces left. */
export function DeleteOrganizationDialog({ isOpen, organization, onClose, onWorkspaces, onDeleted }: Props) {
  const t = useText()
  const { addNotification } = useNotifications()
  const { id, name, slug } = organization
  const leadAway = useLeadAway(`/o/${slug}`)
  // The cache entry is dropped as soon as nothing uses it and counts as stale at once, so a
  // reopened dialog looks again instead of trusting an old answer. Nothing is fetched while the
  // dialog is closed.
  const { data, isError, isFetching } = useQuery({
    queryKey: ['organization-blockers', id],
    queryFn: () => getOrganizationDeletionBlockers(slug),
    enabled: isOpen,
    gcTime: 0,
    staleTime: 0,
  })
  const blockers = (data?.workspaces ?? []).map((workspace) => {
    // A missing owners field gives undefined and an empty list gives an empty text; both are falsy
    // and lead to the "no owner" wording. Two owners named Ada and Ben become "Ada, Ben"; one
    // without a name appears by email.
    const owners = workspace.owners?.map((owner) => owner.name || owner.email).join(', ')
    const who = owners
      ? t('orgSettings.confirm.deleteOrgWorkspaceNotMember', { owners })
      : t('orgSettings.confirm.deleteOrgWorkspaceNoOwner')
    // The owners are a detail for workspaces the person is not in, where somebody else has to act.
    // Their own workspaces get no detail key.
    return { id: workspace.id, name: workspace.name, ...(!workspace.isMember && { detail: who }) }
  })
  // What an earlier look found is still there when this one fails.
  const isClear = !isFetching && !isError && data?.workspaces.length === 0
  const remove = async () => {
    try {
      await changeOnce(() => deleteOrganization(slug), {
        read: listOrganizations,
        // Compared by id, as the slug of an organization can change.
        isDone: (all) => !all.some((one) => one.id === id),
      })
    } catch (error) {
      addNotification({ type: 'error', message: safeErrorMessage(error, t('api.organizations.deleteError')) })
      // Returning here keeps a failed deletion from reaching the success message and the
      // navigation below.
      return onClose()
    }
    addNotification({ type: 'success', message: t('orgSettings.notification.orgDeleted') })
    // Leaving comes before onDeleted: the settings page forgets the organization there, and
    // without one it would show its "not found" state.
    await leadAway('/')
    onDeleted()
  }
  return (
    <ConfirmDialog
      isOpen={isOpen}
      danger
      title={t('orgSettings.confirm.deleteOrgTitle')}
      message={t('orgSettings.confirm.deleteOrgMessage', { name })}
      confirmLabel={t('orgSettings.confirm.deleteOrgLabel')}
      confirmDisabled={!isClear}
      onConfirm={remove}
      onCancel={onClose}
    >
      <BlockerList
        isLoading={isFetching}
        loadingText={t('orgSettings.confirm.deleteOrgWorkspacesLoading')}
        error={isError ? t('orgSettings.confirm.deleteOrgWorkspacesError') : ''}
        blockers={blockers}
        title={t('orgSettings.confirm.deleteOrgWorkspacesBlocked', { count: blockers.length })}
        moreText={(count) => t('orgSettings.confirm.deleteOrgWorkspacesMore', { count })}
        clearText={t('orgSettings.confirm.deleteOrgWorkspacesClear')}
        action={
          <Button variant="secondary" size="sm" onClick={onWorkspaces}>
            {t('orgSettings.confirm.deleteOrgWorkspacesAction')}
          </Button>
        }
      />
    </ConfirmDialog>
  )
}
