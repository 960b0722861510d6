import { Trash2 } from 'lucide-react'
import { useId, useState } from 'react'
import {
  resendWorkspaceInvitation,
  revokeWorkspaceInvitation,
  type WorkspaceInvitation,
} from '../../../api/workspaces.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { roleLabel } from '../../../contexts/permissions.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { buildPublicAppUrl } from '../../../core/outside-links.ts'
import { useMemberChanges } from '../../../shell/members/member-changes.ts'
import { isAt } from '../../../shell/members/member-once.ts'
import { copyToClipboard } from '../../../ui/behaviour/clipboard.ts'
import { dropSecondClick } from '../../../ui/behaviour/double-click.ts'
import { Button } from '../../../ui/Button.tsx'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { changeOnce } from '../../../ui/forms/change-once.ts'
import { formatShortDate } from '../../../ui/format/date-format.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { useInvitationChanges, useInvitations } from './invitations.ts'

interface Props {
  orgSlug: string
  wsSlug: string
}

/** Sends one invitation again at a time; without a mail its new link can be copied from the message. */
function useResending({ orgSlug, wsSlug }: Props) {
  const t = useText()
  const { addNotification } = useNotifications()
  const { refresh, read } = useInvitationChanges(orgSlug, wsSlug)
  const [resentId, setResentId] = useState<string | null>(null)
  const copy = (link: string) =>
    copyToClipboard(link).then(
      () => addNotification({ type: 'success', message: t('common.copiedToClipboard') }),
      () => addNotification({ type: 'error', message: t('common.copyFailed') }),
    )
  const resend = async ({ id, email, expiresAt }: WorkspaceInvitation) => {
    if (resentId) return
    setResentId(id)
    try {
      const issued = await changeOnce(() => resendWorkspaceInvitation(orgSlug, wsSlug, id), {
        read,
        isDone: (all) => all.some((one) => one.id === id && one.expiresAt > expiresAt),
        overtakenBy: (all) =>
          all.some((one) => one.id === id) ? undefined : t('members.invitations.goneMeanwhile', { email }),
      })
      if (Array.isArray(issued))
        addNotification({ type: 'success', message: t('members.invitations.renewed', { email }) })
      else if (issued.emailSent)
        addNotification({ type: 'success', message: t('members.invitations.resent', { email }) })
      else {
        const link = buildPublicAppUrl(`/invite/${issued.token}`)
        addNotification({
          type: 'success',
          message: t('members.invitations.resentNoEmail'),
          action: { label: t('members.copyLink'), onAction: () => void copy(link) },
        })
      }
      refresh()
    } catch (error) {
      const message = safeErrorMessage(error, t('api.workspaces.resendInvitationError'))
      addNotification({ type: 'error', message })
    }
    setResentId(null)
  }
  return { resentId, resend }
}

function Facts({ invitation }: { invitation: WorkspaceInvitation }) {
  const t = useText()
  const { role, roleSlug, roleName, expired, expiresAt, invitedByName } = invitation
  return (
    <p className="text-xs leading-4.5 text-muted">
      {roleLabel(roleSlug, roleName || role)}
      {' · '}
      {expired ? (
        <span className="text-warning">{t('members.invitations.expired')}</span>
      ) : (
        t('members.invitations.expires', { date: formatShortDate(expiresAt) })
      )}
      {invitedByName && ` · ${t('members.invitations.by', { name: invitedByName })}`}
    </p>
  )
}

/** Who was invited and has not come yet. Nothing while there is nobody. */
export function PendingInvitationsSection(props: Props) {
  const { orgSlug, wsSlug } = props
  const t = useText()
  const id = useId()
  const { addNotification } = useNotifications()
  const { data = [], error, refetch, isFetching } = useInvitations(orgSlug, wsSlug)
  const invitations = useInvitationChanges(orgSlug, wsSlug)
  const members = useMemberChanges(orgSlug, wsSlug)
  const { resentId, resend } = useResending(props)
  const [revoked, setRevoked] = useState<WorkspaceInvitation | null>(null)
  const revoke = async (invitation: WorkspaceInvitation) => {
    const { id: invitationId, email } = invitation
    try {
      await changeOnce(() => revokeWorkspaceInvitation(orgSlug, wsSlug, invitationId), {
        read: () => Promise.all([invitations.read(), members.read()]),
        isDone: ([open, all]) => !open.some((one) => one.id === invitationId) && !all.some((one) => isAt(one, email)),
        // They have come before it was withdrawn: that is no small difference.
        overtakenBy: ([, all]) =>
          all.some((one) => isAt(one, email)) ? t('members.invitations.acceptedMeanwhile', { email }) : undefined,
      })
      invitations.change((all) => all.filter((one) => one.id !== invitationId))
      addNotification({ type: 'success', message: t('members.invitations.revoked', { email }) })
    } catch (failure) {
      const message = safeErrorMessage(failure, t('api.workspaces.revokeInvitationError'))
      addNotification({ type: 'error', message })
    }
    setRevoked((now) => (now === invitation ? null : now))
  }
  return (
    <>
      {error && (
        <RetryCallout onRetry={refetch} isRetrying={isFetching}>
          {safeErrorMessage(error, t('api.workspaces.fetchInvitationsError'))}
        </RetryCallout>
      )}
      {data.length > 0 && (
        <section aria-labelledby={id}>
          <SectionHeading id={id} level={3} title={t('members.invitations.title', { count: data.length })} />
          <ul className="divide-y divide-line rounded-lg border border-line">
            {data.map((invitation) => (
              <li
                key={invitation.id}
                className="flex min-h-13 flex-wrap items-center gap-x-3 gap-y-1 py-2 pr-2.5 pl-3.5"
              >
                <div className="min-w-[min(100%,12rem)] flex-1">
                  <p className="font-medium break-all">{invitation.email}</p>
                  <Facts invitation={invitation} />
                </div>
                <div className="flex items-center gap-1">
                  <Button
                    variant="ghost"
                    size="sm"
                    aria-label={t('members.invitations.resendNamed', { email: invitation.email })}
                    aria-busy={resentId === invitation.id}
                    disabled={resentId !== null && resentId !== invitation.id}
                    onClick={() => {
                      dropSecondClick()
                      void resend(invitation)
                    }}
                  >
                    {resentId === invitation.id && <Spinner />}
                    {t(resentId === invitation.id ? 'members.invitations.resending' : 'members.invitations.resend')}
                  </Button>
                  <IconButton
                    icon={<Trash2 />}
                    label={t('members.invitations.revokeNamed', { email: invitation.email })}
                    tooltip={t('members.invitations.revoke')}
                    className="hover:text-error"
                    onClick={() => setRevoked(invitation)}
                  />
                </div>
              </li>
            ))}
          </ul>
        </section>
      )}
      <ConfirmDialog
        isOpen={revoked !== null}
        danger
        title={t('members.invitations.revokeTitle')}
        message={t('members.invitations.revokeMessage', { email: revoked?.email ?? '' })}
        confirmLabel={t('members.invitations.revoke')}
        onConfirm={() => revoked && revoke(revoked)}
        onCancel={() => setRevoked(null)}
      />
    </>
  )
}
