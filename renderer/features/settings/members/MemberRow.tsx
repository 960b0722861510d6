import { UserMinus } from 'lucide-react'
import { useState } from 'react'
import type { WorkspaceRole } from '../../../api/roles.ts'
import type { WorkspaceMember } from '../../../api/workspaces.ts'
import { memberRoleLabel, roleOfMember, toMemberRole, useRoleChoices } from '../../../contexts/member-rights.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { useMemberChanges } from '../../../shell/members/member-changes.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { useSerializedOptimisticValue } from '../../../ui/behaviour/useSerializedOptimisticValue.ts'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { RoleBadge } from '../../../ui/people/RoleBadge.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { PersonRow } from '../frame/PersonRow.tsx'

interface Props {
  orgSlug: string
  wsSlug: string
  member: WorkspaceMember
  roles: readonly WorkspaceRole[]
}

function RoleChoice({ orgSlug, wsSlug, member, roles, name }: Props & { name: string }) {
  const t = useText()
  const { addNotification } = useNotifications()
  const changes = useMemberChanges(orgSlug, wsSlug)
  const { memberOptions } = useRoleChoices(roles)
  const stored = roleOfMember(member, roles)?.id ?? member.role
  const [value, setValue] = useSerializedOptimisticValue(stored, async (next) => {
    try {
      await changes.change(member, toMemberRole(next, roles))
    } catch (error) {
      addNotification({ type: 'error', message: safeErrorMessage(error, t('api.workspaces.updateRoleError')) })
      return false
    }
    addNotification({ type: 'success', message: t('members.notification.roleUpdated') })
    return true
  })
  return (
    <SelectField
      ariaLabel={t('members.roleOf', { name })}
      value={value}
      options={memberOptions}
      className="w-40"
      triggerClassName="quillon-input quillon-input-compact"
      onChange={(next) => next !== value && setValue(() => next)}
    />
  )
}

function RemoveMember({ orgSlug, wsSlug, member, name }: Omit<Props, 'roles'> & { name: string }) {
  const t = useText()
  const { addNotification } = useNotifications()
  const changes = useMemberChanges(orgSlug, wsSlug)
  const [isAsking, setAsking] = useState(false)
  const remove = async () => {
    try {
      await changes.remove(member)
    } catch (error) {
      return addNotification({
        type: 'error',
        message: safeErrorMessage(error, t('api.workspaces.removeMemberError')),
      })
    }
    addNotification({ type: 'success', message: t('members.notification.removed') })
    setAsking(false)
  }
  return (
    <>
      <IconButton
        icon={<UserMinus />}
        label={t('members.removeNamed', { name })}
        tooltip={t('members.tooltip.remove')}
        className="hover:text-error"
        onClick={() => setAsking(true)}
      />
      <ConfirmDialog
        isOpen={isAsking}
        danger
        title={t('members.removeTitle')}
        message={t('members.removeConfirm', { name })}
        confirmLabel={t('members.removeConfirmLabel')}
        onConfirm={remove}
        onCancel={() => setAsking(false)}
      />
    </>
  )
}

/** One person or agent; its controls are there only for whoever may change this very member. */
export function MemberRow({ mayChange, ...props }: Props & { mayChange: boolean }) {
  const t = useText()
  const { member } = props
  const name = member.name || member.email
  return (
    <PersonRow
      person={member}
      badges={
        <>
          <RoleBadge slug={member.roleSlug || member.role}>{memberRoleLabel(member)}</RoleBadge>
          {member.isAgent && <Badge variant="ai">{t('card.agentBadge')}</Badge>}
        </>
      }
    >
      {mayChange && (
        <>
          <RoleChoice {...props} name={name} />
          <RemoveMember {...props} name={name} />
        </>
      )}
    </PersonRow>
  )
}
