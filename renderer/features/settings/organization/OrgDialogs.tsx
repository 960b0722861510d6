/*
 * Decides which question about an organization is open and shows the dialog for it. useOrgPanel
 * reads a panel string, checks it against the person's rights and looks up the member or workspace
 * that it names. OrgDialogs takes that result and renders the dialogs for creating a workspace,
 * removing a member, deleting a workspace and deleting the organization. Both read the same member
 * and workspace hooks, so a change made after an answer concerns the lists that the panel is
 * resolved from.
 */
import { useNavigate } from 'react-router'
import { removeOrganizationMember, type Organization } from '../../../api/organizations.ts'
import { useAuth } from '../../../contexts/auth.tsx'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { readLastOrgWorkspace, rememberLastOrgWorkspace } from '../../../contexts/session/last-workspace.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { requestGuidedSetup } from '../../../core/setup-memory.ts'
import { CreateWorkspaceModal } from '../../../shell/dialogs/CreateWorkspaceModal.tsx'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { changeOnce } from '../../../ui/forms/change-once.ts'
import { subjectOf, useSettingsPanel } from '../frame/panel.ts'
import { DeleteWorkspaceDialog } from '../workspace/DeleteWorkspaceDialog.tsx'
import { useOrganizationMembers, useOrganizationWorkspaces } from './data.ts'
import { DeleteOrganizationDialog } from './DeleteOrganizationDialog.tsx'
import { mayDeleteWorkspace } from './OrgWorkspacesSection.tsx'
import { isManager, mayChangeMember } from './roles.tsx'

/**
 * A panel about one subject is this prefix followed by its key: a user id here, a workspace slug
 * below. The settings page writes the same prefixes out when it opens a panel, so both places have
 * to change together.
 */
const REMOVE_MEMBER = 'remove-member:'
const DELETE_WORKSPACE = 'delete-workspace:'

/** The open question; only those open that the person could also ask with a button. */
export function useOrgPanel(organization: Organization) {
  const { user } = useAuth()
  const { data: members } = useOrganizationMembers(organization)
  const { data: workspaces } = useOrganizationWorkspaces(organization)
  // Gives undefined while the members are still loading as well as when nobody matches.
  const memberOf = (panel: string | null) => members?.find(({ userId }) => userId === subjectOf(panel, REMOVE_MEMBER))
  const workspaceOf = (panel: string | null) =>
    workspaces?.find(({ slug }) => slug === subjectOf(panel, DELETE_WORKSPACE))
  // For a member or a workspace the answer is undefined until its list has loaded, and false once
  // the list is there without the subject. A panel that fits no case is refused.
  const questions = useSettingsPanel((panel) => {
    if (panel === 'create-workspace') return isManager(organization)
    // The same two conditions govern the button in the danger section: the person is an owner, and
    // the organization is not a personal one.
    if (panel === 'delete-org') return organization.myRole === 'owner' && !organization.isPersonal
    if (panel.startsWith(REMOVE_MEMBER)) {
      const member = memberOf(panel)
      return members && member !== undefined && mayChangeMember(organization, member, user?.id)
    }
    const workspace = workspaceOf(panel)
    return panel.startsWith(DELETE_WORKSPACE)
      ? workspaces && workspace !== undefined && mayDeleteWorkspace(organization, workspace)
      : false
  })
  const { panel } = questions
  // The subjects are looked up again for the panel that is actually open. An unloaded workspace
  // list becomes an empty one here, so callers can search it without a check.
  return { ...questions, member: memberOf(panel), workspace: workspaceOf(panel), workspaces: workspaces ?? [] }
}

interface Props {
  organization: Organization
  panel: ReturnType<typeof useOrgPanel>
  onWorkspaces(): void
  onDeleted(): void
}

/** Everything that the settings of an organization ask. */
export function OrgDialogs({ organization, panel: open, onWorkspaces, onDeleted }: Props) {
  const t = useText()
  const navigate = useNavigate()
  const { addNotification } = useNotifications()
  const { list, read } = useOrganizationMembers(organization)
  const { refetch: reloadWorkspaces } = useOrganizationWorkspaces(organization)
  const { panel, member, workspace, workspaces, close } = open
  const last = readLastOrgWorkspace()
  // The remembered workspace counts only if it was in this organization. With "acme" and "docs"
  // remembered, the settings of "acme" pick "docs" if it is listed; those of another organization
  // fall back to the first workspace below, or to null if there is none.
  const source = workspaces.find(({ slug }) => last?.orgSlug === organization.slug && slug === last.wsSlug)

  const removeMember = async (userId: string) => {
    try {
      await changeOnce(() => removeOrganizationMember(organization.slug, userId), {
        read,
        // The removal counts as done when the list that was read no longer holds this user id.
        isDone: (all) => !all.some((one) => one.userId === userId),
      })
      // The row is taken out of the list at hand first, so that it need not wait for the refresh
      // that follows.
      list.change((all) => all.filter((one) => one.userId !== userId))
      list.refresh()
      addNotification({ type: 'success', message: t('orgSettings.notification.memberRemoved') })
    } catch (error) {
      const message = safeErrorMessage(error, t('api.organizations.removeMemberError'))
      addNotification({ type: 'error', message })
    }
    // Reached after success and failure alike; the reason for a failure is told by the
    // notification, not by the dialog.
    close()
  }
  // The member and workspace dialogs are open exactly while their subject is found. If it drops
  // out of the list, the dialog closes by itself, and the stand-by values passed for a missing
  // workspace belong to a closed dialog.
  return (
    <>
      <CreateWorkspaceModal
        isOpen={panel === 'create-workspace'}
        orgSlug={organization.slug}
        sourceWorkspace={source ?? workspaces[0] ?? null}
        onClose={() => close()}
        onCreated={async ({ name, slug }, mode) => {
          rememberLastOrgWorkspace(organization.slug, slug)
          addNotification({ type: 'success', message: t('orgSettings.notification.wsCreated', { name }) })
          // Just the assisted mode asks for the guided setup. Its result is appended to the path
          // below as it is, with nothing put in between.
          const search = mode === 'assisted' ? requestGuidedSetup(organization.slug, slug) : ''
          // Back leads to the settings, and not to their form.
          close()
          await navigate(`/o/${organization.slug}/w/${slug}${search}`)
        }}
      />
      <ConfirmDialog
        isOpen={member !== undefined}
        danger
        title={t('orgSettings.confirm.removeTitle')}
        message={t('orgSettings.confirm.removeMessage', { name: member?.name || member?.email || '' })}
        confirmLabel={t('orgSettings.confirm.removeLabel')}
        onConfirm={() => member && removeMember(member.userId)}
        onCancel={() => close()}
      />
      <DeleteWorkspaceDialog
        isOpen={workspace !== undefined}
        orgSlug={organization.slug}
        workspace={workspace ?? { slug: '', name: '' }}
        siblings={workspaces}
        onClose={() => close()}
        onDeleted={() => {
          close()
          // The promise is handed back, so the dialog that calls this can wait for the reload.
          return reloadWorkspaces()
        }}
      />
      <DeleteOrganizationDialog
        isOpen={panel === 'delete-org'}
        organization={organization}
        onClose={() => close()}
        onWorkspaces={() => {
          close()
          onWorkspaces()
        }}
        onDeleted={onDeleted}
      />
    </>
  )
}
