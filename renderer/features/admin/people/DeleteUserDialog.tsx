/*
 * Asks for confirmation, deletes the account and reports the outcome. The parent opens it by
 * passing a `user` and closes it by passing null. A success closes the dialog, notifies and then
 * calls `onDeleted`; a failure keeps it open with the reason inside.
 */
import { useState } from 'react'
import { deleteAdminUser, getAdminUser } from '../../../api/admin.ts'
import type { AdminUserSummary } from '../../../api/admin-records.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { changeOnce } from '../../../ui/forms/change-once.ts'

interface Props {
  /** Whom to delete; nobody while it is closed. */
  user: AdminUserSummary | null
  /** Another account may be asked about by now. */
  onClose(userId: string): void
  /**
   * Called only after a successful deletion, and after `onClose`.
   */
  onDeleted(userId: string): void
}

/** Asks before an account goes for good, and says why one has to stay. */
export function DeleteUserDialog({ user, onClose, onDeleted }: Props) {
  const t = useText()
  const { addNotification } = useNotifications()
  // Kept with the id it belongs to, so a late failure for one account is not shown under the
  // question about another.
  const [failure, setFailure] = useState<{ userId: string; message: string } | null>(null)
  const close = () => {
    setFailure(null)
    if (user) onClose(user.id)
  }
  const remove = async () => {
    if (!user) return
    setFailure(null)
    try {
      await changeOnce(() => deleteAdminUser(user.id), {
        read: () => getAdminUser(user.id),
        // Reading the account back as null is what counts as deleted.
        isDone: (now) => now === null,
      })
    } catch (error) {
      return setFailure({ userId: user.id, message: safeErrorMessage(error, t('admin.users.deleteError')) })
    }
    // `user` is the one captured when the deletion began, so its id still holds after the parent
    // has cleared its state.
    close()
    addNotification({ type: 'success', message: t('admin.users.deleteSuccess') })
    onDeleted(user.id)
  }
  return (
    <ConfirmDialog
      isOpen={user !== null}
      danger
      title={t('admin.users.deleteTitle', { name: user?.name || user?.email || '' })}
      message={t('admin.users.deleteMessage', { email: user?.email ?? '' })}
      confirmLabel={t('common.delete')}
      onConfirm={remove}
      onCancel={close}
    >
      {failure && failure.userId === user?.id && (
        <p role="alert" className="text-xs leading-4.5 text-error select-text">
          {failure.message}
        </p>
      )}
    </ConfirmDialog>
  )
}
