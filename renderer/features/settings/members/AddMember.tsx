import { Link2 } from 'lucide-react'
import { useState } from 'react'
import type { WorkspaceRole } from '../../../api/roles.ts'
import { useRoleChoices } from '../../../contexts/member-rights.ts'
import { useRosterChanges } from '../../../contexts/workspace-members.ts'
import { useText } from '../../../core/i18n.ts'
import { addMemberOnce } from '../../../shell/members/member-once.ts'
import { Button } from '../../../ui/Button.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { AddByEmail } from '../frame/AddByEmail.tsx'
import { InviteDialog } from './InviteDialog.tsx'

interface Props {
  orgSlug: string
  wsSlug: string
  roles: readonly WorkspaceRole[]
}

/** Adds people who have an account, and invites the others. */
export function AddMember({ orgSlug, wsSlug, roles }: Props) {
  const t = useText()
  const roster = useRosterChanges(orgSlug, wsSlug)
  const { options, pick, toRole } = useRoleChoices(roles)
  const [chosen, setChosen] = useState<string | null>(null)
  /** The address with which the dialog opened; each opening begins anew. */
  const [invited, setInvited] = useState({ isOpen: false, address: '', opening: 0, onInvited: () => {} })
  if (options.length === 0) return null
  const role = pick(chosen)
  const invite = (address: string, onInvited = () => {}) =>
    setInvited({ isOpen: true, address, opening: invited.opening + 1, onInvited })
  return (
    <section>
      <SectionHeading title={t('members.addTitle')} level={3} />
      <AddByEmail
        draftName={`${orgSlug}/${wsSlug}`}
        placeholder={t('members.emailPlaceholder')}
        options={options}
        role={role}
        onRoleChange={setChosen}
        add={async (email) => {
          // Also after a failure: whoever "already exists" is missing in the list.
          await addMemberOnce(orgSlug, wsSlug, email, toRole(role)).finally(() => roster.announce())
        }}
        addedText={t('members.notification.added')}
        title={t('members.addTitle')}
        errorFallback={t('api.workspaces.addMemberError')}
        whenRefused={(email, forget) => (
          <Button variant="secondary" size="sm" onClick={() => invite(email, forget)}>
            {t('members.inviteRefusedAddress')}
          </Button>
        )}
      />
      <Button variant="ghost" size="sm" className="mt-2 -ml-3" onClick={() => invite('')}>
        <Link2 size={14} aria-hidden />
        {t('members.inviteByLink')}
      </Button>
      <InviteDialog
        key={invited.opening}
        orgSlug={orgSlug}
        wsSlug={wsSlug}
        roles={roles}
        isOpen={invited.isOpen}
        address={invited.address}
        role={chosen}
        onInvited={invited.onInvited}
        onClose={() => setInvited({ ...invited, isOpen: false })}
      />
    </section>
  )
}
