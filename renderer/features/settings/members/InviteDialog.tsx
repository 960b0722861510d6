import { useState } from 'react'
import type { WorkspaceRole } from '../../../api/roles.ts'
import { inviteWorkspaceMember, type IssuedInvitation } from '../../../api/workspaces.ts'
import { useRoleChoices } from '../../../contexts/member-rights.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { useText } from '../../../core/i18n.ts'
import { buildPublicAppUrl } from '../../../core/outside-links.ts'
import { Button } from '../../../ui/Button.tsx'
import { CopyBox } from '../../../ui/CopyBox.tsx'
import { EMAIL_FIELD } from '../../../ui/fields/email-field.ts'
import { FormFoot } from '../../../ui/forms/FormFoot.tsx'
import { useFormDraft } from '../../../ui/forms/useFormDraft.ts'
import { useSubmission } from '../../../ui/forms/useSubmission.ts'
import { Input } from '../../../ui/Input.tsx'
import { Modal } from '../../../ui/Modal.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { useInvitationChanges } from './invitations.ts'

interface Props {
  orgSlug: string
  wsSlug: string
  roles: readonly WorkspaceRole[]
  isOpen: boolean
  /** With what it opens. */
  address: string
  role?: string | null
  onInvited(): void
  onClose(): void
}

type Created = IssuedInvitation & { email: string }

const linkOf = ({ token }: IssuedInvitation) => buildPublicAppUrl(`/invite/${token}`)

function InviteForm({ orgSlug, wsSlug, roles, isOpen, address, role = null, onClose, onCreated }: FormProps) {
  const t = useText()
  const { addNotification } = useNotifications()
  const invitations = useInvitationChanges(orgSlug, wsSlug)
  const { options, pick, toRole } = useRoleChoices(roles)
  const {
    form: { email },
    change,
    taken,
    giveUp,
  } = useFormDraft(`invitation.${orgSlug}/${wsSlug}.${address}`, { email: address })
  const [chosen, setChosen] = useState(role)
  const { isBusy, error, submit } = useSubmission(
    isOpen,
    'api.workspaces.createInvitationError',
    t('members.inviteByLink'),
  )
  const invite = () => {
    const invited = email.trim()
    if (!invited) return
    void submit(
      async () => {
        const issued = await inviteWorkspaceMember(orgSlug, wsSlug, invited, toRole(pick(chosen)))
        taken()
        invitations.refresh()
        return { ...issued, email: invited }
      },
      (created) => {
        addNotification({ type: 'success', message: t('members.notification.invitationCreated') })
        onCreated(created)
      },
    )
  }
  return (
    <form
      className="grid gap-4"
      onSubmit={(event) => {
        event.preventDefault()
        invite()
      }}
    >
      <Input
        {...EMAIL_FIELD}
        autoFocus
        label={t('common.email')}
        placeholder={t('members.emailPlaceholder')}
        value={email}
        onChange={(event) => change({ email: event.target.value })}
      />
      <SelectField label={t('common.role')} value={pick(chosen)} options={options} onChange={setChosen} />
      <p className="text-xs leading-4.5 text-muted">{t('members.inviteHint')}</p>
      <FormFoot
        error={error}
        isBusy={isBusy}
        canSubmit={email.trim() !== ''}
        submitLabel={t('members.createInvitation')}
        busyLabel={t('common.creating')}
        onLeave={() => {
          giveUp(isBusy)
          onClose()
        }}
      />
    </form>
  )
}
type FormProps = Props & { onCreated(created: Created): void }

/** Makes an invitation and shows its link, for whoever gets no mail. */
export function InviteDialog(props: Props) {
  const t = useText()
  const { isOpen, onClose } = props
  const [created, setCreated] = useState<Created | null>(null)
  return (
    <Modal
      isOpen={isOpen}
      size="sm"
      title={t('members.inviteByLink')}
      onClose={onClose}
      onAfterClose={() => setCreated(null)}
    >
      {created ? (
        <div className="grid gap-3">
          <p className="leading-5">
            {created.emailSent ? t('members.invitationEmailed', { email: created.email }) : t('members.shareLink')}
          </p>
          <CopyBox text={linkOf(created)} label={t('members.copyLink')} />
          <div className="mt-1 flex justify-end">
            <Button variant="secondary" onClick={onClose}>
              {t('common.close')}
            </Button>
          </div>
        </div>
      ) : (
        <InviteForm
          {...props}
          onCreated={(made) => {
            setCreated(made)
            props.onInvited()
          }}
        />
      )}
    </Modal>
  )
}
