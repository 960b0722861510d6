import { useState } from 'react'
import { useRoleChoices, useWorkspaceRoles } from '../../../contexts/member-rights.ts'
import { usePermissions } from '../../../contexts/permissions.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { InviteDialog } from './InviteDialog.tsx'

interface Props {
  orgSlug: string
  wsSlug: string
  /** It has no usable account. */
  address: string
  /** Once the person has seen the link. */
  onInvited(): void
}

/** The way to an invitation from wherever an address was refused, for those who manage members. */
export default function InviteInstead({ orgSlug, wsSlug, address, onInvited }: Props) {
  const t = useText()
  const { can } = usePermissions()
  const { data: roles } = useWorkspaceRoles(orgSlug, wsSlug)
  const { options } = useRoleChoices(roles)
  const [isOpen, setOpen] = useState(false)
  const [isInvited, setInvited] = useState(false)
  if (!roles || !options.length || !can('workspace.manage_members')) return null
  return (
    <>
      <Button variant="secondary" size="sm" onClick={() => setOpen(true)}>
        {t('members.inviteRefusedAddress')}
      </Button>
      <InviteDialog
        orgSlug={orgSlug}
        wsSlug={wsSlug}
        roles={roles}
        isOpen={isOpen}
        address={address}
        onInvited={() => setInvited(true)}
        onClose={() => {
          setOpen(false)
          if (isInvited) onInvited()
        }}
      />
    </>
  )
}
